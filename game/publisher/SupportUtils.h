#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Fields.h"

namespace game {

// The mail with which a player asks for help.
struct SupportUtils {
  struct Settings {  // content/publisher/support.json
    std::string address;
    std::string cohortSecret;  // 16 characters that hide from the player what is tested on him
    void Describe(engine::Fields&);
  };
  static Settings ReadSettings();
  static std::pair<std::string, std::string> GetDefaultSupportEmailSubjectAndBody(bool encryptCohortNames);
  static std::string Encrypt(std::string_view plainBytes, std::string_view key, std::string_view iv);  // AES-128, CBC, padded
};

}  // namespace game
