/*
 * Runs the tabs of the home's footer: choosing, locking, their badges and their looks. A tap goes
 * through OnClick to Select, which tells the controller and then lets the tab's strategy open its
 * screen, while the style animates the change. The store tab also works the other way round: a
 * store screen opened from elsewhere selects the tab. Named notifications, held in one map for the
 * run, let a tab hear of changes such as a new skin without knowing who raises them.
 */
#include "game/home/FooterButton.h"

#include "engine/motion/Tween.h"
#include "engine/scene/PerRun.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/ShopData.h"
#include "game/economy/SkinsManager.h"
#include "game/economy/StoreNavigationService.h"
#include "game/economy/StorePayment.h"
#include "game/feel/HapticFeedback.h"
#include "game/home/FooterController.h"
#include "game/publisher/AnalyticsController.h"
#include "game/system/LocalizationService.h"
#include "game/ui/UIService.h"
#include "game/ui/UIToastService.h"

namespace game {

class HomeScreen;
class SkinsScreen;
class StoreScreen;

// ---- A tab

void FooterButton::Describe(Fields& f) {
  f(NAMED(m_strategy))(NAMED(m_buttonStyle))(NAMED(m_button))(NAMED(m_rectTransform))(NAMED(m_notificationBadge))(NAMED(m_lockIcon));
  f(NAMED(m_lockableElements));
}

FooterButtonType FooterButton::Type() const { return m_strategy->Type(); }

void FooterButton::Initialize(Ref<FooterController> controller, int index) {
  m_footerController = std::move(controller);
  Index = index;
  if (m_buttonStyle) m_buttonStyle->Initialize(true);
  // Applies the stored state again, so a lock set before this call is kept and shown.
  Lock(m_isLocked);
}

void FooterButton::OnCreated() {
  if (m_notificationBadge) m_notificationBadge->SetEnabled(false);  // until there is something to tell
}
void FooterButton::OnEnabled() { m_button->clicked.Add(this, &FooterButton::OnClick); }
void FooterButton::OnDisabled() { m_button->clicked.Remove(this, &FooterButton::OnClick); }

void FooterButton::OnClick() {
  // A locked tab answers even during navigation, while a tap on an open one is dropped until the
  // controller has finished navigating.
  if (m_isLocked) return TellLocked();
  if (!m_footerController->IsNavigating) Select();
}

void FooterButton::TellLocked() const {
  const auto toasts = ServiceLocator::FindGlobal<UIToastService>();
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  // The level is -1 until LockByLevel sets it, and below 1 there is no number to name, so the
  // general text is shown. With 12, the translation receives "12".
  if (toasts && texts)
    toasts->Show(m_lockedByLevel < 1 ? "Play more matches to unlock this feature"
                                     : texts->GetTranslation(LockedByLevelKey, std::to_string(m_lockedByLevel)));
  HapticFeedback::OnButtonPressed();
}

void FooterButton::Select() {
  // Read before the controller is told, because afterwards the current button may already be this
  // one.
  const Ref<FooterButton> previous = m_footerController->CurrentButtonSelect;
  m_footerController->Select(Type());
  // Choosing the same tab again still reaches the controller, but opens nothing, gives no haptics
  // and is not tracked.
  if (previous && previous->Type() == Type()) return;
  // Coming from index 3 to index 1 gives -1, from 1 to 3 gives 1. With no previous tab it is 1.
  m_strategy->OnSelect(previous && Index < previous->Index ? -1 : 1);
  HapticFeedback::OnButtonPressed();
  AnalyticsController::TrackPerformanceLocation(PerformanceLocation::Menu, EnumName(Type()));
}

void FooterButton::OnSelected() {
  if (m_buttonStyle) m_buttonStyle->Enable();
  // Hides the badge's object but leaves the image's enabled flag alone. ShowNotification works on
  // that flag, so a notification that arrives while the tab is chosen appears once Unselect turns
  // the object on again.
  if (m_notificationBadge) m_notificationBadge->object->SetActive(false);
}

void FooterButton::Unselect(int newIndex) {
  if (m_buttonStyle) m_buttonStyle->Disable();
  if (m_notificationBadge) m_notificationBadge->object->SetActive(true);
  m_strategy->OnUnselect(Index < newIndex ? -1 : 1);
}

void FooterButton::Lock(bool isLocked) {
  m_isLocked = isLocked;
  for (const Ref<SceneObject>& element : m_lockableElements) element->SetActive(!isLocked);
  if (m_lockIcon) m_lockIcon->SetEnabled(isLocked);
}

// The level only serves the message for a tap on the locked tab. Plain Lock leaves it unchanged.
void FooterButton::LockByLevel(bool isLocked, int level) {
  Lock(isLocked);
  m_lockedByLevel = level;
}

void FooterButton::ShowNotification(bool show) {
  // Asking for the state it already has changes nothing, so repeated refreshes do not restart the
  // pop-up or the ringing.
  if (!m_notificationBadge || m_notificationBadge->IsEnabled() == show) return;
  Transform& badge = *m_notificationBadge->transform;
  Tween::KillAll(badge);
  // Makes a RingBadge that is still waiting stop at its next check, so hiding and showing again
  // quickly does not leave two of them running.
  ++m_ringing;
  m_notificationBadge->SetEnabled(show);
  badge.SetLocalScale(Vec3(0));  // with what stands on it
  if (!show) return;
  // Tweens killed above may have left the badge tilted in the middle of a shake.
  badge.SetLocalRotation({1, 0, 0, 0});
  Tween::To(ScaleOf(badge), Vec3(1), 0.35f);
  Start(RingBadge());
}

// Shakes the badge after every 4 seconds until its number is out of date or a wait reports true
// through Quietly. If it began with 1 and the badge is hidden, m_ringing becomes 2 and the loop
// ends when the current delay is over.
Task<> FooterButton::RingBadge() {
  const int ringing = m_ringing;
  const Ref<Transform> badge = m_notificationBadge->transform;
  while (!co_await Quietly(Delay(4, Clock::Scaled, Lifetime())) && ringing == m_ringing) {
    Tween::Punch(*badge, 0.2f, 0.6f);
    const Ptr<Tween> turn = Tween::Punch(AnglesOf(*badge), Vec3(0, 0, 70), 0.6f);
    if (co_await Quietly(turn->Finished(Lifetime()))) co_return;
    // Sets it straight after each shake, so small leftovers of the turn do not add up.
    badge->SetLocalRotation({1, 0, 0, 0});
  }
}

// ---- Where they lead

void HomeFooterButton::OnSelect(int) {
  const Ptr<UIService> ui = ServiceLocator::Global()->Get<UIService>();
  const auto& home = TypeOf<HomeScreen>();
  // Home is opened first, and the loop below passes over it by its id, so it stays while the other
  // open pages of the layer close.
  ui->OpenScreen(home, UILayer::Default);
  for (const Ref<IUIScreen>& page : ui->GetScreensInLayer(UILayer::Default))  // at once: it shows through the home, which has no ground
    if (page->IsOpen() && page->ScreenId() != home.name) ui->CloseScreen(page);
}

void SkinsFooterButton::Describe(Fields& f) { f(NAMED(_iconV2)); }

void SkinsFooterButton::OnSelect(int) { ServiceLocator::Global()->Get<UIService>()->OpenScreen(TypeOf<SkinsScreen>(), UILayer::Default); }

// The same pair of object and method must be given to Unsubscribe, which finds the listener by it.
void SkinsFooterButton::OnEnabled() { NotificationListener::Subscribe("character_selected", {this, &SkinsFooterButton::ShowSkin}); }
void SkinsFooterButton::OnDisabled() { NotificationListener::Unsubscribe("character_selected", {this, &SkinsFooterButton::ShowSkin}); }

void SkinsFooterButton::ShowSkin(bool) {
  const Ref<SkinsManager> skins = SkinsManager::Instance();
  const Ref<SkinParameters> skin = skins ? skins->GetCurrentSelectedSkin() : Ref<SkinParameters>();
  // Has to come before the sprite is replaced below. It is taken once, so later calls cannot
  // mistake a skin's icon for the plain picture.
  if (!m_plain) m_plain = _iconV2->sprite;
  if (!skin) return;
  // The default skin and skins without an icon get the plain picture, yet the skin's colour is
  // applied in either case.
  _iconV2->sprite = skin->isDefaultSkin || !skin->skinIcon ? m_plain : skin->skinIcon;
  _iconV2->color = skin->skinColor;
}

void StoreFooterButton::Describe(Fields& f) { f(NAMED(m_store))(NAMED(notificationProductData)); }

void StoreFooterButton::OnSelect(int) {
  // OnScreenOpened selects the tab when the store is already open, and Select leads here; without
  // this check the store would be asked to open a second time.
  if (ServiceLocator::Global()->Get<UIService>()->IsScreenOpen<StoreScreen>()) return;
  if (const auto store = ServiceLocator::FindGlobal<StoreNavigationService>()) store->OpenStore(CategoryType::None);
}

void StoreFooterButton::OnEnabled() {
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->ScreenOpened.Add(this, &StoreFooterButton::OnScreenOpened);
  RefreshBadge();
}

void StoreFooterButton::OnDisabled() {
  if (const auto ui = ServiceLocator::FindGlobal<UIService>()) ui->ScreenOpened.RemoveAll(this);
}

void StoreFooterButton::OnScreenOpened(Ref<IUIScreen> screen) {  // whoever opened it
  // Brings the footer in line when the store was opened from another place. After a tap on the tab
  // itself, Select finds the tab already chosen and stops early.
  if (screen->ScreenId() == TypeOf<StoreScreen>().name) m_footerButton->Select();
  RefreshBadge();
}

// A locked tab or a missing store leaves isFree false, which also takes away a badge that is
// showing. Should several products have the id, the last one decides.
void StoreFooterButton::RefreshBadge() {
  bool isFree = false;
  if (m_store && !m_footerButton->IsLocked())
    for (const StoreCategory& category : m_store->categories)
      for (const ShopProduct& product : category.Products) {
        if (product.id != notificationProductData) continue;
        const Ref<ServiceLocator> services = ServiceLocator::Global();
        // Made just to ask whether the product's timer has run out, and dropped again afterwards.
        const auto payment = Make<TimerPayment>(services->Get<InventoryService>(), services->Get<ITimeService>(), product.waitTime);
        payment->Init(product.id);
        isFree = payment->CanPay();
      }
  m_footerButton->ShowNotification(isFree);
}

void ClosedFooterButton::Hide() {
  object->SetActive(false);
  SetEnabled(false);
}

// ---- How they look

void FooterButtonStyle::Describe(Fields& f) { f(NAMED(_items))(NAMED(_animatedItems)); }

void FooterButtonStyle::Initialize(bool isActive) {
  for (const Ref<SceneObject>& item : _items)
    if (item) item->SetActive(isActive);
  for (const Ref<Transform>& item : _animatedItems)
    if (item) item->object->SetActive(false);
}

// Only the x scale changes, so items grow sideways. Running tweens are ended first, or a quick
// change of tabs would have two of them pulling at the same scale. OutBack goes a little past the
// target before it settles.
void FooterButtonStyle::StretchTo(float width, float seconds, bool fromNothing) {
  for (const Ref<Transform>& item : _animatedItems) {
    if (!item) continue;
    Tween::KillAll(*item);
    if (fromNothing) item->SetLocalScale({0, 1, 1});
    Tween::To(ScaleOf(*item), Vec3(width, 1, 1), seconds, {.ease = Ease::OutBack});
  }
}

void FooterButtonStyle::Enable() { StretchTo(1, EnableAnimSpeed, true); }
// Shrinks from whatever width it has reached, and at 0.08 seconds against 0.4 it is gone well
// before the newly chosen tab has finished growing.
void FooterButtonStyle::Disable() { StretchTo(0, DisableAnimSpeed, false); }

void FooterButtonStyleNormal::Describe(Fields& f) {
  f(NAMED(_selectedIconSizeMul))(NAMED(_unselectedIconSizeMul))(NAMED(_selectedPos))(NAMED(_unselectedPos))(NAMED(_icon))(NAMED(_title));
  FooterButtonStyle::Describe(f);
}

void FooterButtonStyleNormal::MoveIcon(float scale, Vec2 place, float seconds) {
  // Must precede both tweens below, since it would end them too.
  Tween::KillAll(*_icon);
  Tween::To(ScaleOf(*_icon), Vec3(scale), seconds, {.ease = Ease::OutBack});
  Tween::To(PropertyOf(*_icon, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), place, seconds);
}

void FooterButtonStyleNormal::Enable() {
  MoveIcon(_selectedIconSizeMul, _selectedPos, EnableAnimSpeed);
  // The title makes way while the tab is chosen, and Disable brings it back.
  _title->SetActive(false);
  FooterButtonStyle::Enable();
}

void FooterButtonStyleNormal::Disable() {
  MoveIcon(_unselectedIconSizeMul, _unselectedPos, DisableAnimSpeed);
  _title->SetActive(true);
  FooterButtonStyle::Disable();
}

void FooterButtonStyleRebornPlay::Describe(Fields& f) {
  f(NAMED(_titlePlay));
  FooterButtonStyleNormal::Describe(f);
}

void FooterButtonStyleRebornPlay::Enable() {
  FooterButtonStyleNormal::Enable();
  // Takes the place of the ordinary title, which the call above has just hidden.
  _titlePlay->SetActive(true);
}

void FooterButtonStyleRebornPlay::Disable() {
  FooterButtonStyleNormal::Disable();
  _titlePlay->SetActive(false);
}

// ---- Notifications

static PerRun<std::map<std::string, Event<bool>>> s_notifications;

// Looking up an unknown id creates its event, so the order in which listeners and raisers first
// appear does not matter.
void NotificationListener::Subscribe(const std::string& id, Handler<bool> listener) { (*s_notifications)[id].Add(std::move(listener)); }
void NotificationListener::Unsubscribe(const std::string& id, const Handler<bool>& listener) { (*s_notifications)[id].Remove(listener); }
// The value is not stored here, so whoever subscribes later must fetch the present state itself,
// as SkinsFooterButton does when it starts.
void NotificationListener::Raise(const std::string& id, bool value) { (*s_notifications)[id].Raise(value); }

}  // namespace game
