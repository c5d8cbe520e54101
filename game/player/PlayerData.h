#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// The player's settings and profile. Plain members are stored by the next SaveData.
class PlayerData : public Component {
public:
  static constexpr const char *DEFAULT_PLAYER_NAME = "Player", *DEFAULT_AVATAR = "DefaultPP";  // the latter: he hasn't chosen one
  static Ref<PlayerData> Instance();                                                           // made by the first request
  static bool IsInstanceCreated();

  std::string Pseudo, Avatar;
  bool NameChanged = false, AvatarChanged = false;
  int Skin = 0;
  std::string Character;
  int Xp = 0;
  int CurrentSessionPlayedGamesCount = 0;  // not stored
  int MissionsCompleted = 0;
  float BestScoreSpeedRun = 0;
  int BestScoreTimer = 0;
  std::string LastMode;                // the game mode's id
  std::string LastMap, NextForcedMap;  // scenes' names; none: any map
  bool LowGraphicSettings = false;
  int NormalLevelCompletedCount = 0;  // read, but never stored

  bool IsSfxEnabled() const { return m_sfx; }
  bool IsMusicEnabled() const { return m_music; }
  bool IsVibrationEnabled() const { return m_vibrations; }
  void SetSfxEnabled(bool), SetMusicEnabled(bool), SetVibrationEnabled(bool);
  Event<bool> onSfxSettingsChanged, onMusicSettingsChanged;  // at every call, also with the value that was there

  double TotalMass();               // of all that was ever eaten
  void SetTotalMass(double value);  // stored at once
  void SetBestScore(const std::string& mode, float score);
  void KeepIfBest(const std::string& mode, float score);  // stored at once
  float GetBestScore(const std::string& mode) const;

  bool IsSkinUnlocked(int skinId) const, IsCharacterUnlocked(const std::string& id) const;
  void SetSkinUnlocked(int skinId), SetSkinLocked(int skinId);
  void SetCharacterUnlocked(const std::string& id), SetCharacterLocked(const std::string& id);
  void RegisterSkinUse(int index);
  bool HasUsedSkin(int index) const;

  DateTime GetLastTime();  // the last connection
  void SetLastTimeAsNow();
  std::string LastTimeRewarded() const { return m_lastTimeRewarded; }

  static const std::vector<std::string> animalList;
  bool HasCapturedAnimal(const std::string& animalId) const;
  void AddCapturedAnimal(const std::string& animalId);
  int GetCapturedAnimalsCount() const;

  void LoadData(), SaveData();

private:
  void OnCreated() override;
  void OnDestroyed() override;
  void LoadBestScores();
  std::string BestScoresText() const;
  bool m_sfx = true, m_music = true, m_vibrations = true;
  std::string m_lastTimeRewarded;
  std::vector<std::string> m_unlockedSkins, m_unlockedCharacters, m_unlockedMaps;
  OrderedMap<std::string, float> m_bestScoreMaps;
  double m_totalMass = -1;  // not read yet
};

}  // namespace game
