/*
 * Looks up phrases by key and fills in their replacements by the rules of the current culture. The
 * culture is chosen at construction and again whenever the language changes, until Dispose
 * unsubscribes. The static functions reach the global service through Find.
 */
#include "game/system/LocalizationService.h"

#include <cctype>

#include "engine/ui/Localization.h"
#include "game/core/LogChannels.h"
#include "game/core/ServiceLocator.h"

namespace game {

LocalizationService::LocalizationService() {
  UpdateCulture();
  Localization::changed.Add(this, &LocalizationService::UpdateCulture);
}

void LocalizationService::Dispose() { Localization::changed.RemoveAll(this); }

const std::string& LocalizationService::CurrentLanguage() const { return Localization::Language(); }

void LocalizationService::UpdateCulture() {
  static const OrderedMap<std::string, std::string> CultureCodesByLanguage{{"English", "en"}, {"French", "fr"},   {"Italian", "it"},
                                                                           {"German", "de"},  {"Spanish", "es"},  {"Portuguese", "pt"},
                                                                           {"Chinese", "zh"}, {"Japanese", "ja"}, {"Russian", "ru"}};
  const std::string* code = CultureCodesByLanguage.Find(CurrentLanguage());
  // A language missing from the table gets the English number and date rules, though its texts
  // stay its own.
  m_currentCulture = &Culture::Get(code ? *code : "en");
}

std::string LocalizationService::Translate(const std::string& key, const std::vector<Argument>& replacements) const {
  const Phrase* phrase = Localization::Find(key);
  return phrase ? ApplyReplacements(phrase->text, CurrentCulture(), replacements) : "#" + key;
}

std::string LocalizationService::Find(const std::string& key, const std::vector<Argument>& replacements) {
  const auto texts = ServiceLocator::FindGlobal<LocalizationService>();
  return texts ? texts->Translate(key, replacements) : key;
}

std::string LocalizationService::Place(int index) {
  // Keys count from 0 but players count from 1, hence index + 1 in the fallback.
  const Phrase* words = Localization::Find("TXT_GAME_POSITION_" + std::to_string(index));
  return words ? words->text : Text("TXT_LIVE_OPS_WIDGET_RANK", index + 1);
}

std::string LocalizationService::ShortPlace(int index) {
  const std::string place = Place(index);
  // "1st place" becomes "1st", and a text without a space stays whole. One that starts with no
  // digit, such as "#21" for index 20, gives the plain number "21". The cast is needed because
  // isdigit isn't defined for negative chars.
  return std::isdigit(static_cast<unsigned char>(place[0])) ? place.substr(0, place.find(' ')) : std::to_string(index + 1);
}

std::string LocalizationService::ApplyReplacements(const std::string& text, const Culture& culture,
                                                   const std::vector<Argument>& replacements) {
  // Without replacements the text isn't parsed at all, so braces in it can't fail.
  if (replacements.empty()) return text;
  try {
    return Format(culture, text, replacements);
  } catch (const FormatError&) {
    LogChannels::Localization.LogError("Not enough replacements provided for string \"" + text + "\".\nGot " +
                                       std::to_string(replacements.size()) + " replacements.");
    // The player sees the raw text with its placeholders rather than nothing.
    return text;
  }
}

}  // namespace game
