/*
 * Plays three scripted tutorials, each a chain of waits for time or for something the player does,
 * with hint balloons shown and hidden between them. ExecutePreGameAsync prepares the screen,
 * ExecuteAsync goes through the steps, and EndInternal hides what may still be open, since a
 * sequence can be ended in the middle of a step. Steps measure the player's position, level and
 * number of eaten things, often against a value taken when the step begins. The last tutorial also
 * pauses the match clock and replaces a tower by a fake one, whose events are passed on to the
 * match.
 */
#include "game/match/StageTutorials.h"

#include "engine/base/Wait.h"
#include "engine/device/Application.h"
#include "game/core/UIExtensions.h"
#include "game/feel/CameraManager.h"
#include "game/hole/FallingObject.h"
#include "game/hole/FallingObjectBehaviour.h"
#include "game/hole/HoleController.h"
#include "game/hole/InfiniteTower.h"
#include "game/hud/GameHudService.h"
#include "game/hud/JoystickHUD.h"
#include "game/hud/MissionsHUD.h"
#include "game/match/TimedGameManager.h"

namespace game {

// ---- Move, eat, look at the goals

void StageTutorial_FTUE1::OnStarted() {
  TutorialSequence::OnStarted();
  m_darkArea = FindFirst<Tutorial3DDarkArea>();
}

Task<> StageTutorial_FTUE1::ExecutePreGameAsync(Token token) {
  co_await Delay(m_moveBalloonDelay, Clock::Scaled, token);
  // Placed before it is shown, so it doesn't appear somewhere else first. It stays open until
  // ExecuteAsync has seen enough movement.
  PlaceAboveHole(*m_moveHintBalloon);
  m_moveHintBalloon->Show(true);
}

Task<> StageTutorial_FTUE1::ExecuteAsync(Token token) {
  Track("ftue1_step_1_pre");
  if (m_hand) m_hand->SetActive(false);
  // Adds up the path from call to call instead of measuring the distance from the start: 3 units
  // out and 3 back count as 6. The last position and the sum live in the lambda itself, which is
  // why it is mutable.
  const auto hasHardlyMoved = [this, last = Player().CurrentPosition(), way = 0.f]() mutable {  // to and fro is steering, too
    way += glm::distance(Player().CurrentPosition(), last);
    last = Player().CurrentPosition();
    return way <= m_minimumMoveDistance;
  };
  co_await FollowWhile(*m_moveHintBalloon, hasHardlyMoved, token);
  m_moveHintBalloon->Hide(true);
  Track("ftue1_step_1_post");

  Track("ftue1_step_2_pre");
  co_await Delay(m_eatBalloonDelay, Clock::Scaled, token);
  m_eatHintBalloon->Show(true);
  if (m_darkArea) m_darkArea->Show();
  // Counted from the moment the balloon opens: with 4 things eaten and 3 asked for, it closes at
  // 7.
  const int enough = ObjectsEaten() + m_amountOfItemsToEat;
  co_await FollowWhile(
      *m_eatHintBalloon, [enough] { return ObjectsEaten() < enough; }, token);
  m_eatHintBalloon->Hide(true);
  if (m_darkArea) m_darkArea->Hide();
  Track("ftue1_step_2_post");

  Track("ftue1_step_3_pre");
  co_await Delay(m_missionsBalloonDelay, Clock::Scaled, token);
  if (const Ref<MissionsHUD> goals = HudElement<MissionsHUD>())
    UIUtils::FollowUIItemInADifferentCanvas(*goals->Cards().As<RectTransform>(), *m_missionsHintBalloon->transform.As<RectTransform>(),
                                            {0, -385});
  m_missionsHintBalloon->Show(true);
  // Taken before the minimum duration, so a thing eaten during that delay counts and the balloon
  // closes as soon as the delay is over. Taken after it, the player would have to eat yet another
  // one.
  const int oneMore = ObjectsEaten() + 1;
  co_await Delay(m_missionsBalloonMinDuration, Clock::Scaled, token);
  co_await Until([oneMore] { return ObjectsEaten() >= oneMore; }, token);
  m_missionsHintBalloon->Hide(true);
  Track("ftue1_step_3_post");
}

void StageTutorial_FTUE1::EndInternal() {
  if (Application::IsQuitting()) return;
  if (m_darkArea) m_darkArea->Hide();
  // Hides all of them, since the sequence may have been ended in any step.
  for (const Ref<HintBalloonView>& balloon : {m_moveHintBalloon, m_eatHintBalloon, m_missionsHintBalloon})
    if (balloon) balloon->Hide(true);
}

void StageTutorial_FTUE1::Describe(Fields& fields) {
  fields(NAMED(m_moveHintBalloon))(NAMED(m_hand))(NAMED(m_eatHintBalloon))(NAMED(m_missionsHintBalloon))(NAMED(m_minimumMoveDistance));
  fields(NAMED(m_amountOfItemsToEat))(NAMED(m_moveBalloonDelay))(NAMED(m_eatBalloonDelay))(NAMED(m_missionsBalloonDelay));
  fields(NAMED(m_missionsBalloonMinDuration));
}

// ---- Grow

Task<> StageTutorial_FTUE2::ExecutePreGameAsync(Token token) {
  co_await Delay(m_initialDelay, Clock::Scaled, token);
  PlaceAboveHole(*m_hintBalloon);
  m_hintBalloon->Show(true);
}

Task<> StageTutorial_FTUE2::ExecuteAsync(Token token) {
  Track("ftue2_step_1_pre");
  // Relative to the level at this moment: from level 1 with 2 level-ups asked for, the balloon
  // stays until level 3.
  const int target = Player().Level + m_amountOfLevelUps;
  co_await FollowWhile(
      *m_hintBalloon, [this, target] { return Player().Level < target; }, token);
  m_hintBalloon->Hide(true);
  Track("ftue2_step_1_post");
}

void StageTutorial_FTUE2::EndInternal() {
  if (m_hintBalloon) m_hintBalloon->Hide(true);
}

void StageTutorial_FTUE2::Describe(Fields& fields) { fields(NAMED(m_hintBalloon))(NAMED(m_amountOfLevelUps))(NAMED(m_initialDelay)); }

// ---- A park, a fence, a tower

void StageTutorial_SmallCity1::OnStarted() {
  TutorialSequence::OnStarted();
  // Gives an empty reference when the element isn't in the scene. The callers test for that, so
  // the tutorial goes on without the element.
  const auto find = [this](const char* id, const char* what) {
    const Ref<TutorialUIElement> element = GetTutorialElementAndAssert(id, what);
    return element ? element->object : Ref<SceneObject>();
  };
  if (const auto area = find(TutorialId::DarkArea, "dark area mask")) m_darkArea = area->Get<Tutorial3DDarkArea>();
  if (const auto arrow = find(TutorialId::BigArrow, "big arrow")) m_BigArrow = arrow->Get<SpriteRenderer>();
  m_sizeRequirement = find(TutorialId::SizeRequirement, "texts for size requirement building");
  m_leftTower = FindTower(TutorialId::LeftTowerId, "left tower");
  m_rightTower = FindTower(TutorialId::RightTowerId, "right tower");
  // Each tower reports the other one, the one that is left standing. The members are read when the
  // event comes, not now.
  if (m_leftTower.behaviour) m_leftTower.behaviour->Eaten.Add(this, [this](Hole&) { OnTowerEaten(m_rightTower); });
  if (m_rightTower.behaviour) m_rightTower.behaviour->Eaten.Add(this, [this](Hole&) { OnTowerEaten(m_leftTower); });
  if (const auto tower = find(TutorialId::FakeInfiniteTower, "fake infinite tower")) {
    m_fakeInfiniteTower = tower->Get<InfiniteTower>();
    m_fakeInfiniteTower->Hole = &Player();
    m_fakeInfiniteTower->OnFakeEat.Add(this, &StageTutorial_SmallCity1::OnFakeEat);
    m_fakeInfiniteTower->OnFakeTowerStartsFalling.Add(this, &StageTutorial_SmallCity1::OnFakeTowerStartsFalling);
    // Stays switched off until OnTowerEaten has moved it to the place of the remaining tower.
    tower->SetActive(false);
  }
  if (const auto map = find(TutorialId::MapId, "map")) m_map = map->transform;
  if (const auto park = find(TutorialId::Park, "park")) m_park = park->transform;
  if ((m_noWayBackWall = find(TutorialId::NoWayBackWall, "no way back wall"))) m_noWayBackWall->SetActive(false);
  Session().OnGameEnded.Add(this, &StageTutorial_SmallCity1::OnGameEnded);
  // Brings the scene into its starting state with the same list that cleans up at the end. It has
  // to follow the lookups, because it works on the members they fill.
  EndInternal();
}

StageTutorial_SmallCity1::Tower StageTutorial_SmallCity1::FindTower(const std::string& id, const char* what) {
  const Ref<TutorialUIElement> element = GetTutorialElementAndAssert(id, what);
  const Ref<FallingObject> thing = element ? element->object->Get<FallingObject>() : Ref<FallingObject>();
  // A missing element or thing gives an empty Tower. Its behaviour is null, which is what
  // OnStarted and OnTowerEaten test for.
  return thing ? Tower{thing->transform, thing->Behaviour} : Tower{};
}

void StageTutorial_SmallCity1::ShowHud(bool show) {
  if (const Ref<BaseGameHud> hud = FindFirst<BaseGameHud>(true)) hud->Toggle(show);
  // Shown in both cases: while the rest of the HUD is off, the player still has to steer through
  // the first steps.
  if (const Ref<JoystickHUD> joystick = HudElement<JoystickHUD>()) joystick->Show();
}

Task<> StageTutorial_SmallCity1::ExecutePreGameAsync(Token) {
  ShowHud(false);
  co_return;
}

Task<> StageTutorial_SmallCity1::ShowGoalsHint(Token token) {
  m_missionsHintBalloon->Show(true);
  PlaceAboveHole(*m_missionsHintBalloon, m_hintBallonOffset);
  co_await Delay(m_missionsBalloonMinDuration, Clock::Scaled, token);
  m_missionsHintBalloon->Hide(true);
  co_await Delay(0.25, Clock::Scaled, token);
}

Task<> StageTutorial_SmallCity1::ExecuteAsync(Token token) {
  const Ref<TimedGameManager> match = TimedGameManager::Instance();
  const Vec3 start = Player().CurrentPosition();
  // The straight distance from where the tutorial began, not the path: going back makes it
  // smaller. Both movement steps measure from this same point, so the second distance isn't added
  // to the first.
  const auto hasMoved = [this, start](float distance) { return glm::distance(Player().CurrentPosition(), start) > distance; };
  Track("smallcity_step_1_pre");
  // The clock stands until the player has left the starting area in step 3. OnDisabled lets it run
  // again if the sequence doesn't get that far.
  match->PauseTimer();
  co_await Until([&] { return hasMoved(m_minimumMoveDistance); }, token);

  if (m_darkArea) m_darkArea->Show();
  if (m_noWayBackWall) m_noWayBackWall->SetActive(true);
  Track("smallcity_step_1_post");
  Track("smallcity_step_2_pre");
  m_eatHintBalloon->Show(true);
  const int target = Player().Level + m_amountOfLevelUps;
  co_await FollowWhile(
      *m_eatHintBalloon, [this, target] { return Player().Level < target; }, token, m_hintBallonOffset);
  co_await Delay(1, Clock::Scaled, token);
  Track("smallcity_step_2_mid");
  m_eatHintBalloon->Hide(true);
  // ObjectsEaten is compared as it stands, so things eaten before this step count, too. The second
  // condition lets the tutorial go on when the park holds fewer things than are asked for.
  co_await Until([this] { return ObjectsEaten() >= m_amountOfItemsToEat || ParkRemainingObjects() == 0; }, token);
  co_await Delay(0.25, Clock::Scaled, token);
  if (m_darkArea) m_darkArea->Hide();
  if (m_BigArrow) m_BigArrow->SetEnabled(true);
  Track("smallcity_step_2_post");

  Track("smallcity_step_3_pre");
  co_await Until([&] { return hasMoved(m_minimumMoveDistanceB); }, token);
  match->ResumeTimer();
  if (m_BigArrow) m_BigArrow->SetEnabled(false);  // it would cover the hole that follows it
  ShowHud(true);
  co_await ShowGoalsHint(token);
  Track("smallcity_step_3_post");

  Track("smallcity_step_4_pre");
  if (m_sizeRequirement) m_sizeRequirement->SetActive(true);
  // Compared with the level itself, while the target of step 2 is added to the level at that time:
  // a value of 5 means level 5, wherever the player began.
  co_await Until([this] { return Player().Level >= m_amountOfLevelUpsBigger; }, token);
  if (m_sizeRequirement) m_sizeRequirement->SetActive(false);
  Track("smallcity_step_4_post");

  Track("smallcity_step_5_pre");
  co_await Delay(40, Clock::Scaled, token);
  co_await ShowGoalsHint(token);
  Track("smallcity_step_5_post");
}

void StageTutorial_SmallCity1::EndInternal() {
  if (Application::IsQuitting()) return;
  for (const Ref<HintBalloonView>& balloon : {m_eatHintBalloon, m_missionsHintBalloon})
    if (balloon) balloon->Hide(true);
  if (m_darkArea) m_darkArea->Hide();
  if (m_BigArrow) m_BigArrow->SetEnabled(false);
  if (m_sizeRequirement) m_sizeRequirement->SetActive(false);
}

// The tower that is left becomes one without end.
void StageTutorial_SmallCity1::OnTowerEaten(const Tower& other) {
  // m_lastTowerFallingObjectBehaviour is also the mark that the exchange has been made, so it
  // happens once. Without the other tower's behaviour there would be nothing to report the fake's
  // bites with.
  if (!m_useInfiniteTower || !m_fakeInfiniteTower || m_lastTowerFallingObjectBehaviour || !other.behaviour) return;
  m_lastTowerFallingObjectBehaviour = other.behaviour;
  other.transform->object->SetActive(false);
  const Vec3 place = other.transform->Position();
  const Ref<Transform> fake = m_fakeInfiniteTower->transform;
  // Takes over the place on the ground but keeps the height of the fake, which may be built
  // differently from the real tower.
  fake->SetPosition({place.x, fake->Position().y, place.z});
  // Switched off before the object becomes active, so the tower doesn't start to fall by itself.
  if (const Ref<RigidBody> body = fake->Get<RigidBody>()) body->useGravity = false;
  fake->object->SetActive(true);
}

void StageTutorial_SmallCity1::OnFakeEat() {
  // What is eaten from the fake is reported as a capture of the real tower it stands for, so it
  // takes the usual way through the match, under the player's id.
  if (m_lastTowerFallingObjectBehaviour) BaseGameManager::Instance()->ProcessCapture(*m_lastTowerFallingObjectBehaviour, Player().PlayerId);
}

void StageTutorial_SmallCity1::OnFakeTowerStartsFalling() {
  if (const Ref<HoleController> controller = Player().Get<HoleController>()) controller->StopMoving();
  if (const Ref<JoystickHUD> joystick = HudElement<JoystickHUD>()) joystick->Hide();
  if (!m_useCameraShake || !m_map) return;
  // An object that stays where the player is now becomes the camera's target, so the view no
  // longer follows the hole while the map shakes.
  const Ref<SceneObject> place = SceneObject::Make(FakeHoleName);
  place->transform->SetPosition(Player().CurrentPosition());
  if (const Ref<CameraManager> camera = CameraManager::Instance()) camera->SetTarget(place->transform);
  // Remembered before the tween begins, because from then on the position is a shaken one. The
  // shake moves the map along x and z and leaves its height alone.
  m_cameraShakeStartLocalPosition = m_map->LocalPosition();
  m_cameraShakeTween = Tween::Shake(PropertyOf(*m_map, &Transform::LocalPosition, &Transform::SetLocalPosition),
                                    {m_cameraShakeStrength, 0, m_cameraShakeStrength}, CameraShakeDuration, m_cameraShakeVibrato);
}

void StageTutorial_SmallCity1::StopShaking() {
  if (!m_cameraShakeTween) return;
  // Empties the member as well, so when OnGameEnded and later OnDisabled both come here, the
  // second call returns at once. A killed shake can leave the map beside its place, hence the step
  // back to the remembered position.
  std::exchange(m_cameraShakeTween, nullptr)->Kill();
  if (m_map) m_map->SetLocalPosition(m_cameraShakeStartLocalPosition);
}

void StageTutorial_SmallCity1::OnGameEnded() { StopShaking(); }

void StageTutorial_SmallCity1::OnDisabled() {
  if (Application::IsQuitting()) return;
  StopShaking();
  // Without this, a tutorial switched off before step 3 would leave the match with a standing
  // clock.
  if (const Ref<TimedGameManager> match = TimedGameManager::Instance()) match->ResumeTimer();
}

void StageTutorial_SmallCity1::Describe(Fields& fields) {
  fields(NAMED(m_eatHintBalloon))(NAMED(m_missionsHintBalloon))(NAMED(m_minimumMoveDistance))(NAMED(m_amountOfLevelUps));
  fields(NAMED(m_amountOfItemsToEat))(NAMED(m_minimumMoveDistanceB))(NAMED(m_amountOfLevelUpsBigger))(NAMED(m_missionsBalloonMinDuration));
  fields(NAMED(m_hintBallonOffset))(NAMED(m_useInfiniteTower))(NAMED(m_useCameraShake))(NAMED(m_cameraShakeStrength));
  fields(NAMED(m_cameraShakeVibrato));
}

}  // namespace game
