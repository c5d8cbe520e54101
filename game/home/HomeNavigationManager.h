#pragma once
#include "engine/scene/SceneObject.h"
#include "game/ui/ConditionalTriggersSequence.h"

namespace game {

class LevelsService;
class SignalService;
struct HomeScreenConfig;
struct IUIScreen;
struct RequestInstantPlaySignal;

// The home's own queue. A cap may hold some back for later visits; each waits until the home screen is in front again.
class HomeScreenTriggersSequence : public ConditionalTriggersSequence {
public:
  void PopulateTriggersQueue(bool includePostponedTriggers) override;
  Task<> ExecuteAndAwaitTriggerAsync(Ptr<ConditionalTrigger>, Token) override;
  void LiftCap() { m_isCapped = false; }  // for this visit

private:
  bool m_isCapped = true;
  int m_postponableShown = 0;  // in this visit
};

struct InstantPlayConditionalTriggerStrategy : IConditionalTriggerStrategy {  // some levels begin without a touch
  explicit InstantPlayConditionalTriggerStrategy(Ref<ConditionalTriggersSequence> parent) : m_parentSequence(std::move(parent)) {}
  std::string TriggerId() const override { return "InstantPlayConditionalTriggerStrategy"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;
  Ref<ConditionalTriggersSequence> m_parentSequence;
};

struct AutoOpenPregamePopupTriggerStrategy : IConditionalTriggerStrategy {
  std::string TriggerId() const override { return "AutoOpenPregamePopupTriggerStrategy"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;
};

// Shows what waits for the player at home, one after another, whenever the home screen comes to the front.
class HomeNavigationManager : public Component {
public:
  void TryShowAllPopups();
  Task<> ShowPrizesAsync();  // those that are due, without what else would come before them
  void DEBUG_ScheduleTriggeredPopup(int timesToTrigger), DEBUG_LaunchTriggersSequence();
  const HomeScreenTriggersSequence& Sequence() const { return *m_popupTriggersSequence; }

private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnHomeInitialized();
  void OnScreenGotFocus(Ref<IUIScreen>);
  void OnRequestInstantPlay(const RequestInstantPlaySignal&);
  Task<> LaunchByHand();  // once what is on its way has been shown
  static void ReportMatchQuitByClosing();
  Ptr<HomeScreenTriggersSequence> m_popupTriggersSequence = Make<HomeScreenTriggersSequence>();
  int m_popupTriggersSequenceLaunchCount = 0;
};

}  // namespace game
