#pragma once
#include "engine/base/Format.h"
#include "game/core/IService.h"

namespace game {

// Texts in the player's language.
class LocalizationService : public Object, public virtual IService {
public:
  LocalizationService();
  void Dispose() override;
  const std::string& CurrentLanguage() const;
  const Culture& CurrentCulture() const { return *m_currentCulture; }
  std::string GetTranslation(const std::string& key, const auto&... replacements) const {  // "#" and the key when there is none
    return Translate(key, {Argument(replacements)...});
  }
  static std::string Text(const std::string& key, const auto&... replacements) {  // the same of the run's service; without it the key
    return Find(key, {Argument(replacements)...});
  }
  static std::string Place(int index);       // in a ranking, from 0 on: "1st"; one that has no words is a number, "#21"
  static std::string ShortPlace(int index);  // for a narrow row: without the words that some languages put round the number
  static std::string ApplyReplacements(const std::string& text, const Culture&, const std::vector<Argument>& replacements);

private:
  static std::string Find(const std::string& key, const std::vector<Argument>& replacements);
  std::string Translate(const std::string& key, const std::vector<Argument>& replacements) const;
  void UpdateCulture();
  const Culture* m_currentCulture = &Culture::Current();
};

}  // namespace game
