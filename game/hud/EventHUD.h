#pragma once
#include "engine/base/Task.h"
#include "engine/ui/LocalizedText.h"
#include "game/hud/BaseGameHud.h"

namespace game {

// What stands over a race for chests.

class UIEventEatChest : public UIComponent {  // the player has got one: it shines, then flies to where they are counted
public:
  void OnCreated() override;
  void Show() { Start(ShowAsync()); }
  void Describe(Fields&) override;

private:
  Task<> ShowAsync();
  Ref<SceneObject> RotatingImage, Chest;
  Ref<RectTransform> Target;
};

class UIEventScore : public UIComponent {  // the player's chests
public:
  int Points = 0;
  void OnCreated() override { object->SetActive(false); }
  void Init();
  void IncrementScore();
  void Describe(Fields&) override;

private:
  void ShowCount();
  std::vector<Ref<SceneObject>> onScreenMoveUI;  // what makes room for it
  Ref<LocalizedText> txtChestCount;
};

class UIEventChest : public UIComponent {  // one of the chests that end the race: empty until anybody has it
public:
  void Init();
  void Eat(bool byPlayer);
  void Describe(Fields&) override;

private:
  Ref<SceneObject> Color, m_rivals;  // the player's, somebody else's
};

}  // namespace game
