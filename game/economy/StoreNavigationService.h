#pragma once
#include "game/core/IService.h"

namespace game {

class UIService;
enum class CategoryType;

// The way to the store for all others.
class StoreNavigationService : public Object, public virtual IService {
public:
  explicit StoreNavigationService(Ptr<UIService> uiService) : m_uiService(std::move(uiService)) {}
  void Dispose() override {}
  bool IsStoreLocked() const;   // by the player's level
  bool IsStoreInReach() const;  // it is open, and the player at home
  void OpenStore(CategoryType);

private:
  Ptr<UIService> m_uiService;
};

}  // namespace game
