/*
 * Keeps the balance counters on screen in step with the inventory and lets other code borrow them.
 * Counters enter themselves in the scene's service by resource type, and static calls such as
 * BringToFront find them there. An inventory event leads to Animate, which sends particles, waits,
 * then counts up through UpdateCurrencyValue; a counter out of sight takes the new number at once.
 * Whether a counter is visible depends on its active flag, its list of lifters and its aside flag
 * together, so change these through SetShown, BringToFront and ReturnToBack.
 */
#include "game/economy/CurrencyBar.h"

#include <algorithm>
#include <limits>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIParticles.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/ResourceViewFactory.h"
#include "game/economy/ShopData.h"  // content names its categories
#include "game/economy/StoreNavigationService.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/ui/UIService.h"
#include "game/ui/UIStateToggle.h"

namespace game {

class StoreScreen;

// Looks the service up anew on each call and gives null where the scene has none, so callers test
// the result first.
static Ptr<CurrencyBarUIService> BarService() {
  Ptr<CurrencyBarUIService> service;
  ServiceLocator::TryGetSceneService(service);
  return service;
}

// ---- One counter

void CurrencySlot::Describe(Fields& f) {
  f(NAMED(m_resourceType))(NAMED(m_autoRegisterToHomeUIService))(NAMED(hasStoreButton))(NAMED(currencyIcon))(NAMED(currencyValue));
  f(NAMED(storeButton))(NAMED(shopCategory))(NAMED(currencyParticlesPrefab))(NAMED(m_aside));
  UIComponent::Describe(f);
}

// The initial store button flag is kept apart because SetAsStoreButton overwrites hasStoreButton,
// and LockCurrencySlots must still know which counters had a button to begin with.
void CurrencySlot::OnCreated() {
  InitialHasStoreButton = hasStoreButton;
  m_inventoryService = ServiceLocator::FindGlobal<InventoryService>();
  m_signalService = ServiceLocator::FindGlobal<SignalService>();
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const ResourceViewData* look = looks ? looks->GetInventoryResource(m_resourceType) : nullptr;
  if (look) currencyIcon->sprite = look->sprite;
  if (!currencyParticlesPrefab) return;
  // The particles hang two levels above the counter, not under it, so they don't go with it and
  // OnDestroyed destroys them itself.
  _currencyParticles = Instantiate(currencyParticlesPrefab, {.parent = transform->Parent()->Parent()})->Get<UIParticles>();
  if (look) _currencyParticles->sprite = look->sprite;
}

// Registers before hiding, so a counter whose resource is not in play can still be found;
// BringToFront then refuses to lift it.
void CurrencySlot::OnEnabled() {
  if (const auto service = BarService(); service && m_autoRegisterToHomeUIService) service->RegisterCurrencySlot(this);
  if (!IsInPlay(m_resourceType)) Hide();
}

void CurrencySlot::OnStarted() {
  SetAsStoreButton(hasStoreButton);
  if (storeButton) storeButton->clicked.Add(this, &CurrencySlot::OnClickOpenStore);
  if (m_inventoryService) {
    // Sets m_shown before the events are connected, so that the first change counts from the real
    // balance and not from 0.
    UpdateCurrencyValue(Seen());
    m_inventoryService->InventoryChanged.Add(this, &CurrencySlot::OnInventoryChanged);
    m_inventoryService->SeenAmountChanged.Add(this, &CurrencySlot::OnSeenAmountChanged);
  }
  if (m_signalService) m_signalService->ObserveSignal<UnsuccessfulStoreCurrencyPayment>(this, &CurrencySlot::OnUnsuccessfulPayment);
}

void CurrencySlot::OnDestroyed() {
  if (const auto service = BarService()) service->UnregisterCurrencySlot(this);
  if (_currencyParticles) Destroy(_currencyParticles->object);
}

// Writes the number and shrinks the font if it would not fit. The text is first set to a stand of
// eights, measured, and only then replaced by the real number. With font size 40, a width of 100
// and room for 80, the size becomes 40 * 80 / 100 = 32, but never less than the text's minimum.
void CurrencySlot::UpdateCurrencyValue(int amount) {
  m_shown = amount;
  if (m_fontSize == 0) m_fontSize = currencyValue->fontSize;
  // As big as the widest number of that length may be: it doesn't breathe while it counts.
  std::string widest = NumberFormattingUtils::ToLocalizedShortString(amount, 2, 1000, std::numeric_limits<double>::max(), amount >= 1000);
  for (char& letter : widest)
    if (letter >= '0' && letter <= '9') letter = '8';
  // Measuring must start from the full size; from an already reduced one, each call would shrink
  // the text further and it would never grow back.
  currencyValue->fontSize = m_fontSize;
  currencyValue->text = widest;
  const float width = currencyValue->PreferredSize().x, room = currencyValue->Rectangle().Size().x;
  if (width > room && room > 0) currencyValue->fontSize = std::max(m_fontSize * room / width, currencyValue->minFontSize);
  currencyValue->text = NumberFormattingUtils::ToLocalizedShortString(amount, 2);
}

// Remembers the wish even while the counter is lifted and the button stays off. That is why
// BringToFront and ReturnToBack pass hasStoreButton back in: it only refreshes the button.
void CurrencySlot::SetAsStoreButton(bool on) {
  hasStoreButton = on;
  if (storeButton) storeButton->object->SetActive(on && !IsInFront());
}

void CurrencySlot::OnClickOpenStore() {
  if (const auto store = ServiceLocator::FindGlobal<StoreNavigationService>()) store->OpenStore(shopCategory);
}

// Answers only for its own resource and only while the store is already open.
void CurrencySlot::OnUnsuccessfulPayment(const UnsuccessfulStoreCurrencyPayment& signal) {
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  if (signal.ResourceType != m_resourceType || !ui || !ui->IsScreenOpen<StoreScreen>()) return;
  Tween::Punch(*transform, 0.2f, 0.4f);
  OnClickOpenStore();  // scrolls there
}

// A lifted counter must stay active for its lifters, so showing or hiding it only moves it in or
// out of its place. Otherwise it is put back in place first and then switched on or off.
void CurrencySlot::SetShown(bool shown) {
  if (IsInFront()) return StandAside(!shown);
  StandAside(false);
  object->SetActive(shown);
}

// The same lifter counts once, however often it asks. Whether the counter was shown has to be read
// before it is activated, or a hidden one would take its normal place over its neighbours.
void CurrencySlot::BringToFront(Ref<Component> by) {
  if (!IsInPlay(m_resourceType) || std::ranges::find(m_lifters, by) != m_lifters.end()) return;
  const bool wasShown = IsShown();
  m_lifters.push_back(std::move(by));
  object->SetActive(true);
  StandAside(!wasShown);
  if (!m_sortingOverrideCanvas) m_sortingOverrideCanvas = object->Add<Canvas>();
  m_sortingOverrideCanvas->overrideSorting = true;
  m_sortingOverrideCanvas->sortingOrder = 1000;
  SetAsStoreButton(hasStoreButton);
}

// Does nothing for someone who never lifted it, or while others still hold it. After the last one,
// the aside flag tells whether it was hidden: its value is read for the argument before SetShown
// clears it.
void CurrencySlot::ReturnToBack(Ref<Component> by) {
  if (!std::erase(m_lifters, by) || IsInFront()) return;
  m_sortingOverrideCanvas->overrideSorting = false;
  SetAsStoreButton(hasStoreButton);
  SetShown(!m_isAside);
}

// Moves only when the flag changes, so the offset is added once and taken off once. With an offset
// of -100, a counter at y 0 goes to -100 and returns to 0, even if asked twice.
void CurrencySlot::StandAside(bool aside) {
  if (std::exchange(m_isAside, aside) != aside)
    Rectangle().SetAnchoredPosition(Rectangle().AnchoredPosition() + (aside ? m_aside : -m_aside));
}

Ref<Transform> CurrencySlot::GetResourceAttractorTarget() const {
  return object->IsActiveSelf() ? currencyIcon->transform : Ref<Transform>();
}

// By the clock that nothing stops: who waits for it must get on.
bool CurrencySlot::IsGaining() const { return object->IsActive() && Time::Now(Clock::Unscaled) < m_landing; }

// Corners 0 and 2 lie opposite each other, so half their sum is the middle: (100, 200) and (300,
// 260) give (200, 230). Call it after the inventory has changed, since Animate resets the origin
// when it starts, and before the particles burst 0.175 seconds later.
void CurrencySlot::BurstFrom(const RectTransform& place) {
  const std::array<Vec3, 4> corners = place.WorldCorners();
  if (_currencyParticles) _currencyParticles->origin = _currencyParticles->Rectangle().FromScreen((corners[0] + corners[2]) / 2.f);
}

void CurrencySlot::OnInventoryChanged(game::ResourceType type, int, int change, const InventoryTransactionTrackingData& data) {
  if (type != m_resourceType) return;
  using enum InventoryTransactionPlacement;
  // Losses, and gains by time or cheats, count without particles.
  if (object->IsActive())
    Start(Animate(change > 0 && data.PlacementType != time && data.PlacementType != cheats));
  else
    UpdateCurrencyValue(Seen());
}

void CurrencySlot::OnSeenAmountChanged(game::ResourceType type) {
  if (type != m_resourceType) return;
  // Only a rise above the number on display is animated; an equal or lower amount is written
  // directly.
  if (object->IsActive() && Seen() > m_shown)
    Start(Animate(true));
  else
    UpdateCurrencyValue(Seen());
}

// Each call takes a number from m_animation, and after the first wait only the newest goes on to
// count. Older ones may still release their particles before they stop.
Task<> CurrencySlot::Animate(bool withParticles) {
  constexpr float UntilParticles = 0.175f, UntilCounting = 0.9f;
  const int animation = ++m_animation;
  if (_currencyParticles) _currencyParticles->origin = Vec2(0);  // whoever knows better says so until they burst
  // Set before the first wait, so that IsGaining is already true when the inventory event returns.
  // At time 10 with a lifetime of 1 second, the landing is at 11.175.
  if (_currencyParticles && withParticles && Seen() > m_shown)
    m_landing = Time::Now(Clock::Unscaled) + UntilParticles + _currencyParticles->lifetime;
  if (co_await Quietly(Delay(UntilParticles, Clock::Scaled, Lifetime()))) co_return;
  const int to = Seen(), from = m_shown;  // with what has come meanwhile
  if (withParticles && to > from && _currencyParticles && GetResourceAttractorTarget()) {
    _currencyParticles->attractor = GetResourceAttractorTarget();
    // One particle for each unit gained, up to 50: a gain of 3 sends 3, a gain of 500 sends 50.
    _currencyParticles->bursts = {{0, std::min(to - from, 50)}};
    _currencyParticles->Play();
  }
  if (animation != m_animation) co_return;  // a later change counts on
  // The counter may have been hidden during the wait; then the number is written without a count.
  if (!object->IsActive()) {
    UpdateCurrencyValue(to);
    co_return;
  }
  // The old count is stopped even when there is nothing to count. If it stands at 15 on its way to
  // 20 and the balance is now 15, it must not run on to 20.
  if (m_counting) m_counting->Kill();
  if (to == from) co_return;
  m_counting = Tween::To(Property<int>{this, [from] { return from; }, [this](int amount) { UpdateCurrencyValue(amount); }}, to, 0.5f,
                         {.delay = UntilCounting});
  Tween::Punch(*transform, 0.2f, 0.5f, 10, 1, {.delay = UntilCounting});
}

// ---- The bar

void CurrencyBar::Describe(Fields& f) {
  f(NAMED(m_currencySlots))(NAMED(m_narrowPlaces))(NAMED(m_narrowScale))(NAMED(m_stateToggle));
  UIComponent::Describe(f);
}

// Narrows the row only where lives and energy are both active. In each place x is the position and
// y the width; the heights stay, and counters beyond the shorter list keep their layout.
void CurrencyBar::OnCreated() {
  if (m_currencySlots.empty() || !LivesSystemService::FindActive() || !EnergySystemService::FindActive()) return;
  m_currencySlots.front()->transform->Parent()->SetLocalScale(Vec3(m_narrowScale));
  for (size_t i = 0; i < std::min(m_narrowPlaces.size(), m_currencySlots.size()); ++i) {
    RectTransform& slot = m_currencySlots[i]->Rectangle();
    slot.SetAnchoredPosition({m_narrowPlaces[i].x, slot.AnchoredPosition().y});
    slot.SetSizeDelta({m_narrowPlaces[i].y, slot.SizeDelta().y});
  }
}

void CurrencyBar::SetState(State state) {
  if (m_stateToggle) m_stateToggle->SetState(state == State::Lobby ? "LobbyAvatar" : EnumName(state));
  const bool showsTickets = state == State::Shop && IsInPlay(ResourceType::SkipIts);
  // Only the ticket counters are switched here; the others keep the state they had.
  for (const Ref<CurrencySlot>& slot : m_currencySlots)
    if (slot->ResourceType() == ResourceType::SkipIts) showsTickets ? slot->Show() : slot->Hide();
  if (m_currencySlots.empty()) return;
  const Ref<RectTransform> row = m_currencySlots.front()->transform->Parent().As<RectTransform>();
  // With 0.5 both anchors meet in the middle and 1080 is the row's own width; with 0 they are 0
  // and 1, so the row spans its parent.
  const float side = showsTickets ? 0.5f : 0;  // above the shelves in its middle, and begins where else the player's picture is
  row->SetAnchorMin({side, row->AnchorMin().y});
  row->SetAnchorMax({1 - side, row->AnchorMax().y});
  row->SetSizeDelta({showsTickets ? 1080.f : 0.f, row->SizeDelta().y});
  row->SetAnchoredPosition({showsTickets ? -94.f : 0.f, row->AnchoredPosition().y});
}

void CurrencyBar::HideAll() {
  for (const Ref<CurrencySlot>& slot : m_currencySlots) slot->Hide();
}

// Asks whether the object is active, not IsShown, so a counter lifted from hiding counts as
// visible.
bool CurrencyBar::IsCurrencySlotVisible(ResourceType type) const {
  return std::any_of(m_currencySlots.begin(), m_currencySlots.end(),
                     [&](const Ref<CurrencySlot>& slot) { return slot->ResourceType() == type && slot->object->IsActive(); });
}

// ---- The service

void CurrencyBarUIService::Dispose() {
  ClearHUD();
  m_currencySlotsByType.Clear();
}

void CurrencyBarUIService::InstantiateHUD(Ref<Transform> parent) {
  if (!parent)
    return LogChannels::UI.LogError(
        "Unable to instantiate Home Screen HUD, parent layer undefined. Make sure the UI service is initialized and the UIRoot is set up "
        "correctly.");
  // Removing the earlier bar first keeps it to one bar however often this is called.
  ClearHUD();
  m_currencyBar = Instantiate(Assets::Load<SceneObject>("ui/CurrencyBar"), {.parent = parent})->Get<game::CurrencyBar>();
}

void CurrencyBarUIService::ClearHUD() {
  if (m_currencyBar) Destroy(m_currencyBar->object);
  m_currencyBar = nullptr;
}

// The first visible counter of a type keeps its place. A newcomer gets it when the place is empty
// or its holder is inactive or about to be destroyed, as when one bar replaces another.
void CurrencyBarUIService::RegisterCurrencySlot(Ref<CurrencySlot> slot) {
  Ref<CurrencySlot>& place = m_currencySlotsByType[slot->ResourceType()];
  if (place && place != slot && place->object->IsActive() && !place->object->IsDoomed())
    return LogChannels::UI.LogError(
        Format("A currency slot is already registered for currency type {0}. The new currency slot \"{1}\" "
               "won't be registered.",
               slot->ResourceType(), slot->object->name));
  place = slot;
}

// Removes the entry only if it is this counter's own; a replaced one that is destroyed later must
// not throw out its successor.
void CurrencyBarUIService::UnregisterCurrencySlot(const Ref<CurrencySlot>& slot) {
  const Ref<CurrencySlot>* found = m_currencySlotsByType.Find(slot->ResourceType());
  if (found && *found == slot) m_currencySlotsByType.Remove(slot->ResourceType());
}

bool CurrencyBarUIService::TryGetCurrencySlot(ResourceType type, Ref<CurrencySlot>& slot) const {
  const Ref<CurrencySlot>* found = m_currencySlotsByType.Find(type);
  // Cleared when nothing is found, so a variable reused in a loop never keeps the counter of the
  // type before.
  slot = found ? *found : nullptr;
  return bool(slot);
}

void CurrencyBarUIService::BringToFront(ResourceType type, Ref<Component> by) {
  Ref<CurrencySlot> slot;
  if (const auto service = BarService(); service && service->TryGetCurrencySlot(type, slot)) slot->BringToFront(std::move(by));
}

// Asks every counter, since the lifter doesn't say which it holds; those it hasn't lifted ignore
// the call.
void CurrencyBarUIService::ReturnToBack(const Ref<Component>& by) {
  const auto service = BarService();
  if (!service) return;
  for (auto [type, slot] : service->m_currencySlotsByType)
    if (slot) slot->ReturnToBack(by);
}

bool CurrencyBarUIService::BurstFrom(ResourceType type, const RectTransform& place) {
  Ref<CurrencySlot> slot;
  if (const auto service = BarService(); service && service->TryGetCurrencySlot(type, slot)) slot->BurstFrom(place);
  return bool(slot);
}

bool CurrencyBarUIService::AreGainsFlying() {
  if (const auto service = BarService())
    for (auto [type, slot] : service->m_currencySlotsByType)
      if (slot && slot->IsGaining()) return true;
  return false;
}

void CurrencyBarUIService::LockCurrencySlots(bool isLocked) {
  // Counters that began without a store button are passed over, so unlocking never gives them one.
  for (auto [type, slot] : m_currencySlotsByType)
    if (slot && slot->InitialHasStoreButton) slot->SetAsStoreButton(!isLocked);
}

// ---- On screens

void CurrrencySlotVisibility::Describe(Fields& f) { f(NAMED(m_hideAll))(NAMED(m_slotsToHide))(NAMED(m_slotsToShow)); }

// Notes only the counters whose state it really changes, so that OnDisabled leaves alone those
// that were already as wanted. Hiding comes second and wins for a type in both lists.
void CurrrencySlotVisibility::OnEnabled() {
  const auto service = BarService();
  if (!service) return;
  Ref<CurrencySlot> slot;
  for (const ResourceType type : m_slotsToShow)
    if (service->TryGetCurrencySlot(type, slot) && !slot->IsShown()) {
      slot->Show();
      m_shownSlots.push_back(slot);
    }
  for (auto [type, one] : service->CurrencySlotsByType()) {
    const bool hides = m_hideAll || std::find(m_slotsToHide.begin(), m_slotsToHide.end(), type) != m_slotsToHide.end();
    if (!hides || !one || !one->IsShown()) continue;
    one->Hide();
    m_hiddenSlots.push_back(one);
  }
}

// Undoes the changes in reverse: a hidden counter that was shown and then hidden again is now
// shown, then hidden, and ends as it began. Counters destroyed meanwhile are skipped.
void CurrrencySlotVisibility::OnDisabled() {
  for (const Ref<CurrencySlot>& slot : m_hiddenSlots)
    if (slot) slot->Show();
  for (const Ref<CurrencySlot>& slot : m_shownSlots)
    if (slot) slot->Hide();
  m_hiddenSlots.clear();
  m_shownSlots.clear();
}

}  // namespace game
