/*
 * Gives the values that steer the tournaments and their defaults: which ones belong to which
 * weekday, who may take part, and how a Collect tournament is sized and paid.
 * LiveOpsEventRemoteConfigBase is the common face through which a kind of tournament is read, and
 * the Collect one answers it from its plain fields. What differs by variant is kept as short lists
 * of numbers and reached by position through ValueFor.
 */
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/liveops/LiveOpsEventIdentifier.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct LiveOpsEventsRemoteConfig : RemoteConfig {  // when there are tournaments
  bool Active = true;
  // An id has the form that LiveOpsEventIdentifier::Text() writes, type and variant joined by a
  // dash. A day may list several.
  std::vector<std::string> MonEvents{"Collect-Chicken"}, TueEvents{"Collect-Duck"}, WedEvents{"Collect-Watermelon"};  // days in UTC
  std::vector<std::string> ThuEvents{"Collect-Robot"}, FriEvents{"Collect-Ghost"}, SatEvents{"Collect-MusicNote"}, SunEvents{"Collect-UFO"};
  int UnlockLevel = 13;     // only above this level index
  int LiveOpsEventsSC = 0;  // only after so many sessions
  std::string FlowType = "OfferOnAfterMatch";
  bool ShowTutorialOnJoinFirstTime = true;
  bool EntryRV = false;  // joining costs a video

  bool EventsActive() const;
  // Compared as text, so a FlowType that matches no enumerator's name turns all three flows off.
  bool IsFlowActive(LiveOpsEventFlowType type) const { return FlowType == EnumName(type); }
  std::vector<std::string> EventIds(int dayOfWeek) const;  // Sunday is 0; an empty id for a day that isn't one
  void Describe(Fields&) override;
};

struct LiveOpsEventRemoteConfigBase : RemoteConfig {
  virtual std::string GetEventTypeId() const = 0;
  virtual int GetNumberOfPlayers() const = 0, GetNumberOfWinners() const = 0, GetDurationInSeconds() const = 0;
  virtual std::vector<int> GetCoinsRewardData() const = 0, GetGemsRewardData() const = 0;  // by rank
  virtual bool ShouldShowCollectRv() const = 0;
  virtual int ValueFor(LiveOpsEventVariant, int index) const = 0;
};

struct LiveOpsDailyCollectEventRemoteConfig : LiveOpsEventRemoteConfigBase {
  // The order is fixed: LiveOpsEventConfig asks by the bare index 0, 1 or 2, so a new value
  // belongs at the end.
  enum class VariantData { MaxNumberOfSpawnedObjects, MinBestBotScore, MaxBestBotScore };
  std::string EventTypeId = "Collect";
  // 28800 seconds are eight hours.
  int NumberOfPlayers = 5, NumberOfWinners = 1, DurationInSeconds = 28800;  // with the local player
  std::vector<int> CoinsRewardData{500}, GemsRewardData{30};
  bool ShowCollectRv = false;  // a video doubles the reward
  // Read by position as in VariantData: {20, 60, 80} gives MaxNumberOfSpawnedObjects 20,
  // MinBestBotScore 60 and MaxBestBotScore 80.
  std::vector<int> CollectChicken{20, 60, 80}, CollectDuck{15, 45, 60}, CollectGhost{30, 90, 120}, CollectMusicNote{30, 90, 120};
  std::vector<int> CollectRobot{15, 45, 60}, CollectUfo{3, 9, 12}, CollectWatermelon{15, 45, 60};

  std::string GetEventTypeId() const override { return EventTypeId; }
  int GetNumberOfPlayers() const override { return NumberOfPlayers; }
  int GetNumberOfWinners() const override { return NumberOfWinners; }
  int GetDurationInSeconds() const override { return DurationInSeconds; }
  std::vector<int> GetCoinsRewardData() const override { return CoinsRewardData; }
  std::vector<int> GetGemsRewardData() const override { return GemsRewardData; }
  bool ShouldShowCollectRv() const override { return ShowCollectRv; }
  int ValueFor(LiveOpsEventVariant, int index) const override;  // 0: it has none
  void Describe(Fields&) override;
};

struct SeasonalThemeConfig : RemoteConfig {
  enum class SeasonalThemeEnum { None, Christmas };
  SeasonalThemeEnum SeasonalTheme = SeasonalThemeEnum::None;
  void Describe(Fields&) override;
};

}  // namespace game
