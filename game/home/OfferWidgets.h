/*
 * Declares a base for widgets that follow one perk, its timed no-ads variant, and a widget that
 * offers a special mode. A perk widget only has to name its PerkType; the base does the
 * subscribing, resolves the state and counts the time.
 */
#pragma once
#include "game/liveops/HomeScreenWidget.h"
#include "game/meta/PerksService.h"

namespace game {

class RVButton;
class RvForSpecialModeService;
class UIAnimator;

// How long an advantage still lasts.
class PerkWidget : public HomeScreenWidget {
public:
  std::string TrackingId() const override;
  void Describe(Fields&) override;

protected:
  // Selects which perk the widget looks up and which events it reacts to, so it must return the
  // same value for the widget's whole life.
  virtual game::PerkType PerkType() const = 0;
  void OnCreated() override;
  void OnDestroyed() override;

private:
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnPerkActivated(Perk&);
  void OnPerkTimeExtended(Perk&, Duration);
  void OnPerkExpired(Perk&);
  void PlayActivation();
  Ptr<PerksService> m_perksService;
  // Found at creation or taken from the first matching activation. Until then the widget stays
  // hidden.
  Ref<Perk> m_perk;
  // When set, an enabled perk that has run out shows as Ended instead of hiding the widget.
  bool m_showWhenExpired = false;
  Ref<UIAnimator> m_activationAnimator;  // may be none
};

class TimedNoAdsPerkWidget : public PerkWidget {
public:
  void Describe(Fields&) override;

protected:
  game::PerkType PerkType() const override { return game::PerkType::TimedNoAds; }

private:
  void OnWidgetClick() override;
  std::string m_toastTextKey;
};

// Another mode for a video, while the offer that was made before a match stands.
class RvForSpecialModeWidget : public HomeScreenWidget {
public:
  struct VariantStates {
    static constexpr const char *Battle = "Battle", *Solo = "Solo", *None = "";
  };
  std::string TrackingId() const override;
  // Prepares the variant and the button's tracking id before the base applies the state.
  void SetState(const std::string& state) override;
  void Describe(Fields&) override;

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  std::string ResolveWidgetState() const override;
  std::optional<Duration> GetRemainingTimeForState(const std::string& state) override;
  void OnWidgetClick() override {}  // its button acts
  void OnRVClicked(RVButton&);
  void OnRVCompleted(RVButton&, bool success);
  Ref<UIStateToggle> m_variantsToggle;
  Ref<RVButton> m_rvButton;
};

}  // namespace game
