#pragma once
#include <vector>

#include "engine/scene/Asset.h"

namespace game {
using namespace engine;

// An ordered list of items that belong to it.
template <class TItem> class Registry : public Asset {
public:
  std::vector<Ref<TItem>> items;
  int Count() const { return int(items.size()); }
  void AddItem(Ref<TItem> item) {
    if (!item) return;
    item->registry = static_cast<decltype(item->registry.Get())>(this);
    items.push_back(item);
  }
  void OnLoaded() override {  // content lists the items alone
    for (Ref<TItem>& item : items)
      if (item) item->registry = static_cast<decltype(item->registry.Get())>(this);
  }
  void Describe(Fields& f) override { f(NAMED(items)); }
};

template <class TRegistry> class RegistryItem : public Asset {
public:
  Ref<TRegistry> registry;  // the owner
};

}  // namespace game
