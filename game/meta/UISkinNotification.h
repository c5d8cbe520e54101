#pragma once
#include "engine/motion/Sequence.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/Singleton.h"

namespace game {

class SkinParameters;

// What a banner tells.
struct NotificationContent : Object {
  enum class NotificationType { MAP, ACHIEVEMENT, SKIN, ANIMAL };
  Ref<Sprite> icon;
  std::string description;
  NotificationType type;
  NotificationContent(Ref<Sprite> i, std::string text, NotificationType t) : icon(i), description(std::move(text)), type(t) {}
};
struct NotificationSkinContent : NotificationContent {
  Color mainColor;
  NotificationSkinContent(Ref<Sprite> i, std::string text, Color color)
      : NotificationContent(i, std::move(text), NotificationType::SKIN), mainColor(color) {}
};
struct NotificationContentAnimal : NotificationContent {
  std::string animalName;
  float unlockRatio;
  NotificationContentAnimal(std::string name, float ratio)
      : NotificationContent({}, {}, NotificationType::ANIMAL), animalName(std::move(name)), unlockRatio(ratio) {}
};

class NotificationContentView : public UIComponent {  // the inside of the banner for one type of content
public:
  NotificationContent::NotificationType Type() const { return m_Type; }
  virtual void SetContent(const NotificationContent&);
  void Describe(Fields&) override;

protected:
  Ref<Image> m_Icon;

private:
  NotificationContent::NotificationType m_Type{};
  Ref<Text> m_Description;
};
class NotificationSkinContentView : public NotificationContentView {
public:
  void SetContent(const NotificationContent&) override;
  void Describe(Fields&) override;

private:
  Ref<Text> m_Title;
};
class NotificationAnimalContentView : public NotificationContentView {
public:
  void SetContent(const NotificationContent&) override;
  void Describe(Fields&) override;

private:
  Ref<Text> m_AnimalName;
};

// The banner that slides in from above, once nothing covers it; one at a time, the next scene shows what is left. Of several holes it tells
// the last.
class UISkinNotification : public SingletonMBDestroyable<UISkinNotification> {
public:
  static bool IsBusy();  // what opens by itself leaves it in sight
  bool IsShowingNotification() const { return _isShowingNotification; }
  void ShowNotification(Ptr<NotificationContent>);
  void Describe(Fields&) override;

private:
  struct References {
    Ref<RectTransform> notificationTransform;
    Ref<Transform> unlockCheckTransform;
    void Describe(Fields&);
  } references;
  static std::vector<Ptr<NotificationContent>>& Pending();
  void OnStarted() override;
  void OnFrame() override;
  void OnSkinUnlocked(Ref<SkinParameters>);
  bool TryShow(Ptr<NotificationContent>);
  void ShowPending();
  void PlayShowSequence();
  std::vector<Ref<NotificationContentView>> m_ContentViews;
  bool _isShowingNotification = false;
  Ptr<NotificationContent> m_shown;
  Ptr<Sequence> m_show;
};

}  // namespace game
