/*
 * Writes one string to a list of texts, while colours are set for each text by its index.
 */
#pragma once
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

class MultiText : public UIComponent {  // one text in several places
public:
  void SetText(const std::string& text) {
    for (const Ref<Text>& one : _texts) one->text = text;
  }
  void SetColor(int index, Color color) {
    // An index outside the list is ignored.
    if (index >= 0 && index < int(_texts.size())) _texts[index]->color = color;
  }
  void Describe(Fields& fields) override { fields(NAMED(_texts)); }

private:
  std::vector<Ref<Text>> _texts;
};

}  // namespace game
