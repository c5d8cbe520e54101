/*
 * Decides when one hole swallows another. The trigger callbacks find the other hole by its core's
 * tag; entering and leaving are passed on to the own hole, while each step of overlap tests size
 * and distance and hands a kill to the Referee.
 */
#include "game/hole/HoleCore.h"

#include "engine/physics/Collider.h"
#include "game/core/EditorConstants.h"
#include "game/hole/GameSessionService.h"
#include "game/hole/Hole.h"
#include "game/levels/Referee.h"
#include "game/levels/StageProgression.h"

namespace game {

// In a level, a bigger rival begins near the player, who may still be looking round.
static bool IsSafe(const Hole& victim, const GameSessionService& match) {
  constexpr int safeSeconds = 10;
  return victim.IsLocalPlayer && StageProgression::Enabled() && match.TimeSinceStartOfTheGameInSeconds < safeSeconds;
}

void HoleCore::OnCreated() { m_hole = object->GetAbove<Hole>(); }

Ref<Hole> HoleCore::LivingHoleOf(const Collider& other) const {
  if (other.object->tag != EditorConstants::Tags::PIPE_CORE || m_hole->IsDead) return {};
  const Ref<Hole> hole = other.object->GetAbove<Hole>();
  return hole && !hole->IsDead ? hole : Ref<Hole>();
}

void HoleCore::Notify(const Collider& other, bool enter) {
  if (const Ref<Hole> hole = LivingHoleOf(other)) m_hole->NotifyHoleCollision(*hole, enter);
}

void HoleCore::OnTriggerStay(Collider& other) {
  const Ref<Hole> hole = LivingHoleOf(other);
  // Equal sizes end here, so neither swallows the other.
  if (!hole || hole->Size >= m_hole->Size) return;
  const float apart = glm::distance(m_hole->HoleMovementTransform()->Position(), hole->HoleMovementTransform()->Position());
  // Beyond this distance the smaller circle sticks out: widths 4 and 2 allow (4 - 2) / 2 = 1
  // between the centres, where the rims just touch.
  if (apart > (m_hole->Size - hole->Size) / 2) return;
  const Ref<Referee> manager = Referee::Instance();
  if (!manager || manager->Session().GameIsPaused() || IsSafe(*hole, manager->Session())) return;
  manager->ProcessKill(m_hole->PlayerId, hole->PlayerId);
}

}  // namespace game
