/*
 * Declares the looks of hard levels, the service that judges the difficulty, and the component
 * that tints a hole by it. The settings asset is handed to the service on construction and reached
 * through Settings(). The component keeps neither; it looks the service up each time it needs a
 * colour, so both must be in place by then.
 */
#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "game/core/IService.h"
#include "game/core/SerializableDictionary.h"
#include "game/levels/LevelConfig.h"

namespace game {

// Special does not count as hard, though it isn't Normal either.
inline bool IsHard(LevelDifficulty difficulty) { return difficulty == LevelDifficulty::Hard || difficulty == LevelDifficulty::SuperHard; }

// How home and the popup before a match look on hard levels.
class HardLevelsServiceSettings : public Asset {
public:
  struct ColorsByDifficultyDictionary {
    SerializableDictionary<LevelDifficulty, Color> Colors;
    // White unless the asset says otherwise; it stands in for each difficulty without an entry, so
    // a table may leave some out.
    Color FallbackColor{1, 1, 1, 1};
    Color Get(LevelDifficulty difficulty) const {
      const Color* color = Colors.Find(difficulty);
      return color ? *color : FallbackColor;
    }
    void Describe(Fields&);
  };
  float _tutorialSpotlightScale = 1, _tutorialSpotlightVerticalOffset = 0, _tutorialSpeechBubbleVerticalOffset = 0;
  Ref<Texture> _homeBackgroundPatternNormalSprite, _homeBackgroundPatternHardSprite;  // they repeat
  Ref<Sprite> _homeCurrentLevelRingNormalSprite, _homeCurrentLevelRingHardSprite;
  // These have no Normal counterpart here, unlike the sprites and the colours of the level text.
  Color _homeEnvironmentSkyHardColor, _homeEnvironmentEquatorHardColor, _homeEnvironmentGroundHardColor;
  Ref<Sprite> _backgroundPlateNormalSlicedSprite, _backgroundPlateHardSlicedSprite;
  Ref<Sprite> _boostersPlateNormalSlicedSprite, _boostersPlateHardSlicedSprite;
  Ref<Sprite> _closeButtonNormalSprite, _closeButtonHardSprite;
  Color _levelTextNormalColor, _levelTextHardColor;
  ColorsByDifficultyDictionary m_3dHoleColorByDifficulty, m_3dTextColorByDifficulty;
  Color Get3DHoleColorForDifficulty(LevelDifficulty difficulty) const { return m_3dHoleColorByDifficulty.Get(difficulty); }
  Color Get3DTextColorForDifficulty(LevelDifficulty difficulty) const { return m_3dTextColorByDifficulty.Get(difficulty); }
  void Describe(Fields&) override;
};

// Says how hard the next level is, and explains each difficulty once.
class HardLevelService : public Object, public virtual IService {
public:
  // None means that there is nothing to explain. The names of the others end up in preference
  // keys.
  enum class TutorialId { None, HardLevel, SuperHardLevel };
  explicit HardLevelService(Ref<HardLevelsServiceSettings> settings) : m_hardLevelData(std::move(settings)) {}
  // Settings() gives null from here on, so nobody may ask for colours through it after this.
  void Dispose() override { m_hardLevelData = nullptr; }
  Ref<HardLevelsServiceSettings> Settings() const { return m_hardLevelData; }
  bool IsFeatureActive() const;
  LevelDifficulty GetCurrentLevelDifficulty() const;  // Normal while the feature is off
  static TutorialId GetTutorialIdForLevelDifficulty(LevelDifficulty);
  bool MustShowDifficultyTutorialForCurrentLevel() const;
  std::string GetTutorialTextForLevelDifficulty(LevelDifficulty) const;
  bool IsTutorialCompleted(TutorialId) const;
  void SetTutorialCompleted(TutorialId, bool completed);
  void SetCurrentTutorialCompleted();

private:
  Ref<HardLevelsServiceSettings> m_hardLevelData;
};

// Tints a hole that is on show by the difficulty of the next level.
class HardLevelHoleVisualsChanger : public Component {
public:
  // Has to match the name of the property in the hole's shader, or the tint won't show.
  static constexpr const char* TintPropertyName = "_Tint";
  void OnStarted() override;
  void UpdateHoleVisualsForDifficulty(LevelDifficulty);
  void ChangeHoleColor(Color);
  void DEBUG_TestNormal() { UpdateHoleVisualsForDifficulty(LevelDifficulty::Normal); }
  void DEBUG_TestHard() { UpdateHoleVisualsForDifficulty(LevelDifficulty::Hard); }
  void DEBUG_TestSuperHard() { UpdateHoleVisualsForDifficulty(LevelDifficulty::SuperHard); }
  void Describe(Fields&) override;

private:
  // Must be set before a colour is applied, as ChangeHoleColor goes straight to its block.
  Ref<Renderer> m_holeMeshRenderer;
  // When off, the hole stays as it is until someone calls one of the update methods.
  bool m_applyOnStart = true;
};

}  // namespace game
