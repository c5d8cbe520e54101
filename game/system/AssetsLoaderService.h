#pragma once
#include "engine/scene/Asset.h"
#include "engine/scene/Type.h"
#include "game/core/ServiceManager.h"

namespace game {

enum class AssetErrorCode {
  None,
  OperationCancelled,
  TypeNotSupported,
  RequestInProgress,
  ConnectionError,
  DataProcessingError,
  ProtocolError,
  FileNotFoundOrEmpty
};

template <class T> struct AssetResult {
  T Data{};
  AssetErrorCode ErrorCode = AssetErrorCode::None;
  std::string ErrorMessage;
};

// Loads assets, files and what lies at an address in the web. A failure is a code and a message, never an exception.
class AssetsLoaderService : public Object, public virtual IService {
public:
  static constexpr const char *ERROR_MESSAGE_OPERATION_CANCELLED = "Operation cancelled",
                              *ERROR_MESSAGE_TYPE_NOT_SUPPORTED = "Type {0} is not supported yet",
                              *ERROR_MESSAGE_FILE_NOT_FOUND_OR_EMPTY = "File is empty or not found at path: {0}";

  template <class T>
  AssetResult<Ref<T>> LoadResourceAssetSync(const std::string& relativePath) {  // of another class: none, without an error
    Loading load = Assets::Start(relativePath);
    load.Complete();
    return Typed<T>(Outcome(load, relativePath));
  }
  template <class T> Task<AssetResult<Ref<T>>> LoadResourceAssetAsync(std::string relativePath, Token token = {}) {
    co_return Typed<T>(co_await LoadResource(std::move(relativePath), std::move(token)));
  }
  template <class T> Task<AssetResult<T>> LoadStreamingAssetAsync(std::string path, Token token = {});  // a text or bytes
  void UnloadResourceAsset(Ref<Asset>);         // what was read from a file stays for the run
  Task<> UnloadUnusedAssets(Token token = {});  // a frame's end lets go of what nobody owns
  void Dispose() override { m_cancellationTokenSource.Renew(); }

private:
  template <class T> static AssetResult<Ref<T>> Typed(const AssetResult<Ref<Object>>& any) {
    return {any.Data.template As<T>(), any.ErrorCode, any.ErrorMessage};
  }
  static AssetResult<Ref<Object>> Outcome(const Loading&, const std::string& path);
  static std::string Say(const char* message, const std::string& what);
  Task<AssetResult<Ref<Object>>> LoadResource(std::string path, Token);
  Task<AssetResult<std::string>> LoadFile(std::string path, Token);
  CancelSource m_cancellationTokenSource;
};

template <class T> Task<AssetResult<T>> AssetsLoaderService::LoadStreamingAssetAsync(std::string path, Token token) {
  if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, std::vector<uint8_t>>) {
    const AssetResult<std::string> file = co_await LoadFile(std::move(path), std::move(token));
    co_return AssetResult<T>{T(file.Data.begin(), file.Data.end()), file.ErrorCode, file.ErrorMessage};
  } else {
    co_return AssetResult<T>{
        {}, AssetErrorCode::TypeNotSupported, Say(ERROR_MESSAGE_TYPE_NOT_SUPPORTED, NameInCode(engine::detail::TypeText<T>()))};
  }
}

}  // namespace game
