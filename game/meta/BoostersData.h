#pragma once
#include "engine/scene/Asset.h"
#include "game/economy/BoosterType.h"
#include "game/economy/ResourceViewFactory.h"

namespace game {

// How each booster looks and what is said about it.
struct BoostersData {
  struct BoosterInfo {
    BoosterType _type = BoosterType::None;
    Ref<Sprite> _lockedIcon;
    std::string _unlockTitle, _unlockDescription, _buyMoreTitle, _hintText;  // keys of texts
    std::string Id() const { return EnumName(_type); }
    const game::ResourceViewData* ResourceViewData() const;  // nullptr: none
    Ref<Sprite> Icon() const;
    void Describe(Fields&);
  };
  std::vector<BoosterInfo> _boosters;
  Ref<Sprite> SelectedItemBackgroundSliced, NormalItemBackgroundSliced;  // of a slot before a match
  float GetTutorialSpotlightScale = 1, GetTutorialSpeechBubbleVerticalPositionOffset = 0;

  const BoosterInfo* GetBoosterInfo(BoosterType) const;  // nullptr, with an error line
  Ref<Sprite> Icon(BoosterType) const, LockedIcon(BoosterType) const;
  std::string BuyMoreTitle(BoosterType) const, HintText(BoosterType) const;
  void Describe(Fields&);
};

class BoostersServiceSettings : public Asset {
public:
  game::BoostersData BoostersData;
  void Describe(Fields&) override;
};

}  // namespace game
