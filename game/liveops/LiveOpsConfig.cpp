/*
 * Assembles tournament configurations from two sources: the settings asset, which gives each event
 * its objects, texts and sounds, and the remote values, which give players, duration, rewards and
 * a table for each variant. An id such as Collect-Duck is parsed into an identifier, and
 * CreateConfigFor joins the sources for it. GetConfigFor caches what was built, and
 * TryGetConfigFor adds a second cache of ids already judged by IsPlayable. The remote classes also
 * answer whether events run at all and which ids belong to a weekday.
 */
#include "game/liveops/LiveOpsConfig.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "game/core/LogChannels.h"
#include "game/player/GameData.h"
#include "game/system/ABTestLoader.h"
#include "game/system/Brindle.h"
#include "game/system/LocalizationService.h"

namespace game {

// ---- What is configured

bool LiveOpsEventsRemoteConfig::EventsActive() const {
  // Both limits must be passed, not just reached: with UnlockLevel 10 events begin at level index
  // 11.
  return Active && GameData::CurrentLevelIndex() > UnlockLevel && GameData::SessionCount() > LiveOpsEventsSC;
}

std::vector<std::string> LiveOpsEventsRemoteConfig::EventIds(int dayOfWeek) const {
  // Index 0 is Sunday. A number outside 0 to 6 gives a list holding one empty id, not an empty
  // list.
  const std::array days{&SunEvents, &MonEvents, &TueEvents, &WedEvents, &ThuEvents, &FriEvents, &SatEvents};
  return dayOfWeek >= 0 && dayOfWeek < int(days.size()) ? *days[dayOfWeek] : std::vector<std::string>{""};
}

void LiveOpsEventsRemoteConfig::Describe(Fields& f) {
  f(NAMED(Active))(NAMED(MonEvents))(NAMED(TueEvents))(NAMED(WedEvents))(NAMED(ThuEvents))(NAMED(FriEvents))(NAMED(SatEvents));
  f(NAMED(SunEvents))(NAMED(UnlockLevel))(NAMED(LiveOpsEventsSC))(NAMED(FlowType))(NAMED(ShowTutorialOnJoinFirstTime))(NAMED(EntryRV));
}

int LiveOpsDailyCollectEventRemoteConfig::ValueFor(LiveOpsEventVariant variant, int index) const {
  using Variant = LiveOpsEventVariant;
  const std::vector<int>* table = variant == Variant::MusicNote    ? &CollectMusicNote
                                  : variant == Variant::Duck       ? &CollectDuck
                                  : variant == Variant::Ghost      ? &CollectGhost
                                  : variant == Variant::Chicken    ? &CollectChicken
                                  : variant == Variant::Watermelon ? &CollectWatermelon
                                  : variant == Variant::Robot      ? &CollectRobot
                                  : variant == Variant::UFO        ? &CollectUfo
                                                                   : nullptr;
  // An index past the table's end gives 0 without a message; an unlisted variant also gives 0 but
  // is logged. With a table of 5 and 8, index 1 gives 8 and index 2 gives 0.
  if (table) return index >= 0 && index < int(table->size()) ? (*table)[index] : 0;
  LogChannels::LiveOps.LogError(Format("[LiveOpsDailyCollectEventRemoteConfig] Missing ValueFor: [{0}]", variant));
  return 0;
}

void LiveOpsDailyCollectEventRemoteConfig::Describe(Fields& f) {
  f(NAMED(EventTypeId))(NAMED(NumberOfPlayers))(NAMED(NumberOfWinners))(NAMED(DurationInSeconds))(NAMED(CoinsRewardData));
  f(NAMED(GemsRewardData))(NAMED(ShowCollectRv))(NAMED(CollectChicken))(NAMED(CollectDuck))(NAMED(CollectGhost))(NAMED(CollectMusicNote));
  f(NAMED(CollectRobot))(NAMED(CollectUfo))(NAMED(CollectWatermelon));
}

// ---- What belongs to a tournament

void LiveOpsEventSettings::Describe(Fields& f) { f(NAMED(_dailyEvents))(NAMED(m_seasonalHats)); }

void LiveOpsEventSettings::EventSettings::Describe(Fields& f) {
  // Members of the nested structs are written under flat names of their own, so moving one between
  // structs needn't change the stored form.
  f(NAMED(_name))("type", Identifier.Type)("variant", Identifier.Variant);
  f(NAMED(TargetObjectAssetPath))(NAMED(MovableTargetObjectAssetPath))(NAMED(PreviewObjectAssetPath))(NAMED(TargetUniqueObjectId));
  f(NAMED(SpawnerType))(NAMED(Currency))(NAMED(Respawn));
  f("leaderboardScoreFormat", Texts.LeaderboardScoreFormat)("itemNameKey", Texts.ItemNameKey);
  f("eventTitleFormatKey", Texts.EventTitleFormatKey)("eventIntroFormatKey", Texts.EventIntroFormatKey);
  f("notificationTitleKey", Texts.NotificationTitleKey)("botScoringBehavior", AnimationCurves.BotScoringBehavior)(NAMED(WindowSounds));
}

// The pointer leads into _dailyEvents and holds only while that list is unchanged. Where two
// entries share an identifier the first is found.
const LiveOpsEventSettings::EventSettings* LiveOpsEventSettings::Find(const LiveOpsEventIdentifier& identifier) const {
  const auto found =
      std::find_if(_dailyEvents.begin(), _dailyEvents.end(), [&](const EventSettings& event) { return event.Identifier == identifier; });
  return found == _dailyEvents.end() ? nullptr : &*found;
}

// ---- Both together

std::string LiveOpsEventConfig::ItemName() const { return LocalizationService::Text(ItemNameKey); }
std::string LiveOpsEventConfig::Title() const { return LocalizationService::Text(Setting.Texts.EventTitleFormatKey, ItemName()); }
std::string LiveOpsEventConfig::NotificationTitle() const {
  return LocalizationService::Text(Setting.Texts.NotificationTitleKey, ItemName());
}
// Each call draws again, so a caller who needs one steady target has to keep the result.
int LiveOpsEventConfig::CalculateTargetScore() const { return Random::Range(MinBestBotScore(), MaxBestBotScore()); }

// Bounds the configured numbers: 2 to 50 players, 1 minute to 14 days, 1 to 200 objects. The
// lowest best score is the lower limit for the highest, so 40 with 30 fails. An empty reward list
// passes, and the event's id must equal the settings' own.
bool LiveOpsEventConfig::IsPlayable() const {
  constexpr int Most = 1'000'000;
  auto fits = [](int value, int least, int most) { return value >= least && value <= most; };
  return EventId() == Setting.Id() && fits(NumberOfPlayers, 2, 50) && fits(DurationInSeconds, 60, 14 * 86400) &&
         fits(MaxNumberOfSpawnedObjects(), 1, 200) && fits(MinBestBotScore(), 1, Most) &&
         fits(MaxBestBotScore(), MinBestBotScore(), Most) &&
         std::all_of(RewardData.begin(), RewardData.end(),
                     [&](const LiveOpsEventRewardData& reward) { return fits(reward.Coins, 0, Most) && fits(reward.Gems, 0, Most); });
}

LiveOpsConfig& LiveOpsConfig::Instance() {
  static PerRun<LiveOpsConfig> s_instance;
  return *s_instance;
}

LiveOpsConfig::LiveOpsConfig() : m_settings(Assets::Load<LiveOpsEventSettings>("liveops/LiveOpsEventSettings")) {}

bool LiveOpsConfig::TryBuildIdentifier(const std::string& eventId, LiveOpsEventIdentifier& identifier) {
  identifier = {};
  const size_t hyphen = eventId.find('-');
  // Exactly one hyphen is allowed: Collect-Duck passes, while Collect and Collect-Duck-Duck are
  // refused.
  if (hyphen == std::string::npos || eventId.find('-', hyphen + 1) != std::string::npos) return false;
  LiveOpsEventType type{};
  if (!TryParseEnum(std::string_view(eventId).substr(0, hyphen), type) || type != LiveOpsEventType::Collect) return false;
  identifier.Type = type;
  // An unknown variant still counts as parsed; CreateConfigFor later throws for it unless the
  // settings list an entry with None.
  if (!TryParseEnum(std::string_view(eventId).substr(hyphen + 1), identifier.Variant)) identifier.Variant = LiveOpsEventVariant::None;
  return true;
}

LiveOpsEventIdentifier LiveOpsConfig::GetEventIdentifierFor(const std::string& eventId) const {
  LiveOpsEventIdentifier identifier;
  if (!TryBuildIdentifier(eventId, identifier)) throw Error("eventId: [LiveOpsConfig] No event type found for event type" + eventId);
  return identifier;
}

LiveOpsEventConfigPtr LiveOpsConfig::GetConfigFor(const LiveOpsEventIdentifier& identifier) {
  // The reference is to the map's own slot. If CreateConfigFor throws, the slot stays empty and
  // the next call tries again.
  LiveOpsEventConfigPtr& config = m_cachedEvents[identifier];
  if (!config) config = CreateConfigFor(identifier);
  return config;
}

LiveOpsEventConfigPtr LiveOpsConfig::TryGetConfigFor(const std::string& eventId) {
  // The empty entry goes in before the check, so an id that fails is remembered as none and isn't
  // built or reported again.
  const auto [place, isNew] = m_checkedEvents.try_emplace(eventId);
  if (!isNew) return place->second;
  Guard("the tournament " + eventId, [&] {
    const LiveOpsEventConfigPtr config = GetConfigFor(GetEventIdentifierFor(eventId));
    if (!config->IsPlayable()) throw Error("its configuration can't be played");
    place->second = config;
  });
  return place->second;
}

std::vector<LiveOpsEventConfigPtr> LiveOpsConfig::GetConfigForAllDailyEvents() {
  std::vector<LiveOpsEventConfigPtr> all;
  // Entries aren't tested with IsPlayable here, and one that can't be built throws out of the
  // whole call.
  for (const LiveOpsEventSettings::EventSettings& event : m_settings->DailyEvents()) all.push_back(GetConfigFor(event.Identifier));
  return all;
}

AssetReference LiveOpsConfig::GetSeasonalHatPrefab() const {
  const AssetReference* hat = m_settings->SeasonalHats().Find(ABTestLoader::GetRemoteConfig<SeasonalThemeConfig>()->SeasonalTheme);
  // Only the key is taken from the settings' reference; a season without a hat gives an empty one.
  return hat ? AssetReference{hat->key, {}} : AssetReference{};
}

LiveOpsEventConfigPtr LiveOpsConfig::CreateConfigFor(const LiveOpsEventIdentifier& identifier) const {
  static const std::map<LiveOpsEventVariant, std::string> Emojis{
      {LiveOpsEventVariant::MusicNote, "♫"}, {LiveOpsEventVariant::Ghost, "👻"}, {LiveOpsEventVariant::Watermelon, "🍉"},
      {LiveOpsEventVariant::Robot, "🤖"},    {LiveOpsEventVariant::UFO, "👽"},   {LiveOpsEventVariant::Chicken, "🐔"},
      {LiveOpsEventVariant::Duck, "🐤"}};
  const LiveOpsEventSettings::EventSettings* settings = m_settings->Find(identifier);
  // Throwing here keeps GetConfigFor from ever returning an empty pointer.
  if (identifier.Type != LiveOpsEventType::Collect || !settings) throw Error("there is no tournament " + identifier.Text());
  const auto remote = Brindle::GetItemOrDefault<LiveOpsDailyCollectEventRemoteConfig>();
  LiveOpsEventConfig config;
  config.TargetObjectAssetPath = settings->TargetObjectAssetPath;
  config.MovableTargetObjectAssetPath = settings->MovableTargetObjectAssetPath;
  config.PreviewObjectAssetPath = settings->PreviewObjectAssetPath;
  config.SpawnerType = settings->SpawnerType;
  config.Setting = *settings;
  // The type comes from the remote side and the variant from the identifier, so together they may
  // differ from the settings; IsPlayable compares the ids.
  config.EventTypeId = remote->GetEventTypeId();
  config.EventVariantId = EnumName(identifier.Variant);
  config.ItemNameKey = settings->Texts.ItemNameKey;
  config.NumberOfPlayers = remote->GetNumberOfPlayers();
  config.NumberOfWinners = remote->GetNumberOfWinners();
  config.DurationInSeconds = remote->GetDurationInSeconds();
  config.RewardData = CreateRewardList(*remote);
  config.ShowCollectRv = remote->ShouldShowCollectRv();
  config.LeaderboardScoreFormat = settings->Texts.LeaderboardScoreFormat;
  if (const auto emoji = Emojis.find(identifier.Variant); emoji != Emojis.end()) config.NotificationEmoji = emoji->second;
  config.BotScoringBehavior = settings->AnimationCurves.BotScoringBehavior;
  // The lambda holds its own copy of the remote handle, because the local one is gone when it is
  // called.
  config.ValueFor = [remote](LiveOpsEventVariant variant, int index) { return remote->ValueFor(variant, index); };
  return std::make_shared<LiveOpsEventConfig>(std::move(config));
}

std::vector<LiveOpsEventRewardData> LiveOpsConfig::CreateRewardList(const LiveOpsEventRemoteConfigBase& remote) {
  const std::vector<int> coins = remote.GetCoinsRewardData(), gems = remote.GetGemsRewardData();
  // The longer list sets the length and the shorter counts as 0: coins 100 and 50 with gems 5 give
  // 100 and 5, then 50 and 0.
  std::vector<LiveOpsEventRewardData> rewards(std::max(coins.size(), gems.size()));
  for (size_t i = 0; i < rewards.size(); ++i) rewards[i] = {i < coins.size() ? coins[i] : 0, i < gems.size() ? gems[i] : 0};
  return rewards;
}

void LiveOpsItemPreviewData::Describe(Fields& f) { f(NAMED(m_christmasHatPivot)); }

}  // namespace game
