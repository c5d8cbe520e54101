/*
 * Lists the fields of a game mode's settings and turns its text ID into the enum.
 */
#include "game/core/GameModeParameters.h"

#include "engine/render/Sprite.h"

namespace game {

GameMode GameModeParameters::Mode() const {
  GameMode mode = GameMode::Unknown;
  // A failed parse answers Unknown, whatever it may have left in mode; "SpeedRun" gives
  // GameMode::SpeedRun.
  return TryParseEnum(id, mode) ? mode : GameMode::Unknown;
}

void GameModeParameters::Describe(Fields& fields) {
  fields(NAMED(id))(NAMED(icon))(NAMED(preview))(NAMED(color))(NAMED(hasBestScore))(NAMED(scoreFormat))(NAMED(showInPopup));
  fields(NAMED(title))(NAMED(description))(NAMED(loadingTitle))(NAMED(loadingDescription));
  fields(NAMED(gameModeAssetReference))(NAMED(playerCount))(NAMED(rivalsPace));
}

}  // namespace game
