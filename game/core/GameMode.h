#pragma once

namespace game {

enum class GameMode { Timer, BattleRoyale, SpeedRun, Event, Unknown };  // their names are the modes' ids

enum class EndGameResult { Undefined = -1, Success, Timeout, Eaten };

}  // namespace game
