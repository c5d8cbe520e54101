#pragma once
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "game/meta/AchievementKeys.h"

namespace game {
using namespace engine;

class SkinParameters;

// A goal for one of the counters. Once reached it stays reached.
class Achievement : public Component {
public:
  static constexpr const char *KEY_ACHIEVEMENT_VALIDATED = "{0}_v", *KEY_ACHIEVEMENT_BEST = "{0}_b";
  std::string achievementId;
  int unlockableSkinId = 0;
  std::string description;  // {X}: the goal
  int objective = 1;
  bool hasProgression = false, hasBestScore = false;
  AchievementKeys CurrentStateKey = AchievementKeys::Example;
  int bestScore = 0;
  bool isValidated = false, isStarted = false;

  virtual int GetCurrentState() const { return isValidated ? GetObjective() : GetRealCurrentState(); }
  virtual int GetRealCurrentState() const { return 1; }
  virtual int GetObjective() const { return objective; }
  virtual std::string GetDescription() const;
  virtual int GetBest() const { return bestScore; }
  virtual bool IsValid() const { return GetCurrentState() >= GetObjective(); }
  void CheckValidation();
  void Describe(Fields&) override;

protected:
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  virtual void OnValidation() {}
  void Load();  // what was reached before

private:
  bool IsDone() const;
  void Validate();
};

class GenericHoleAchievement : public Achievement {  // belongs to a hole to wear
public:
  Ref<SkinParameters> skinParameters;
  bool deactivateWhenNewAchievements = false;
  int GetRealCurrentState() const override;
  std::string GetDescription() const override;
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void Initialize();
};

class ListedAchievement : public Achievement {  // stands in the panel
public:
  int objectiveRank = 0, rewardedPoints = 0;
  Ref<Sprite> icon;
  Ref<SkinParameters> skinParameters;
  const std::string& Id() const { return achievementId; }
  bool Claimed() const;
  bool TryClaim();  // true: now, and for the only time
  int GetRealCurrentState() const override;
  std::string GetDescription() const override;
  void Check();  // the panel asks; none of them stands in a scene
  void Describe(Fields&) override;

private:
  void OnStarted() override;
  void OnValidation() override;
  bool m_isLoaded = false;
};

}  // namespace game
