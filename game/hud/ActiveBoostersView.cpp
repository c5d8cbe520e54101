#include "game/hud/ActiveBoostersView.h"

#include "game/core/ServiceLocator.h"
#include "game/meta/BoostersService.h"

namespace game {

void ActiveBoostersView::Describe(Fields& f) { f(NAMED(m_icons)); }

void ActiveBoostersView::Refresh() {
  size_t next = 0;
  const Ptr<BoostersService> boosters = ServiceLocator::FindGlobal<BoostersService>();
  if (boosters && boosters->PreGameActive())
    for (const auto& [type, isSelected] : boosters->SelectedPreGameBoosters)
      if (isSelected && boosters->IsAvailable(type) && next < m_icons.size()) m_icons[next++]->sprite = boosters->GetBoosterIcon(type);
  for (size_t i = 0; i < m_icons.size(); ++i) m_icons[i]->transform->Parent()->object->SetActive(i < next);
}

}  // namespace game
