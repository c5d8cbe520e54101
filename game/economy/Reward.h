#pragma once
#include <optional>

#include "game/core/PolymorphicList.h"
#include "game/core/ResourceType.h"

namespace game {

struct IStoreReward;
class SkinParameters;

// Something that can be shown, then granted. Each holder has a copy of its own.
struct IReward {
  virtual ~IReward() = default;
  virtual int Amount() const = 0;
  std::string Source;  // where it comes from, as in reports: "level_race"
  virtual Ptr<IStoreReward> CreateStoreReward() const = 0;
  virtual Ptr<IReward> Clone(std::optional<int> overrideAmount = {}) const = 0;
};

// An amount of a resource.
class RewardCurrency : public Object, public virtual IReward {
public:
  RewardCurrency() = default;
  RewardCurrency(ResourceData data, std::string source) : m_resourceData(data) { Source = std::move(source); }
  RewardCurrency(game::ResourceType type, int amount, std::string source) : RewardCurrency({type, amount}, std::move(source)) {}
  game::ResourceType ResourceType() const { return m_resourceData.resourceType; }
  int Amount() const override { return m_resourceData.amount; }
  Ptr<IStoreReward> CreateStoreReward() const override;
  Ptr<IReward> Clone(std::optional<int> overrideAmount) const override;
  std::string ToString() const { return m_resourceData.ToString(); }
  void Describe(Fields&) override;
  ResourceData m_resourceData;
};

// Points in the tournaments that collect one kind of item.
class RewardLiveOpsTournamentsScore : public Object, public virtual IReward {
public:
  RewardLiveOpsTournamentsScore() = default;
  RewardLiveOpsTournamentsScore(LiveOpsTournamentsResourceData data, std::string source) : m_resourceData(data) {
    Source = std::move(source);
  }
  LiveOpsTournamentsResourceType ResourceType() const { return m_resourceData.resourceType; }
  int Amount() const override { return m_resourceData.amount; }
  Ptr<IStoreReward> CreateStoreReward() const override;
  Ptr<IReward> Clone(std::optional<int> overrideAmount) const override;
  std::string ToString() const { return m_resourceData.ToString(); }
  void Describe(Fields&) override;
  LiveOpsTournamentsResourceData m_resourceData;
};

// A hole to wear.
class RewardSkin : public Object, public virtual IReward {
public:
  RewardSkin() = default;
  RewardSkin(Ref<SkinParameters> skin, std::string source);
  int Amount() const override { return 1; }
  Ptr<IStoreReward> CreateStoreReward() const override;  // none without a skin
  Ptr<IReward> Clone(std::optional<int> overrideAmount) const override;
  void Describe(Fields&) override;
  Ref<SkinParameters> Skin;
  Ptr<RewardCurrency> AlternativeReward;  // may be none
};

class RewardsList : public PolymorphicList<IReward> {
public:
  using PolymorphicList::PolymorphicList;
  void SetList(List rewards) { static_cast<List&>(*this) = std::move(rewards); }
  std::string ToString() const;  // "{Coins, 50}, {Gems, 5}"
};

std::vector<Ptr<IReward>> WithoutUseless(std::vector<Ptr<IReward>>);  // without what nobody can use at present

// Rewards as short texts: "{Coins:500}{Gems:30}" in an array's element, "{Coins,500},{Gems,30}" in JSON.
struct RewardsListParser {
  static constexpr const char* SkinTypeId = "Skin";
  using List = std::vector<Ptr<IReward>>;
  // An unknown name or value throws. What nobody can use at present is left out.
  static List RewardsFromArrayElement(std::string_view text, const std::string& source, float multiplier = 1);
  static List RewardsFromJson(std::string_view text, const std::string& source, float multiplier = 1);
  static List RewardsFromDictionary(const std::vector<OrderedMap<std::string, int>>&, const std::string& source, float multiplier = 1);
  static Ptr<IReward> CreateReward(const std::string& type, const std::string& value, const std::string& source, float multiplier = 1);
  // For texts that were stored or came from outside: what can't be read is told and left out.
  static List ReadableRewardsFromArrayElement(std::string_view text, const std::string& source, float multiplier = 1);
  static List ReadableRewardsFromJson(std::string_view text, const std::string& source, float multiplier = 1);
  // Likewise, but what is won stays won.
  static List WonRewardsFromArrayElement(std::string_view text, const std::string& source);
  static List WonRewardsFromJson(std::string_view text, const std::string& source);
  static std::string RewardsToJson(const List&), RewardsToArrayElement(const List&);
  static std::string GetRewardKey(const Ptr<IReward>&), GetRewardValue(const Ptr<IReward>&);
};

}  // namespace game
