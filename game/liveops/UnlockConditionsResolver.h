/*
 * Splits unlock conditions by key: UnlockConditionsResolver looks up the resolver of each key,
 * which judges its number and formats it. Only Level is set up, so another key needs an entry in
 * the constructor.
 */
#pragma once
#include "game/liveops/LiveEventConfig.h"

namespace game {

struct IUnlockConditionResolver {
  virtual ~IUnlockConditionResolver() = default;
  virtual bool Resolve(int value) const = 0;
  virtual std::string FormatValue(int value) const = 0;  // as the player reads it
};

class LevelUnlockConditionResolver : public Object, public virtual IUnlockConditionResolver {
public:
  bool Resolve(int value) const override;
  std::string FormatValue(int value) const override;
};

// Whether the player has come far enough.
class UnlockConditionsResolver {
public:
  UnlockConditionsResolver() { m_resolvers[ConditionKeys::Level] = Make<LevelUnlockConditionResolver>(); }
  bool Resolve(const OrderedMap<ConditionKeys, int>& conditions) const;
  std::string GetUnlockConditionsString(const OrderedMap<ConditionKeys, int>& conditions) const;  // "8"

private:
  // nullptr for a key without a resolver, so check before use.
  const IUnlockConditionResolver* Find(ConditionKeys) const;
  OrderedMap<ConditionKeys, Ptr<IUnlockConditionResolver>> m_resolvers;
};

}  // namespace game
