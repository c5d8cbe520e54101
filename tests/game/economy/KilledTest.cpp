#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "game/app/TimeService.h"
#include "game/economy/DailyRewardsService.h"
#include "game/economy/StorePayment.h"
#include "tests/game/economy/EconomyTest.h"

namespace game {

// Buys and claims in each frame until it is killed, while somebody saves in the midst of everything.
class KilledTest : public EconomyTest {
protected:
  static constexpr int StartGems = 100'000'000;
  KilledTest() {
    config->IsActive = true;
    config->Rewards = {"{Lives: 1}{EnergyGameplay: 2}"};
  }
  void PlayForEver(int frames) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    Log::enabled = false;
    Preferences::Open(file);
    DateTime now(2026, 1, 1, 0, 0, 0, DateTime::Kind::Utc);
    now = now + Duration::FromDays(Preferences::GetInt("TotalClaimedDays"));
    DateTime::deviceClock = [&] { return now; };
    Restart();
    inventory->InventoryChanged.Add(&listener, [](ResourceType, int, int, const auto&) { Preferences::Save(); });
    if (!inventory->HasResource(ResourceType::Gems)) Give(ResourceType::Gems, StartGems);
    DailyRewardsService gifts(config, Make<TimeService>());
    CurrencyPayment price(inventory, signals, {ResourceType::Gems, 40}, "");
    const std::vector<Ptr<IStoreReward>> coins{Make<CurrencyStoreReward>(ResourceData{ResourceType::Coins, 5})};
    while (price.ExecutePaymentPrecondition()) {
      price.ProcessPayment(coins, "shop", InventoryTransactionPlacement::bank, "", "", {});
      gifts.CreateClaim(RewardsTransactionInfo{UserAction::RV, 2, {}}).Grant(*inventory);
      now = now + Duration::FromDays(1);
      Frames();
      if (write(frames, "", 1) != 1) break;
    }
    _exit(0);
  }
  const std::filesystem::path file = "/dev/shm/gulpix-killed-" + std::to_string(getpid());
  Ptr<DailyRewardsConfig> config = Make<DailyRewardsConfig>();
  Object listener;
};

TEST_F(KilledTest, EveryPurchaseAndEveryGiftIsWhollyThereOrNotAtAll) {
  int claimed = 0;
  for (int kills = 0; kills < 12; ++kills) {
    int frames[2];
    ASSERT_EQ(pipe(frames), 0);
    const pid_t child = fork();
    if (child == 0) PlayForEver(frames[1]);
    char frame;
    for (int i = 0; i < 3; ++i) ASSERT_EQ(read(frames[0], &frame, 1), 1);
    usleep(kills * 337);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(frames[0]);
    close(frames[1]);

    Preferences::Open(file);
    Restart();
    const int days = Preferences::GetInt("TotalClaimedDays");
    ASSERT_GE(days, claimed + 3);
    claimed = days;
    ASSERT_EQ(Balance(ResourceType::Lives), 2 * days);
    ASSERT_EQ(Balance(ResourceType::EnergyGameplay), 4 * days);
    ASSERT_GE(Balance(ResourceType::Coins), 5 * days);
    ASSERT_EQ((StartGems - Balance(ResourceType::Gems)) / 40, Balance(ResourceType::Coins) / 5);
  }
  Preferences::Open("");
  std::filesystem::remove(file);
}

}  // namespace game
