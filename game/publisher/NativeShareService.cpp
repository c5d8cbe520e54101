/*
 * Opens mail links, and hands texts and file paths to a share component that is built from an
 * asset on first use. ShareText and ShareFiles both wait for the loader, which keeps the component
 * for later calls. Dispose cancels waits, destroys the object and releases the asset.
 */
#include "game/publisher/NativeShareService.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/ui/Links.h"

namespace game {

// Percent-encodes byte by byte, so "a b" becomes "a%20b" and a letter of two UTF-8 bytes becomes
// two groups. The bytes must be unsigned: a negative one would be invalid for isalnum and would
// give a negative index into the digits.
static std::string Escaped(std::string_view text) {
  std::string escaped;
  for (const unsigned char c : text) {
    if (std::isalnum(c) || std::string_view("-_.~").find(c) != std::string_view::npos) {
      escaped += char(c);
    } else {
      escaped += '%';
      for (const int digit : {c >> 4, c & 15}) escaped += "0123456789ABCDEF"[digit];
    }
  }
  return escaped;
}

void NativeShareService::SendEmail(const std::string& emailAccount, std::string_view subject, std::string_view body) {
  Links::Open("mailto:" + emailAccount + "?subject=" + Escaped(subject) + "&body=" + Escaped(body));
}

static std::string Mime(NativeShareService::FileType type) {
  using enum NativeShareService::FileType;
  return type == Video ? "video/*" : type == Audio ? "audio/*" : type == Image ? "image/*" : type == PDF ? "application/pdf" : "file/*";
}

Task<bool> NativeShareService::LoadNativeShareAssetIfNeeded() {
  if (m_nativeShare) co_return true;
  const Ref<SceneObject> original =
      co_await m_addressablesService->LoadAssetAsync<SceneObject>(m_nativeShareAssetReference, m_cancellationTokenSource);
  if (!original) co_return false;
  const Ref<SceneObject> object = Instantiate(original);
  object->KeepAcrossLoads();
  m_nativeShare = object->Get<sdk::NativeShare>();
  // The new component gets one frame before its first use. If that wait is cancelled, the caller
  // hears false and shares nothing.
  co_return !co_await Quietly(NextFrame(m_cancellationTokenSource));
}

Task<> NativeShareService::ShareText(std::string message, std::string shareDialogTitle) {
  if (co_await LoadNativeShareAssetIfNeeded()) m_nativeShare->Share(message, shareDialogTitle);
}

Task<> NativeShareService::ShareFiles(std::vector<FileToShare> files, std::string message, std::string shareDialogTitle) {
  if (files.empty() || !co_await LoadNativeShareAssetIfNeeded()) co_return;
  std::vector<std::string> paths;
  for (const FileToShare& file : files) paths.push_back(file.Path);
  const bool isMixed = std::any_of(files.begin(), files.end(), [&](const FileToShare& file) { return file.FileType != files[0].FileType; });
  m_nativeShare->Share(message, shareDialogTitle, paths, isMixed ? "*/*" : Mime(files[0].FileType));
}

void NativeShareService::Dispose() {
  m_cancellationTokenSource.Renew();
  // Without a component there is neither an object to destroy nor an asset to unload here.
  if (!m_nativeShare) return;
  Destroy(m_nativeShare->object);
  m_addressablesService->UnloadAsset(m_nativeShareAssetReference);
}

}  // namespace game
