#include "engine/base/Json.h"
#include "game/devtools/BuildMetadata.h"
#include "tests/GameTest.h"

namespace game {

struct BuildMetadataTest : GameTest {};

TEST_F(BuildMetadataTest, ABuildFromAWorkTreeSaysThatNothingIsKnown) {
  EXPECT_EQ(BuildMetadata::Load(), nullptr);
  EXPECT_EQ(BuildMetadataWrapper().CommitSHA, "No BuildMetadata");
  EXPECT_ANY_THROW(PreBuildInfo::Load());
  BuildMetadata data;
  FromJson(ParseJson(R"({"CommitSHA": "0123456789", "Branch": "main", "Other": 1})"), data);
  EXPECT_EQ(data.CommitSHA + data.Branch, "0123456789main");
}

}  // namespace game
