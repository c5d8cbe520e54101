#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/UIComponent.h"
#include "game/core/IService.h"
#include "game/economy/InventoryService.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Text;
class UIParticles;
}  // namespace engine

namespace game {

class CurrencyBar;
class UIStateToggle;
enum class CategoryType;
struct UnsuccessfulStoreCurrencyPayment;

// A counter that follows one balance: gains fly to it before it counts up.
class CurrencySlot : public UIComponent {
public:
  game::ResourceType ResourceType() const { return m_resourceType; }
  bool InitialHasStoreButton = false;
  bool IsInFront() const { return !m_lifters.empty(); }
  bool IsShown() const { return object->IsActiveSelf() && !m_isAside; }  // also without who lifts it
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void SetAsStoreButton(bool);
  // Above all screens, without its store button, until all who lifted it have let it go. A hidden one hides again then.
  void BringToFront(Ref<Component> by), ReturnToBack(Ref<Component> by);
  Ref<Transform> GetResourceAttractorTarget() const;
  bool IsGaining() const;                // it flies there yet
  void BurstFrom(const RectTransform&);  // what it has just gained, out of the middle of that; else of the screen's
  virtual void UpdateCurrencyValue(int amount);
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSeenAmountChanged(game::ResourceType);
  void OnInventoryChanged(game::ResourceType, int before, int change, const InventoryTransactionTrackingData&);
  void OnUnsuccessfulPayment(const UnsuccessfulStoreCurrencyPayment&);
  void OnClickOpenStore();
  void SetShown(bool);
  void StandAside(bool);  // while it is lifted from hiding: others have taken its place
  int Seen() const { return m_inventoryService->GetSeenAmount(m_resourceType); }
  Task<> Animate(bool withParticles);

  game::ResourceType m_resourceType = ResourceType::Coins;
  bool m_autoRegisterToHomeUIService = true, hasStoreButton = false, m_isAside = false;
  Vec2 m_aside{0};  // how far
  Ref<Image> currencyIcon;
  Ref<Text> currencyValue;
  Ref<Button> storeButton;
  CategoryType shopCategory{};
  Ref<SceneObject> currencyParticlesPrefab;
  Ref<UIParticles> _currencyParticles;
  Ref<Canvas> m_sortingOverrideCanvas;
  std::vector<Ref<Component>> m_lifters;
  Ptr<InventoryService> m_inventoryService;
  Ptr<SignalService> m_signalService;
  Ptr<Tween> m_counting;
  float m_fontSize = 0;  // of short numbers; 0: not known yet
  int m_animation = 0;   // the newest one writes
  int m_shown = 0;
  double m_landing = 0;  // when the last gain has flown here
};

// The strip of counters at the top.
class CurrencyBar : public UIComponent {
public:
  enum class State { Lobby, Shop, Skins, Arena, Gameplay };
  void SetState(State);
  void HideAll();
  bool IsCurrencySlotVisible(ResourceType) const;
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  std::vector<Ref<CurrencySlot>> m_currencySlots;
  std::vector<Vec2> m_narrowPlaces;  // left edge and width of each, where lives and energy both need one
  float m_narrowScale = 1;           // of all then
  Ref<UIStateToggle> m_stateToggle;
};

// Owns a scene's bar, and finds its counters for those who lift or hide one.
class CurrencyBarUIService : public Object, public virtual IService {
public:
  void Dispose() override;
  void InstantiateHUD(Ref<Transform> parent);
  void ClearHUD();
  void RegisterCurrencySlot(Ref<CurrencySlot>);  // takes the place of one that is out of sight
  void UnregisterCurrencySlot(const Ref<CurrencySlot>&);
  bool TryGetCurrencySlot(ResourceType, Ref<CurrencySlot>&) const;
  static void BringToFront(ResourceType, Ref<Component> by);  // its counter, where the scene has one
  static void ReturnToBack(const Ref<Component>& by);         // all that it has lifted
  static bool BurstFrom(ResourceType, const RectTransform&);  // right after a gain: what it comes out of; false: nothing counts it
  static bool AreGainsFlying();                               // to any counter
  void LockCurrencySlots(bool isLocked);                      // no way to the store from there
  Ref<game::CurrencyBar> CurrencyBar() const { return m_currencyBar; }
  const OrderedMap<ResourceType, Ref<CurrencySlot>>& CurrencySlotsByType() const { return m_currencySlotsByType; }

private:
  Ref<game::CurrencyBar> m_currencyBar;
  OrderedMap<ResourceType, Ref<CurrencySlot>> m_currencySlotsByType;
};

// On a screen: which counters it shows and hides while it is there.
class CurrrencySlotVisibility : public Component {
public:
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields&) override;

private:
  bool m_hideAll = false;
  std::vector<ResourceType> m_slotsToHide, m_slotsToShow;
  std::vector<Ref<CurrencySlot>> m_hiddenSlots, m_shownSlots;
};

}  // namespace game
