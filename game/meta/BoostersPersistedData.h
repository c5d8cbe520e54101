#pragma once
#include <memory>
#include <vector>

#include "game/core/PersistentValue.h"
#include "game/economy/BoosterType.h"
#include "game/economy/CurrencyType.h"

namespace game {

struct BoostersUsageData {
  enum class State { ShowTutorial, TutorialStarted, TutorialFinished };  // locked, granted with one free use to come, unlocked
  BoosterType Type = BoosterType::None;
  State CurrentState = State::ShowTutorial;
  bool operator==(const BoostersUsageData&) const = default;
  void Describe(Fields&);
};

// How far the player has come to know each booster.
struct BoostersPersistedData {
  std::vector<BoostersUsageData> Boosters;
  bool operator==(const BoostersPersistedData&) const = default;
  void Describe(Fields&);

  BoostersUsageData& GetData(BoosterType);  // a new one when there is none
  bool TutorialStarted(BoosterType type) { return GetData(type).CurrentState == BoostersUsageData::State::TutorialStarted; }
  bool TutorialFinished(BoosterType type) { return GetData(type).CurrentState == BoostersUsageData::State::TutorialFinished; }

  static int CurrencyType(BoosterType type) {  // its older number, or -1
    return type >= BoosterType::Magnet && type <= BoosterType::Sandglass ? int(type) + 18 : -1;
  }
  static game::CurrencyData CurrencyData(BoosterType type, int quantity) { return {game::CurrencyType(CurrencyType(type)), quantity}; }
};

// Keeps that record. It belongs to one service.
class BoostersPersistence {
public:
  BoostersPersistence();  // also takes over what an older version left
  BoostersPersistedData& Data() { return *m_value.Value(); }
  void GiveFreeBooster(BoosterType type) { SetState(type, BoostersUsageData::State::TutorialStarted); }
  void ConsumeFreeBooster(BoosterType type) { SetState(type, BoostersUsageData::State::TutorialFinished); }
  void Reset() { m_value.Reset(); }

private:
  void SetState(BoosterType, BoostersUsageData::State);
  PersistentValue<std::shared_ptr<BoostersPersistedData>> m_value;
};

}  // namespace game
