#pragma once
#include <string>
#include <vector>

#include "game/levels/GoalKind.h"
#include "game/levels/UniqueObjectItem.h"

namespace game {
using namespace engine;

// One goal of a level.
struct ILevelGoalData {
  virtual ~ILevelGoalData() = default;
  virtual LevelGoalType GoalType() const = 0;
  GoalKind Kind() const { return GoalKind::Of(GoalType()); }
  virtual Ref<game::UniqueObjectItem> UniqueObjectItem() const = 0;  // none: it counts no special kind
  virtual Ref<Sprite> Icon() const = 0;
  virtual Ref<Sprite> ParticleIcon() const = 0;  // none: its points fly
  virtual int GoalTarget() const = 0;
  virtual std::string GoalDescription() const = 0;
};

class LevelGoalData : public Object, public ILevelGoalData {
public:
  LevelGoalType m_goalType = LevelGoalType::None;
  int m_goalTarget = 0;
  Ref<game::UniqueObjectItem> m_eatUniqueObject;

  LevelGoalType GoalType() const override { return m_goalType; }
  Ref<game::UniqueObjectItem> UniqueObjectItem() const override { return m_eatUniqueObject; }
  Ref<Sprite> Icon() const override;
  Ref<Sprite> ParticleIcon() const override { return m_eatUniqueObject ? m_eatUniqueObject->ParticleSprite() : nullptr; }
  int GoalTarget() const override { return m_goalTarget; }
  std::string GoalDescription() const override;
  std::string ToString() const;  // as goal text
  void SetData(LevelGoalType type, int target);
  void SetUniqueItem(const std::string& uniqueObjectId);
  void Describe(Fields&) override;
};

// Reads goal texts: "{Score, 1500}{Eat, 10, City-Cone}{Loot, City-Chest}".
struct LevelGoalDataParser {
  static std::vector<Ptr<LevelGoalData>> ParseAll(const std::string& input);  // what stands outside the braces is passed by
  static Ptr<LevelGoalData> Parse(const std::string& input);                  // one goal; throws when it is damaged
};

}  // namespace game
