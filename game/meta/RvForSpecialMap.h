#pragma once
#include "game/system/ITimeService.h"
#include "game/system/RvForSpecialModeConfig.h"

namespace game {

struct RVForSpecialMapConfig : RemoteConfig {
  bool IsActive = true;
  int FirstGame = 8, Rate = 6;                                           // levels
  int MarsIndex = 0, WinterIndex = 1, OfficeIndex = -1, FarmIndex = -1;  // their turns; -1: never
  void Describe(Fields&) override;
};

// Every few levels: the next match on another map, for a video.
class RvForSpecialMapService : public Object, public virtual IService {
public:
  static constexpr const char* MapIndexKey = "Quenzo.Optimization.RvForSpecialMap.LastMapIndex";
  RvForSpecialMapService();
  void Dispose() override {}
  static Ptr<RVForSpecialMapConfig> Config();
  int CurrentMapIndex() const;
  bool ShouldShow() const;
  int RotateCurrentMap();  // gives the new one
  std::string GetMapId(int index) const;

private:
  std::vector<std::string> m_mapsRotation;
};

// The same for another mode. The offer stands for some minutes.
class RvForSpecialModeService : public Object, public virtual IService {
public:
  static constexpr const char *ModeIndexKey = "Quenzo.Optimization.RvForSpecialModeIndex",
                              *LastShowDateKey = "Quenzo.Optimization.RvForSpecialModeLastDate";
  explicit RvForSpecialModeService(Ptr<ITimeService> time) : m_timeService(std::move(time)) {}
  void Dispose() override {}
  static Ptr<RvForSpecialModeConfig> Config();
  int CurrentModeIndex() const;
  DateTime LastShowDate() const, ExpirationDate() const;
  bool ShouldShow() const;
  int RotateCurrentMode();
  std::string GetModeId(int index) const;
  void MarkPopupAsShown();
  bool IsSpecialModeInProgress() const { return ExpirationDate() > m_timeService->CurrentDateTimeUtc(); }

private:
  Ptr<ITimeService> m_timeService;
};

}  // namespace game
