#pragma once
#include "engine/ui/Localization.h"
#include "engine/ui/LocalizedComponent.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

// Gives the text beside it the font that its phrase names in the present language.
class LocalizedWorldTextFont : public LocalizedComponent {
public:
  Ref<Font> FallbackFont;  // where a language names none; at first the text's own
  void OnTranslated(const Phrase* entry) override { object->Get<Text>()->font = entry ? entry->font : FallbackFont; }
  void Describe(Fields& fields) override {
    fields(NAMED(FallbackFont));
    LocalizedComponent::Describe(fields);
  }

private:
  void OnCreated() override {
    if (!FallbackFont) FallbackFont = object->Get<Text>()->font;
  }
};

class LocalizedUITextFont : public LocalizedWorldTextFont {
public:
  bool SkipUpdate = false;  // leaves the font as it is
  void OnTranslated(const Phrase* entry) override {
    if (!SkipUpdate) LocalizedWorldTextFont::OnTranslated(entry);
  }
};

}  // namespace game
