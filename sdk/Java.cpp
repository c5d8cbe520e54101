#include "sdk/Java.h"

#include <mutex>

namespace sdk {

static std::mutex& Lock() {
  static std::mutex s_lock;
  return s_lock;
}

JavaValue FakeJava::Invoke(std::string_view method, std::vector<JavaValue> arguments) {
  const std::lock_guard lock(Lock());
  constexpr size_t MostCalls = 100;
  if (calls.size() == MostCalls) calls.erase(calls.begin());
  calls.emplace_back(method, std::move(arguments));
  const auto answer = answers.find(method);
  return answer == answers.end() ? JavaValue() : answer->second;
}

std::shared_ptr<JavaObject> JavaClass(const std::string& name) {
  const auto found = javaClasses.find(name);
  if (found == javaClasses.end()) throw JavaException("java.lang.ClassNotFoundException: " + name);
  return found->second;
}

std::shared_ptr<JavaObject> JavaActivity() { return JavaClass("com.engine.Player")->Call<std::shared_ptr<JavaObject>>("currentActivity"); }

}  // namespace sdk
