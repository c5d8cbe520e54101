/*
 * Runs the two offers that let a player watch a video for a special map or a special mode. On
 * opening, the derived popup rotates its service to the next offer, fills in the picture and
 * texts, and calls Offer to set the tracking id. From then on the base class handles the buttons:
 * a click is tracked at once, the video's end or a skip goes to Answer, and Answer hands the
 * outcome to the callback. The derived classes supply only the tracking and the match to start.
 */
#include "game/home/RvForSpecialPopups.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "game/core/GameModeParameters.h"
#include "game/core/ServiceLocator.h"
#include "game/economy/CurrencyBar.h"
#include "game/economy/RVButton.h"
#include "game/home/PregamePopup.h"
#include "game/levels/GameModeManager.h"
#include "game/levels/MapManager.h"
#include "game/levels/MapParameters.h"
#include "game/match/StageProgressionController.h"
#include "game/publisher/AnalyticsController.h"
#include "game/publisher/OptimizationCustomEventTrackerWrapper.h"
#include "game/system/ABTestLoader.h"
#include "game/system/TimeFormattingUtils.h"
#include "game/ui/HomeConfigs.h"
#include "game/ui/SpecialOfferTimer.h"
#include "game/ui/UIAnimator.h"

namespace game {

void RvForSpecialPopup::Describe(Fields& f) {
  f(NAMED(m_previewImage))(NAMED(m_rvButton))(NAMED(m_skipButton))(NAMED(m_skipButtonAnimator))(NAMED(m_skipButtonDecreasedDelay));
  UIPopupOf::Describe(f);
}

void RvForSpecialPopup::OnInitialize() {
  m_rvButton->HandleSkipItInventoryTransactionBeforeRVCallback(true);
  if (!m_skipButtonAnimator || !ABTestLoader::GetRemoteConfig<HomeScreenConfig>()->EnableFrictionReductionFeatures) return;
  std::vector<Ptr<UIAnimation>> animations = m_skipButtonAnimator->ShowSequence.Animations();
  // Works on a copied list, so empty entries are dropped here without touching the animator's own
  // sequence. The animations themselves are shared, so the new delays below do reach it.
  std::erase(animations, nullptr);
  if (animations.empty()) return;
  // The whole sequence is shifted so that its earliest animation starts at
  // m_skipButtonDecreasedDelay and the gaps stay as they were: delays of 2 and 2.5 with a target
  // of 0.25 become 0.25 and 0.75. Doing it again changes nothing, as the earliest is then already
  // at the target.
  float first = animations[0]->BaseConfig().Delay();
  for (const Ptr<UIAnimation>& animation : animations) first = std::min(first, animation->BaseConfig().Delay());
  for (const Ptr<UIAnimation>& animation : animations)
    animation->BaseConfig().SetDelay(animation->BaseConfig().Delay() - first + m_skipButtonDecreasedDelay);
}

void RvForSpecialPopup::Offer(const std::string& trackingId) {
  // The id is kept on the button, and OnClicked reads it from there, so the show and click events
  // carry the same one.
  m_rvButton->RVTrackingId = trackingId;
  OptimizationCustomEventTrackerWrapper::TrackShowEvent(trackingId, true);
}

void RvForSpecialPopup::OnGetFocus() {
  if (m_rvButton->CostsTicket()) CurrencyBarUIService::BringToFront(ResourceType::SkipIts, this);
  m_rvButton->OnRVButtonClicked.Add(this, &RvForSpecialPopup::OnClicked);
  m_rvButton->OnRVCompleted.Add(this, &RvForSpecialPopup::OnCompleted);
  m_skipButton->clicked.Add(this, &RvForSpecialPopup::OnSkip);
}

void RvForSpecialPopup::OnLoseFocus() {
  // Done without asking CostsTicket again, so it also runs when the bar was never brought forward.
  CurrencyBarUIService::ReturnToBack(this);
  m_rvButton->OnRVButtonClicked.RemoveAll(this);
  m_rvButton->OnRVCompleted.RemoveAll(this);
  m_skipButton->clicked.RemoveAll(this);
}

void RvForSpecialPopup::OnClicked(RVButton& button) {
  // All of this is tracked at the click, before the video's outcome is known, so an offer whose
  // video fails still counts as picked.
  TrackOffered(true);
  OptimizationCustomEventTrackerWrapper::TrackClickEvent(button.RVTrackingId, true);
  TrackPlay();
}

void RvForSpecialPopup::OnCompleted(RVButton& button, bool success) {
  // A failed video is neither a skip nor a success: both flags stay false and no match is passed
  // on.
  if (!success) return Answer(false, false);
  AnalyticsController::GameStartLocation = AnalyticsController::GameStartLocations::SpecialModeScreen;
  MatchRequest match = Offered();
  match.GiveBackPrice = button.GiveBackTicket();
  Answer(false, true, std::move(match));
}

void RvForSpecialPopup::OnSkip() {
  TrackOffered(false);
  Answer(true, false);
}

void RvForSpecialPopup::Answer(bool skip, bool success, MatchRequest match) {
  // The callback may keep this and call it later, so it tests the popup at that moment and not
  // now.
  const auto hide = [self = Ref<RvForSpecialPopup>(this)] {
    if (self) self->Close();
  };
  // With a callback the popup stays open until the receiver calls hideAction, even after a skip or
  // a failed video. Without one it closes right away.
  if (ScreenParams().Callback)
    ScreenParams().Callback({skip, success, hide, std::move(match)});
  else
    hide();
}

void RvForSpecialMapPopup::Describe(Fields& f) {
  f(NAMED(m_mapNameText));
  RvForSpecialPopup::Describe(f);
}

void RvForSpecialMapPopup::OnOpenPreAnimation() {
  if (!ServiceLocator::TryGetSceneService(m_service)) throw Error("There are no special maps in this scene");
  // Has to come before any use of CurrentMapId, which reads the service's current index; otherwise
  // the picture, the name and the tracking id would belong to the previous map.
  m_service->RotateCurrentMap();
  const Ref<MapParameters> map = MapManager::Instance()->GetMapWithId(CurrentMapId());
  m_previewImage->sprite = map->m_preview;
  // Only the text key is in capitals: the id "desert" gives TXT_MAP_DESERT, but is tracked as
  // rv_special_map_desert.
  if (m_mapNameText) m_mapNameText->Show("TXT_MAP_" + ToUpper(CurrentMapId()));
  Offer("rv_special_map_" + CurrentMapId());
}

void RvForSpecialMapPopup::TrackOffered(bool picked) { OptimizationCustomEventTrackerWrapper::TrackRVMapOffered(CurrentMapId(), picked); }

void RvForSpecialMapPopup::TrackPlay() const { PregameAnalytics::SendPlayPressed(PregameAnalytics::PregameSourceType::special_levels); }

// Asks the service again when the video has ended, so the current map must not be rotated while
// the popup is open.
MatchRequest RvForSpecialMapPopup::Offered() const { return {.SpecialMap = MapManager::Instance()->GetMapWithId(CurrentMapId())}; }

void RvForSpecialModePopup::Describe(Fields& f) {
  f(NAMED(m_modeNameText))(NAMED(m_modeDescriptionText))(NAMED(m_timer));
  RvForSpecialPopup::Describe(f);
}

void RvForSpecialModePopup::OnOpenPreAnimation() {
  if (!ServiceLocator::TryGetSceneService(m_service)) throw Error("There are no special modes in this scene");
  const int index = m_service->RotateCurrentMode();
  const GameModeManager& modes = *GameModeManager::Instance();
  const Ref<GameModeParameters> mode = modes.GetMode(CurrentModeId());
  m_previewImage->sprite = mode->preview;
  // Set both ways on each opening, so a mode without a picture hides the image and the next one
  // with a picture brings it back.
  m_previewImage->object->SetActive(bool(mode->preview));
  m_modeNameText->Show(mode->title);
  using Time = TimeFormattingUtils;
  // A negative duration is shown as zero.
  const int seconds = std::max(modes.GetGameModeDuration(mode->Mode()), 0);
  m_modeDescriptionText->Show(mode->description, {Time::FormatTime(seconds, Time::Format::WordsWithoutZeroValues)});
  m_service->MarkPopupAsShown();
  m_timer->Initialize(m_service->ExpirationDate(), {}, true);
  // Tracked by position, not by mode id: index 2 gives rv_special_mode_popup_2. TrackOffered sends
  // the id instead.
  Offer(Format("rv_special_mode_popup_{0}", index));
}

void RvForSpecialModePopup::TrackOffered(bool picked) {
  OptimizationCustomEventTrackerWrapper::TrackRVGameModeOffered(CurrentModeId(), picked);
}

void RvForSpecialModePopup::TrackPlay() const { PregameAnalytics::SendPlayPressed(PregameAnalytics::PregameSourceType::special_modes); }

MatchRequest RvForSpecialModePopup::Offered() const { return {.Mode = GameModeManager::Instance()->GetMode(CurrentModeId())}; }

}  // namespace game
