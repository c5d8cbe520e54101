#pragma once
#include "engine/scene/Asset.h"

namespace game {
using namespace engine;

class UIRoot;
class UIScreensDatabase;

class UIServiceSettings : public Asset {
public:
  Ref<UIRoot> UIRootTemplate;
  std::vector<Ref<UIScreensDatabase>> ScreenDatabases;  // the first entry of a type counts
  void Describe(Fields&) override;
};

}  // namespace game
