/*
 * Declares a row that keeps no link to the hole it shows, so Show must be called again whenever
 * the ranking changes.
 */
#pragma once
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "samples/Hole.h"

namespace samples {

// One place of the ranking.
class RankingRow : public Component {
public:
  void Show(const Hole&, size_t index, bool isOwn);
  void Describe(Fields&) override;

private:
  Ref<LocalizedText> m_place;
  Ref<Text> m_name, m_points;
  Ref<Sprite> m_plate, m_ownPlate;
};

}  // namespace samples
