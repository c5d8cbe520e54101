/*
 * Holds a single share component, made on the first share and reused by later ones, together with
 * the source that cancels waits on Dispose. Mail needs none of this and works without loading
 * anything.
 */
#pragma once
#include <vector>

#include "game/system/AddressablesService.h"
#include "sdk/NativeShare.h"

namespace game {

// Opens a mail, or hands texts and files to other programs.
class NativeShareService : public Object, public virtual IService {
public:
  enum class FileType { File, Video, Audio, Image, PDF };
  struct FileToShare {
    std::string Path;
    // The member has the same name as its type, so the type is spelled with its class in front.
    NativeShareService::FileType FileType = NativeShareService::FileType::File;
  };
  explicit NativeShareService(Ptr<AddressablesService> addressables, AssetReference nativeShare = {"publisher/NativeShare", {}})
      : m_addressablesService(std::move(addressables)), m_nativeShareAssetReference(std::move(nativeShare)) {}
  void SendEmail(const std::string& emailAccount, std::string_view subject, std::string_view body);
  // Strings and files come by value, because the coroutine may still be waiting after the caller's
  // own are gone.
  Task<> ShareText(std::string message, std::string shareDialogTitle);
  Task<> ShareFiles(std::vector<FileToShare> files, std::string message, std::string shareDialogTitle);
  void Dispose() override;

private:
  Task<bool> LoadNativeShareAssetIfNeeded();  // false: cancelled
  Ptr<AddressablesService> m_addressablesService;
  AssetReference m_nativeShareAssetReference;
  // Empty until the first load has succeeded.
  Ref<sdk::NativeShare> m_nativeShare;
  CancelSource m_cancellationTokenSource;
};

}  // namespace game
