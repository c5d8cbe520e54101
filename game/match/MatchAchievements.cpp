/*
 * Turns the events of a match into achievement counts. Signals about eaten things and kills, and
 * the player's level changes, feed the AchievementManager while the match runs; Save and
 * CountMatch then have it save the totals. The running counters live in the object, whereas
 * CountMatch is static and works only on the manager it is given.
 */
#include "game/match/MatchAchievements.h"

#include <algorithm>
#include <cmath>

#include "game/core/ServiceLocator.h"
#include "game/core/SignalService.h"
#include "game/core/Signals.h"
#include "game/economy/SkinsManager.h"
#include "game/hole/FallingObject.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/match/BaseGameManager.h"
#include "game/meta/AchievementManager.h"
#include "game/player/PlayerData.h"
#include "game/system/ITimeService.h"

namespace game {

using enum AchievementKeys;

MatchAchievements::MatchAchievements(Ptr<SignalService> signals, Ptr<GameSessionService> session)
    : m_manager(FindFirst<AchievementManager>()), m_signals(std::move(signals)), m_session(std::move(session)) {
  // Without a manager nothing is observed, and Save and Dispose return early too.
  if (!m_manager) return;
  // Cleared before observing starts, so no count of this match is lost.
  m_manager->ResetTemporaryData();
  m_signals->ObserveSignal<FallenObjectEatenByHoleSignal>(this, &MatchAchievements::OnEaten);
  m_signals->ObserveSignal<HoleKilledSignal>(this, &MatchAchievements::OnKill);
  BaseGameManager::OnLocalPlayerSetup().Add(this, &MatchAchievements::OnPlayer);
}

void MatchAchievements::Dispose() {
  if (!m_manager) return;
  m_signals->RemoveSignalObserver<FallenObjectEatenByHoleSignal>(this, &MatchAchievements::OnEaten);
  m_signals->RemoveSignalObserver<HoleKilledSignal>(this, &MatchAchievements::OnKill);
  // This event is reached through the class rather than an instance, so it can outlive this object
  // and must let go of it here.
  BaseGameManager::OnLocalPlayerSetup().RemoveAll(this);
  m_manager->OnGameDestroy();
  // Makes a second Dispose, or a later Save, do nothing.
  m_manager = nullptr;
}

void MatchAchievements::OnPlayer(Hole& hole) {
  hole.OnLevelChanged.Add(this, [this, level = hole.Level](int now) mutable {
    // The closure keeps the highest level reached. Going from 5 to 7 adds 2, dropping to 4 and
    // climbing back to 7 adds nothing, and 8 adds 1.
    if (now <= level) return;  // it only comes back
    m_manager->IncrementPersistentData(MaxSize, now - level);
    m_manager->IncrementTemporaryData(MaxSize, now - level);
    level = now;
  });
}

// ---- What it eats

static UniqueObject KindOf(const FallingObject& thing) {
  // A tag set on the thing itself wins over the one derived from the item's name.
  if (thing.UniqueObjectTag != UniqueObject::None || !thing.UniqueObjectItemTag) return thing.UniqueObjectTag;
  const std::string& item = thing.UniqueObjectItemTag->name;  // "Pirates-Ship"
  UniqueObject kind = UniqueObject::None;
  // Takes what follows the first hyphen, here "Ship". Without a hyphen, npos + 1 wraps to 0 and
  // the whole name is tried.
  TryParseEnum(item.substr(item.find('-') + 1), kind);
  return kind;
}

// One thing can count for several achievements: a vehicle tagged PEOPLE_COP yields EatAnything,
// EatCar, EatCityCars, EatCop and EatCityCops.
static std::vector<AchievementKeys> KeysOf(const FallingObject& thing) {
  std::vector<AchievementKeys> keys{EatAnything};
  auto add = [&](auto... more) { (keys.push_back(more), ...); };
  switch (thing.ObjectType) {
    case FallingObjectType::People:
      add(EatPeople);
      break;
    case FallingObjectType::Vehicle:
      add(EatCar, EatCityCars);
      break;
    case FallingObjectType::Building:
      add(EatBuilding);
      break;
    case FallingObjectType::Animal:
      add(Animals);
      break;
    case FallingObjectType::InanimateObject:
      break;
  }
  if (thing.HasObjectTag("PEOPLE_COP")) add(EatCop, EatCityCops);
  if (thing.HasObjectTag("TREE")) add(EatTrees);
  static const std::map<UniqueObject, AchievementKeys> s_kinds{
      {UniqueObject::Ship, EatPirateShips},      {UniqueObject::Skeleton, EatPirateSkeletons}, {UniqueObject::Robot, EatScifiRobots},
      {UniqueObject::Tank, EatScifiTanks},       {UniqueObject::Rocket, EatMarsRockets},       {UniqueObject::Astronaut, EatMarsAstronauts},
      {UniqueObject::Snowman, EatWinterSnowmen}, {UniqueObject::MarketStall, EatWinterMarkets}};
  if (const auto kind = s_kinds.find(KindOf(thing)); kind != s_kinds.end()) add(kind->second);
  return keys;
}

void MatchAchievements::OnEaten(const FallenObjectEatenByHoleSignal& signal) {
  if (!signal.FallingObject) return;
  // Counted before the player check, because what other holes eat also belongs to the map's total
  // in the percentage below.
  ++m_eatenByAll;
  if (!signal.IsPlayer) return;
  const FallingObject& thing = *signal.FallingObject;
  TakePoints();
  for (const AchievementKeys key : KeysOf(thing)) m_manager->IncrementTemporaryData(key);
  if (const UniqueObject kind = KindOf(thing); kind != UniqueObject::None) m_manager->SetUniqueObjMission(kind);
  ++m_eaten;
  const size_t left = m_session->StaticFallingObjects.Count() + m_session->SpawnableFallingObjects.Count();
  // The share is the player's things over those left plus those eaten by all. With 5 left, 3 eaten
  // and 1 of them by the player, 100 / 8 = 12.5 becomes 12, as nearbyint rounds halves to even by
  // default. The divisor is at least 1, since this thing was just counted.
  m_manager->SetTemporaryData(EatMapPercent, int(std::nearbyint(100. * m_eaten / double(left + size_t(m_eatenByAll)))));
}

void MatchAchievements::TakePoints() {  // of all that was eaten so far; the last thing's come after its signal
  const int points = m_session->CurrentHole ? m_session->CurrentHole->Points : 0;
  if (points == m_points) return;
  m_manager->SetTemporaryData(Score, points);
  // Score follows the points both ways, while GetPoints sums only the rises. From 120 to 150 adds
  // 30; a fall to 100 adds nothing, and a later climb to 130 adds 30 again.
  if (points > m_points) m_manager->IncrementTemporaryData(GetPoints, points - m_points);
  m_points = points;
}

void MatchAchievements::OnKill(const HoleKilledSignal& signal) {
  if (!m_session->CurrentHole || signal.KillerHoleId != m_session->CurrentHole->PlayerId) return;
  m_manager->SetTemporaryData(Kills, ++m_kills);
  // Reached with the seventh kill of the match.
  if (m_kills > 6) m_manager->SetTemporaryData(SerialKiller, 1);
}

// ---- The end

void MatchAchievements::Save() {
  if (!m_manager) return;
  // Points of the last thing eaten arrive after its signal, so they are fetched once more before
  // saving. Only the difference to m_points is added, so repeated saves don't count them twice.
  TakePoints();
  m_manager->SaveTotals();
}

static void CountDaysAndSkins(AchievementManager& manager) {
  PlayerData& player = *PlayerData::Instance();
  const auto clock = ServiceLocator::FindGlobal<ITimeService>();
  const DateTime today = (clock ? clock->CurrentDateTimeUtc() : DateTime::UtcNow()).Date(), last = player.GetLastTime().Date();
  // Last played on Monday, a match on Tuesday adds 1, a second one on Tuesday changes nothing, and
  // the next on Thursday sets 0.
  if (last + Duration::FromDays(1) == today)
    manager.IncrementPersistentData(DaysPlayed);
  else if (last != today)
    manager.SetPersistentData(DaysPlayed, 0);
  // Must follow the reading of the last time above, or every match would look like a second one on
  // the same day. It also stands before the early return for missing skins.
  player.SetLastTimeAsNow();

  const Ref<SkinManager> skins = FindFirst<SkinManager>();
  if (!skins) return;
  const Ref<SkinsManager> wardrobe = FindFirst<SkinsManager>();
  // The worn skin is registered before the count below asks HasUsedSkin.
  if (const Ref<SkinParameters> worn = wardrobe ? wardrobe->GetCurrentSelectedSkin() : nullptr) skins->RegisterSkinUse(worn->skinIndex);
  const auto wasWorn = [&](const Ref<SkinParameters>& skin) { return skin && !skin->isDefaultSkin && player.HasUsedSkin(skin->skinIndex); };
  // Recounted in full and set rather than added, so wearing the same skin again doesn't raise it.
  // Default skins and empty entries are left out.
  manager.SetPersistentData(SkinUsed, int(std::count_if(skins->Skins.begin(), skins->Skins.end(), wasWorn)));
}

void MatchAchievements::CountMatch(AchievementManager& manager, int rank) {
  manager.IncrementPersistentData(Games);
  manager.IncrementTemporaryData(Games);
  CountDaysAndSkins(manager);
  if (rank == 1)
    for (const AchievementKeys key : {FirstPlace, IsLeader}) manager.SetTemporaryData(key, 1);
  // Comes last so that the games, days, skins and first place counted above are in the saved
  // totals.
  manager.SaveTotals();
}

}  // namespace game
