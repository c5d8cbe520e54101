/*
 * Shows the log in a window on the device, opens that window with a two-finger swipe and copies
 * the log to a file. Both consoles subscribe to Log::written when enabled and leave it when
 * disabled. The window's Receive merely stores lines; its text is rebuilt at most once a frame, in
 * OnLateFrame, while it is shown.
 */
#include "game/devtools/LogConsoles.h"

#include "engine/device/Files.h"
#include "engine/device/Input.h"

namespace game {

void OnDeviceConsole::OnEnabled() {
  Log::written.Add(this, &OnDeviceConsole::Receive);
  m_close->clicked.Add(this, [this] { Show(false); });
}

void OnDeviceConsole::Receive(const LogLine& line) {
  // Indexed by the number of line.type, so the five entries must keep the order of LogType.
  constexpr const char* Colors[] = {"#FF7A7A", "#FF7A7A", "#FFD75A", "#FFFFFF", "#FF7A7A"};
  const auto colored = [&](const std::string& text) { return std::string("<color=") + Colors[int(line.type)] + ">" + text + "</color>"; };
  if (line.text.starts_with("<color="))  // the game's channels have their own
    m_lines.push_back((line.type == LogType::Log ? "" : colored(EnumName(line.type) + ": ")) + line.text);
  else
    m_lines.push_back(colored(Text::Plain(line.text)));
  if (m_lines.size() > MostLines) m_lines.pop_front();
  m_isNew = true;
}

void OnDeviceConsole::OnLateFrame() {
  // The visibility test must come first: while hidden, m_isNew stays set, and the lines gathered
  // meanwhile are drawn once the window is shown.
  if (!IsShown() || !std::exchange(m_isNew, false)) return;
  m_text->text.clear();
  for (const std::string& line : m_lines) m_text->text += line + "\n";
  m_window->SetNormalizedPosition(Vec2(0));  // the end
}

void ConsoleSwipeOpener::OnFrame() {
  const std::vector<Touch>& touches = Input::Touches();
  if (touches.size() < 2) return void(tracking = false);
  const Touch &first = touches[0], &second = touches[1];
  const auto isAny = [&](Touch::Phase phase) { return first.phase == phase || second.phase == phase; };
  const Vec2 center = (first.position + second.position) * 0.5f;
  if (!tracking && isAny(Touch::Phase::Began)) {
    tracking = true;
    startCenter = center;
  }
  if (!tracking) return;
  // A drag down lowers y: from a centre at 500, the default distance of 80 is reached at 420.
  const bool isFarEnough = center.y - startCenter.y <= -MinSwipeDistance && !isAny(Touch::Phase::Cancelled);
  if (isFarEnough) Get<OnDeviceConsole>()->Show();
  if (isFarEnough || isAny(Touch::Phase::Cancelled) || isAny(Touch::Phase::Ended)) tracking = false;
}

void LogFileWriter::OnEnabled() {
  m_file.open(Files::Data() / "log.txt");
  Log::written.Add(this, &LogFileWriter::Receive);
}

// std::endl flushes after the line, so a program following the file sees it at once.
void LogFileWriter::Receive(const LogLine& line) { m_file << EnumName(line.type) << ": " << line.text << std::endl; }

}  // namespace game
