/*
 * Holds the player's settings and progress in memory and stores them in Preferences. Instance
 * makes the one object on first request and calls LoadData; SaveData writes the fields back when
 * the game loses focus, when the object is destroyed and after several of the setters. Skin use,
 * captured animals, the last connection and the total mass bypass SaveData and are stored as soon
 * as they change. LoadData and SaveData share the names in Keys, so a new stored field needs a
 * line in both.
 */
#include "game/player/PlayerData.h"

#include "engine/base/Culture.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "game/core/BinaryPrefs.h"
#include "game/core/GameModeParameters.h"
#include "game/core/SerializableDateTime.h"
#include "game/levels/GameModeManager.h"
#include "game/player/HapticFeedbackSwitch.h"
#include "game/system/AppSession.h"
#include "game/system/FeatureManager.h"

namespace game {

namespace {

namespace Keys {  // of stored values: with another one, a player loses what he has
// SkinUse and Animal are only beginnings of keys: skin 3 is counted under "h3", a captured bear
// under "Ach_Bear".
constexpr const char *Name = "a", *NameChanged = "a2", *Skin = "b", *Character = "bb2", *Xp = "c",
                     *MissionsCompleted = "missions_completed", *LastTimeRewarded = "L}", *BestScoreSpeedRun = "d", *BestScoreTimer = "f",
                     *LastMode = "e", *UnlockedSkins = "g", *UnlockedCharacters = "gg2", *UnlockedMaps = "l", *Sound = "s",
                     *Music = "sound_music", *Vibrations = "i", *LowGraphics = "k", *LastMap = "m", *NextForcedMap = "next_forced_map",
                     *NormalLevels = "normal_level_completed", *AvatarChanged = "AvatarChanged", *Avatar = "Avatar", *BestScoreMaps = "d2",
                     *TotalMass = "mass_collected_player", *LastConnection = "j", *SkinUse = "h", *Animal = "Ach_";
}

// Skins with ids up to 12 are open to everyone and need no entry in the list of unlocked ones.
constexpr int BuiltInSkins = 13;

std::string Now() { return SerializableDateTime::currentDateTimeUtc().Text("G", Culture::Invariant()); }

std::vector<std::string> Split(const std::string& text) {  // keeps empty pieces
  // Starts with one piece, so an empty text gives one empty piece and not an empty list.
  std::vector<std::string> pieces(1);
  for (const char letter : text) {
    if (letter == ';')
      pieces.emplace_back();
    else
      pieces.back() += letter;
  }
  return pieces;
}

std::string Join(const std::vector<std::string>& pieces) {
  std::string text;
  // The first piece is known by its address, not by the text being empty. An empty piece in front
  // thus keeps its separator: "" and "13" give ";13", which Split turns back into the same two.
  for (const std::string& piece : pieces) text += (&piece == pieces.data() ? "" : ";") + piece;
  return text;
}

bool Contains(const std::vector<std::string>& list, const std::string& item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

// Only a stored 1 counts as true; otherwise is used when the key is missing.
bool GetBool(const char* key, bool otherwise) { return Preferences::GetInt(key, otherwise) == 1; }

}  // namespace

const std::vector<std::string> PlayerData::animalList{"Bear",  "Cat",     "Cow",    "Deer",  "Elephant", "Giraffe",
                                                      "Horse", "Penguin", "Rabbit", "Snake", "Spider",   "Wolf"};

static PerRun<Ref<PlayerData>> s_instance;

bool PlayerData::IsInstanceCreated() { return bool(*s_instance); }

Ref<PlayerData> PlayerData::Instance() {
  // While the game quits no new object is made, so the result can be empty then.
  if (*s_instance || Application::IsQuitting()) return *s_instance;
  const Ref<SceneObject> object = SceneObject::Make("[PLAYER_DATA]");
  object->KeepAcrossLoads();
  *s_instance = object->Add<PlayerData>();
  (*s_instance)->LoadData();
  return *s_instance;
}

void PlayerData::OnCreated() {
  m_lastTimeRewarded = Now();
  // A game in the background may be ended without OnDestroyed being called, so this is the
  // dependable moment to save.
  Application::focusChanged.Add(this, [this](bool hasFocus) {
    if (!hasFocus) SaveData();
  });
}

void PlayerData::OnDestroyed() { SaveData(); }

// ---- Switches

void PlayerData::SetSfxEnabled(bool enabled) {
  m_sfx = enabled;
  onSfxSettingsChanged.Raise(enabled);
}

void PlayerData::SetMusicEnabled(bool enabled) {
  m_music = enabled;
  onMusicSettingsChanged.Raise(enabled);
}

void PlayerData::SetVibrationEnabled(bool enabled) {
  // The switch keeps its own state, so both have to change together.
  m_vibrations = enabled;
  HapticFeedbackSwitch::SetEnabled(enabled);
}

// ---- What the player has done

double PlayerData::TotalMass() {
  // Below 0 means not read yet. SetTotalMass admits nothing below 0, so the stored value is read
  // at most once.
  if (m_totalMass < 0) m_totalMass = BinaryPrefs::GetDouble(Keys::TotalMass);
  return m_totalMass;
}

void PlayerData::SetTotalMass(double value) {
  m_totalMass = std::max(value, 0.);
  BinaryPrefs::SetDouble(Keys::TotalMass, m_totalMass);
}

// Changes only the memory, whatever the old score was; KeepIfBest compares and saves.
void PlayerData::SetBestScore(const std::string& mode, float score) { m_bestScoreMaps["City" + mode] = score; }

void PlayerData::KeepIfBest(const std::string& mode, float score) {
  // A mode without a score counts as 0, so a score of 0 or less is never kept this way.
  if (score <= GetBestScore(mode)) return;
  SetBestScore(mode, score);
  SaveData();
}

float PlayerData::GetBestScore(const std::string& mode) const {
  const float* score = m_bestScoreMaps.Find("City" + mode);
  return score ? *score : 0;
}

void PlayerData::RegisterSkinUse(int index) { Preferences::Count(Keys::SkinUse + std::to_string(index)); }
bool PlayerData::HasUsedSkin(int index) const { return Preferences::Has(Keys::SkinUse + std::to_string(index)); }

void PlayerData::AddCapturedAnimal(const std::string& animalId) { Preferences::Count(Keys::Animal + animalId); }
bool PlayerData::HasCapturedAnimal(const std::string& animalId) const { return Preferences::GetInt(Keys::Animal + animalId) > 0; }
// Counts only the names in animalList; an id outside it can be stored but doesn't show up here.
int PlayerData::GetCapturedAnimalsCount() const {
  return int(std::count_if(animalList.begin(), animalList.end(), [this](const std::string& id) { return HasCapturedAnimal(id); }));
}

void PlayerData::SetLastTimeAsNow() { Preferences::Set(Keys::LastConnection, Now()); }

DateTime PlayerData::GetLastTime() {
  DateTime time;
  // With nothing stored, the present time is parsed instead. A text that can't be read is replaced
  // by the present time, so that the next call succeeds.
  if (DateTime::TryParse(Preferences::GetText(Keys::LastConnection, Now()), time)) return time;
  SetLastTimeAsNow();
  return SerializableDateTime::currentDateTimeUtc();
}

// ---- Skins and characters

bool PlayerData::IsSkinUnlocked(int skinId) const {
  const Ref<AppSession> app = FindFirst<AppSession>();
  // Either switch opens all skins without touching the stored list.
  if ((app && app->DebugParameters.ShowAllSkins) || FeatureManager::Config.UnlockAllSkins) return true;
  return skinId < BuiltInSkins || Contains(m_unlockedSkins, std::to_string(skinId));
}

void PlayerData::SetSkinUnlocked(int skinId) {
  // Checking first avoids duplicates, but also adds nothing for a built-in skin or while all skins
  // are open.
  if (!IsSkinUnlocked(skinId)) m_unlockedSkins.push_back(std::to_string(skinId));
  SaveData();
}

void PlayerData::SetSkinLocked(int skinId) {
  // A built-in skin stays unlocked, since it doesn't depend on the list.
  std::erase(m_unlockedSkins, std::to_string(skinId));
  SaveData();
}

bool PlayerData::IsCharacterUnlocked(const std::string& id) const {
  return FeatureManager::Config.UnlockAllSkins || Contains(m_unlockedCharacters, id);
}

void PlayerData::SetCharacterUnlocked(const std::string& id) {
  if (IsCharacterUnlocked(id)) return;
  m_unlockedCharacters.push_back(id);
  SaveData();
}

void PlayerData::SetCharacterLocked(const std::string& id) {
  if (std::erase(m_unlockedCharacters, id) > 0) SaveData();
}

// ---- Storing

void PlayerData::LoadData() {
  using P = Preferences;
  Pseudo = P::GetText(Keys::Name, DEFAULT_PLAYER_NAME);
  NameChanged = GetBool(Keys::NameChanged, false);
  Xp = P::GetInt(Keys::Xp);
  MissionsCompleted = P::GetInt(Keys::MissionsCompleted);
  BestScoreSpeedRun = P::GetFloat(Keys::BestScoreSpeedRun);
  BestScoreTimer = P::GetInt(Keys::BestScoreTimer);
  LastMode = P::GetText(Keys::LastMode, "Timer");
  // Goes through the setter so that the haptic switch learns the stored value. The two sound
  // settings are assigned directly, which raises no events while loading.
  SetVibrationEnabled(GetBool(Keys::Vibrations, true));
  m_sfx = GetBool(Keys::Sound, true);
  // Without a stored music setting, music follows the sound setting, which therefore has to be
  // read first.
  m_music = GetBool(Keys::Music, m_sfx);
  m_lastTimeRewarded = P::GetText(Keys::LastTimeRewarded, m_lastTimeRewarded);
  NormalLevelCompletedCount = P::GetInt(Keys::NormalLevels, NormalLevelCompletedCount);
  LowGraphicSettings = GetBool(Keys::LowGraphics, false);
  m_unlockedSkins = Split(P::GetText(Keys::UnlockedSkins));
  m_unlockedCharacters = Split(P::GetText(Keys::UnlockedCharacters));
  m_unlockedMaps = Split(P::GetText(Keys::UnlockedMaps));
  Skin = P::GetInt(Keys::Skin);
  Character = P::GetText(Keys::Character, "default");
  NextForcedMap = P::GetText(Keys::NextForcedMap);
  LastMap = P::GetText(Keys::LastMap, "City");
  // Must come after BestScoreTimer is read, because that value may fill the scores.
  LoadBestScores();
  if (!P::Has(Keys::LastConnection)) SetLastTimeAsNow();
  Avatar = P::GetText(Keys::Avatar, DEFAULT_AVATAR);
  AvatarChanged = GetBool(Keys::AvatarChanged, false);
}

void PlayerData::LoadBestScores() {
  // SaveData writes this key even without scores, so the part below the loop serves only players
  // who have never saved in this form.
  if (Preferences::Has(Keys::BestScoreMaps)) {
    for (const std::string& entry : Split(Preferences::GetText(Keys::BestScoreMaps))) {
      // The last underscore separates the number, so a mode's id may contain some itself:
      // "CityMy_Mode_12.5" gives "CityMy_Mode" and 12.5. The empty piece after the final semicolon
      // has none and is skipped.
      const size_t separator = entry.rfind('_');
      if (separator == std::string::npos) continue;
      std::string number = entry.substr(separator + 1);
      std::replace(number.begin(), number.end(), ',', '.');  // as earlier versions wrote it on some devices
      float score;
      // The stored name already starts with "City", so it goes straight into the map; SetBestScore
      // would add the prefix again. An unreadable number loses only its own entry.
      if (TryReadNumber(number, score)) m_bestScoreMaps[entry.substr(0, separator)] = score;
    }
    return;
  }
  const Ref<GameModeManager> modes = FindFirst<GameModeManager>();
  if (!modes) return;
  // Each mode that keeps a best score starts with the single score that was stored for all of
  // them.
  for (const Ref<GameModeParameters>& mode : modes->references.gameModes)
    if (mode && mode->hasBestScore) SetBestScore(mode->id, float(BestScoreTimer));
}

std::string PlayerData::BestScoresText() const {
  std::string text;
  // The invariant culture writes a decimal point whatever the device's language, as LoadBestScores
  // expects.
  for (auto [mode, score] : m_bestScoreMaps) text += mode + "_" + Argument(score).Text({}, Culture::Invariant()) + ";";
  return text;
}

void PlayerData::SaveData() {
  // The switches below are stored as 0 or 1, because GetBool reads integers.
  auto set = [](const char* key, Preferences::Value value) { Preferences::Set(key, std::move(value)); };
  set(Keys::Name, Pseudo);
  set(Keys::NameChanged, int32_t(NameChanged));
  set(Keys::Skin, Skin);
  set(Keys::Character, Character);
  set(Keys::Xp, Xp);
  set(Keys::MissionsCompleted, MissionsCompleted);
  set(Keys::BestScoreSpeedRun, BestScoreSpeedRun);
  set(Keys::BestScoreTimer, BestScoreTimer);
  set(Keys::LastMode, LastMode);
  set(Keys::Vibrations, int32_t(m_vibrations));
  set(Keys::Sound, int32_t(m_sfx));
  set(Keys::Music, int32_t(m_music));
  set(Keys::LowGraphics, int32_t(LowGraphicSettings));
  set(Keys::LastTimeRewarded, Now());
  set(Keys::UnlockedSkins, Join(m_unlockedSkins));
  set(Keys::UnlockedCharacters, Join(m_unlockedCharacters));
  set(Keys::UnlockedMaps, Join(m_unlockedMaps));
  set(Keys::LastMap, LastMap);
  set(Keys::NextForcedMap, NextForcedMap);
  set(Keys::BestScoreMaps, BestScoresText());
  set(Keys::Avatar, Avatar);
  set(Keys::AvatarChanged, int32_t(AvatarChanged));
}

}  // namespace game
