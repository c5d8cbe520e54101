#pragma once
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Type.h"

namespace game {
using namespace engine;

// A list whose items keep their own classes in content: [{"RewardSkin": {…}}, {"RewardCurrency": {…}}].
template <class TBaseType> class PolymorphicList : public std::vector<Ptr<TBaseType>> {
public:
  using List = std::vector<Ptr<TBaseType>>;
  using List::List;
  static const Type& BaseType() { return TypeOf<TBaseType>(); }  // for tools that offer the derived classes
  void Describe(Fields& fields) { engine::detail::Visit(fields, static_cast<List&>(*this)); }
};

}  // namespace game
