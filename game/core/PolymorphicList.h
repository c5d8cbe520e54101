#pragma once
#include <vector>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// A list whose items keep their own classes in content: [{"RewardSkin": {…}}, {"RewardCurrency": {…}}].
template <class TBaseType> class PolymorphicList : public std::vector<Ptr<TBaseType>> {
public:
  using List = std::vector<Ptr<TBaseType>>;
  using List::List;
  void Describe(Fields& fields) { engine::detail::Visit(fields, static_cast<List&>(*this)); }
};

}  // namespace game
