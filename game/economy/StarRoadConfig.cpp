#include "game/economy/StarRoadConfig.h"

#include <algorithm>
#include <map>

#include "engine/base/Json.h"

namespace game {

static const char* const s_specialCharacters[] = {"bunny", "mouse",      "sandworm", "swampmonster", "frog",   "rainbow",
                                                  "bat",   "ringoffire", "cat",      "donut",        "dragon", "pizza",
                                                  "kitty", "kawai",      "alien",    "galaxy",       "monster"};
static const char* const s_classicCharacters[] = {"spinner", "shark", "blackhole", "raccoon",    "spiral",   "thunder",  "tornado",
                                                  "heart",   "pig",   "whale",     "flower",     "cauldron", "emoji",    "grinder",
                                                  "mole",    "dog",   "pirate",    "whitetiger", "clown",    "hedgehog", "wrestler",
                                                  "panda",   "ball",  "pug",       "poop",       "ghost"};

static CharacterV2List BuiltInCharacters() {
  CharacterV2List list{{{"default", SkinCategory::Classic}}};
  for (const char* id : s_specialCharacters) list.value.push_back({id, SkinCategory::Special});
  for (const char* id : s_classicCharacters) list.value.push_back({id, SkinCategory::Classic});
  return list;
}

static StarRoadStepList BuiltInSteps() {
  static const std::map<int, StarRoadMapData> s_maps = {{6, {"Scifi", CurrencyType::Gems, 75}},
                                                        {18, {"Western", CurrencyType::Gems, 100}},
                                                        {29, {"Mall", CurrencyType::Gems, 200}},
                                                        {39, {"Mars", CurrencyType::Gems, 500}}};
  static const std::map<int, const char*> s_characters = {{12, "cat"},   {23, "frog"},  {34, "bat"},       {44, "kitty"},   {48, "alien"},
                                                          {53, "donut"}, {58, "pizza"}, {63, "kawai"},     {68, "monster"}, {72, "dragon"},
                                                          {77, "mouse"}, {82, "bunny"}, {86, "ringoffire"}};
  static const char* const s_ranks[] = {"bronzeII", "bronzeIII", "silverI",   "silverII",   "silverIII",  "goldI",      "goldII",
                                        "goldIII",  "diamondI",  "diamondII", "diamondIII", "platinumI",  "platinumII", "platinumIII",
                                        "masterI",  "masterII",  "masterIII", "championI",  "championII", "championIII"};
  constexpr int Count = 89, Ranks = std::size(s_ranks), PrizePairs = 26;
  StarRoadStepList list;
  int free = 0, ranks = 0, prizes = 0;  // steps without map or character, and what they hold
  for (int index = 0; index < Count; ++index) {
    StarRoadStepData step;
    step.index = index;
    step.crownsRequired = 10 + index * 70 / (Count - 1);
    if (const auto map = s_maps.find(index); map != s_maps.end()) {
      step.mapData = map->second;
    } else if (const auto character = s_characters.find(index); character != s_characters.end()) {
      step.characterId = character->second;
    } else if (free++ == (ranks ? 2 + (ranks - 1) * 70 / (Ranks - 1) : 0) && ranks < Ranks) {
      step.rankId = s_ranks[ranks++];
    } else {
      const int gems = 25 + prizes / 2 * 34 / (PrizePairs - 1) * 5;
      step.currencyPrize = {CurrencyType::Coins, gems * 4};
      step.currencyRVPrize = {CurrencyType::Gems, gems};
      if (prizes++ % 2) std::swap(step.currencyPrize, step.currencyRVPrize);
    }
    list.value.push_back(std::move(step));
  }
  return list;
}

void StarRoadConfig::Describe(Fields& f) { f(NAMED(FadeCharactersBuyButtonIfNotCoins)); }

CharacterV2List& StarRoadConfig::Characters() {
  if (!m_characters) {
    m_characters = charactersJson.empty() ? BuiltInCharacters() : CharacterV2List();
    if (!charactersJson.empty()) FromJson(ParseJson(charactersJson), *m_characters);
  }
  return *m_characters;
}

StarRoadStepList& StarRoadConfig::Steps() {
  if (m_steps) return *m_steps;
  StarRoadStepList steps = stepsJson.empty() ? BuiltInSteps() : StarRoadStepList();
  if (!stepsJson.empty()) FromJson(ParseJson(stepsJson), steps);
  std::stable_sort(steps.value.begin(), steps.value.end(), [](const auto& a, const auto& b) { return a.index < b.index; });
  int total = 0;
  for (StarRoadStepData& step : steps.value) step.TotalCrownsRequired = total += step.crownsRequired;
  return m_steps.emplace(std::move(steps));
}

void CharacterV2Data::Describe(Fields& f) { f(NAMED(characterId))(NAMED(category)); }

void CharacterV2List::Describe(Fields& f) { f(NAMED(value)); }

void StarRoadMapData::Describe(Fields& f) { f(NAMED(mapId))(NAMED(currencyType))(NAMED(currencyPrice)); }

void StarRoadStepData::Describe(Fields& f) {
  f(NAMED(currencyPrize))(NAMED(currencyRVPrize))(NAMED(mapData))(NAMED(characterId))(NAMED(crownsRequired))(NAMED(rankId))(NAMED(index));
}

void StarRoadStepList::Describe(Fields& f) { f(NAMED(value)); }

}  // namespace game
