#pragma once
#include "engine/base/Wait.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace game {
using namespace engine;

class FooterButtonStrategy;
class FooterButtonStyle;
class ShopData;
class FooterController;

enum class FooterButtonType { Characters = 1, Home = 2, Worlds = 3, Powerups = 4, Diorama = 5, Map4X = 6, Store = 7 };

// One tab of the home's footer.
class FooterButton : public UIComponent {
public:
  static constexpr const char* LockedByLevelKey = "TXT_FOOTER_UNLOCK_AT_LEVEL";
  int Index = 0;  // at the start, from the left
  FooterButtonType Type() const;
  bool IsLocked() const { return m_isLocked; }
  Ref<FooterButtonStrategy> Strategy() const { return m_strategy; }
  Ref<RectTransform> Place() const { return m_rectTransform; }

  void Initialize(Ref<FooterController>, int index);
  void Select();  // as a tap does, and opens what the tab leads to
  void OnSelected();
  void Unselect(int newIndex);
  void Lock(bool isLocked);
  void LockByLevel(bool isLocked, int level);
  void ShowNotification(bool show);
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnClick();
  void TellLocked() const;
  Task<> RingBadge();
  Ref<FooterButtonStrategy> m_strategy;
  Ref<FooterButtonStyle> m_buttonStyle;
  Ref<Button> m_button;
  Ref<RectTransform> m_rectTransform;
  Ref<Image> m_notificationBadge, m_lockIcon;
  std::vector<Ref<SceneObject>> m_lockableElements;
  bool m_isLocked = false;
  int m_lockedByLevel = -1;
  Ref<FooterController> m_footerController;
  int m_ringing = 0;
};

// Where a tab leads. It stands on the tab's object; direction: -1 from the right, 1 from the left.
class FooterButtonStrategy : public UIComponent {
public:
  virtual FooterButtonType Type() const = 0;
  virtual void OnSelect(int /*direction*/) {}
  virtual void OnUnselect(int /*direction*/) {}
  virtual Task<> OnBeforeSelectionCompletedAsync(Token token) { co_await NextFrame(std::move(token)); }

protected:
  void OnCreated() override { m_footerButton = Get<FooterButton>(); }
  Ref<FooterButton> m_footerButton;
};

class HomeFooterButton : public FooterButtonStrategy {
public:
  FooterButtonType Type() const override { return FooterButtonType::Home; }
  void OnSelect(int direction) override;
};

class SkinsFooterButton : public FooterButtonStrategy {  // its picture is the hole that the player wears
public:
  FooterButtonType Type() const override { return FooterButtonType::Characters; }
  void OnSelect(int direction) override;
  void Describe(Fields&) override;

private:
  void OnStarted() override { ShowSkin(true); }
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowSkin(bool);
  Ref<Image> _iconV2;
  Ref<Sprite> m_plain;  // for whoever wears the first one
};

struct IUIScreen;
class StoreFooterButton : public FooterButtonStrategy {
public:
  FooterButtonType Type() const override { return FooterButtonType::Store; }
  void OnSelect(int direction) override;
  void Describe(Fields&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnScreenOpened(Ref<IUIScreen>);
  void RefreshBadge();
  Ref<ShopData> m_store;
  std::string notificationProductData;  // the badge tells when this product can be had for nothing; may be none
};

class ClosedFooterButton : public FooterButtonStrategy {  // leads nowhere
public:
  void Hide();

private:
  void OnEnabled() override { m_footerButton->Lock(true); }
};
class DioramaFooterButton : public ClosedFooterButton {
public:
  FooterButtonType Type() const override { return FooterButtonType::Diorama; }
};
class MapFooterButton : public ClosedFooterButton {
public:
  FooterButtonType Type() const override { return FooterButtonType::Map4X; }
};

// How a tab looks while it is chosen.
class FooterButtonStyle : public UIComponent {
public:
  static constexpr float EnableAnimSpeed = 0.4f, DisableAnimSpeed = 0.08f;  // seconds
  virtual void Initialize(bool isActive);
  virtual void Enable(), Disable();
  void Describe(Fields&) override;

private:
  void StretchTo(float width, float seconds, bool fromNothing);
  std::vector<Ref<SceneObject>> _items;
  std::vector<Ref<Transform>> _animatedItems;
};

class FooterButtonStyleNormal : public FooterButtonStyle {
public:
  void Enable() override;
  void Disable() override;
  void Describe(Fields&) override;

private:
  void MoveIcon(float scale, Vec2 place, float seconds);
  float _selectedIconSizeMul = 2, _unselectedIconSizeMul = 1;
  Vec2 _selectedPos{0}, _unselectedPos{0};
  Ref<RectTransform> _icon;
  Ref<SceneObject> _title;
};

class FooterButtonStyleRebornPlay : public FooterButtonStyleNormal {  // with another title while it is chosen
public:
  void Enable() override;
  void Disable() override;
  void Describe(Fields& f) override;

private:
  Ref<SceneObject> _titlePlay;
};

// Notifications by name.
struct NotificationListener {
  static void Subscribe(const std::string& id, Handler<bool>);
  static void Unsubscribe(const std::string& id, const Handler<bool>&);
  static void Raise(const std::string& id, bool value);
};

}  // namespace game
