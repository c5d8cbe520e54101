/*
 * Reads the JSON files that tell what a build was made from out of the content folder, and keeps
 * what it read for later calls. A missing file is an ordinary case for BuildMetadata but an error
 * for PreBuildInfo.
 */
#include "game/devtools/BuildMetadata.h"

#include <optional>

#include "engine/base/Json.h"
#include "engine/device/Files.h"
#include "engine/scene/PerRun.h"

namespace game {

template <class T> static std::optional<T> Read(const char* file) {
  const std::optional<std::string> text = Files::Read(Files::Content() / file);
  if (!text) return {};
  T data;
  FromJson(ParseJson(*text), data);
  return data;
}

const BuildMetadata* BuildMetadata::Load() {
  static PerRun<std::optional<std::optional<BuildMetadata>>> s_metadata;  // the outer one: it was looked for
  // A missing file fills the outer optional with an empty inner one, so later calls return nullptr
  // without reading again.
  if (!*s_metadata) *s_metadata = Read<BuildMetadata>("BMBuildMetadata.json");
  return **s_metadata ? &***s_metadata : nullptr;
}

BuildMetadataWrapper::BuildMetadataWrapper() {
  const BuildMetadata* data = BuildMetadata::Load();
  // Without data the fields keep the placeholder text from their declarations.
  if (!data) return;
  FullCommitSHA = data->CommitSHA;
  CommitSHA = FullCommitSHA.substr(0, 8);
  CommitMessage = data->CommitMessage;
  Branch = data->Branch;
}

const PreBuildInfo& PreBuildInfo::Load() {
  static PerRun<std::optional<PreBuildInfo>> s_info;
  if (!*s_info) *s_info = Read<PreBuildInfo>(FILENAME);
  // A failure isn't kept: the next call reads the file again.
  if (!*s_info) throw Error(std::string("Can't read ") + FILENAME);
  return **s_info;
}

}  // namespace game
