#pragma once
#include <map>
#include <vector>

#include "engine/render/MeshRenderer.h"

namespace game {
using namespace engine;

struct CharacterData {
  static constexpr float DefaultCharWidth = 70, DefaultCharHeight = 100;
  std::string Character;  // one
  Ref<MeshRenderer> Prefab;
  Vec3 SizeOffset{0};
  engine::Bounds Bounds() const;
  Vec3 Size() const { return Bounds().extents * 2.f + SizeOffset; }
  void Describe(Fields&);
};

// A model for each letter.
class Text3DFont : public Asset {
public:
  float CharacterSpacing = 30, WhitespaceSize = 70, LineSpacing = 100;
  const CharacterData* GetCharacterData(char32_t character) const;  // none: it has no such letter
  void OnLoaded() override;
  void Describe(Fields&) override;

private:
  std::vector<CharacterData> m_characters;
  std::map<char32_t, int> m_characterDatas;  // places in that list
};

}  // namespace game
