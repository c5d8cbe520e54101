#pragma once
#include <string>

#include "engine/base/Fields.h"

namespace game {
using namespace engine;

// What this build was made from, as whoever made it has written beside the content.
struct BuildMetadata {
  std::string CommitSHA, CommitMessage, Branch;
  static const BuildMetadata* Load();  // nullptr: there is no such file
  void Describe(Fields& f) { f(NAMED(CommitSHA))(NAMED(CommitMessage))(NAMED(Branch)); }
};

struct BuildMetadataWrapper {  // the same, to be shown
  std::string CommitSHA = "No BuildMetadata", FullCommitSHA = CommitSHA, CommitMessage = CommitSHA, Branch = CommitSHA;
  BuildMetadataWrapper();
};

struct PreBuildInfo {
  static constexpr const char* FILENAME = ".PreBuildInfo.json";
  std::string CommitSha;
  static const PreBuildInfo& Load();  // throws when there is no such file
  void Describe(Fields& f) { f(NAMED(CommitSha)); }
};

}  // namespace game
