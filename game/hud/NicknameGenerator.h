#pragma once
#include "game/core/PseudoPool.h"

namespace game {

class NicknameGenerator : public PseudoPool {  // keeps the parts of which its names were made
public:
  std::vector<std::string> names, additionalNames;
  void Describe(Fields& f) override {
    PseudoPool::Describe(f);
    f(NAMED(names))(NAMED(additionalNames));
  }
};

}  // namespace game
