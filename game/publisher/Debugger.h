/*
 * Offers what a debug page is built from. A class deriving from CustomDebugger gives a title and a
 * place, and its SetupScreen calls the Screen once for each widget it wants. Calls such as Label
 * or Toggle return the widget, so the page can change it afterwards. Widgets hold the callbacks
 * they are given, and those with a refresh function fetch their value again on RefreshWidgets. A
 * radio button needs a group created before it.
 */
#pragma once
#include <climits>

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace game {
using namespace engine;

// The developers' overlay: a page for each class that derives from CustomDebugger.
struct Debugger {
  static void TryOpen();  // only those who may: developers and testers
  static void TryClose();
};

namespace debugger {

class Screen;

// Separate from Component, so that the Screen can tell by a cast which widgets have something to
// fetch.
struct IDebugRefreshable {
  virtual ~IDebugRefreshable() = default;
  virtual void Refresh() = 0;
};

class DebugTextPair : public Component, public IDebugRefreshable {
public:
  // Both are called on Refresh. When valueToCopy is missing or returns an empty text, the copy
  // button is hidden.
  std::function<std::string()> value, valueToCopy;  // may be none
  void SetLabel(const std::string& label);          // none: hides it
  void SetValue(const std::string& text);
  void SetStyle(Color, bool bold);
  void Refresh() override;

private:
  Ref<Text> Part(const char* name);
  // Taken at the last Refresh, and this is what a click copies, even if the source has changed
  // since.
  std::string m_copied;
};

class DebugButtonWithInputField : public Component, public IDebugRefreshable {
public:
  Ref<engine::Button> Button();
  Ref<InputField> Field();  // inactive when it takes no value
  void SetTitle(const std::string& title);
  void SetRefreshFunc(std::function<std::string()>);
  void Refresh() override;

private:
  std::function<std::string()> m_refresh;
};

class DebugToggleButton : public Component, public IDebugRefreshable {
public:
  void Initialize(const std::string& title, bool value, std::function<void(bool)> onValueChanged, std::function<bool()> refresh);
  void Refresh() override;

private:
  std::function<bool()> m_refresh;
};

class DebugCheckboxButton : public Component {
public:
  void Initialize(const std::string& label, std::function<void(bool)> onValueChanged);
  void SetValue(bool);  // calls the callback
  bool Toggled() const;

private:
  std::function<void(bool)> m_changed;
};

class DebugRadioGroup;

class DebugRadioButton : public Component {
public:
  void Initialize(const std::string& label, std::function<void(bool)> onValueChanged, Ref<DebugRadioGroup>);
  // Works like a tap: calls the callback and, when turning on, switches off the rest of the group.
  void SetValue(bool);
  // Changes this button alone, so turning one on this way can leave two on in a group.
  void SetValueWithoutCallingCallback(bool);
  bool Toggled() const;

private:
  void OnChanged(bool isOn);
  std::function<void(bool)> m_changed;
  Ref<DebugRadioGroup> m_group;
};

class DebugRadioGroup : public Object {  // at most one is on
public:
  // An entry may be empty, so check it before use, as OnChanged and Reset do.
  std::vector<Ref<DebugRadioButton>> buttons;
  void Reset(bool callCallback);
};

class DebugHideableSection : public Component {
public:
  // Raised by SetShown once the new state is in place, and not by Initialize.
  Event<Ref<DebugHideableSection>> OnShownStateChanged;
  void Initialize(const std::string& title, bool shown);
  bool IsShown() const;
  void SetShown(bool);
  void AddChild(Ref<Component> widget);
  Ref<Transform> Content() const;
};

// Fills a page, widget by widget.
class Screen : public Object {
public:
  explicit Screen(Ref<RectTransform> parent) : _parent(std::move(parent)) {}
  void Space(int height);
  void Separator(int height);
  Ref<DebugTextPair> Label(const std::string& text, const std::string& value = {});
  Ref<DebugTextPair> Label(std::function<std::string()> refreshFunc);
  Ref<DebugTextPair> Label(const std::string& text, std::function<std::string()> refreshFunc);
  Ref<DebugButtonWithInputField> Button(const std::string& label, std::function<void()> callback);
  Ref<DebugButtonWithInputField> ButtonWithIntegerInput(const std::string& label, int value, std::function<void(int)> callback,
                                                        std::function<std::string()> refreshFunc = {});  // value INT_MIN: none yet
  Ref<DebugButtonWithInputField> InputField(const std::string& label, const std::string& placeholderText,
                                            std::function<void(std::string)> callback, std::function<std::string()> refreshFunc = {});
  Ref<DebugToggleButton> Toggle(const std::string& label, bool value, std::function<void(bool)> callback,
                                std::function<bool()> refreshFunc = {});
  Ref<DebugCheckboxButton> CheckboxButton(const std::string& label, std::function<void(bool)> callback);
  Ref<DebugRadioGroup> CreateRadioGroup();
  Ref<DebugRadioButton> RadioButton(const std::string& label, std::function<void(bool)> callback);  // throws when no group is open
  void CloseRadioGroup();
  void ResetRadioGroups(bool callCallback);
  Ref<DebugHideableSection> OpenFoldout(const std::string& foldoutTitle, bool opened);  // what follows goes into it
  // What follows stands directly on the page again.
  void CloseFoldout() { _currentFoldout = nullptr; }
  void RefreshWidgets();
  // Without an open foldout the widget keeps the parent it came with; otherwise it is moved there.
  // Either way it joins the widgets that RefreshWidgets goes through.
  template <class T> Ref<T> Assign(Ref<T> widget) {  // one made elsewhere takes its place here
    AssignPart(widget);
    return widget;
  }

private:
  template <class T> Ref<T> Make(const char* kind);
  void AddSpacers(int height, bool line);
  void AssignPart(Ref<Component> widget);
  Ref<RectTransform> _parent;
  Ref<DebugHideableSection> _currentFoldout;
  // The group that new radio buttons join. Closing it moves it to _radioGroups, the list
  // ResetRadioGroups works on.
  Ptr<DebugRadioGroup> _currentRadioGroup;
  std::vector<Ptr<DebugRadioGroup>> _radioGroups;
  std::vector<Ref<Component>> _widgets;
};

}  // namespace debugger

// A page of the game's.
class CustomDebugger : public Object {
public:
  // Read when the pages are made, not each time one is shown.
  virtual bool ReSetupScreenOnShown() const { return false; }
  virtual std::string GetTitle() const = 0;
  // Lower comes first; equal ones are sorted by title.
  virtual int GetOrderIndex() const = 0;
  // Each call brings a new Screen, so widgets remembered from an earlier call have to be replaced.
  virtual void SetupScreen(debugger::Screen&) = 0;
};

}  // namespace game
