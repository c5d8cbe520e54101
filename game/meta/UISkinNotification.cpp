/*
 * Queues and shows a banner about unlocked content, one at a time. A request enters through
 * ShowNotification, which either shows it at once or leaves it in the static Pending list. OnFrame
 * drains that list once no banner is up and MustWait finds nothing in the way. TryShow picks the
 * view whose type matches the content and fills it, then PlayShowSequence slides the banner in and
 * out. _isShowingNotification holds the others back until the sequence completes.
 */
#include "game/meta/UISkinNotification.h"

#include <algorithm>

#include "game/core/ServiceLocator.h"
#include "game/core/UIExtensions.h"
#include "game/economy/SkinsManager.h"
#include "game/feel/SoundManager.h"
#include "game/meta/LootLairService.h"
#include "game/system/LocalizationService.h"
#include "game/ui/IUITransitionService.h"
#include "game/ui/UIService.h"

namespace game {

// ---- The inside

void NotificationContentView::Describe(Fields& f) { f(NAMED(m_Type))(NAMED(m_Icon))(NAMED(m_Description)); }
void NotificationSkinContentView::Describe(Fields& f) {
  f(NAMED(m_Title));
  NotificationContentView::Describe(f);
}
void NotificationAnimalContentView::Describe(Fields& f) {
  f(NAMED(m_AnimalName));
  NotificationContentView::Describe(f);
}

void NotificationContentView::SetContent(const NotificationContent& content) {
  if (m_Icon) m_Icon->sprite = content.icon;
  if (m_Description) m_Description->text = content.description;
}

void NotificationSkinContentView::SetContent(const NotificationContent& content) {
  NotificationContentView::SetContent(content);
  if (const auto* skin = dynamic_cast<const NotificationSkinContent*>(&content); skin && m_Title)
    m_Title->color = ColorUtils::Brighten(skin->mainColor, 0.74f);
}

void NotificationAnimalContentView::SetContent(const NotificationContent& content) {
  // The base overwrites the sprite with the empty icon of animal content, so the picture already
  // there is kept and put back below.
  const Ref<Sprite> picture = m_Icon ? m_Icon->sprite : Ref<Sprite>();
  NotificationContentView::SetContent(content);
  const auto* animal = dynamic_cast<const NotificationContentAnimal*>(&content);
  if (!animal) return;
  if (m_AnimalName) m_AnimalName->text = animal->animalName;
  if (!m_Icon) return;
  m_Icon->sprite = picture;  // it brings none
  m_Icon->fillAmount = animal->unlockRatio;
}

// ---- The banner

void UISkinNotification::References::Describe(Fields& f) { f(NAMED(notificationTransform))(NAMED(unlockCheckTransform)); }

// Static, so what waits here outlives the banner object that took it.
std::vector<Ptr<NotificationContent>>& UISkinNotification::Pending() {
  static PerRun<std::vector<Ptr<NotificationContent>>> s_pendingNotifications;
  return *s_pendingNotifications;
}

void UISkinNotification::Describe(Fields& f) { f(NAMED(references))(NAMED(m_ContentViews)); }

void UISkinNotification::OnStarted() {
  if (const Ref<SkinsManager> skins = FindFirst<SkinsManager>()) skins->SkinUnlocked.Add(this, &UISkinNotification::OnSkinUnlocked);
  // ShowNotification can come before this; hiding the banner then would cut off a running show.
  if (_isShowingNotification) return;
  references.notificationTransform->object->SetActive(false);
}

static bool MustWait() {  // the clouds or a popup would cover it, and it what drops into the lair
  const auto lair = ServiceLocator::FindGlobal<LootLairService>();
  const auto clouds = ServiceLocator::FindGlobal<IUITransitionService>();
  const auto ui = ServiceLocator::FindGlobal<UIService>();
  return (lair && lair->IsShowing()) || (clouds && clouds->IsTransitioning()) ||
         (ui && std::ranges::any_of(ui->GetScreensInLayer(UILayer::Popups), &IUIScreen::IsOpen));
}

// Waiting entries count too, even with no banner in the scene to show them.
bool UISkinNotification::IsBusy() { return !Pending().empty() || (Instance() && Instance()->_isShowingNotification); }

void UISkinNotification::OnFrame() {
  if (!_isShowingNotification && !Pending().empty() && !MustWait()) ShowPending();
}

void UISkinNotification::OnSkinUnlocked(Ref<SkinParameters> skin) {
  if (skin)
    ShowNotification(engine::Make<NotificationSkinContent>(skin->skinIcon, LocalizationService::Text(skin->holeName), skin->mainColor));
}

static bool IsHole(const Ptr<NotificationContent>& content) { return content->type == NotificationContent::NotificationType::SKIN; }

// The content must not be null. A new hole drops the holes still waiting: with an animal on
// display, holes B and C arrive, B is queued, then C removes it and waits alone. With hole A on
// display, B takes its place at once, and MustWait is not asked.
void UISkinNotification::ShowNotification(Ptr<NotificationContent> content) {
  if (IsHole(content)) std::erase_if(Pending(), IsHole);  // they are bought faster than told
  const bool takesItsPlace = _isShowingNotification && IsHole(content) && IsHole(m_shown);
  if (!takesItsPlace && (_isShowingNotification || MustWait()))
    Pending().push_back(content);
  else
    TryShow(content);
}

bool UISkinNotification::TryShow(Ptr<NotificationContent> content) {  // false: there is nothing to show it with
  references.unlockCheckTransform->SetLocalScale(Vec3(0));
  for (const Ref<NotificationContentView>& view : m_ContentViews) view->object->SetActive(false);
  const auto view = std::find_if(m_ContentViews.begin(), m_ContentViews.end(),
                                 [&](const Ref<NotificationContentView>& one) { return one->Type() == content->type; });
  // No sequence starts then, so ShowPending goes on to the next entry.
  if (view == m_ContentViews.end()) return false;
  (*view)->SetContent(*content);
  (*view)->object->SetActive(true);
  m_shown = std::move(content);
  PlayShowSequence();
  return true;
}

// Each entry leaves the list before it is tried, so one without a view is dropped and cannot block
// those behind it.
void UISkinNotification::ShowPending() {
  while (!Pending().empty()) {
    const Ptr<NotificationContent> next = Pending().front();
    Pending().erase(Pending().begin());
    if (TryShow(next)) return;
  }
}

void UISkinNotification::PlayShowSequence() {
  RectTransform& banner = *references.notificationTransform;
  SoundManager::PlaySound("Kill");
  banner.object->SetActive(true);
  if (m_show) m_show->Kill();
  // Only a fresh banner starts from 300; one that replaces another goes on from where the banner
  // is.
  if (!std::exchange(_isShowingNotification, true)) banner.SetAnchoredPosition({0, 300});
  const auto height = AxisOf(PropertyOf(banner, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition), 1);
  m_show = Sequence::Make({.owner = this});
  m_show->Append(Tween::To(height, 100, 0.5f, {.ease = Ease::OutBack}));
  m_show->Append(Tween::Wait(0.3f));
  m_show->Append(Tween::To(ScaleOf(*references.unlockCheckTransform), Vec3(1), 0.2f, {.ease = Ease::OutBack}));
  m_show->Append(Tween::Wait(1.5f));
  m_show->Append(Tween::To(height, 300, 0.3f, {.ease = Ease::InBack}));
  // Clearing the flag lets OnFrame take the next entry.
  m_show->options.onComplete = [this] {
    _isShowingNotification = false;
    references.notificationTransform->object->SetActive(false);
  };
}

}  // namespace game
