#pragma once
#include "engine/scene/Asset.h"
#include "engine/scene/SceneObject.h"
#include "game/core/IService.h"
#include "game/core/ResourceType.h"
#include "game/economy/StoreRewardGrade.h"

namespace engine {
class Sprite;
}

namespace game {

struct IReward;
class RewardView;

struct ResourceViewData {  // how a resource looks
  std::string localizationKey;
  Ref<Sprite> sprite, spriteBig;
  std::string spriteIconKey;  // in texts
  OrderedMap<StoreRewardGrade, Ref<Sprite>> storeGradeVisualInfos;
  bool isDuration = false;
  std::string FormatAmount(int amount) const;
  Ref<Sprite> Icon(StoreRewardGrade) const;
  void Describe(Fields&);
};

enum class RewardContext {
  Default,
  CurrencySlot,
  CurrencyBig,
  PerkDefault,
  SkinBig,
  LiveOpsSlot,
  EndGameScreen,
  EndGameScreenLiveOps,
  PerkBig,
  LastDailyGift
};

class ResourceViewSettings : public Asset {
public:
  OrderedMap<ResourceType, ResourceViewData> InventoryResources;
  OrderedMap<LiveOpsTournamentsResourceType, ResourceViewData> LiveOpsTournamentsResources;
  OrderedMap<RewardContext, std::string> RewardContextData;  // addresses of templates; that of Default is for all without one
  void Describe(Fields&) override;
};

// Knows how resources look, and makes the views of rewards.
class ResourceViewFactory : public Object, public virtual IService {
public:
  explicit ResourceViewFactory(Ref<ResourceViewSettings>);
  void Process();  // once remote configuration is there
  void Dispose() override {}
  const ResourceViewData* GetInventoryResource(ResourceType) const;  // nullptr, with an error line: it has no look
  const ResourceViewData* GetLiveOpsTournamentsResource(LiveOpsTournamentsResourceType) const;
  Ref<RewardView> SpawnRewardByContext(const Ptr<IReward>&, RewardContext, Ref<Transform> parent) const;

private:
  Ref<ResourceViewSettings> m_settings;
  Ref<ResourceViewSettings> m_otherLook;  // goes before the usual one where it has an entry; none while it is off
};

}  // namespace game
