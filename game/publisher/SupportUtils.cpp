/*
 * Writes the subject and body of a support mail from facts about the device, the application and
 * the player. The last fact is the list of test cohorts, built by CohortText. When it is to be
 * hidden, the list runs through Encrypt and then Base64, because raw cipher bytes can't stand in a
 * mail text. The settings are read from content on each call and not kept.
 */
#include "game/publisher/SupportUtils.h"

#include <openssl/evp.h>

#include <algorithm>
#include <memory>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/scene/ContentFile.h"
#include "game/player/GameData.h"
#include "game/publisher/SdkUtils.h"
#include "sdk/AnalyticsStorageHelper.h"
#include "sdk/OrvaneManager.h"
#include "sdk/Settings.h"

namespace game {

std::string SupportUtils::Encrypt(std::string_view plainBytes, std::string_view key, std::string_view iv) {
  // OpenSSL gets bare pointers and can't see the lengths, so a shorter key or vector would be read
  // past its end.
  if (key.size() != 16 || iv.size() != 16) throw Error("The key and the initialisation vector have 16 bytes each");
  const auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so 16 more are enough: 20 bytes become 32, and 16 bytes become 32
  // too.
  std::string secret(plainBytes.size() + 16, '\0');
  auto* out = reinterpret_cast<unsigned char*>(secret.data());
  int written = 0, last = 0;
  // The three steps need this order. Update writes whole blocks and Final puts the padded rest
  // behind them at out + written; for 20 bytes each writes 16. The first that fails skips the
  // others.
  if (!EVP_EncryptInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, bytes(key), bytes(iv)) ||
      !EVP_EncryptUpdate(cipher.get(), out, &written, bytes(plainBytes), int(plainBytes.size())) ||
      !EVP_EncryptFinal_ex(cipher.get(), out + written, &last))
    throw Error("The text can't be encrypted");
  // Cuts off what the padding didn't use: for 20 bytes the buffer has 36 and 32 stay.
  secret.resize(written + last);
  return secret;
}

static std::string Base64(std::string_view bytes) {
  // Each started group of 3 bytes gives 4 characters, and one more holds the zero that
  // EVP_EncodeBlock appends. 32 bytes need 44 + 1.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
  text.pop_back();  // the final zero
  return text;
}

void SupportUtils::Settings::Describe(Fields& fields) { fields(NAMED(address))(NAMED(cohortSecret)); }

SupportUtils::Settings SupportUtils::ReadSettings() {
  Settings settings;
  FromJson(Content::ReadJson("publisher/support"), settings);
  return settings;
}

static std::string CohortText(bool encrypt) {
  std::string all;
  for (const std::string& name : sdk::OrvaneManager::GetAbTestCohortNamesAsList()) {
    std::string lower = name;
    std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
    // The lower-case copy serves the comparison alone, so "Control" is dropped too while other
    // names keep their spelling. The comma depends on all, not on the position, so a skipped first
    // name leaves no stray one.
    if (!name.empty() && lower != "control") all += (all.empty() ? "" : ", ") + name;
  }
  // Comes before the encryption, so "none" stays readable in either mode and the secret isn't read
  // for it.
  if (all.empty()) return "none";
  if (!encrypt) return all;
  const std::string secret = SupportUtils::ReadSettings().cohortSecret;
  return Base64(SupportUtils::Encrypt(all, secret, secret));
}

std::pair<std::string, std::string> SupportUtils::GetDefaultSupportEmailSubjectAndBody(bool encryptCohortNames) {
  std::string body = "-- To provide you with better support, please, do not remove the following lines --\n";
  body += Format("{0} {1} ({2})\n", Device::manufacturer, Device::model, Device::system);
  body += DeviceUtils::GetResolution() + " " + Device::language + "\n";
  body += Format("{0} ({1}) {2}\n", Application::info.version, Application::info.versionCode, DeviceUtils::GetConnectivity());
  body += Format("Last completed level: {0}\n", GameData::CurrentLevelIndex());
  body += "Player ID: " + sdk::AnalyticsStorageHelper::GetUserId() + "\n";
  body += Format("No-ads: {0}\n", !sdk::settings.interstitials);
  body += "Co: " + CohortText(encryptCohortNames);
  return {"Gulpix Support Request", body + "\n\nWrite your issue here: \n\n\n\n"};
}

}  // namespace game
