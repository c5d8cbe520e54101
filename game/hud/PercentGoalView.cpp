#include "game/hud/PercentGoalView.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "game/core/Forced.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/hole/LevelGoalService.h"
#include "game/levels/Referee.h"

namespace game {

static constexpr float ShowHideDebugsCheckIntervalSeconds = 0.5f;

Ptr<PercentGoalHandler> PercentGoalView::Handler() const {
  if (!m_goalsService) ServiceLocator::TryGetSceneService(m_goalsService);
  return m_goalsService ? m_goalsService->PercentGoalHandler() : nullptr;
}

void PercentGoalView::OnStarted() {
  if (m_debugText) Start(ShowHideDebugTexts());
}

void PercentGoalView::Init(Ref<ILevelGoalData> mission, Ref<Transform> particleParent) {
  BaseMissionView::Init(std::move(mission), std::move(particleParent));
  if (m_goalReachedText) m_goalReachedText->SetActive(false);
}

bool PercentGoalView::IsGoalCompleted(float) const {
  const Ptr<PercentGoalHandler> handler = Handler();
  return handler && handler->IsCompleted();
}

void PercentGoalView::UpdateProgress(float value, int flyingParticlesAmount) {
  UpdateDebugElements();
  BaseMissionView::UpdateProgress(value, flyingParticlesAmount);
}

void PercentGoalView::UpdateProgressVisuals(float value) {
  const int target = m_mission->GoalTarget();
  m_slider->SetValue(target > 0 ? m_sliderEaseCurve(std::clamp(value / float(target), 0.f, 1.f)) : 0);
  KeepTextInside();
  const Ptr<PercentGoalHandler> handler = Handler();
  m_text->text = Format("{0}/{1}%", handler ? handler->TotalProgressPercentStringShownToPlayer() : "0", target);
}

Task<> PercentGoalView::PlayCompleteAnimationAsync() {
  if (m_goalReachedText && m_mission->GoalTarget() < 100) m_goalReachedText->SetActive(true);
  co_return;
}

void PercentGoalView::KeepTextInside() {
  if (!m_followFill || !m_percentTextLimit || m_text->transform->Position().x <= m_percentTextLimit->Position().x) return;
  m_followFill = false;
  m_text->transform->SetParent(m_content);
  Vec3 place = m_text->transform->Position();
  place.x = m_percentTextLimit->Position().x;
  m_text->transform->SetPosition(place);
}

// ---- For developers

Task<> PercentGoalView::ShowHideDebugTexts() {
  const Ref<Referee> match = Referee::Instance();
  while (match && !match->Session().HasGameEnded) {
    UpdateDebugElements();
    if (co_await Quietly(Delay(ShowHideDebugsCheckIntervalSeconds, Clock::Scaled, Lifetime()))) co_return;
  }
  LogChannels::UI.LogDebug("[PercentGoalView:ShowHideDebugTexts] Finished");
}

void PercentGoalView::UpdateDebugElements() {
  if (!m_debugText) return;
  const Ptr<PercentGoalHandler> handler = Handler();
  const Ref<Referee> match = Referee::Instance();
  const bool isOn = ForcedNumbers::Eat100GoalDebugEnabled && handler && match && match->CurrentHole();
  m_debugText->object->SetActive(isOn);
  if (!isOn) return;
  Ref<FallingObject> next;
  std::string distance, name = "None";
  if (match->TryGetValidEat100FallingObject(next)) {
    const Vec3 way = (next->transform->Position() - match->CurrentHole()->CurrentPosition()) * Vec3(1, 0, 1);
    distance = Format("{0:F1}", glm::length(way));
    name = next->object->name;
  }
  const auto shown = [](const std::string& text) { return "<color=#00FFFF>" + text + "</color> "; };
  m_debugText->text =
      "[T]: " + shown(Format("{0}", handler->TargetValue())) + "[+-]: " + shown(Format("{0}", handler->EatEverythingTolerance())) +
      "\n[%]: " + shown(Format("{0:F2}", handler->TotalProgressPercent())) +
      "[DONE?]: " + shown(handler->IsCompleted() ? "True" : "False") + "\nDistance: " + shown(distance) +
      "\nName: " + shown(Text::Plain(name)) + "\n[S]: " + shown(Format("{0:F1}%", handler->StaticObjectsProgressPercent())) +
      "[M]: " + shown(Format("{0:F1}%", handler->SpawnableObjectsProgressPercent()));
}

void PercentGoalView::Describe(Fields& f) {
  BaseMissionView::Describe(f);
  f(NAMED(m_slider))(NAMED(m_sliderEaseCurve))(NAMED(m_text))(NAMED(m_percentTextLimit))(NAMED(m_goalReachedText));
  f(NAMED(m_followFill))(NAMED(m_debugText));
}

}  // namespace game
