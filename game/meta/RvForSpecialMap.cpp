#include "game/meta/RvForSpecialMap.h"

#include "engine/device/Preferences.h"
#include "game/core/GameMode.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/RVButton.h"
#include "game/levels/LevelsService.h"
#include "game/levels/MapManager.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/FeatureManager.h"

namespace game {

static bool IsDue(int first, int interval) {
  const int level = GameData::FetchLevelCountForSystem(FTUEConfig::DisablableSystems::RV_SpecialMap_Offer);
  return level == first || (level > first && interval != 0 && (level - first) % interval == 0);
}

static int Rotate(const char* key, int current, size_t count) {
  const int next = count ? (current + 1) % int(count) : 0;
  Preferences::Set(key, next);
  return next;
}

// ---- Another map

void RVForSpecialMapConfig::Describe(Fields& f) {
  f(NAMED(IsActive))(NAMED(FirstGame))(NAMED(Rate))(NAMED(MarsIndex))(NAMED(WinterIndex))(NAMED(OfficeIndex))(NAMED(FarmIndex));
}

Ptr<RVForSpecialMapConfig> RvForSpecialMapService::Config() { return ABTestLoader::GetRemoteConfig<RVForSpecialMapConfig>(); }

RvForSpecialMapService::RvForSpecialMapService() {
  const Ref<MapManager> maps = MapManager::Instance();
  std::vector<std::string> slots(4);
  for (const auto& [index, map] : {std::pair{Config()->MarsIndex, MapType::Mars}, std::pair{Config()->FarmIndex, MapType::Farm},
                                   std::pair{Config()->WinterIndex, MapType::Winter}}) {
    if (index == -1) continue;
    if (index < 0 || index >= int(slots.size()))
      LogChannels::RemoteConfig.LogError(Format("{0} can't have the turn {1}", map, index));
    else if (!maps || !maps->FindMap(EnumName(map)))
      LogChannels::RemoteConfig.LogWarning(Format("{0} has a turn, but there is no such map", map));
    else
      slots[size_t(index)] = EnumName(map);
  }
  std::erase(slots, "");
  m_mapsRotation = std::move(slots);
}

int RvForSpecialMapService::CurrentMapIndex() const { return Preferences::GetInt(MapIndexKey, -1); }
int RvForSpecialMapService::RotateCurrentMap() { return Rotate(MapIndexKey, CurrentMapIndex(), m_mapsRotation.size()); }

std::string RvForSpecialMapService::GetMapId(int index) const {
  return index >= 0 && index < int(m_mapsRotation.size()) ? m_mapsRotation[size_t(index)] : "";
}

bool RvForSpecialMapService::ShouldShow() const {
  return Config()->IsActive && !m_mapsRotation.empty() && RVButton::IsPayable() && IsDue(Config()->FirstGame, Config()->Rate);
}

// ---- Another mode

static constexpr GameMode GameModesRotation[] = {GameMode::BattleRoyale, GameMode::SpeedRun};

Ptr<RvForSpecialModeConfig> RvForSpecialModeService::Config() { return ABTestLoader::GetRemoteConfig<RvForSpecialModeConfig>(); }
int RvForSpecialModeService::CurrentModeIndex() const { return Preferences::GetInt(ModeIndexKey, 1); }
int RvForSpecialModeService::RotateCurrentMode() { return Rotate(ModeIndexKey, CurrentModeIndex(), std::size(GameModesRotation)); }

std::string RvForSpecialModeService::GetModeId(int index) const {
  return index >= 0 && index < int(std::size(GameModesRotation)) ? EnumName(GameModesRotation[index]) : "";
}

DateTime RvForSpecialModeService::LastShowDate() const {
  int64_t binary = 0;
  try {
    if (TryParse(Preferences::GetText(LastShowDateKey), binary)) return DateTime::FromBinary(binary);
  } catch (const std::exception&) {  // no date: it was never shown
  }
  return {};
}

DateTime RvForSpecialModeService::ExpirationDate() const {
  return LastShowDate() + Duration::FromSeconds(Config()->DurationInMinutes * 60.);
}

void RvForSpecialModeService::MarkPopupAsShown() {
  Preferences::Set(LastShowDateKey, std::to_string(m_timeService->CurrentDateTimeUtc().Binary()));
}

bool RvForSpecialModeService::ShouldShow() const {
  const auto levels = ServiceLocator::FindGlobal<LevelsService>();
  return FeatureManager::Config.RVForSpecialMode && RVButton::IsPayable() && GameData::IsFTUECompleted() && !IsSpecialModeInProgress() &&
         !(levels && levels->IsCurrentLevelBonusLevel()) && IsDue(Config()->FirstLevel, Config()->AppearLevelInterval);
}

}  // namespace game
