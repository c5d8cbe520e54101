#pragma once
#include <optional>

#include "game/economy/CurrencyType.h"
#include "game/economy/SkinParameters.h"
#include "game/system/RemoteConfig.h"

namespace game {

struct CharacterV2Data {
  std::string characterId;
  SkinCategory category = SkinCategory::Classic;
  void Describe(Fields&);
};

struct CharacterV2List {
  std::vector<CharacterV2Data> value;
  void Describe(Fields&);
};

struct StarRoadMapData {
  std::string mapId;
  CurrencyType currencyType = CurrencyType::Gems;
  int currencyPrice = 0;
  bool CanPurchase(int amount) const { return amount >= currencyPrice; }
  void Describe(Fields&);
};

struct StarRoadStepData {  // holds one thing: a rank, a prize, a map or a character
  CurrencyData currencyPrize, currencyRVPrize;
  StarRoadMapData mapData;
  std::string characterId;
  int crownsRequired = 0;
  std::string rankId;
  int index = 0;
  int TotalCrownsRequired = 0;  // computed
  void Describe(Fields&);
};

struct StarRoadStepList {
  std::vector<StarRoadStepData> value;
  void Describe(Fields&);
};

// Which holes there are, and what the next one costs.
struct StarRoadConfig : RemoteConfig {
  int CharacterCost = 50;
  float CharacterCostMultiplier = 1.3f;
  bool FadeCharactersBuyButtonIfNotCoins = false;
  std::string stepsJson, charactersJson;  // none: the built-in ones
  void Describe(Fields&) override;        // what can be configured: prices and lists stay

  CharacterV2List& Characters();
  StarRoadStepList& Steps();  // by index

private:
  std::optional<CharacterV2List> m_characters;
  std::optional<StarRoadStepList> m_steps;
};

}  // namespace game
