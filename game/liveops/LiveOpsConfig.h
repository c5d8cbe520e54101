#pragma once
#include <functional>
#include <memory>

#include "engine/audio/AudioClip.h"
#include "engine/base/OrderedMap.h"
#include "engine/motion/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/economy/CurrencyType.h"
#include "game/levels/UniqueObject.h"
#include "game/liveops/LiveOpsConfigs.h"

namespace game {

// What belongs to each tournament, whatever is configured.
class LiveOpsEventSettings : public Asset {
public:
  struct EventSettings {
    std::string _name;  // for people
    LiveOpsEventIdentifier Identifier{LiveOpsEventType::Collect, {}};
    std::string TargetObjectAssetPath, MovableTargetObjectAssetPath, PreviewObjectAssetPath;  // what stands about, what walks, its picture
    UniqueObject TargetUniqueObjectId = UniqueObject::None;
    LiveOpsEventSpawnerType SpawnerType = LiveOpsEventSpawnerType::None;
    CurrencyType Currency = CurrencyType::None;
    bool Respawn = false;  // a new one comes for each that was eaten
    struct {
      std::string LeaderboardScoreFormat, ItemNameKey, EventTitleFormatKey, EventIntroFormatKey, NotificationTitleKey;
    } Texts;
    struct {
      Curve BotScoringBehavior;  // how much of its way an opponent has gone by then, both from 0 to 1
    } AnimationCurves;
    std::vector<Ref<AudioClip>> WindowSounds;  // one of them, when its popup opens
    std::string Id() const { return Identifier.Text(); }
    void Describe(Fields&);
  };
  const std::vector<EventSettings>& DailyEvents() const { return _dailyEvents; }
  const OrderedMap<SeasonalThemeConfig::SeasonalThemeEnum, AssetReference>& SeasonalHats() const { return m_seasonalHats; }
  const EventSettings* Find(const LiveOpsEventIdentifier&) const;  // nullptr: there is none
  void Describe(Fields&) override;

private:
  std::vector<EventSettings> _dailyEvents;
  OrderedMap<SeasonalThemeConfig::SeasonalThemeEnum, AssetReference> m_seasonalHats;
};

struct LiveOpsEventRewardData {
  int Coins = 0, Gems = 0;
  bool IsEmpty() const { return Coins == 0 && Gems == 0; }
};

// One tournament as it runs: what is configured and what belongs to it.
struct LiveOpsEventConfig {
  std::string TargetObjectAssetPath, MovableTargetObjectAssetPath, PreviewObjectAssetPath;
  LiveOpsEventSpawnerType SpawnerType = LiveOpsEventSpawnerType::None;
  LiveOpsEventSettings::EventSettings Setting;
  std::string EventTypeId, EventVariantId, ItemNameKey;
  int NumberOfPlayers = 0, NumberOfWinners = 0, DurationInSeconds = 0;
  std::vector<LiveOpsEventRewardData> RewardData;  // by rank
  bool ShowCollectRv = false;
  std::string LeaderboardScoreFormat, NotificationEmoji;
  Curve BotScoringBehavior;
  std::function<int(LiveOpsEventVariant, int)> ValueFor;

  std::string EventId() const { return EventTypeId + "-" + EventVariantId; }
  std::string ItemName() const, Title() const, NotificationTitle() const;  // in the player's language
  int MaxNumberOfSpawnedObjects() const { return Value(0); }
  int MinBestBotScore() const { return Value(1); }
  int MaxBestBotScore() const { return Value(2); }
  int CalculateTargetScore() const;
  bool IsPlayable() const;  // false: a configured value makes no sense

private:
  int Value(int index) const { return ValueFor ? ValueFor(Setting.Identifier.Variant, index) : 0; }
};

using LiveOpsEventConfigPtr = std::shared_ptr<LiveOpsEventConfig>;

class LiveOpsConfig {
public:
  static LiveOpsConfig& Instance();
  LiveOpsConfig();
  static bool TryBuildIdentifier(const std::string& eventId, LiveOpsEventIdentifier&);
  LiveOpsEventIdentifier GetEventIdentifierFor(const std::string& eventId) const;  // throws without one
  LiveOpsEventConfigPtr GetConfigFor(const LiveOpsEventIdentifier&);               // throws for an unknown one
  LiveOpsEventConfigPtr TryGetConfigFor(const std::string& eventId);               // none: unknown, or configured wrongly; told once
  std::vector<LiveOpsEventConfigPtr> GetConfigForAllDailyEvents();
  AssetReference GetSeasonalHatPrefab() const;  // without a key: there is none

private:
  LiveOpsEventConfigPtr CreateConfigFor(const LiveOpsEventIdentifier&) const;
  static std::vector<LiveOpsEventRewardData> CreateRewardList(const LiveOpsEventRemoteConfigBase&);
  Ref<LiveOpsEventSettings> m_settings;
  std::map<LiveOpsEventIdentifier, LiveOpsEventConfigPtr> m_cachedEvents;
  std::map<std::string, LiveOpsEventConfigPtr> m_checkedEvents;  // by id
};

// What shows a tournament's thing.
class LiveOpsItemPreviewData : public Component {
public:
  Ref<Transform> ChristmasHatPivot() const { return m_christmasHatPivot; }
  void Describe(Fields&) override;

private:
  Ref<Transform> m_christmasHatPivot;
};

}  // namespace game
