#pragma once
#include "game/system/RemoteConfig.h"

namespace game {

struct BotsConfig : RemoteConfig {
  float BotsUnstuckTimeout = 2;  // seconds that a rival waits at what it can't eat
  void Describe(Fields&) override;
};

// Steps: each value holds up to its key, the last one beyond.
class IntToFloatMap {
public:
  IntToFloatMap() = default;
  IntToFloatMap(const std::string& text, const std::string& fallback);  // a damaged or empty text is told, and the other one read
  float GetValue(int key) const;

private:
  struct Entry {
    int key = 0;
    float value = 0;
    void Describe(Fields&);
  };
  void Read(const std::string& text);
  std::vector<Entry> m_values;
};

struct BotsAIConfig : RemoteConfig {
  bool isEnabled = false;                  // rivals play by the factors below instead of by difficulty
  float baseEnemyHoleSearchRadius = 1000;  // squared, times aggressiveness and width
  std::string gamesPlayedAggressiveness = Levels, gamesPlayedSmartness = Levels, gamesPlayedPvPOriented = Levels;
  std::string matchDurationAggressiveness = Seconds;
  float holeSearchCooldownMin = 5, holeSearchCooldownMaxMin = 10, holeSearchCooldownMaxA = 50, holeSearchCooldownMaxB = 75;
  float chaseTargetHoleTimerMinA = 3, chaseTargetHoleTimerMinB = 7, chaseTargetHoleTimerMaxA = 5, chaseTargetHoleTimerMaxB = 10;
  // Metres from rim to rim at which a bigger rival turns away from the player, unless it hunts in earnest; below 0: never.
  float feintDistance = -1;
  float dangerCheckPause = 0;  // seconds after a look round that found no danger; 0: it never looks again

  static constexpr const char* Levels =
      R"({"values": [{"key": 5, "value": 0.25}, {"key": 10, "value": 0.5}, {"key": 20, "value": 0.75},]})";
  static constexpr const char* Seconds = R"({"values": [{"key": 20, "value": 0.1}, {"key": 60, "value": 0.5}, {"key": 120, "value": 1},]})";
  void Describe(Fields& f) override;
};

}  // namespace game
