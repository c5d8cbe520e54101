#pragma once
#include "game/core/PersistentValue.h"
#include "game/meta/LootLairPremadePile.h"
#include "game/ui/ConditionalTrigger.h"

namespace game {

class HomeUIService;
class LootLairPilePreviewer;
enum class LootLairCameraType;
struct FooterButtonSelectionEventArgs;
struct GameStats;

struct LootLairPersistedData {  // of matches played while the lair was on
  int LevelsCompleted = 0;
  std::vector<MapParameters::Biome> BiomesUnlocked;  // in the order first played
  bool operator==(const LootLairPersistedData&) const = default;
  void Describe(Fields&);
};

class LootLairDebugModule : public Object {
public:
  static constexpr int Undefined = -1;
  int OverrideNumberOfObjectsFallingToThePile = Undefined, OverrideCurrentPileType = Undefined;
  int OverrideCurrentPileSlotsProgress = Undefined;  // a percentage
  void Reset() { OverrideNumberOfObjectsFallingToThePile = OverrideCurrentPileType = OverrideCurrentPileSlotsProgress = Undefined; }
};

// Keeps a cave behind the home screen, in which what the player's hole has eaten piles up from level to level.
class LootLairService : public IConditionalTriggerStrategy, public virtual IService {
public:
  LootLairService(Ptr<AddressablesService>, Ptr<LootLairConfig>, Ref<LootLairSettings>);  // settings may be none while it is off
  void Dispose() override;
  bool IsActive() const { return m_lootLairConfig->IsActive; }
  const Ref<game::LootLairSettings>& LootLairSettings() const { return m_lootLairSettings; }
  const Ptr<game::LootLairDebugModule>& LootLairDebugModule() const { return m_lootLairDebugModule; }
  const LootLairPersistedData& PersistedData() const { return *PersistedDataHandler.Value(); }
  void UpdateFeaturePersistedData(const GameStats&);  // after a match

  // ---- The pile
  LootLairProgression::LootLairChunkParameters GetCurrentChunkParameters() const;
  int CurrentMeshIndex() const;
  float CurrentSlotsFillProgress() const;  // from 0 to 1
  std::vector<LootLairPremadePileFallingObjectsInfo> GetCurrentPremadePileSlotsFallingObjectsInfos() const;

  // ---- The scene, as long as the home is there
  Task<> InitLootLairSceneIfNeeded(Token);
  void CleanLootLair();
  void RegisterLootLairPilePreviewer(Ref<LootLairPilePreviewer>);
  LootLairCameraType GetLootLairInitialCameraType() const;
  void DEBUG_ClearPersistedData() { ResetPersistedData(); }
  void DEBUG_ForcePileTypeChangeIfNeeded(), DEBUG_ForcePileSlotsProgressChangeIfNeeded();

  // ---- What the last match brought drops in
  std::string TriggerId() const override { return "LootLairService"; }
  bool CanBePostponed() const override { return false; }
  bool ShouldTrigger() const override;
  Task<> ExecuteAndAwaitAsync(Token) override;
  bool IsShowing() const { return m_isShowing; }

private:
  static constexpr float PercentageToFraction = 0.01f;
  static constexpr int BaseSwitchToPileCameraFallingObjectIndex = 3;
  void OnFooterButtonSelectionStarted(const FooterButtonSelectionEventArgs&);
  void OnFooterButtonSelectionCompleted(const FooterButtonSelectionEventArgs&);
  bool IsFullScreenFirst() const { return m_lootLairConfig->Flow == LootLairConfig::LootLairFlow::FullScreenFirst; }
  void ShowHome(bool show);
  Task<> CheckPlayerLootLairAnimationCancel(Token);
  void TrackEndGameScreen();
  void ResetPersistedData() { PersistedDataHandler.Reset(); }

  PersistentValue<std::shared_ptr<LootLairPersistedData>> PersistedDataHandler;
  Ptr<AddressablesService> m_addressablesService;
  Ptr<LootLairConfig> m_lootLairConfig;
  std::string m_lootLairSceneAddress;
  Ref<LootLairPilePreviewer> m_lootLairPilePreviewer;
  bool m_isSceneMissing = false;  // it couldn't be read: nothing will ever drop
  bool m_isShowing = false;       // from behind the clouds on
  bool m_lootLairPreviewAnimationFinished = false, m_playerWantsToInterruptLootLairPreviewAnimation = false;
  Ref<game::LootLairSettings> m_lootLairSettings;
  Ptr<game::LootLairDebugModule> m_lootLairDebugModule = Make<game::LootLairDebugModule>();
};

}  // namespace game
