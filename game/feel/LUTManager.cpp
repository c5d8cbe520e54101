/*
 * Grades the picture's colours through a lookup texture that shaders read from global values. When
 * a LUTData is loaded, it computes a cube for each entry from saturation, contrast and tint. On
 * creation LUTManager takes the type from remote configuration and publishes the matching cube
 * with its blending factor; on destruction it asks for Neutral.
 */
#include "game/feel/LUTManager.h"

#include "engine/base/Format.h"
#include "engine/render/ShaderValues.h"
#include "game/system/ABTestLoader.h"

namespace game {

// Texture is left out, since OnLoaded computes it from the other fields.
void LUTEntry::Describe(Fields& f) { f(NAMED(Type))(NAMED(Blending))(NAMED(saturation))(NAMED(contrast))(NAMED(tint)); }

static Ref<Texture> CubeFor(const LUTEntry& entry) {
  constexpr int Size = 16;
  std::vector<Color> colors;
  for (int i = 0; i < Size * Size * Size; ++i) {
    // Red runs fastest, then green, then blue: i = 291 gives (3, 2, 1) / 15. Dividing by 15 makes
    // the last step exactly 1.
    Vec3 color = Vec3(i % Size, i / Size % Size, i / Size / Size) / float(Size - 1);
    // Saturation 0 gives the grey of equal luma, 1 changes nothing, and more than 1 moves away
    // from grey.
    color = glm::mix(Vec3(glm::dot(color, Vec3(0.299f, 0.587f, 0.114f))), color, entry.saturation);
    // Contrast turns about the middle: at 1.5, 0.8 becomes 0.95 and 0.5 stays.
    color = (color - 0.5f) * entry.contrast + 0.5f;
    color = glm::clamp(color * Vec3(entry.tint.r, entry.tint.g, entry.tint.b), 0.f, 1.f);
    colors.push_back({color.r, color.g, color.b, 1});
  }
  const Ref<Texture> cube = Texture::Make(Size, Size, Size);
  cube->SetPixels(colors);
  return cube;
}

void LUTData::Describe(Fields& f) { f(NAMED(LutEntries)); }

void LUTData::OnLoaded() {
  for (LUTEntry& entry : LutEntries) entry.Texture = CubeFor(entry);
}

void LUTManager::Describe(Fields& f) { f(NAMED(LUTList))(NAMED(CurrentLUTType)); }

void LUTManager::OnCreated() {
  CurrentLUTType = ABTestLoader::GetRemoteConfig<LUTTypeConfig>()->ActiveLUTType;
  ApplyCurrent();
}

// The global shader values outlive this component, so the grading has to be replaced here. That
// needs a Neutral entry in the list.
void LUTManager::OnDestroyed() {
  CurrentLUTType = LUTType::Neutral;
  ApplyCurrent();
}

void LUTManager::ApplyLUT(LUTType type) const {
  const LUTEntry* first = nullptr;  // of the type; its factor counts, even if a later one brings the texture
  // This loops over a copy, which lives until the loop ends, so first may point into it. A missing
  // list counts as empty.
  for (const LUTEntry& entry : LUTList ? LUTList->LutEntries : std::vector<LUTEntry>()) {
    if (entry.Type != type) continue;
    if (!first) first = &entry;
    if (!entry.Texture) continue;
    ShaderValues::global.Set("_quenzoLUT", entry.Texture);
    ShaderValues::global.Set("_quenzoLUTBlend", first->Blending);
    return Log::Write(LogType::Log, Format("Applied LUT: {0} with blending value of {1}", type, first->Blending));
  }
  Log::Write(LogType::Warning, Format("No LUT assigned for type: {0}", type));
}

void LUTTypeConfig::Describe(Fields& f) { f(NAMED(ActiveLUTType)); }

}  // namespace game
