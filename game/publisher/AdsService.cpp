/*
 * Decides whether an interstitial or a banner may come, and leads the player to the former. A
 * request runs from ShowInterstitialAsync through LeadToAdvert, perhaps by way of an offer or a
 * break screen, to Brindle, and the answer comes back through one guarded callback. Grace periods
 * and switches from the same config limit both kinds, but ShowBanner(bool) skips them and looks at
 * m_showingBanner alone.
 */
#include "game/publisher/AdsService.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "game/core/GameMode.h"
#include "game/core/LogChannels.h"
#include "game/economy/Offers.h"
#include "game/levels/LevelsService.h"
#include "game/meta/PerksService.h"
#include "game/player/GameData.h"
#include "game/publisher/BannerController.h"
#include "game/publisher/TakeABreakService.h"
#include "game/system/Brindle.h"
#include "game/system/ShellConfigs.h"
#include "sdk/AdsManager.h"

namespace game {

using Type = AdsService::InterstitialType;
using GraceMode = EnhancedAdsGracePeriodConfig::AdsGracePeriodMode;

void EnhancedAdsGracePeriodConfig::Describe(Fields& f) {
  f(NAMED(Active));
  f(NAMED(AreHalftimeInterstitialsEnabled))(NAMED(HalftimeInterstitialGracePeriodMode))(NAMED(HalftimeInterstitialGracePeriodValue));
  f(NAMED(AreEndGameInterstitialsEnabled))(NAMED(EndGameInterstitialGracePeriodMode))(NAMED(EndGameInterstitialGracePeriodValue));
  f(NAMED(AreBannersEnabled))(NAMED(BannersGracePeriodMode))(NAMED(BannersGracePeriodValue));
}

AdsService::AdsService(Ptr<EnhancedAdsGracePeriodConfig> gracePeriods, Ptr<FTUEConfig> ftue, Ptr<AdOrPayService> adOrPay,
                       Ptr<TakeABreakService> takeABreak, Ptr<LevelsService> levels, Ptr<PerksService> perks)
    : m_gracePeriodsConfig(std::move(gracePeriods)),
      m_ftueConfig(std::move(ftue)),
      m_adOrPayService(std::move(adOrPay)),
      m_takeABreakService(std::move(takeABreak)),
      m_levelsService(std::move(levels)),
      m_perksService(std::move(perks)) {}

// ---- Whether one may come

std::optional<Type> AdsService::ResolveInterstitialTypeOnGameEnd(EndGameResult result) const {
  return ResolveInterstitialTypeOnGameEnd(m_levelsService->CurrentLevelIndex(), result);
}

std::optional<Type> AdsService::ResolveInterstitialTypeOnGameEnd(int levelIndex, EndGameResult result) const {
  if (result == EndGameResult::Success) return Type::GameOver_Victory;
  // Any result but Success counts as a defeat here. With ShowFSOnLoseFromLevel at 3, a loss at
  // index 2 gives no type and one at index 3 gives GameOver_Defeat.
  if (levelIndex >= m_ftueConfig->ShowFSOnLoseFromLevel) return Type::GameOver_Defeat;
  return {};
}

bool AdsService::CanShowInterstitial(Type type) const {
  // While the config is not Active, neither its switches nor its periods hold anything back.
  if (m_gracePeriodsConfig->Active && (!IsInterstitialTypeEnabled(type) || IsInterstitialInGracePeriod(type))) return false;
  if (!Brindle::InterstitialCanBeShown()) return false;
  return !(m_perksService->IsPerkEnabled(PerkType::TimedNoAds) && m_perksService->IsPerkActive(PerkType::TimedNoAds));
}

// Victory and defeat share the end-game switch; only Halftime has its own.
bool AdsService::IsInterstitialTypeEnabled(Type type) const {
  return type == Type::Halftime ? m_gracePeriodsConfig->AreHalftimeInterstitialsEnabled
                                : m_gracePeriodsConfig->AreEndGameInterstitialsEnabled;
}

bool AdsService::IsInterstitialInGracePeriod(Type type) const {
  const EnhancedAdsGracePeriodConfig& config = *m_gracePeriodsConfig;
  const auto [mode, value] = type == Type::Halftime
                                 ? std::pair(config.HalftimeInterstitialGracePeriodMode, config.HalftimeInterstitialGracePeriodValue)
                                 : std::pair(config.EndGameInterstitialGracePeriodMode, config.EndGameInterstitialGracePeriodValue);
  // The comparison is strict: with a value of 30, second 29 is still within the period and second
  // 30 is not.
  if (mode == GraceMode::TenureInSeconds) return GameData::GetSecondsSinceAppInstall() < value;
  // Level mode ends up here too, as whatever is neither seconds nor matches. It compares the level
  // index, so a value of 3 covers the indexes 0, 1 and 2.
  return (mode == GraceMode::Matches ? GameData::GameCount() : GameData::CurrentLevelIndex()) < value;
}

bool AdsService::AreBannersInGracePeriod() const {
  const int value = m_gracePeriodsConfig->BannersGracePeriodValue;
  if (m_gracePeriodsConfig->BannersGracePeriodMode == GraceMode::TenureInSeconds) return GameData::GetSecondsSinceAppInstall() < value;
  return GameData::CurrentLevelIndex() < value;  // levels, even where matches are asked for
}

// ---- Interstitials

Task<> AdsService::ShowInterstitialAsync(Answer onComplete, Type type, std::function<bool()> isWanted) {
  // The flag is shared on the heap because this callback gets copied on its way to Brindle, and
  // each copy must know when another has answered.
  const Answer once = [onComplete = std::move(onComplete), told = std::make_shared<bool>()](bool shown) {
    // The flag is set before the call, so if onComplete itself throws, the once(false) in the
    // catch below does not tell it a second time.
    if (!std::exchange(*told, true) && onComplete) onComplete(shown);
  };
  try {
    co_await LeadToAdvert(once, type, std::move(isWanted));
  } catch (...) {  // the player must not wait behind closed clouds for an advert that never comes
    Report(std::current_exception(), "an advert");
    once(false);
  }
}

// The parameters are taken by value so that the coroutine keeps them alive while it waits. The
// lambdas refer to them and must not outlive it.
Task<> AdsService::LeadToAdvert(Answer answer, Type type, std::function<bool()> isWanted) {
  const auto isDue = [&] { return CanShowInterstitial(type) && (!isWanted || isWanted()); };
  if (!isDue()) co_return answer(false);
  const auto show = [&](Answer done) {
    // Asked again because an offer or a screen may have taken a while since the first check, and a
    // perk or isWanted may have changed meanwhile.
    if (!isDue()) return done(false);
    Brindle::ShowInterstitial(std::move(done), false, type == Type::Halftime ? "half_time" : "GameOver");
  };
  if (m_adOrPayService->CanShowOffer()) {
    const std::optional<bool> hasPaid = co_await Quietly(Attach(m_adOrPayService->ShowOfferAndWaitForResultAsync(m_lifetime), m_lifetime));
    // A missing result is treated like a purchase: no advert follows. Only an explicit false goes
    // on to show.
    if (hasPaid.value_or(true)) co_return answer(false);
    co_return show(answer);
  }
  if (!m_takeABreakService->ShouldShowScreen(type)) co_return show(answer);
  // Cancelled once Brindle reports back, or at once when show declines, and in both cases before
  // the caller gets its answer.
  CancelSource adCompleted;
  if (co_await Quietly(Attach(m_takeABreakService->ShowScreenBeforeAdAsync(adCompleted), m_lifetime))) co_return answer(false);
  show([answer, adCompleted](bool shown) mutable {
    adCompleted.Cancel();
    answer(shown);
  });
}

// ---- The banner

void AdsService::ShowBanner() {
  if (!m_gracePeriodsConfig->Active || (m_gracePeriodsConfig->AreBannersEnabled && !AreBannersInGracePeriod())) ShowBanner(true);
}

void AdsService::ShowBanner(bool show) {
  // Asking for the state it already has does nothing, so listeners hear of changes only. The flag
  // is set before they are told, and IsShowingBanner already gives them the new value.
  if (std::exchange(m_showingBanner, show) == show) return;
  BannerController::OnBannerShown().Raise(show);
  if (!show) return Brindle::HideBanner();
  Brindle::ShowBanner([](float height) {
    using sdk::AdsManager;
    LogChannels::Debug.LogDebug("[AdsService] OnBannerDisplayed: Banner displayed LoadedAdId=" + AdsManager::Banner.loadedId + ", " +
                                Format("State={0}, Height={1}", AdsManager::Banner.state, height));
  });
}

}  // namespace game
