#include <gtest/gtest.h>

#include "engine/base/Enum.h"

namespace engine {
enum class Step { None = 0, Started = 100, Loading = 1500 };
template <> struct EnumRange<Step> {
  static constexpr int First = 0, Last = 1500;
};

namespace {
enum class Biome { None = -1, City, Jurassic, Scifi = 9 };

TEST(EnumTest, FindsTheNames) {
  std::string names;
  for (const EnumEntry& entry : EnumNames<Biome>()) names.append(entry.name).append(std::to_string(entry.value)).append(" ");
  for (const EnumEntry& entry : EnumNames<Step>()) names.append(entry.name).append(std::to_string(entry.value)).append(" ");
  EXPECT_EQ(names, "None-1 City0 Jurassic1 Scifi9 None0 Started100 Loading1500 ");
  EXPECT_EQ(EnumName(Biome::Jurassic), "Jurassic");
  EXPECT_EQ(EnumName(Biome(77)), "77");
}

TEST(EnumTest, ReadsNamesAndNumbers) {
  Biome biome = Biome::None;
  EXPECT_TRUE(TryParseEnum("Jurassic", biome) && biome == Biome::Jurassic);
  EXPECT_TRUE(TryParseEnum("9", biome) && biome == Biome::Scifi);
  EXPECT_TRUE(TryParseEnum("city", biome, true) && biome == Biome::City);
  for (const char* text : {"city", "", "1x", "Cit"}) EXPECT_FALSE(TryParseEnum(text, biome)) << text;
  EXPECT_EQ(biome, Biome::City);
}
}  // namespace
}  // namespace engine
