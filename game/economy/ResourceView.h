#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/economy/ResourceViewFactory.h"

namespace game {

// Shows an amount of something, with its picture and its name where the template has a place for them.
class ResourceView : public UIComponent {
public:
  int Amount = 0;
  const game::ResourceViewData* ResourceViewData();  // nullptr: it has no look
  virtual void SetAmount(int amount);
  void MultiplyAmount(int multiply, float timeToAnimate);
  virtual void AnimateAmount(int from, int to, float duration);  // Amount changes at the end
  void Describe(Fields&) override;
  static std::string AbbreviatedFormattingFunction(int amount);  // "1.5K"
  static std::string FullNumberFormattingFunction(int amount);

protected:
  virtual const game::ResourceViewData* GetResourceViewData() const = 0;
  virtual void SetResourceViewData(const game::ResourceViewData*);
  virtual void SetAmountText(int amount);
  virtual void UpdateResourceIcon();
  virtual void UpdateResourceNameText();
  virtual std::string GetLocalizedResourceName();
  static Ptr<ResourceViewFactory> Factory();  // may be none

private:
  Ref<Image> m_resourceIcon;
  Ref<Text> m_amountText, m_resourceNameText;
  bool m_useBigSprite = false, m_showPlusBeforeAmount = false, m_concatenateCurrencyName = false;
  const game::ResourceViewData* m_resourceViewData = nullptr;  // in the factory's settings, which live as long as the run
  Ptr<Tween> m_amountTween;
};

class CurrencyView : public ResourceView {
public:
  game::ResourceType ResourceType() const { return m_resourceType; }
  void Setup(game::ResourceType, int amount);
  void SetResourceType(game::ResourceType);

protected:
  const game::ResourceViewData* GetResourceViewData() const override;

private:
  game::ResourceType m_resourceType = game::ResourceType::Unknown;
};

class CurrencyViewAnimated : public CurrencyView {  // can count to its amount
public:
  using ResourceView::SetAmount;
  void SetAmount(int amount, bool animate);
  void Describe(Fields&) override;

private:
  float m_textAnimationDuration = 0.5f;
  Easing m_textAnimationEase;
  Ptr<Tween> m_tween;
};

class LiveOpsTournamentsScoreView : public ResourceView {
public:
  LiveOpsTournamentsResourceType ResourceType() const { return m_resourceType; }
  void Setup(LiveOpsTournamentsResourceType, int amount);
  void SetResourceType(LiveOpsTournamentsResourceType);

protected:
  const game::ResourceViewData* GetResourceViewData() const override;

private:
  LiveOpsTournamentsResourceType m_resourceType = LiveOpsTournamentsResourceType::Unknown;
};

class CurrencyButton : public UIComponent {  // the price on a button
public:
  game::ResourceData ResourceData;
  void Init(game::ResourceData);
  void Describe(Fields&) override;

private:
  Ref<Image> currencyIcon;
  Ref<Text> currencyValue;
};

}  // namespace game
