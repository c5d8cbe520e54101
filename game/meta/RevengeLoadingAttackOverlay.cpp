#include "game/meta/RevengeLoadingAttackOverlay.h"

#include "game/core/ServiceLocator.h"
#include "game/meta/PlayerAttackService.h"
#include "game/player/PlayerProfileView.h"

namespace game {

void RevengeLoadingAttackOverlay::Describe(Fields& f) { f(NAMED(m_fadeOutAnimation))(NAMED(m_opponentProfileView)); }

void RevengeLoadingAttackOverlay::OnCreated() {
  const auto attacks = ServiceLocator::FindGlobal<PlayerAttackService>();
  if (attacks && m_opponentProfileView) m_opponentProfileView->Setup(attacks->GetAttackedPlayerDataForCurrentLevel().PlayerProfile);
}

void RevengeLoadingAttackOverlay::FadeOut(std::function<void()> onComplete) {
  m_fadeOutAnimation->Make()->options.onComplete = [self = Ref<RevengeLoadingAttackOverlay>(this), onComplete = std::move(onComplete)] {
    if (self) Destroy(self->object);
    if (onComplete) onComplete();
  };
}

}  // namespace game
