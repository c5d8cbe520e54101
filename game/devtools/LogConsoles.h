#pragma once
#include <deque>
#include <fstream>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/devtools/DeviceConsoleService.h"

namespace game {

// The latest lines of the log, over the game.
class OnDeviceConsole : public UIComponent, public ILogConsole {
public:
  void Receive(const LogLine&) override;
  bool IsShown() const { return m_window->object->IsActiveSelf(); }
  const std::string& Shown() const { return m_text->text; }
  void Show(bool show = true) { m_window->object->SetActive(show); }
  void Describe(Fields& f) override { f(NAMED(m_window))(NAMED(m_text))(NAMED(m_close)); }

private:
  static constexpr size_t MostLines = 60;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override { Log::written.RemoveAll(this); }
  Ref<ScrollView> m_window;
  Ref<Text> m_text;
  Ref<Button> m_close;
  std::deque<std::string> m_lines;
  bool m_isNew = false;
};

// Brings the console back once it was closed: two fingers drawn down.
class ConsoleSwipeOpener : public Component {
public:
  float MinSwipeDistance = 80;  // in pixels
  void Describe(Fields& f) override { f(NAMED(MinSwipeDistance)); }

private:
  void OnFrame() override;
  bool tracking = false;
  Vec2 startCenter{0};
};

// Writes the log to log.txt beside the saved game, for "tail -f".
class LogFileWriter : public Component, public ILogConsole {
public:
  void Receive(const LogLine&) override;

private:
  void OnEnabled() override;
  void OnDisabled() override { Log::written.RemoveAll(this); }
  std::ofstream m_file;
};

}  // namespace game
