/*
 * Looks up how a booster is drawn and described. The getters by type go through GetBoosterInfo and
 * fall back to an empty sprite or text when it finds no entry. The normal icon comes from
 * ResourceViewFactory by resource type, whereas the locked icon and the text keys are stored in
 * the entry itself.
 */
#include "game/meta/BoostersData.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "game/core/ServiceLocator.h"

namespace game {

// The keys are written out here instead of being taken from the members, so renaming a member
// leaves its key as it was.
void BoostersData::BoosterInfo::Describe(Fields& f) {
  f("type", _type)("lockedIcon", _lockedIcon)("unlockTitle", _unlockTitle)("unlockDescription", _unlockDescription);
  f("buyMoreTitle", _buyMoreTitle)("hintText", _hintText);
}

// Null when the factory isn't found, so callers must test the result, as Icon does.
const ResourceViewData* BoostersData::BoosterInfo::ResourceViewData() const {
  const auto looks = ServiceLocator::FindGlobal<ResourceViewFactory>();
  return looks ? looks->GetInventoryResource(BoosterTypeExtensions::ToResourceType(_type)) : nullptr;
}

Ref<Sprite> BoostersData::BoosterInfo::Icon() const {
  const game::ResourceViewData* look = ResourceViewData();
  return look ? look->sprite : Ref<Sprite>();
}

void BoostersData::Describe(Fields& f) {
  f("boosters", _boosters)("selectedItemBackgroundSliced", SelectedItemBackgroundSliced);
  f("normalItemBackgroundSliced", NormalItemBackgroundSliced)("tutorialSpotlightScale", GetTutorialSpotlightScale);
  f("tutorialSpeechBubblePositionOffset", GetTutorialSpeechBubbleVerticalPositionOffset);
}

// Of two entries with the same type, the first wins. The pointer leads into _boosters, so it must
// not be kept across a change to that vector.
const BoostersData::BoosterInfo* BoostersData::GetBoosterInfo(BoosterType type) const {
  for (const BoosterInfo& info : _boosters)
    if (info._type == type) return &info;
  Log::Write(LogType::Error, Format("Booster of type {0} not found in BoostersData.", type));
  return nullptr;
}

Ref<Sprite> BoostersData::Icon(BoosterType type) const {
  const BoosterInfo* info = GetBoosterInfo(type);
  return info ? info->Icon() : Ref<Sprite>();
}
Ref<Sprite> BoostersData::LockedIcon(BoosterType type) const {
  const BoosterInfo* info = GetBoosterInfo(type);
  return info ? info->_lockedIcon : Ref<Sprite>();
}
std::string BoostersData::BuyMoreTitle(BoosterType type) const {
  const BoosterInfo* info = GetBoosterInfo(type);
  return info ? info->_buyMoreTitle : "";
}
std::string BoostersData::HintText(BoosterType type) const {
  const BoosterInfo* info = GetBoosterInfo(type);
  return info ? info->_hintText : "";
}

void BoostersServiceSettings::Describe(Fields& f) { f(NAMED(BoostersData)); }

}  // namespace game
