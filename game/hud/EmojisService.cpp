/*
 * Shows emojis over people who sink into a hole and reports how many were shown. The constructor
 * reads the remote configuration once, fills the bag and the chances, and subscribes to the
 * session. Each OnPersonSank event then runs ShowEmoji, which applies the chance, draws from the
 * bag and checks the HUD before anything is shown and counted. OnGameTick sends the counts at
 * fixed intervals; they are not reset between reports.
 */
#include "game/hud/EmojisService.h"

#include "engine/base/Json.h"
#include "game/core/CollectionExtensions.h"
#include "game/core/LogChannels.h"
#include "game/hole/GameSessionService.h"
#include "game/hud/FloatingTextHUD.h"
#include "game/hud/GameHudService.h"
#include "game/hud/HudConfigs.h"
#include "game/hud/MatchMoment.h"
#include "game/system/ABTestLoader.h"

namespace game {

// Chances are configured as percentages: 25 becomes 0.25.
static constexpr float PercentageToDecimalConversionFactor = 0.01f;
static constexpr int AnalyticsIntervalSeconds = 15;
static constexpr const char* AnalyticsEventName = "emojis_presented_15s";

// ---- Settings

void EmojisServiceData::EmojisList::Describe(Fields& f) { f(NAMED(Emojis)); }

const std::vector<Ref<Sprite>>& EmojisServiceData::GetEmojisListByName(const std::string& name) const {
  if (const EmojisList* list = m_emojisListByName.Find(name)) return list->Emojis;
  LogChannels::Debug.LogError("EmojisServiceConfig: No emojis list found for name '" + name + "'. Please check your config.");
  // Static, because the function returns a reference that must stay valid after it returns.
  static const std::vector<Ref<Sprite>> s_none;
  return s_none;
}

float EmojisServiceData::GetEmojiCustomScaleForHoleLevel(int level) const {
  const float* scale = ValueUpTo(m_emojiCustomScalesByHoleLevel, level);
  // A null result, meaning no entry applies to this level, gives the default scale of 1.
  return scale ? *scale : DefaultEmojiScale;
}

void EmojisServiceData::Describe(Fields& f) {
  f(NAMED(m_emoteDuration))(NAMED(m_maxSimultaneousEmotes))(NAMED(m_emojisListByName))(NAMED(m_emojiCustomScalesByHoleLevel));
}

// ---- The service

EmojisService::EmojisService(Ref<EmojisServiceData> config, Ptr<GameHudService> huds, Ptr<GameSessionService> session)
    : m_gameHudService(std::move(huds)), m_config(std::move(config)), m_gameSessionService(std::move(session)) {
  m_gameSessionService->OnGameTick.Add(this, &EmojisService::OnGameTick);
  m_gameSessionService->OnPersonSank.Add(this, &EmojisService::ShowEmoji);
  const Ptr<EmojisConfig> remote = ABTestLoader::GetRemoteConfig<EmojisConfig>();
  m_isEmojiShowingEnabled = remote->CharacterEmojis != CharacterEmojisType::OFF;
  // The name of the enum value is the key into the asset's lists, so renaming either one alone
  // leaves the bag empty.
  if (m_isEmojiShowingEnabled) m_shuffledBag = m_config->GetEmojisListByName(EnumName(remote->CharacterEmojis));
  // Starting past the last emoji makes the first draw shuffle the bag, so the configured order is
  // not what players see.
  m_currentIndex = m_shuffledBag.size();
  // Levels count from 1: chances of 10 and 50 give level 1 a chance of 0.1 and level 2 a chance of
  // 0.5.
  int level = 0;
  for (const int chance : remote->CharacterEmojisChancesByHoleLevel)
    m_showEmojiChanceByHoleLevel[++level] = float(chance) * PercentageToDecimalConversionFactor;
}

void EmojisService::Dispose() {
  m_gameSessionService->OnGameTick.RemoveAll(this);
  m_gameSessionService->OnPersonSank.RemoveAll(this);
  m_shuffledBag.clear();
}

void EmojisService::ShowEmoji(Vec3 worldPosition, int holeLevel) {
  if (!m_isEmojiShowingEnabled || !ShouldShowEmojiForHoleLevel(holeLevel)) return;
  const Ref<Sprite> emoji = GetNextEmoji();
  Ref<FloatingTextHUD> texts;
  if (!emoji || !m_gameHudService->Hud() || !m_gameHudService->Hud()->TryGet(texts)) return;
  const float scale = m_config->GetEmojiCustomScaleForHoleLevel(holeLevel);
  // A negative scale turns emojis off for this level, while 0 still passes. With a limit of 6, a
  // new one is shown beside five others but not beside six.
  if (scale < 0 || float(texts->GetActiveCountForPool(FloatingTextHUD::PoolType::Emoji)) >= m_config->m_maxSimultaneousEmotes) return;
  texts->ShowEmoji(emoji, worldPosition, scale, m_config->m_emoteDuration);
  TrackEmojiShown(*emoji);
}

bool EmojisService::ShouldShowEmojiForHoleLevel(int level) const {
  const float* chance = ValueUpTo(m_showEmojiChanceByHoleLevel, level);
  // A level without a configured chance always gets its emoji. A chance of 0 never passes, since
  // the draw is not below 0.
  return !chance || Random::Range(0.f, 1.f) < *chance;
}

Ref<Sprite> EmojisService::GetNextEmoji() {
  if (m_shuffledBag.empty()) {
    LogChannels::Debug.LogError("EmojisService: No emojis available in the bag. Did you set them in the config?");
    return {};
  }
  // A round is used up before the next shuffle. The last emoji of one round may still come first
  // in the next.
  if (m_currentIndex >= m_shuffledBag.size()) {
    FisherYatesRandom::Shuffle_Fisher_Yates(m_shuffledBag);
    m_currentIndex = 0;
  }
  return m_shuffledBag[m_currentIndex++];
}

// ---- Reports

void EmojisService::TrackEmojiShown(const Sprite& emoji) {
  ++m_analyticsData.TotalEmojisPresented;
  ++m_analyticsData.EmojiTypesCounts[emoji.name];
}

void EmojisService::OnGameTick(int secondsElapsed, int) {
  // Without the test for more than 0, second 0 would also count as a multiple of 15 and send an
  // empty report.
  if (m_isEmojiShowingEnabled && secondsElapsed > 0 && secondsElapsed % AnalyticsIntervalSeconds == 0) TrackEmojiAnalytics();
}

Json EmojisService::EmojiAnalyticsData::ToJson() const {
  Json counts = Json::object();
  for (const auto& [name, count] : EmojiTypesCounts) counts[name] = count;
  return {{"TotalEmojisPresented", TotalEmojisPresented}, {"EmojiTypesCounts", counts}};
}

void EmojisService::TrackEmojiAnalytics() const {
  // The counts travel as JSON text inside one parameter. They are running totals: 4 shown by
  // second 15 and 3 more by second 30 are reported as 4, then 7.
  TrackMatchMoment(AnalyticsEventName, {{"emoji_presented", m_analyticsData.ToJson().dump()}});
}

}  // namespace game
