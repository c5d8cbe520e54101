/*
 * Declares a shared base for video offers before a match and its two kinds, one for maps and one
 * for modes. The base owns the flow from opening to answer and asks the derived class for tracking
 * and for the match through three pure virtual methods. Whoever opens a popup learns the outcome
 * through the callback in its parameters.
 */
#pragma once
#include <functional>

#include "game/match/SimpleApplicationStateService.h"
#include "game/meta/RvForSpecialMap.h"
#include "game/ui/UIScreen.h"

namespace engine {
class Button;
class Image;
class LocalizedText;
}  // namespace engine

namespace game {

class RVButton;
class SpecialOfferTimer;
class UIAnimator;

// How an offer before a match ended.
struct RewardedVideoBasedPopupCallbackInfo {
  // Three outcomes occur: skip alone, success alone, or neither when the video failed.
  bool skip = false, rewardedVideoSuccess = false;
  std::function<void()> hideAction;  // closes the popup
  // Filled only after a successful video; otherwise it keeps its default.
  MatchRequest Match = {};           // what the video was watched for
};

struct RvForSpecialPopupParams : IUIScreenParams {
  std::function<void(RewardedVideoBasedPopupCallbackInfo)> Callback;  // may be none
};

// What both offers have in common.
class RvForSpecialPopup : public UIPopupOf<RvForSpecialPopupParams> {
public:
  // Sends the back button to OnBackButton, so leaving that way is tracked and answered just like a
  // tap on skip.
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

protected:
  void OnInitialize() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnBackButton() override { OnSkip(); }
  // To be called on each opening, once the derived class knows what it offers.
  void Offer(const std::string& trackingId);
  virtual void TrackOffered(bool picked) = 0;
  virtual void TrackPlay() const = 0;
  // Called after the video has succeeded, so it must still describe what was shown on opening.
  virtual MatchRequest Offered() const = 0;
  Ref<Image> m_previewImage;
  Ref<RVButton> m_rvButton;

private:
  void OnClicked(RVButton&);
  void OnCompleted(RVButton&, bool success);
  void OnSkip();
  void Answer(bool skip, bool success, MatchRequest = {});
  Ref<Button> m_skipButton;
  Ref<UIAnimator> m_skipButtonAnimator;      // it comes later than the rest
  // The delay of the earliest skip button animation; later ones keep their distance from it.
  float m_skipButtonDecreasedDelay = 0.25f;  // where the way into the match is short
};

class RvForSpecialMapPopup : public RvForSpecialPopup {
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void TrackOffered(bool picked) override;
  void TrackPlay() const override;
  MatchRequest Offered() const override;
  std::string CurrentMapId() const { return m_service->GetMapId(m_service->CurrentMapIndex()); }
  Ref<LocalizedText> m_mapNameText;
  // Found on opening, which fails with an error if the scene has none. CurrentMapId and all that
  // uses it rely on that.
  Ptr<RvForSpecialMapService> m_service;
};

class RvForSpecialModePopup : public RvForSpecialPopup {
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void TrackOffered(bool picked) override;
  void TrackPlay() const override;
  MatchRequest Offered() const override;
  // Valid only after opening has found the service, and it changes whenever the service rotates.
  std::string CurrentModeId() const { return m_service->GetModeId(m_service->CurrentModeIndex()); }
  Ref<LocalizedText> m_modeNameText, m_modeDescriptionText;
  Ref<SpecialOfferTimer> m_timer;
  Ptr<RvForSpecialModeService> m_service;
};

}  // namespace game
