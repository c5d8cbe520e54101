/*
 * Implements the kinds of reward and turns lists of them into short texts and back. Reading cuts a
 * text into groups, splits each into a name and a value, and has CreateReward build the object;
 * writing goes through GetRewardKey and GetRewardValue, whose names the reader accepts. The public
 * readers share one loop and differ in three things: the form of the text, whether a bad entry
 * throws or is logged, and whether currencies out of play are dropped.
 */
#include "game/economy/Reward.h"

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "game/core/LogChannels.h"
#include "game/economy/CurrencyType.h"
#include "game/economy/LivesAndEnergy.h"
#include "game/economy/SkinsManager.h"
#include "game/economy/StoreReward.h"

namespace game {

void RewardCurrency::Describe(Fields& fields) { fields(NAMED(m_resourceData))(NAMED(Source)); }

Ptr<IStoreReward> RewardCurrency::CreateStoreReward() const { return Make<CurrencyStoreReward>(m_resourceData); }
// An absent amount keeps the present one, while an explicit 0 is a real amount and gives a reward
// of zero.
Ptr<IReward> RewardCurrency::Clone(std::optional<int> amount) const {
  return Make<RewardCurrency>(ResourceType(), amount.value_or(Amount()), Source);
}

void RewardLiveOpsTournamentsScore::Describe(Fields& fields) { fields(NAMED(m_resourceData))(NAMED(Source)); }

Ptr<IStoreReward> RewardLiveOpsTournamentsScore::CreateStoreReward() const {
  return Make<LiveOpsTournamentsScoreStoreReward>(m_resourceData);
}
Ptr<IReward> RewardLiveOpsTournamentsScore::Clone(std::optional<int> amount) const {
  return Make<RewardLiveOpsTournamentsScore>(LiveOpsTournamentsResourceData{ResourceType(), amount.value_or(Amount())}, Source);
}

// Source belongs to the base, which has no constructor for it, so it is assigned in the body.
RewardSkin::RewardSkin(Ref<SkinParameters> skin, std::string source) : Skin(std::move(skin)) { Source = std::move(source); }
Ptr<IStoreReward> RewardSkin::CreateStoreReward() const { return Skin ? Make<SkinStoreReward>(Skin->id) : Ptr<SkinStoreReward>(); }
// The amount is ignored, as a skin counts as 1. The skin's parameters are shared with the copy,
// but the alternative reward is cloned so that changing one holder's does not change the other's.
Ptr<IReward> RewardSkin::Clone(std::optional<int>) const {
  const auto copy = Make<RewardSkin>(Skin, Source);
  if (AlternativeReward) copy->AlternativeReward = AlternativeReward->Clone({}).As<RewardCurrency>();
  return copy;
}
void RewardSkin::Describe(Fields& fields) { fields(NAMED(Skin))(NAMED(Source))(NAMED(AlternativeReward)); }

// ---- Texts

using Parser = RewardsListParser;

// Throws for a kind other than skin or currency, tournament scores included, so a list holding one
// can't be written by RewardsToJson or RewardsToArrayElement.
std::string Parser::GetRewardKey(const Ptr<IReward>& reward) {
  if (reward.As<RewardSkin>()) return SkinTypeId;
  const auto currency = reward.As<RewardCurrency>();
  if (!currency) throw Error("Unknown reward type.");
  const CurrencyType type = CurrencyTypeExtensions::ToCurrencyType(currency->ResourceType());
  return type == CurrencyType::None ? EnumName(currency->ResourceType()) : EnumName(type);  // readers take both names
}

std::string Parser::GetRewardValue(const Ptr<IReward>& reward) {
  if (const auto skin = reward.As<RewardSkin>()) return skin->Skin ? skin->Skin->id : "";
  if (!reward.As<RewardCurrency>()) throw Error("Unknown reward type.");
  return std::to_string(reward->Amount());
}

std::string RewardsList::ToString() const {
  std::string text;
  for (const Ptr<IReward>& reward : *this) {
    text += text.empty() ? "" : ", ";
    if (reward.As<RewardSkin>() || reward.As<RewardCurrency>())
      text += "{" + Parser::GetRewardKey(reward) + ", " + Parser::GetRewardValue(reward) + "}";
  }
  return text;
}

static std::string WriteRewards(const Parser::List& rewards, const char* separator, const char* between) {
  std::string text;
  for (const Ptr<IReward>& reward : rewards)
    text += (text.empty() ? "" : between) + ("{" + Parser::GetRewardKey(reward) + separator + Parser::GetRewardValue(reward) + "}");
  return text;
}

std::string Parser::RewardsToJson(const List& rewards) { return WriteRewards(rewards, ",", ","); }
std::string Parser::RewardsToArrayElement(const List& rewards) { return WriteRewards(rewards, ":", ""); }

static std::string_view Trim(std::string_view text) {
  // For text that is all white space, begin equals the size; the length then wraps around, but
  // substr cuts it to what is left, which is nothing. For a tab, Coins and a tab, begin is 1 and
  // the length is 5 + 1 - 1 = 5.
  constexpr const char* White = " \t\r\n\v\f";
  const size_t begin = std::min(text.find_first_not_of(White), text.size());
  return text.substr(begin, text.find_last_not_of(White) + 1 - begin);
}

// The boundary includes the braces on both sides, so a separator inside a group is not taken for
// the end of it.
struct RewardTextForm {
  char separator;
  std::string_view boundary;
};
static constexpr RewardTextForm ArrayElement{':', "}{"}, JsonText{',', "},{"};

static Parser::List ReadRewards(std::string_view given, RewardTextForm form, const std::string& source, float multiplier, bool isStrict) {
  std::string text(given);
  // Spaces go first so that "}, {" matches the boundary "},{". This also removes spaces inside
  // names and values.
  std::erase(text, ' ');
  Parser::List rewards;
  // In "{Coins:500}{Gems:30}" the boundary is found at 10, so the first group is "{Coins:500" and
  // the next begins at 12. With no further boundary, end is the text's size and the step past it
  // ends the loop.
  for (size_t begin = 0, end; begin < text.size(); begin = end + form.boundary.size()) {
    end = std::min(text.find(form.boundary, begin), text.size());
    std::string group = text.substr(begin, end - begin);
    std::erase_if(group, [](char c) { return c == '{' || c == '}'; });
    const size_t middle = group.find(form.separator);
    // A group without exactly one separator is passed over silently, even in strict reading:
    // "{Coins}" and "{Coins:5:0}" both yield nothing.
    if (middle == std::string::npos || group.find(form.separator, middle + 1) != std::string::npos) continue;
    const std::string type(Trim(std::string_view(group).substr(0, middle))), value(Trim(std::string_view(group).substr(middle + 1)));
    try {
      // An unknown skin comes back as nullptr, not as an exception, so it is left out in strict
      // reading as well.
      if (Ptr<IReward> reward = Parser::CreateReward(type, value, source, multiplier)) rewards.push_back(reward);
    } catch (const Error& error) {
      // Strict reading gives up the whole list here, including the rewards already read.
      if (isStrict) throw;
      LogChannels::Inventory.LogError(std::string("A reward is left out. ") + error.what());
    }
  }
  return rewards;
}

// Works on its own copy and keeps the order. Just currencies are tested; skins and tournament
// scores stay.
std::vector<Ptr<IReward>> WithoutUseless(std::vector<Ptr<IReward>> rewards) {
  std::erase_if(rewards, [](const Ptr<IReward>& reward) {
    const auto currency = reward.As<RewardCurrency>();
    return currency && !IsInPlay(currency->ResourceType());
  });
  return rewards;
}

Parser::List Parser::RewardsFromArrayElement(std::string_view text, const std::string& source, float multiplier) {
  return WithoutUseless(ReadRewards(text, ArrayElement, source, multiplier, true));
}
Parser::List Parser::RewardsFromJson(std::string_view text, const std::string& source, float multiplier) {
  return WithoutUseless(ReadRewards(text, JsonText, source, multiplier, true));
}
Parser::List Parser::ReadableRewardsFromArrayElement(std::string_view text, const std::string& source, float multiplier) {
  return WithoutUseless(ReadRewards(text, ArrayElement, source, multiplier, false));
}
Parser::List Parser::ReadableRewardsFromJson(std::string_view text, const std::string& source, float multiplier) {
  return WithoutUseless(ReadRewards(text, JsonText, source, multiplier, false));
}
Parser::List Parser::WonRewardsFromArrayElement(std::string_view text, const std::string& source) {
  // No WithoutUseless here, so the result can hold currencies that are out of play, and no
  // multiplier can be passed.
  return ReadRewards(text, ArrayElement, source, 1, false);
}
Parser::List Parser::WonRewardsFromJson(std::string_view text, const std::string& source) {
  return ReadRewards(text, JsonText, source, 1, false);
}

Parser::List Parser::RewardsFromDictionary(const std::vector<OrderedMap<std::string, int>>& maps, const std::string& source,
                                           float multiplier) {
  List rewards;
  for (const auto& map : maps)
    for (auto [name, amount] : map)
      if (Ptr<IReward> reward = CreateReward(name, std::to_string(amount), source, multiplier)) rewards.push_back(reward);
  return WithoutUseless(std::move(rewards));
}

static bool TryReadResource(const std::string& name, ResourceType& type) {
  CurrencyType currency;
  // A ResourceType name wins over a CurrencyType name. Unknown is refused whether it was written
  // out or came from the conversion.
  if (TryParseEnum(name, type)) return type != ResourceType::Unknown;
  if (!TryParseEnum(name, currency)) return false;
  type = CurrencyTypeExtensions::ToResourceType(currency);
  return type != ResourceType::Unknown;
}

// The multiplier applies to currencies alone. A missing skin is logged and gives nullptr, whereas
// an unreadable amount or resource name throws.
Ptr<IReward> Parser::CreateReward(const std::string& type, const std::string& value, const std::string& source, float multiplier) {
  if (type == SkinTypeId) {
    const Ref<SkinsManager> skins = SkinsManager::Instance();
    if (const Ref<SkinParameters> skin = skins ? skins->GetSkin(value) : nullptr) return Make<RewardSkin>(skin, source);
    LogChannels::Inventory.LogError("There is no skin \"" + value + "\" to be a reward");
    return nullptr;
  }
  int amount;
  ResourceType resource;
  constexpr bool AnyStyle = true;
  // The invariant culture keeps the reading of stored numbers independent of the player's
  // language.
  if (!TryParse(value, amount, Culture::Invariant(), AnyStyle) || !TryReadResource(type, resource))
    throw Error("Invalid currency reward format: rewardType=" + type + ", rewardValue=" + value);
  return Make<RewardCurrency>(resource, Times(amount, multiplier), source);
}

}  // namespace game
