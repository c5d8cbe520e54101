/*
 * Finds the look of a resource and builds the views of rewards from two layers of settings. The
 * usual settings come with the constructor; Process may load a second set that is asked first,
 * entry by entry, so it can hold just the entries that differ. The pointers handed out lead into
 * those settings and are not owned by the caller.
 */
#include "game/economy/ResourceViewFactory.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "game/core/LogChannels.h"
#include "game/economy/RewardView.h"
#include "game/system/ABTestLoader.h"
#include "game/system/NumberFormattingUtils.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/UiConfigs.h"

namespace game {

void ResourceViewData::Describe(Fields& f) {
  f(NAMED(localizationKey))(NAMED(sprite))(NAMED(spriteBig))(NAMED(spriteIconKey))(NAMED(storeGradeVisualInfos))(NAMED(isDuration));
}

std::string ResourceViewData::FormatAmount(int amount) const {
  if (isDuration) return TimeFormattingUtils::FormatTime(amount, TimeFormattingUtils::Format::ShortWordsWithoutZeroValues, 3);
  return NumberFormattingUtils::ToLocalizedShortString(amount);
}

// A grade without a picture of its own falls back to the plain sprite, which may itself be empty.
Ref<Sprite> ResourceViewData::Icon(StoreRewardGrade grade) const {
  const Ref<Sprite>* icon = storeGradeVisualInfos.Find(grade);
  return icon ? *icon : sprite;
}

ResourceViewFactory::ResourceViewFactory(Ref<ResourceViewSettings> settings) : m_settings(std::move(settings)) {}

// Until this has run with the configuration active, m_otherLook is empty and each lookup goes
// straight to the usual settings.
void ResourceViewFactory::Process() {
  if (ABTestLoader::GetRemoteConfig<UIKitConfig>()->IsActive) m_otherLook = Assets::Load<ResourceViewSettings>("settings/ResourceViewsKit");
}

// A pointer to member picks the map, so one search serves both maps although their key types
// differ.
template <class K> using Looks = OrderedMap<K, ResourceViewData> ResourceViewSettings::*;
template <class K>
static const ResourceViewData* Find(const ResourceViewSettings* other, const ResourceViewSettings& usual, Looks<K> looks, K type) {
  const ResourceViewData* look = other ? (other->*looks).Find(type) : nullptr;
  if (!look) look = (usual.*looks).Find(type);
  if (!look) LogChannels::UI.LogError(Format("[ResourceViewFactory] {0} has no look", type));
  return look;
}

const ResourceViewData* ResourceViewFactory::GetInventoryResource(ResourceType type) const {
  // Without settings the answer is nullptr with no error line, as Find is not reached.
  return m_settings ? Find(m_otherLook.Get(), *m_settings, &ResourceViewSettings::InventoryResources, type) : nullptr;
}
const ResourceViewData* ResourceViewFactory::GetLiveOpsTournamentsResource(LiveOpsTournamentsResourceType type) const {
  return m_settings ? Find(m_otherLook.Get(), *m_settings, &ResourceViewSettings::LiveOpsTournamentsResources, type) : nullptr;
}

Ref<RewardView> ResourceViewFactory::SpawnRewardByContext(const Ptr<IReward>& reward, RewardContext context, Ref<Transform> parent) const {
  if (!m_settings) return nullptr;
  // The order is the other look's entry for this context, then the usual entry, then the usual
  // Default. If PerkBig is in neither set, the template of Default is used; the other look's own
  // Default is not tried for it.
  const std::string* address = m_otherLook ? m_otherLook->RewardContextData.Find(context) : nullptr;
  if (!address) address = m_settings->RewardContextData.Find(context);
  if (!address) address = m_settings->RewardContextData.Find(RewardContext::Default);
  const Ref<SceneObject> look = address ? Assets::Load<SceneObject>(*address) : nullptr;
  const Ref<RewardView> view = look ? Instantiate(look, {.parent = parent})->Get<RewardView>() : nullptr;
  // A missing address, a template that did not load and a template without a RewardView all end in
  // the same error line.
  if (view)
    view->Initialize(reward, *this);
  else
    LogChannels::UI.LogError(Format("[ResourceViewFactory] No RewardContextData found for context: {0}", context));
  return view;
}

void ResourceViewSettings::Describe(Fields& f) {
  f(NAMED(InventoryResources))(NAMED(LiveOpsTournamentsResources))(NAMED(RewardContextData));
}

}  // namespace game
