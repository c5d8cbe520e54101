/*
 * Defines what a purchase can cost and the order in which it is paid. The abstract base holds the
 * shared sequence and the flag that links its two steps, while the derived payments supply the
 * check, the resource to take and what happens after paying. One takes a resource from the
 * inventory, the other takes nothing and makes the player wait between claims.
 */
#pragma once
#include <optional>
#include <vector>

#include "game/economy/InventoryService.h"
#include "game/economy/RewardsTransactionInfo.h"
#include "game/economy/StoreReward.h"
#include "game/system/ITimeService.h"

namespace game {

// What something costs. Ask ExecutePaymentPrecondition first, which tells the player why not; after a yes, ProcessPayment pays and
// grants at once.
struct IStorePayment {
  virtual ~IStorePayment() = default;
  virtual bool CanPay() const = 0;
  virtual void Init(std::string id) = 0;
  virtual bool ExecutePaymentPrecondition() = 0;
  virtual void ProcessPayment(const std::vector<Ptr<IStoreReward>>& rewards, const std::string& source, InventoryTransactionPlacement,
                              const std::string& subPlacement, const std::string& placementId,
                              const std::optional<RewardsTransactionInfo>& = {}) = 0;
};

// Derived classes override ExecuteInternalPaymentPrecondition, not the public method, so that the
// flag is kept up to date for all of them.
class AbstractStorePayment : public Object, public virtual IStorePayment {
public:
  explicit AbstractStorePayment(Ptr<InventoryService> inventory) : m_inventoryService(std::move(inventory)) {}
  void Init(std::string id) override { Id = std::move(id); }
  // Empty means that the payment itself takes nothing from the inventory.
  virtual std::optional<ResourceData> StorePaymentResource() const { return {}; }
  // Stores a no as well, so a failed check withdraws an earlier yes that wasn't used.
  bool ExecutePaymentPrecondition() override { return m_paymentPreconditionCalled = ExecuteInternalPaymentPrecondition(); }
  void ProcessPayment(const std::vector<Ptr<IStoreReward>>& rewards, const std::string& source, InventoryTransactionPlacement,
                      const std::string& subPlacement, const std::string& placementId,
                      const std::optional<RewardsTransactionInfo>&) override;
  std::string Id;

protected:
  virtual bool ExecuteInternalPaymentPrecondition() = 0;
  // Called as the last step of ProcessPayment, after the transaction is finished.
  virtual void OnPaid() {}  // is stored together with the rewards
  Ptr<InventoryService> m_inventoryService;

private:
  bool m_paymentPreconditionCalled = false;
};

// CanPay and the withdrawal use the same m_resourceData, so the amount checked is the amount
// taken.
class CurrencyPayment : public AbstractStorePayment {
public:
  CurrencyPayment(Ptr<InventoryService>, Ptr<SignalService>, ResourceData price, std::string currencyLocalizationKey);
  bool CanPay() const override;
  std::optional<ResourceData> StorePaymentResource() const override { return m_resourceData; }

private:
  bool ExecuteInternalPaymentPrecondition() override;
  Ptr<SignalService> m_signalService;
  ResourceData m_resourceData;
  std::string m_currencyLocalizationKey;
};

bool CanPayOrTell(const Ptr<InventoryService>&, ResourceData price);  // false: the player is told what is missing

// Free, once in a while.
class TimerPayment : public AbstractStorePayment {
public:
  TimerPayment(Ptr<InventoryService>, Ptr<ITimeService>, int waitSeconds);
  void Init(std::string id) override;
  // Exactly 0 seconds left already counts as open.
  bool CanPay() const override { return RemainingTime() <= 0; }
  float RemainingTime() const;  // seconds

private:
  bool ExecuteInternalPaymentPrecondition() override;
  void OnPaid() override;
  DateTime LastClaim() const;
  // Payments with the same id share one wait, and a changed id loses sight of the earlier claim.
  std::string Key() const { return "store_last_claim_" + Id; }
  Ptr<ITimeService> m_timeService;
  int _waitTime;
};

}  // namespace game
