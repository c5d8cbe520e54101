#pragma once
#include <functional>

#include "engine/base/Task.h"
#include "game/core/Singleton.h"

namespace game {

// Finds out in which country the device is.
class CountryCodeProvider : public SingletonMBDestroyable<CountryCodeProvider> {
public:
  static constexpr const char* DEFAULT_CODE = "US";
  static void Get(std::function<void(const std::string& code)> callback);  // once, with "FR" or whatever it is
  std::string GEOLOCATION_URL;                                             // none: the device's own settings tell
  void Describe(Fields&) override;

private:
  Task<> Ask(std::function<void(const std::string&)> callback);
};

}  // namespace game
