#pragma once
#include "engine/base/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Asset.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"

namespace game {

class GameHudService;
class GameSessionService;

class EmojisServiceData : public Asset {
public:
  static constexpr float DefaultEmojiScale = 1;
  struct EmojisList {
    std::vector<Ref<Sprite>> Emojis;
    void Describe(Fields&);
  };
  float m_emoteDuration = 1.5f;       // seconds that one stays
  float m_maxSimultaneousEmotes = 6;  // a new one comes only while fewer are seen
  SerializableDictionary<std::string, EmojisList> m_emojisListByName;
  SerializableDictionary<int, float> m_emojiCustomScalesByHoleLevel;  // below 0: none for such a hole
  const std::vector<Ref<Sprite>>& GetEmojisListByName(const std::string& name) const;
  float GetEmojiCustomScaleForHoleLevel(int level) const;
  void Describe(Fields&) override;
};

// What people feel as they drop into a hole.
class EmojisService : public Object, public virtual IService {
public:
  EmojisService(Ref<EmojisServiceData> config, Ptr<GameHudService>, Ptr<GameSessionService>);
  void Dispose() override;
  void ShowEmoji(Vec3 worldPosition, int holeLevel);  // if it is time for one
  int TotalEmojisPresented() const { return m_analyticsData.TotalEmojisPresented; }

private:
  struct EmojiAnalyticsData {
    int TotalEmojisPresented = 0;
    OrderedMap<std::string, int> EmojiTypesCounts;
    Json ToJson() const;
  };
  bool ShouldShowEmojiForHoleLevel(int level) const;
  Ref<Sprite> GetNextEmoji();  // each one once before any comes again
  void TrackEmojiShown(const Sprite&);
  void OnGameTick(int secondsElapsed, int secondsRemaining);
  void TrackEmojiAnalytics() const;
  std::vector<Ref<Sprite>> m_shuffledBag;
  size_t m_currentIndex = 0;
  Ptr<GameHudService> m_gameHudService;
  Ref<EmojisServiceData> m_config;
  OrderedMap<int, float> m_showEmojiChanceByHoleLevel;  // from 0 to 1
  bool m_isEmojiShowingEnabled = false;
  Ptr<GameSessionService> m_gameSessionService;
  EmojiAnalyticsData m_analyticsData;
};

}  // namespace game
