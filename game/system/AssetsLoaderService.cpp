/*
 * Turns loads of assets, local files and web addresses into results with a code and a message.
 * LoadResource goes through Assets and Outcome, LoadFile through Http or Files, and the templates
 * in the header convert what they return to the wanted type. The waits listen to both the caller's
 * token and the service's source, which Dispose renews.
 */
#include "game/system/AssetsLoaderService.h"

#include "engine/base/Format.h"
#include "engine/base/Wait.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/scene/SceneObject.h"

namespace game {

std::string AssetsLoaderService::Say(const char* message, const std::string& what) { return Format(message, what); }

// Whatever made the load fail, the code is FileNotFoundOrEmpty and the message names the path.
AssetResult<Ref<Object>> AssetsLoaderService::Outcome(const Loading& load, const std::string& path) {
  if (load.Succeeded()) return {load.Result<Object>(), AssetErrorCode::None, ""};
  return {{}, AssetErrorCode::FileNotFoundOrEmpty, Say(ERROR_MESSAGE_FILE_NOT_FOUND_OR_EMPTY, path)};
}

Task<AssetResult<Ref<Object>>> AssetsLoaderService::LoadResource(std::string path, Token token) {
  using Result = AssetResult<Ref<Object>>;
  const CancelSource either{m_cancellationTokenSource, token};
  Loading load = Assets::Start(path);
  // A cancelled wait must not reach Outcome, which would report the unfinished load as a missing
  // file.
  if (co_await Quietly(load.Finished(either))) co_return Result{{}, AssetErrorCode::OperationCancelled, ERROR_MESSAGE_OPERATION_CANCELLED};
  co_return Outcome(load, path);
}

void AssetsLoaderService::UnloadResourceAsset(Ref<Asset> asset) { Destroy(std::move(asset)); }

Task<> AssetsLoaderService::UnloadUnusedAssets(Token token) {
  const CancelSource either{m_cancellationTokenSource, token};
  // Releases nothing itself and only lets a frame pass; cancelling ends the wait without an error.
  co_await Quietly(NextFrame(either));
}

static AssetErrorCode GetStreamingErrorCode(HttpAnswer::Result result) {
  switch (result) {
    case HttpAnswer::Result::InProgress:
      return AssetErrorCode::RequestInProgress;
    case HttpAnswer::Result::ConnectionError:
      return AssetErrorCode::ConnectionError;
    case HttpAnswer::Result::ProtocolError:
      return AssetErrorCode::ProtocolError;
    case HttpAnswer::Result::DataProcessingError:
      return AssetErrorCode::DataProcessingError;
    // Success shares the None after the switch. With no default, a compiler can warn about a
    // Result that isn't handled.
    case HttpAnswer::Result::Success:
      break;
  }
  return AssetErrorCode::None;
}

Task<AssetResult<std::string>> AssetsLoaderService::LoadFile(std::string path, Token token) {
  using Result = AssetResult<std::string>;
  const CancelSource either{m_cancellationTokenSource, token};
  const Result cancelled{"", AssetErrorCode::OperationCancelled, ERROR_MESSAGE_OPERATION_CANCELLED};
  // Reading a local file has no wait that could notice a cancellation, so the token is checked up
  // front.
  if (token.IsCancelled()) co_return cancelled;
  // The marker may stand anywhere and any scheme counts; "data/a.json" has none and is read from
  // disk.
  if (path.find("://") != std::string::npos) {
    const std::optional<HttpAnswer> answer = co_await Quietly(Attach(Http::Get(path), either));
    // No answer means cancelled. A failed request does give an answer, with its own result and
    // error.
    if (!answer) co_return cancelled;
    if (answer->result != HttpAnswer::Result::Success) co_return Result{"", GetStreamingErrorCode(answer->result), answer->error};
    co_return Result{answer->body, AssetErrorCode::None, ""};
  }
  // A missing file and an empty one both end as empty text and share one error, whereas an empty
  // web answer with Success is passed on as a success.
  const std::string text = Files::Read(path).value_or("");
  if (text.empty()) co_return Result{"", AssetErrorCode::FileNotFoundOrEmpty, Say(ERROR_MESSAGE_FILE_NOT_FOUND_OR_EMPTY, path)};
  co_return Result{text, AssetErrorCode::None, ""};
}

}  // namespace game
