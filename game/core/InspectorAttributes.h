/*
 * Passive data for tools: small structs that each describe a hint for a field, a folder reference
 * and a few components for scene authors. The hint structs hold settings with defaults and, apart
 * from parsing a colour, no behaviour. Hints that need the same data derive from a shared struct
 * and add nothing, so their type alone carries the meaning.
 */
#pragma once
#include <climits>
#include <string>
#include <variant>

#include "engine/base/Fields.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

enum class HelpBoxMessageType { None, Info, Warning, Error };

// What authoring tools may know of a field.
struct CustomSoundTagAttribute {};
struct DisableAttribute {};
struct SceneAttribute {};
struct EmbeddedAssetAttribute {};
struct ExtendedAnimationCurveAttribute {
  int PreviewHeight = -1;
  bool ShowKeys = false;
  // Kept as text and parsed anew at each CurveColor call, so a change here shows at the next call.
  std::string CurveColorHtml = "#00ff00";
  Color CurveColor() const {  // opaque green when the text is no colour
    Color color;
    return Color::TryParse(CurveColorHtml, color) ? color : Color{0, 1, 0};
  }
};
struct HelpBoxAttribute {
  std::string Message;
  // The field has the same name as its type, so the type is written with its namespace: inside
  // this struct the bare name means the field.
  game::HelpBoxMessageType HelpBoxMessageType = game::HelpBoxMessageType::None;
};
struct HideIfAttribute {
  std::string ConditionPropertyName, HelpMessage;
  HelpBoxMessageType HelpBoxType = HelpBoxMessageType::Info;
};
// This converts to HideIfAttribute, so code that tests for the base must look for ShowIfAttribute
// first, or it would take the condition the wrong way round.
struct ShowIfAttribute : HideIfAttribute {};
struct JsonFieldAttribute {
  std::string FieldName;
  // In an ascending sort, fields without an index of their own come after those with a smaller one
  // and tie with each other.
  int OrderIndex = INT_MAX;
  Value DefaultValue;
};
struct ConstantsDropdownAttribute {
  const Type* RootType = nullptr;
  bool ShowValues = true;
};
struct NameableBitsAttribute {
  std::string name;
};
struct TitledAttribute {
  std::string text;
};
struct CustomLabelAttribute : TitledAttribute {};
struct CustomLabelAndValueAttribute : TitledAttribute {};
struct ExplanationTextAttribute : TitledAttribute {};
struct LargeHeaderAttribute : TitledAttribute {};
struct SubHeaderAttribute : TitledAttribute {};
struct WarningMessageAttribute : TitledAttribute {};
struct SpacerAttribute {};
struct MediumSpacerAttribute {};
struct SeparatorAttribute {};
struct ReadOnlyAttribute {};

struct FolderReference {
  std::string GUID, Path;
  void Describe(Fields& fields) { fields(NAMED(GUID))(NAMED(Path)); }
};

// A note for whoever edits the scene. It does nothing in the game, nor do the markers below: they belong to tools.
class InfoMessage : public Component {
public:
  void Describe(Fields& fields) override { fields(NAMED(m_message))(NAMED(m_messageType)); }

private:
  std::string m_message = "<i>Press the edit button to customize the message you want to display</i>";
  HelpBoxMessageType m_messageType = HelpBoxMessageType::Info;
};
class RagdollWizardHelper : public Component {};
class Checks : public Component {};
class EditorForceSceneLoader : public Component {};

}  // namespace game
