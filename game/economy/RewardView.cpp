#include "game/economy/RewardView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/app/LocalizationService.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/SkinParameters.h"

namespace game {

void RewardView::Describe(Fields& f) {
  f(NAMED(m_animator))(NAMED(m_icon))(NAMED(m_text));
  UIComponent::Describe(f);
}

void RewardView::Initialize(const Ptr<IReward>& reward, const ResourceViewFactory& looks) {
  m_reward = reward;
  if (const auto skin = reward.As<RewardSkin>(); skin && skin->Skin) {
    m_icon->sprite = skin->Skin->skinIcon;
    const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
    m_text->text = texts ? texts->GetTranslation(skin->Skin->holeName) : skin->Skin->id;
    return;
  }
  const auto currency = reward.As<RewardCurrency>();
  const auto score = reward.As<RewardLiveOpsTournamentsScore>();
  const ResourceViewData* look = currency ? looks.GetInventoryResource(currency->ResourceType())
                                 : score  ? looks.GetLiveOpsTournamentsResource(score->ResourceType())
                                          : nullptr;
  if (!look) return;
  m_icon->sprite = look->spriteBig ? look->spriteBig : look->sprite;
  m_text->text = look->FormatAmount(reward->Amount());
}

}  // namespace game
