/*
 * Gives all purchasable rewards one interface, so that a payment can claim a mixed list without
 * knowing what is in it. The caller passes the transaction, the source and a multiplier, and each
 * reward uses those it needs.
 */
#pragma once
#include "game/core/ResourceType.h"

namespace game {
using namespace engine;

class InventoryTransaction;

// Grants one thing.
struct IStoreReward {
  virtual ~IStoreReward() = default;
  virtual bool CanBuy() const { return true; }
  // True for rewards that write into the transaction; those that answer false must cope with a
  // null one.
  virtual bool NeedsTransaction() const { return false; }
  // The default arguments hold only for calls through this interface, as the overrides declare
  // none.
  virtual void ClaimReward(Ref<InventoryTransaction>, const std::string& source, float multiplier = 1, bool animated = false) = 0;
};

class CurrencyStoreReward : public Object, public virtual IStoreReward {
public:
  explicit CurrencyStoreReward(ResourceData data) : m_resourceData(data) {}
  // ClaimReward uses the transaction without a check.
  bool NeedsTransaction() const override { return true; }
  void ClaimReward(Ref<InventoryTransaction>, const std::string& source, float multiplier, bool animated) override;

private:
  ResourceData m_resourceData;
};

class LiveOpsTournamentsScoreStoreReward : public Object, public virtual IStoreReward {
public:
  explicit LiveOpsTournamentsScoreStoreReward(LiveOpsTournamentsResourceData data) : m_resourceData(data) {}
  void ClaimReward(Ref<InventoryTransaction>, const std::string& source, float multiplier, bool animated) override;

private:
  LiveOpsTournamentsResourceData m_resourceData;
};

class SkinStoreReward : public Object, public virtual IStoreReward {
public:
  explicit SkinStoreReward(std::string skinId) : m_skinId(std::move(skinId)) {}
  void ClaimReward(Ref<InventoryTransaction>, const std::string& source, float multiplier, bool animated) override;

private:
  std::string m_skinId;
};

}  // namespace game
