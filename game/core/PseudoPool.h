#pragma once
#include <string>
#include <vector>

#include "engine/scene/Asset.h"

namespace game {
using namespace engine;

// Names for players who aren't there.
class PseudoPool : public Asset {
public:
  std::string GetRandomString(int minCharacterCount, int maxCharacterCount) const;  // between both, none included; -1: no upper one
  void PrintAllStrings();                                                           // into the log and onto the clipboard
  void Describe(Fields&) override;

private:
  std::vector<std::string> _strings;
};

}  // namespace game
