/*
 * Draws amounts of resources: a picture, a formatted number and, where asked for, a translated
 * name. The base view keeps the amount and a look from the factory, while the derived views choose
 * that look by their own kind of resource. Setting the kind hands the look to SetResourceViewData,
 * which redraws picture, name and number together, so Setup stores the amount before the kind.
 * Counting comes in two forms: one moves the text and stores the amount at the end, the other
 * stores each step.
 */
#include "game/economy/ResourceView.h"

#include "game/core/ServiceLocator.h"
#include "game/system/LocalizationService.h"
#include "game/system/NumberFormattingUtils.h"

namespace game {

std::string ResourceView::AbbreviatedFormattingFunction(int amount) { return NumberFormattingUtils::ToLocalizedShortString(amount, 2, 0); }
std::string ResourceView::FullNumberFormattingFunction(int amount) { return NumberFormattingUtils::ToLocalizedString(amount); }

Ptr<ResourceViewFactory> ResourceView::Factory() { return ServiceLocator::FindGlobal<ResourceViewFactory>(); }

// ---- What it shows

const ResourceViewData* ResourceView::ResourceViewData() {
  // A found look is kept, but nullptr is not remembered: the next call asks GetResourceViewData
  // again, so a view drawn before the factory exists can still get its look later.
  return m_resourceViewData ? m_resourceViewData : m_resourceViewData = GetResourceViewData();
}

void ResourceView::SetResourceViewData(const game::ResourceViewData* data) {
  m_resourceViewData = data;
  UpdateResourceIcon();
  UpdateResourceNameText();
  SetAmountText(Amount);
}

void ResourceView::UpdateResourceIcon() {
  if (!m_resourceIcon) return;
  // The type needs its namespace here, as the plain name means the method inside this class. The
  // field is read directly, so a look set to nullptr clears the picture.
  const game::ResourceViewData* data = m_resourceViewData;
  m_resourceIcon->sprite = !data ? nullptr : m_useBigSprite && data->spriteBig ? data->spriteBig : data->sprite;
}

std::string ResourceView::GetLocalizedResourceName() {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  return texts && ResourceViewData() ? texts->GetTranslation(ResourceViewData()->localizationKey) : "";
}

void ResourceView::UpdateResourceNameText() {
  if (m_resourceNameText) m_resourceNameText->text = GetLocalizedResourceName();
}

void ResourceView::SetAmountText(int amount) {
  if (!m_amountText) return;
  // Zero and negative amounts get no plus. With both flags on, a number formatted as 50 and the
  // name Coins give "+50 Coins"; an empty name adds no trailing space.
  std::string text = amount > 0 && m_showPlusBeforeAmount ? "+" : "";
  text += ResourceViewData() ? ResourceViewData()->FormatAmount(amount) : AbbreviatedFormattingFunction(amount);
  const std::string name = m_concatenateCurrencyName ? GetLocalizedResourceName() : "";
  m_amountText->text = name.empty() ? text : text + " " + name;
}

// ---- Its amount

void ResourceView::SetAmount(int amount) {
  Amount = amount;
  SetAmountText(amount);
}

void ResourceView::MultiplyAmount(int multiply, float timeToAnimate) {
  const int amount = Times(Amount, float(multiply));
  timeToAnimate > 0 ? AnimateAmount(Amount, amount, timeToAnimate) : SetAmount(amount);
}

void ResourceView::AnimateAmount(int from, int to, float duration) {
  // Two running counts would write to the same text in turn.
  if (m_amountTween) m_amountTween->Kill();
  // The setter touches the text alone; Amount keeps its old value until onComplete calls
  // SetAmount.
  const Property<int> shown{this, [from] { return from; }, [this](int amount) { SetAmountText(amount); }};
  m_amountTween = Tween::To(shown, to, duration, {.ease = Ease::OutCubic, .onComplete = [this, to] { SetAmount(to); }});
}

void ResourceView::Describe(Fields& fields) {
  fields(NAMED(m_resourceIcon))(NAMED(m_amountText))(NAMED(m_resourceNameText))(NAMED(m_useBigSprite));
  fields(NAMED(m_showPlusBeforeAmount))(NAMED(m_concatenateCurrencyName));
}

// ---- Of each kind

void CurrencyView::Setup(game::ResourceType type, int amount) {
  Amount = amount;  // written once, when its kind is known
  SetResourceType(type);
}

void CurrencyView::SetResourceType(game::ResourceType type) {
  m_resourceType = type;
  SetResourceViewData(GetResourceViewData());
}

const ResourceViewData* CurrencyView::GetResourceViewData() const {
  const Ptr<ResourceViewFactory> factory = Factory();
  // Unknown is answered here, since the factory would log an error for a kind without an entry.
  return factory && m_resourceType != game::ResourceType::Unknown ? factory->GetInventoryResource(m_resourceType) : nullptr;
}

void CurrencyViewAnimated::SetAmount(int amount, bool animate) {
  // Killed on both paths, or an older count would go on and overwrite the amount set now.
  if (m_tween) m_tween->Kill();
  if (!animate) return SetAmount(amount);
  // Unlike AnimateAmount, this starts from the current Amount and stores every step in it, so
  // readers see values in between.
  const Property<int> counted{this, [this] { return Amount; }, [this](int value) { SetAmount(value); }};
  m_tween = Tween::To(counted, amount, m_textAnimationDuration, {.ease = m_textAnimationEase});
}

void CurrencyViewAnimated::Describe(Fields& fields) {
  fields(NAMED(m_textAnimationDuration))(NAMED(m_textAnimationEase));
  CurrencyView::Describe(fields);
}

void LiveOpsTournamentsScoreView::Setup(LiveOpsTournamentsResourceType type, int amount) {
  // Stored first because SetResourceType redraws the text from Amount.
  Amount = amount;
  SetResourceType(type);
}

void LiveOpsTournamentsScoreView::SetResourceType(LiveOpsTournamentsResourceType type) {
  m_resourceType = type;
  SetResourceViewData(GetResourceViewData());
}

const ResourceViewData* LiveOpsTournamentsScoreView::GetResourceViewData() const {
  const Ptr<ResourceViewFactory> factory = Factory();
  const bool isKnown = m_resourceType != LiveOpsTournamentsResourceType::Unknown;
  return factory && isKnown ? factory->GetLiveOpsTournamentsResource(m_resourceType) : nullptr;
}

void CurrencyButton::Describe(Fields& fields) { fields(NAMED(currencyIcon))(NAMED(currencyValue)); }

// Uses the small sprite and the short number format whatever the look says, so isDuration has no
// effect here. Both elements must be assigned in the template.
void CurrencyButton::Init(game::ResourceData data) {
  ResourceData = data;
  const auto factory = ServiceLocator::FindGlobal<ResourceViewFactory>();
  const game::ResourceViewData* look = factory ? factory->GetInventoryResource(data.resourceType) : nullptr;
  currencyIcon->sprite = look ? look->sprite : nullptr;
  currencyValue->text = ResourceView::AbbreviatedFormattingFunction(data.amount);
}

}  // namespace game
