/*
 * Turns game events into vibrations. Each event handler takes its force from the preset, which is
 * loaded at the first use and chosen once by the remote ConfigType, and passes it on to
 * TriggerHaptic. That drops it when haptics are off or unsupported, and otherwise plays it at once
 * or, with a general cooldown, through a task that merges requests. Movement and swallowing can
 * also be held back by cooldowns of their own. The last times, the pending force and the loaded
 * preset are shared in one HapticState.
 */
#include "game/feel/HapticFeedback.h"

#include <algorithm>

#include "engine/base/Wait.h"
#include "game/feel/AndroidVibratorEngine.h"
#include "game/system/ABTestLoader.h"

namespace game {

PerRun<std::shared_ptr<IHapticEngine>> HapticFeedback::engine;

void HapticConfig::Describe(Fields& f) {
  f(NAMED(Type))(NAMED(OnMovementCooldown))(NAMED(OnSwallowCooldown))(NAMED(OnEndlessSwallowCooldown))(NAMED(OnMovementForce));
  f(NAMED(OnSwallowForce))(NAMED(OnSwallowTinyForce))(NAMED(OnSwallowBigForce))(NAMED(OnGrowForce))(NAMED(OnKillForce));
  f(NAMED(OnDeathForce))(NAMED(OnPowerUpForce))(NAMED(OnTimesUpForce))(NAMED(OnButtonPressedForce))(NAMED(OnButtonPressedSuccessForce));
  f(NAMED(OnEndGameCountdownTickForce))(NAMED(OnHalfTimeRouletteEndForce))(NAMED(OnEndlessSwallowForce))(NAMED(OnEndlessBuyUpgradeForce));
  f(NAMED(OnRevive))(NAMED(OnEndGameReachedForce))(NAMED(OnLootLairObjectHitForce))(NAMED(OnUnblockerSpitObjectForce));
  f(NAMED(OnBreakableObjectBreakForce));
}

static const HapticFeedbackConfig& Remote() { return *ABTestLoader::GetRemoteConfig<HapticFeedbackConfig>(); }

// Only the list is described; m_config and its flag are worked out while running.
void HapticFeedbackData::Describe(Fields& fields) { fields(NAMED(_configs)); }

const HapticConfig& HapticFeedbackData::Config() {
  // The flag is set before the search, so even a failed search isn't repeated, and a later change
  // of ConfigType has no effect on this object.
  if (std::exchange(m_configFromRemote, true)) return m_config;
  const auto chosen =
      std::find_if(_configs.begin(), _configs.end(), [](const HapticConfig& one) { return EnumName(one.Type) == Remote().ConfigType; });
  // Without a match m_config keeps its defaults, in which every force is None, and TriggerHaptic
  // drops those.
  if (chosen != _configs.end()) m_config = *chosen;
  return m_config;
}

// ---- Playing

struct HapticState {
  Ref<HapticFeedbackData> data;
  double onMovementLastTime = 0, onSwallowLastTime = 0, onEndlessSwallowLastTime = 0, secondsLastHaptic = 0;
  // The strongest force asked for since the last vibration of the cooldown task; None when nothing
  // waits.
  HapticForce pendingForceRequested = HapticForce::None;
  // True while one task is on its way to vibrate; further requests then only raise the pending
  // force.
  bool waitingToResolveHaptic = false;
};
static HapticState& State() {
  static PerRun<HapticState> s_state;
  return *s_state;
}

static const HapticConfig& Preset() {
  if (!State().data) State().data = Assets::Load<HapticFeedbackData>("settings/HapticFeedback");
  return State().data->Config();
}

// An engine that was put into HapticFeedback::engine beforehand is used as it is; the Android one
// is made only if there is none.
static IHapticEngine& Engine() {
  std::shared_ptr<IHapticEngine>& engine = *HapticFeedback::engine;
  if (!engine) engine = std::make_shared<AndroidVibratorEngine>();
  return *engine;
}

bool HapticFeedback::Enabled() { return HapticFeedbackSwitch::Enabled() && Remote().Active; }
bool HapticFeedback::IsSupported() { return Engine().IsSupported(); }

// The division is in float, so 250 milliseconds give 0.25 and not 0.
static float APICooldownSeconds() { return Remote().APICooldownMilliseconds / 1000; }

// Strength can't be read from the enum's own values: Selection is declared last there, but ranks
// just above None here. So Light (2) beats Selection (1), and Vibrate (6) beats all. A new force
// must be added to this list as well.
static int Rank(HapticForce force) {
  using enum HapticForce;
  static constexpr HapticForce Ordered[] = {None, Selection, Light, Medium, Heavy, Double, Vibrate};
  return int(std::find(std::begin(Ordered), std::end(Ordered), force) - Ordered);
}

// All requests of one frame or one cooldown give one vibration, the strongest.
static Task<> TriggerHapticCooldownSystem(HapticForce force) {
  HapticState& state = State();
  // Done before the check below, so that a request which comes during the wait still counts:
  // Light, then Heavy, gives Heavy.
  if (Rank(force) > Rank(state.pendingForceRequested)) state.pendingForceRequested = force;
  if (std::exchange(state.waitingToResolveHaptic, true)) co_return;
  // With the last vibration at 10.0, a cooldown of 0.25 and the time now 10.1, 0.15 seconds are
  // left. A negative result means that the cooldown is over.
  const double left = state.secondsLastHaptic + APICooldownSeconds() - Time::now;
  if (left >= 0) co_await Delay(left);
  // Waited for even without a delay, so that later requests of the same frame can still raise the
  // force.
  co_await Reach(Moment::LateEnd);
  // Taking the force also resets it to None; otherwise a strong one would outrank all weaker
  // requests after it.
  Engine().TriggerHaptic(std::exchange(state.pendingForceRequested, HapticForce::None));
  // Taken after the waits, so the next cooldown counts from the vibration and not from the
  // request.
  state.secondsLastHaptic = Time::now;
  state.waitingToResolveHaptic = false;
}

// The switches are checked when the request is made; a force that already waits in the cooldown
// task isn't checked again.
void HapticFeedback::TriggerHaptic(HapticForce force) {
  if (force == HapticForce::None || !Enabled() || !IsSupported()) return;
  if (APICooldownSeconds() > 0)
    Start(TriggerHapticCooldownSystem(force));
  else
    Engine().TriggerHaptic(force);
}

static void TriggerRarely(HapticForce force, double& lastTime, float cooldown) {
  // The time passed must be more than the cooldown, so even a cooldown of 0 lets only one through
  // for the same Time::now.
  if (force == HapticForce::None || cooldown >= Time::now - lastTime) return;
  lastTime = Time::now;
  HapticFeedback::TriggerHaptic(force);
}
static void TriggerSwallow(HapticForce force, double& lastTime, float cooldown) {  // a general cooldown takes the place of its own
  // lastTime isn't touched on this path, because the cooldown task does the spacing.
  if (APICooldownSeconds() > 0) return HapticFeedback::TriggerHaptic(force);
  TriggerRarely(force, lastTime, cooldown);
}

// Movement keeps its own cooldown even when there is a general one, and then passes through both.
void HapticFeedback::OnMovement() { TriggerRarely(Preset().OnMovementForce, State().onMovementLastTime, Preset().OnMovementCooldown); }
void HapticFeedback::OnSwallow() { TriggerSwallow(Preset().OnSwallowForce, State().onSwallowLastTime, Preset().OnSwallowCooldown); }
// Shares its last time with OnSwallow, so under their own cooldown a tiny swallow can hold back a
// normal one, and the reverse.
void HapticFeedback::OnSwallowTiny() { TriggerSwallow(Preset().OnSwallowTinyForce, State().onSwallowLastTime, Preset().OnSwallowCooldown); }
void HapticFeedback::OnEndlessSwallow() {
  TriggerSwallow(Preset().OnEndlessSwallowForce, State().onEndlessSwallowLastTime, Preset().OnEndlessSwallowCooldown);
}
// From here on the events have no cooldown of their own; only the general one can delay or merge
// them.
void HapticFeedback::OnSwallowBig() { TriggerHaptic(Preset().OnSwallowBigForce); }
void HapticFeedback::OnGrow() { TriggerHaptic(Preset().OnGrowForce); }
void HapticFeedback::OnKill() { TriggerHaptic(Preset().OnKillForce); }
void HapticFeedback::OnDeath() { TriggerHaptic(Preset().OnDeathForce); }
void HapticFeedback::OnPowerUp() { TriggerHaptic(Preset().OnPowerUpForce); }
void HapticFeedback::OnTimesUp() { TriggerHaptic(Preset().OnTimesUpForce); }
void HapticFeedback::OnButtonPressed() { TriggerHaptic(Preset().OnButtonPressedForce); }
void HapticFeedback::OnButtonPressedSuccess() { TriggerHaptic(Preset().OnButtonPressedSuccessForce); }
void HapticFeedback::OnEndGameCountdownTick() { TriggerHaptic(Preset().OnEndGameCountdownTickForce); }
void HapticFeedback::OnHalfTimeRouletteEnd() { TriggerHaptic(Preset().OnHalfTimeRouletteEndForce); }
void HapticFeedback::OnEndlessBuyUpgrade() { TriggerHaptic(Preset().OnEndlessBuyUpgradeForce); }
void HapticFeedback::OnRevive() { TriggerHaptic(Preset().OnRevive); }
void HapticFeedback::OnEndGameReached() { TriggerHaptic(Preset().OnEndGameReachedForce); }
void HapticFeedback::OnLootLairObjectHit() { TriggerHaptic(Preset().OnLootLairObjectHitForce); }
void HapticFeedback::OnUnblockerSpitObjectForce() { TriggerHaptic(Preset().OnUnblockerSpitObjectForce); }
void HapticFeedback::OnBreakableObjectBreak() { TriggerHaptic(Preset().OnBreakableObjectBreakForce); }

void HapticFeedbackConfig::Describe(Fields& f) { f(NAMED(Active))(NAMED(ConfigType))(NAMED(APICooldownMilliseconds)); }

}  // namespace game
