#pragma once
#include <functional>

#include "game/app/ITimeService.h"
#include "game/meta/RvForSpecialModeConfig.h"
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
  bool skip = false, rewardedVideoSuccess = false;
  std::function<void()> hideAction;  // closes the popup
};

struct RVForSpecialMapConfig : RemoteConfig {
  bool IsActive = true;
  int FirstGame = 8, Rate = 6;                                           // levels
  int MarsIndex = 0, WinterIndex = 1, OfficeIndex = -1, FarmIndex = -1;  // their turns; -1: never
  void Describe(Fields&) override;
};

// Every few levels: the next match on another map, for a video.
class RvForSpecialMapService : public Object, public virtual IService {
public:
  static constexpr const char* MapIndexKey = "Quenzo.Optimization.RvForSpecialMap.LastMapIndex";
  RvForSpecialMapService();
  void Dispose() override {}
  static Ptr<RVForSpecialMapConfig> Config();
  int CurrentMapIndex() const;
  bool ShouldShow() const;
  int RotateCurrentMap();  // gives the new one
  std::string GetMapId(int index) const;

private:
  std::vector<std::string> m_mapsRotation;
};

// The same for another mode. The offer stands for some minutes.
class RvForSpecialModeService : public Object, public virtual IService {
public:
  static constexpr const char *ModeIndexKey = "Quenzo.Optimization.RvForSpecialModeIndex",
                              *LastShowDateKey = "Quenzo.Optimization.RvForSpecialModeLastDate";
  explicit RvForSpecialModeService(Ptr<ITimeService> time) : m_timeService(std::move(time)) {}
  void Dispose() override {}
  static Ptr<RvForSpecialModeConfig> Config();
  int CurrentModeIndex() const;
  DateTime LastShowDate() const, ExpirationDate() const;
  bool ShouldShow() const;
  int RotateCurrentMode();
  std::string GetModeId(int index) const;
  void MarkPopupAsShown();
  bool IsSpecialModeInProgress() const { return ExpirationDate() > m_timeService->CurrentDateTimeUtc(); }

private:
  Ptr<ITimeService> m_timeService;
};

struct RvForSpecialPopupParams : IUIScreenParams {
  std::function<void(RewardedVideoBasedPopupCallbackInfo)> Callback;  // may be none
};

// What both offers have in common.
class RvForSpecialPopup : public UIPopupOf<RvForSpecialPopupParams> {
public:
  game::BackButtonAction BackButtonAction() const override { return game::BackButtonAction::Custom; }
  void Describe(Fields&) override;

protected:
  void OnInitialize() override;
  void OnGetFocus() override;
  void OnLoseFocus() override;
  void OnBackButton() override { OnSkip(); }
  void Offer(const std::string& trackingId);
  virtual void TrackOffered(bool picked) = 0;
  virtual void TrackPlay() const = 0;
  virtual void Accept() = 0;  // the video was watched
  Ref<Image> m_previewImage;
  Ref<RVButton> m_rvButton;

private:
  void OnClicked(RVButton&);
  void OnCompleted(RVButton&, bool success);
  void OnSkip();
  void Answer(bool skip, bool success);
  Ref<Button> m_skipButton;
  Ref<UIAnimator> m_skipButtonAnimator;      // it comes later than the rest
  float m_skipButtonDecreasedDelay = 0.25f;  // where the way into the match is short
};

class RvForSpecialMapPopup : public RvForSpecialPopup {
public:
  static constexpr const char* SpecialMapTrackingIdPrefix = "special_";
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void TrackOffered(bool picked) override;
  void TrackPlay() const override;
  void Accept() override;
  std::string CurrentMapId() const { return m_service->GetMapId(m_service->CurrentMapIndex()); }
  Ref<LocalizedText> m_mapNameText;
  Ptr<RvForSpecialMapService> m_service;
};

class RvForSpecialModePopup : public RvForSpecialPopup {
public:
  void Describe(Fields&) override;

private:
  void OnOpenPreAnimation() override;
  void TrackOffered(bool picked) override;
  void TrackPlay() const override;
  void Accept() override;
  std::string CurrentModeId() const { return m_service->GetModeId(m_service->CurrentModeIndex()); }
  Ref<LocalizedText> m_modeNameText, m_modeDescriptionText;
  Ref<SpecialOfferTimer> m_timer;
  Ptr<RvForSpecialModeService> m_service;
};

}  // namespace game
