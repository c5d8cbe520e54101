#pragma once
#include "game/ui/UIRoot.h"
#include "game/ui/UIScreensDatabase.h"

namespace game {

class UIServiceSettings : public Asset {
public:
  Ref<UIRoot> UIRootTemplate;
  std::vector<Ref<UIScreensDatabase>> ScreenDatabases;  // the first entry of a type counts
  void Describe(Fields& fields) override { fields(NAMED(UIRootTemplate))(NAMED(ScreenDatabases)); }
};

}  // namespace game
