/*
 * Looks up a letter's model and size through an index that OnLoaded builds from the list of
 * characters.
 */
#include "game/ui/Text3DFont.h"

#include "engine/base/Format.h"

namespace game {

Bounds CharacterData::Bounds() const {
  if (Prefab) return Prefab->WorldBounds();
  // The second value is half the size, which Size() doubles again: 35 becomes a width of 70 before
  // SizeOffset.
  return {Vec3(0), Vec3(DefaultCharWidth, DefaultCharHeight, 10) / 2.f};
}

void CharacterData::Describe(Fields& fields) { fields(NAMED(Character))(NAMED(Prefab))(NAMED(SizeOffset)); }

void Text3DFont::OnLoaded() {
  m_characterDatas.clear();
  // The key is the first UTF-16 unit, matching the units Text3D looks up. Empty entries are left
  // out, and of duplicates the first one stays.
  for (size_t i = 0; i < m_characters.size(); ++i)
    if (const std::u16string letter = ToUtf16(m_characters[i].Character); !letter.empty()) m_characterDatas.emplace(letter[0], int(i));
}

const CharacterData* Text3DFont::GetCharacterData(char32_t character) const {
  const auto found = m_characterDatas.find(character);
  return found == m_characterDatas.end() ? nullptr : &m_characters[found->second];
}

void Text3DFont::Describe(Fields& fields) {
  fields(NAMED(m_characters))(NAMED(CharacterSpacing))(NAMED(WhitespaceSize))(NAMED(LineSpacing));
}

}  // namespace game
