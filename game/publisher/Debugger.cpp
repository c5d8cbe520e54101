/*
 * Builds the developers' overlay from classes found at run time. TryOpen either hands MakePages to
 * the sdk or shows a card with the reason for refusing. MakePages creates an object for each page
 * class and wraps it in a fill function, which makes a Screen and lets the object fill it. The
 * Screen clones widgets from assets, adds their component and records them, so that RefreshWidgets
 * can later have them fetch their values. An open radio group or foldout changes where the next
 * widgets go, so the order of calls matters.
 */
#include "game/publisher/Debugger.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/scene/Asset.h"
#include "engine/scene/TypeList.h"
#include "sdk/Card.h"
#include "sdk/DebugOverlay.h"
#include "sdk/Settings.h"

namespace game {

static std::vector<sdk::DebugPage> MakePages() {
  std::vector<Ptr<CustomDebugger>> all;
  for (const Type& type : AllTypes()) {
    // Types without a maker can't be created, so they are passed over before make is called.
    if (!type.facts.make || !type.Is<CustomDebugger>()) continue;
    Log::Write(LogType::Log, "DebugCustomUtility: CustomDebugger '" + type.name + "' found");
    all.push_back(type.facts.make().As<CustomDebugger>());
  }
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) {
    // Order index first, title for ties: (2, A), (1, Z), (1, B) come out as (1, B), (1, Z), (2,
    // A).
    return std::pair(a->GetOrderIndex(), a->GetTitle()) < std::pair(b->GetOrderIndex(), b->GetTitle());
  });
  std::vector<sdk::DebugPage> pages;
  for (const Ptr<CustomDebugger>& page : all) {
    // Keeps the page object and its Screen together. It is mutable because each fill puts a new
    // Screen into the captured pointer, which lets go of the one from the fill before.
    const auto fill = [page, screen = Ptr<debugger::Screen>()](Ref<RectTransform> column) mutable {
      screen = Make<debugger::Screen>(column);  // lives as long as its widgets
      page->SetupScreen(*screen);
    };
    pages.push_back({page->GetTitle(), fill, page->ReSetupScreenOnShown()});
  }
  return pages;
}

static void Refuse() {
  std::string why = "The game version must be higher than the store version or your ID must be added to Orvane test devices.";
  // The later check overwrites the earlier, so a missing connection is the reason shown even when
  // the store status is unknown too.
  if (sdk::settings.updateStatus == sdk::UpdateStatus::UNKNOWN)
    why = "The game isn't found in the store, your ID must be added to Orvane test devices.";
  if (Device::connection == Device::Connection::None)
    why = "An error occurred, cannot retrieve data.\nPlease Verify you have access to the internet.";
  sdk::ShowCard({"Warning", why});
}

void Debugger::TryOpen() {
  const sdk::Settings& s = sdk::settings;
  // One true condition is enough: a development build gets in whatever the settings say, and so
  // does a game that doesn't use remote configuration.
  const bool isAllowed = Application::info.packageId == s.testPackageId || !s.usesRemoteConfiguration ||
                         Application::info.developmentBuild || s.isDebuggerAuthorised || s.isSandbox ||
                         s.updateStatus == sdk::UpdateStatus::TEST_MODE;
  if (!isAllowed) return Refuse();
  // Passes the function and not its result, so building the pages is left to the overlay.
  sdk::DebugOverlay::Open(MakePages);
}

void Debugger::TryClose() { sdk::DebugOverlay::Close(); }

namespace debugger {

// The part is a path below parent, such as Button/Label. It has to exist and carry a Text, since
// what is found is used unchecked.
static void Write(const Ref<Transform>& parent, const char* part, const std::string& text) {
  parent->FindChild(part)->Get<Text>()->text = text;
}

// ---- Widgets

Ref<Text> DebugTextPair::Part(const char* name) { return object->transform->FindChild(name)->Get<Text>(); }

void DebugTextPair::SetLabel(const std::string& label) {
  Part("Key")->text = label;
  Part("Key")->object->SetActive(!label.empty());
}
void DebugTextPair::SetValue(const std::string& text) {
  Part("Value")->text = text;
  // Needed because Screen::Label hides this part when a label has no value.
  Part("Value")->object->SetActive(true);
}
void DebugTextPair::SetStyle(Color color, bool bold) {
  for (const char* part : {"Key", "Value"}) {
    Part(part)->color = color;
    Part(part)->bold = bold;
  }
}
void DebugTextPair::Refresh() {
  // Without a value function the text set by hand stays.
  if (value) SetValue(value());
  m_copied = valueToCopy ? valueToCopy() : "";
  const Ref<SceneObject> copy = object->transform->FindChild("Copy")->object;
  // True when the button's visibility no longer fits the text: hidden with some text to copy, or
  // shown with none. The handler reads m_copied at the click, so a text that changes while the
  // button stays visible needs no new handler.
  if (copy->IsActiveSelf() == m_copied.empty()) {
    copy->SetActive(!m_copied.empty());
    // Keeps a single handler however often the button is hidden and shown again.
    copy->Get<Button>()->clicked.RemoveAll(this);
    copy->Get<Button>()->clicked.Add(this, [this] { Device::SetClipboard(m_copied); });
  }
}

Ref<Button> DebugButtonWithInputField::Button() { return object->transform->FindChild("Button")->Get<engine::Button>(); }
Ref<InputField> DebugButtonWithInputField::Field() { return object->transform->FindChild("Field")->Get<InputField>(); }
void DebugButtonWithInputField::SetTitle(const std::string& title) { Write(object->transform, "Button/Label", title); }
// Refreshes at once, so a given function replaces the text the field had before; an empty one
// leaves it alone.
void DebugButtonWithInputField::SetRefreshFunc(std::function<std::string()> refresh) {
  m_refresh = std::move(refresh);
  Refresh();
}
void DebugButtonWithInputField::Refresh() {
  if (m_refresh) Field()->SetValueSilently(m_refresh());
}

void DebugToggleButton::Initialize(const std::string& title, bool value, std::function<void(bool)> onValueChanged,
                                   std::function<bool()> refresh) {
  Write(object->transform, "Title", title);
  const Ref<Toggle> toggle = object->GetBelow<Toggle>(true);
  // Set silently and before the handler is added, so that building the widget doesn't report a
  // change.
  toggle->SetValueSilently(value);
  if (onValueChanged) toggle->changed.Add(this, std::move(onValueChanged));
  m_refresh = std::move(refresh);
}
void DebugToggleButton::Refresh() {
  if (m_refresh) object->GetBelow<Toggle>(true)->SetValue(m_refresh());
}

void DebugCheckboxButton::Initialize(const std::string& label, std::function<void(bool)> onValueChanged) {
  Write(object->transform, "Label", label);
  m_changed = std::move(onValueChanged);
  Get<Toggle>()->changed.Add(this, [this](bool isOn) {
    if (m_changed) m_changed(isOn);
  });
}
// The silent set doesn't wake the handler from Initialize, so the callback runs once and not
// twice.
void DebugCheckboxButton::SetValue(bool isOn) {
  Get<Toggle>()->SetValueSilently(isOn);
  if (m_changed) m_changed(isOn);
}
bool DebugCheckboxButton::Toggled() const { return Get<Toggle>()->Value(); }

void DebugRadioButton::Initialize(const std::string& label, std::function<void(bool)> onValueChanged, Ref<DebugRadioGroup> group) {
  Write(object->transform, "Label", label);
  m_changed = std::move(onValueChanged);
  m_group = std::move(group);
  Get<Toggle>()->changed.Add(this, &DebugRadioButton::OnChanged);
}
// Reached from the toggle's own event and from SetValue. Turning on B in a group of A, B and C
// calls B with true, then A and C with false, even if they were off already. Turning one off
// returns early, so a group may have none on.
void DebugRadioButton::OnChanged(bool isOn) {
  if (m_changed) m_changed(isOn);
  if (!isOn || !m_group) return;
  for (const Ref<DebugRadioButton>& other : m_group->buttons) {
    if (!other || other.Get() == this) continue;
    // Silent, or the other button would enter its own OnChanged and its callback would run twice.
    other->SetValueWithoutCallingCallback(false);
    if (other->m_changed) other->m_changed(false);
  }
}
void DebugRadioButton::SetValue(bool isOn) {
  SetValueWithoutCallingCallback(isOn);
  OnChanged(isOn);
}
void DebugRadioButton::SetValueWithoutCallingCallback(bool isOn) { Get<Toggle>()->SetValueSilently(isOn); }
bool DebugRadioButton::Toggled() const { return Get<Toggle>()->Value(); }

// Only buttons that are on are touched. SetValue(false) returns early in OnChanged, so the
// callbacks of the others aren't called.
void DebugRadioGroup::Reset(bool callCallback) {
  for (const Ref<DebugRadioButton>& button : buttons) {
    if (!button || !button->Toggled()) continue;
    if (callCallback)
      button->SetValue(false);
    else
      button->SetValueWithoutCallingCallback(false);
  }
}

void DebugHideableSection::Initialize(const std::string& title, bool shown) {
  Write(object->transform, "Title/Label", title);
  // Set directly and not through SetShown, which would do nothing when the state fits already,
  // leaving the Open mark as it was, and would raise the event when it doesn't.
  Content()->object->SetActive(shown);
  object->transform->FindChild("Title/Open")->object->SetActive(shown);
  object->transform->FindChild("Title")->Get<Button>()->clicked.Add(this, [this] { SetShown(!IsShown()); });
}
Ref<Transform> DebugHideableSection::Content() const { return object->transform->FindChild("Content"); }
bool DebugHideableSection::IsShown() const { return Content()->object->IsActiveSelf(); }
void DebugHideableSection::SetShown(bool shown) {
  // Listeners hear of real changes only; asking for the same state twice raises nothing.
  if (shown == IsShown()) return;
  Content()->object->SetActive(shown);
  object->transform->FindChild("Title/Open")->object->SetActive(shown);
  OnShownStateChanged.Raise(this);
}
void DebugHideableSection::AddChild(Ref<Component> widget) { widget->object->transform->SetParent(Content(), false); }

// ---- The page

template <class T> Ref<T> Screen::Make(const char* kind) {
  // The copy starts right below _parent; Assign then records it and moves it into the foldout that
  // is open, if there is one.
  const Ref<SceneObject> original = Assets::Load<SceneObject>(std::string("sdk/debugger/") + kind);
  return Assign(Instantiate(original, {.parent = _parent})->Add<T>());
}

void Screen::AssignPart(Ref<Component> widget) {
  _widgets.push_back(widget);
  if (_currentFoldout) _currentFoldout->AddChild(widget);
}

void Screen::AddSpacers(int height, bool line) {
  const Ref<SceneObject> spacer = Instantiate(Assets::Load<SceneObject>("sdk/debugger/Separator"), {.parent = _parent});
  const Ref<RectTransform> rect = spacer->transform.As<RectTransform>();
  rect->SetSizeDelta({rect->SizeDelta().x, float(height)});
  spacer->transform->FindChild("Line")->object->SetActive(line);
  // Goes in as its RectTransform, so a spacer follows the open foldout like a widget does.
  AssignPart(rect);
}
void Screen::Space(int height) { AddSpacers(height, false); }
void Screen::Separator(int height) { AddSpacers(height, true); }

Ref<DebugTextPair> Screen::Label(const std::string& text, const std::string& value) {
  const Ref<DebugTextPair> label = Make<DebugTextPair>("Label");
  label->SetLabel(text);
  label->SetValue(value);
  // Has to come after SetValue, which has just made the part visible even for an empty text.
  label->object->transform->FindChild("Value")->object->SetActive(!value.empty());
  return label;
}
Ref<DebugTextPair> Screen::Label(std::function<std::string()> refreshFunc) { return Label("", std::move(refreshFunc)); }
Ref<DebugTextPair> Screen::Label(const std::string& text, std::function<std::string()> refreshFunc) {
  // This label starts with its value part hidden; Refresh then fills and shows it, even when the
  // function returns an empty text.
  const Ref<DebugTextPair> label = Label(text);
  label->value = std::move(refreshFunc);
  label->Refresh();
  return label;
}

Ref<DebugButtonWithInputField> Screen::Button(const std::string& label, std::function<void()> callback) {
  const Ref<DebugButtonWithInputField> button = Make<DebugButtonWithInputField>("Button");
  button->SetTitle(label);
  if (callback) button->Button()->clicked.Add(button.Get(), std::move(callback));
  return button;
}

Ref<DebugButtonWithInputField> Screen::ButtonWithIntegerInput(const std::string& label, int value, std::function<void(int)> callback,
                                                              std::function<std::string()> refreshFunc) {
  // Made without a callback, since a click must read the field first; the handler that does so is
  // added below.
  const Ref<DebugButtonWithInputField> button = Button(label, {});
  const Ref<engine::InputField> field = button->Field();
  field->object->SetActive(true);
  field->wholeNumber = true;
  field->placeholder->text = "Set number value";
  field->SetValueSilently(value == INT_MIN ? "" : std::to_string(value));
  // Without a callback the field still shows its number, but the button can't be pressed.
  button->Button()->interactable = bool(callback);
  button->Button()->clicked.Add(button.Get(), [field, callback] {
    int number;
    // The number is unset until TryReadNumber succeeds. When that fails, the click does nothing.
    if (callback && TryReadNumber(field->Value(), number)) callback(number);
  });
  // Overrides the value set above if there is a function: with value 5 and a function that returns
  // 7, the field shows 7.
  button->SetRefreshFunc(std::move(refreshFunc));
  return button;
}

Ref<DebugButtonWithInputField> Screen::InputField(const std::string& label, const std::string& placeholderText,
                                                  std::function<void(std::string)> callback, std::function<std::string()> refreshFunc) {
  const Ref<DebugButtonWithInputField> button = Button(label, {});
  const Ref<engine::InputField> field = button->Field();
  field->object->SetActive(true);
  field->placeholder->text = placeholderText;
  // The callback hangs on the field, and the button itself gets no click handler.
  if (callback) field->ended.Add(button.Get(), std::move(callback));
  button->SetRefreshFunc(std::move(refreshFunc));
  return button;
}

Ref<DebugToggleButton> Screen::Toggle(const std::string& label, bool value, std::function<void(bool)> callback,
                                      std::function<bool()> refreshFunc) {
  const Ref<DebugToggleButton> toggle = Make<DebugToggleButton>("Toggle");
  toggle->Initialize(label, value, std::move(callback), std::move(refreshFunc));
  return toggle;
}

Ref<DebugCheckboxButton> Screen::CheckboxButton(const std::string& label, std::function<void(bool)> callback) {
  const Ref<DebugCheckboxButton> button = Make<DebugCheckboxButton>("Checkbox");
  button->Initialize(label, std::move(callback));
  return button;
}

// The engine:: is needed because the Screen's own Make hides the other one. Close an open group
// before calling this: it is replaced here without reaching _radioGroups.
Ref<DebugRadioGroup> Screen::CreateRadioGroup() { return _currentRadioGroup = engine::Make<DebugRadioGroup>(); }

Ref<DebugRadioButton> Screen::RadioButton(const std::string& label, std::function<void(bool)> callback) {
  if (!_currentRadioGroup) throw Error("Trying to create a new radio button without a group. Call 'CreateRadioGroup' before");
  const Ref<DebugRadioButton> button = Make<DebugRadioButton>("Radio");
  button->Initialize(label, std::move(callback), _currentRadioGroup);
  // The button knows its group and the group its buttons; OnChanged needs both to find the others.
  _currentRadioGroup->buttons.push_back(button);
  return button;
}

void Screen::CloseRadioGroup() {
  // The exchange empties the current group while storing it, so a second call adds nothing, and
  // RadioButton throws until a new group is created.
  if (_currentRadioGroup) _radioGroups.push_back(std::exchange(_currentRadioGroup, nullptr));
}
void Screen::ResetRadioGroups(bool callCallback) {
  // Reaches closed groups only; the one still open isn't in this list.
  for (const Ptr<DebugRadioGroup>& group : _radioGroups) group->Reset(callCallback);
}

Ref<DebugHideableSection> Screen::OpenFoldout(const std::string& foldoutTitle, bool opened) {
  const Ref<SceneObject> original = Assets::Load<SceneObject>("sdk/debugger/Foldout");
  // Made here and not through Make, which would put it inside the foldout that is still open. So
  // foldouts stand side by side, and opening a second one ends the first.
  _currentFoldout = Instantiate(original, {.parent = _parent})->Add<DebugHideableSection>();
  _currentFoldout->Initialize(foldoutTitle, opened);
  return _currentFoldout;
}

void Screen::RefreshWidgets() {
  // Checkboxes, radio buttons and spacers don't implement the interface, so the cast gives nothing
  // and they are passed over.
  for (const Ref<Component>& widget : _widgets)
    if (const Ref<IDebugRefreshable> refreshable = widget.As<IDebugRefreshable>()) refreshable->Refresh();
}

}  // namespace debugger
}  // namespace game
