#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/LocalizedText.h"
#include "engine/ui/Text.h"
#include "samples/Hole.h"

namespace samples {

// Over each hole in sight stands whose it is and how big; below the own one, how far it has grown.
class HoleTags : public Component {
public:
  void OnStarted() override;
  void OnLateFrame() override;
  void Describe(Fields&) override;

private:
  void ShowLevel(size_t index);
  Ref<Hole> m_player;
  Ref<RectTransform> m_growth;
  std::vector<Ref<RectTransform>> m_tags;
  std::vector<Ref<Text>> m_names;  // beside the tags
  std::vector<Ref<LocalizedText>> m_levels;
  std::vector<Ref<Image>> m_chips;
  std::vector<Ref<Hole>> m_holes;
};

}  // namespace samples
