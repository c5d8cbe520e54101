#include "game/hud/MatchHud.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Wait.h"
#include "engine/render/Camera.h"
#include "engine/ui/Localization.h"
#include "game/app/SimpleApplicationStateService.h"
#include "game/core/ServiceLocator.h"
#include "game/core/Signals.h"
#include "game/hole/Hole.h"
#include "game/levels/GoalHandlers.h"
#include "game/levels/LevelGoalService.h"
#include "game/match/BaseGameManager.h"
#include "game/ui/UIAnimator.h"

namespace game {

static constexpr float FlightSeconds = 0.8f;

void MatchHud::OnStarted() {
  m_flights.resize(m_floating.size());
  ServiceLocator::Global()->Get<SignalService>()->ObserveSignal<GameFinishedSignal>(this, &MatchHud::OnGameFinished);
}

void MatchHud::OnFrame() {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  const Ref<Hole> player = match ? match->CurrentHole() : Ref<Hole>();
  if (!player || match->Session().HasGameEnded) return;
  m_hint->SetActive(match->IsInPregame);
  ShowTime();
  ShowGrowth(*player);
  ShowGoals();
  MovePoints(*player);
}

void MatchHud::ShowTime() {
  const GameSessionService& session = BaseGameManager::Instance()->Session();
  const int seconds = std::max(0, session.GameTimeLeft);
  m_time->text = Format("{0}:{1:00}", seconds / 60, seconds % 60);
  m_time->color = seconds <= 10 && session.HasGameStarted ? Color{1, 0.42f, 0.37f, 1} : Color{1, 1, 1, 1};
  m_timeLeft->SetValue(float(seconds) / float(std::max(1, session.TimeSinceStartOfTheGameInSeconds + seconds)));
}

void MatchHud::ShowGrowth(const Hole& hole) {
  if (std::exchange(m_shownLevel, hole.Level) != hole.Level) m_level->Show("TXT_LEVEL_X", {Format("{0}", hole.Level)});
  const int needed = hole.XpRequired();
  m_progress->SetValue(needed > 0 ? float(hole.Xp) / float(needed) : 1);
  m_experience->text = needed > 0 ? Format("{0}/{1}", std::min(hole.Xp, needed), needed) : "";
}

void MatchHud::ShowGoals() {
  Ptr<LevelGoalService> goals;
  const size_t count = ServiceLocator::TryGetSceneService(goals) ? goals->GoalHandlers().size() : 0;
  for (size_t i = 0; i < m_goals.size(); ++i) {
    m_goals[i]->SetActive(i < count);
    if (i >= count) continue;
    const Ptr<IGoalHandler>& goal = goals->GoalHandlers()[i];
    const Ptr<CountingGoalHandler> counting = goal.As<CountingGoalHandler>();
    const Ref<UniqueObjectItem> item = counting ? counting->UniqueObjectItem() : Ref<UniqueObjectItem>();
    const Ref<Sprite> icon = item ? item->ParticleSprite() : Ref<Sprite>();
    m_goalIcons[i]->sprite = icon ? icon : m_scoreIcon;
    const bool isPercent = goal->GoalType() == LevelGoalType::Percent;
    m_goalTexts[i]->text = isPercent ? Format("{0}%", std::min(100, int(goal->NormalizedProgress() * 100)))
                                     : Format("{0:#,0}", std::max(0, int(goal->TargetValue() - goal->CurrentValue())));
    m_goalTexts[i]->object->SetActive(!goal->IsCompleted());
    m_goalChecks[i]->object->SetActive(goal->IsCompleted());
  }
}

void MatchHud::OnLateFrame() {
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  const Ref<Hole> player = match ? match->CurrentHole() : Ref<Hole>();
  if (!player || !Camera::Main()) return;
  const Vec3 edge = player->HoleMovementTransform()->Position() - Vec3(0, 0, player->Size / 2);
  const Vec3 screen = Camera::Main()->WorldToScreen(edge);
  m_growth->object->SetActive(!player->IsDead && screen.z > 0);
  m_growth->SetPosition({screen.x, screen.y, 0});
}

// "+3" rises from the hole. What comes while all texts are on their way is added to the next one.
void MatchHud::MovePoints(const Hole& hole) {
  for (size_t i = 0; i < m_floating.size(); ++i) {
    float age = float(Time::now - m_flights[i].begin) / FlightSeconds;
    if (age >= 1 && hole.Points > m_shownPoints && Time::now > m_lastFlight + FlightSeconds / float(m_floating.size())) {
      LaunchPoints(i, hole);
      age = 0;
    }
    m_floating[i]->object->SetActive(age < 1);
    if (age >= 1) continue;
    const Vec3 screen = Camera::Main()->WorldToScreen(m_flights[i].from);
    Transform& place = *m_floating[i]->transform;
    place.SetPosition({screen.x, screen.y, 0});
    place.SetLocalPosition(place.LocalPosition() + Vec3(0, 110 * age, 0));
    place.SetLocalScale(Vec3(std::min({1.f, 0.3f + age * 6, (1 - age) * 4})));
  }
}

void MatchHud::LaunchPoints(size_t index, const Hole& hole) {
  const float angle = Random::Range(0.f, 6.28f), way = Random::Range(0.1f, 0.35f) * hole.Size;
  const int points = hole.Points - std::exchange(m_shownPoints, hole.Points);
  m_flights[index] = {Time::now, hole.CurrentPosition() + Vec3(std::sin(angle), 0, std::cos(angle)) * way};
  m_floating[index]->text = Format("+{0}", points);
  m_floating[index]->fontSize = 56 + std::min(18.f, float(points));
  m_lastFlight = Time::now;
}

void MatchHud::OnGameFinished(const GameFinishedSignal& signal) {
  m_playing->SetActive(false);
  const Ref<BaseGameManager> match = BaseGameManager::Instance();
  if (signal.Result != EndGameResult::Undefined && match && match->CurrentHole()) ShowResult(signal.Result, *match->CurrentHole());
}

void MatchHud::ShowResult(EndGameResult result, const Hole& player) {
  const size_t place = size_t(std::max(0, player.Position - 1)), count = BaseGameManager::Instance()->Session().CurrentHoles.size();
  const bool isWon = result == EndGameResult::Success || (count > 1 && place == 0);
  m_title->Show(isWon ? "TXT_GAME_OVER_VICTORY" : result == EndGameResult::Eaten ? "TXT_GAME_OVER_EATEN" : "TXT_GAME_OVER_TIME_OUT");
  const Phrase* position = Localization::Find("TXT_GAME_POSITION_" + std::to_string(place));
  if (count > 1)
    m_place->Show("TXT_GAME_PLACE_OF", {position ? position->text : Format("{0}", place + 1), Format("{0}", count)});
  else
    m_place->Show("TXT_LEVEL_X", {Format("{0}", player.Level)});
  if (count > 1 && place < m_medals.size()) m_medal->sprite = m_medals[place];
  m_points->text = Format("{0:#,0}", player.Points);
  m_confetti->SetActive(isWon);
  m_result->Show();
}

void MatchHud::PlayNext() { ServiceLocator::Global()->Get<SimpleApplicationStateService>()->TryStartGame(); }

void MatchHud::GoHome() {
  if (const Ref<BaseGameManager> match = BaseGameManager::Instance()) match->GoHome();
}

void MatchHud::Describe(Fields& fields) {
  fields(NAMED(m_playing))(NAMED(m_hint))(NAMED(m_confetti))(NAMED(m_level))(NAMED(m_title))(NAMED(m_place))(NAMED(m_time));
  fields(NAMED(m_experience))(NAMED(m_points))(NAMED(m_timeLeft))(NAMED(m_progress))(NAMED(m_growth))(NAMED(m_floating));
  fields(NAMED(m_goals))(NAMED(m_goalIcons))(NAMED(m_goalChecks))(NAMED(m_goalTexts))(NAMED(m_scoreIcon));
  fields(NAMED(m_result))(NAMED(m_medal))(NAMED(m_medals));
  fields.Operation<&MatchHud::PlayNext>("PlayNext").Operation<&MatchHud::GoHome>("GoHome");
}

}  // namespace game
