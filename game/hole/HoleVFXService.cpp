/*
 * Answers questions about effects from one list of entries, chosen by name at construction. The
 * getters look entries up by trigger, some also by strength, through the two Find overloads, and
 * return a fallback where nothing matches, so callers must know what each fallback means. A
 * missing configuration is logged as an error, a missing entry with a milder message.
 */
#include "game/hole/HoleVFXService.h"

#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "game/core/LogChannels.h"
#include "game/hole/HoleConfigs.h"
#include "game/system/ABTestLoader.h"

namespace game {

static constexpr float DefaultDuration = 2;

HoleVFXService::HoleVFXService(Ref<HoleVFXServiceData> data) {
  const std::string name = ABTestLoader::GetRemoteConfig<VFXConfig>()->HoleVFXListName;
  // An unknown name leaves m_config null; the object can still be used, and its lookups then find
  // nothing.
  if (const Ref<HoleVFXData>* list = data->m_holeVFXListByName.Find(name)) m_config = *list;
  if (!m_config) LogChannels::VFX.LogError("HoleVFXService: No VFX config found for list name '" + name + "'");
}

bool HoleVFXService::HasConfig() const {
  if (!m_config) LogChannels::VFX.LogError("HoleVFXService: Config is not set.");
  return bool(m_config);
}

void HoleVFXData::AnimationInfo::Describe(Fields& f) { f(NAMED(Strength))(NAMED(Animation))(NAMED(CooldownMs)); }

// The first entry for the trigger wins; later ones for the same trigger are passed over.
const HoleVFXData::VFXCommonInfo* HoleVFXService::Find(Trigger trigger) const {
  if (!HasConfig()) return nullptr;
  for (const HoleVFXData::VFXCommonInfo& info : m_config->m_holeVFXInfoList)
    if (info.Trigger == trigger) return &info;
  return nullptr;
}

// An effect may have several entries: the first that knows this strength counts.
template <class T>
const T* HoleVFXService::Find(Trigger trigger, Strength strength, std::vector<T> HoleVFXData::VFXCommonInfo::*list) const {
  // Unlike the lookup by trigger alone, this goes on to a later entry for the same trigger if the
  // first lacks the strength. The result points into the config's own list, not to a copy.
  if (!HasConfig()) return nullptr;
  for (const HoleVFXData::VFXCommonInfo& info : m_config->m_holeVFXInfoList)
    for (const T& one : info.*list)
      if (info.Trigger == trigger && one.Strength == strength) return &one;
  return nullptr;
}

static void TellMissing(const char* what, HoleVFXService::Trigger trigger) {
  LogChannels::VFX.LogDebug(Format("HoleVFXService: No {0} found for trigger '{1}'", what, EnumName(trigger)));
}
static void TellMissing(const char* what, HoleVFXService::Trigger trigger, HoleVFXService::Strength strength) {
  LogChannels::VFX.LogDebug(
      Format("HoleVFXService: No {0} found for trigger '{1}' and strength '{2}'", what, EnumName(trigger), EnumName(strength)));
}

// Gives one item per entry, so a trigger with two entries comes back twice.
std::vector<HoleVFXService::Trigger> HoleVFXService::GetAllConfiguredTriggers() const {
  std::vector<Trigger> triggers;
  if (HasConfig())
    for (const HoleVFXData::VFXCommonInfo& info : m_config->m_holeVFXInfoList) triggers.push_back(info.Trigger);
  return triggers;
}

// No value means that there is no config or no entry for the trigger; an empty list means that the
// entry exists but has no particles of this strength.
std::optional<std::vector<HoleVFXData::ParticlesInfo>> HoleVFXService::GetParticles(Trigger trigger, Strength strength) const {
  const HoleVFXData::VFXCommonInfo* info = Find(trigger);
  if (!info) {
    // Without a config, HasConfig has already logged an error, so a second message is left out.
    if (m_config) TellMissing("particles", trigger, strength);
    return {};
  }
  std::vector<HoleVFXData::ParticlesInfo> particles;
  for (const HoleVFXData::ParticlesInfo& one : info->ParticlesList)
    if (one.Strength == strength) particles.push_back(one);
  return particles;
}

Ref<AnimationClip> HoleVFXService::GetAnimationClip(Trigger trigger, Strength strength) const {
  if (const auto* found = Find(trigger, strength, &HoleVFXData::VFXCommonInfo::AnimationList)) return found->Animation;
  if (m_config) TellMissing("animation", trigger, strength);
  return {};
}

int HoleVFXService::GetCooldownMs(Trigger trigger, Strength strength, bool isAnimationCooldown) const {
  // Particles and animations have cooldowns of their own, and the flag picks the list. A result of
  // 0 can mean a configured 0 or nothing found.
  if (isAnimationCooldown) {
    if (const auto* found = Find(trigger, strength, &HoleVFXData::VFXCommonInfo::AnimationList)) return found->CooldownMs;
  } else if (const auto* found = Find(trigger, strength, &HoleVFXData::VFXCommonInfo::ParticlesList)) {
    return found->CooldownMs;
  }
  if (m_config) TellMissing("cooldown", trigger);
  return 0;
}

int HoleVFXService::GetAnimationPriority(Trigger trigger) const {
  const auto* info = Find(trigger);
  if (!info && m_config) TellMissing("animation priority", trigger);
  return info ? info->Priority : 0;
}

float HoleVFXService::GetStreakResetTime(Trigger trigger) const {
  const auto* info = Find(trigger);
  if (!info && m_config) TellMissing("streak reset time", trigger);
  // The -1 tells a missing entry from a configured time of 0.
  return info ? info->StreakResetTime : -1;
}

bool HoleVFXService::TriggerNeedsPooling(Trigger trigger) const {
  const auto* info = Find(trigger);
  if (!info && m_config) TellMissing("pooling info", trigger);
  return info && info->Pooling;
}

// The number of particle entries is the limit: five entries under Kill give 5, so adding one to
// the content raises it.
int HoleVFXService::GetMaxKillStreak() const {
  const auto* info = Find(Trigger::Kill);
  if (!info && m_config) LogChannels::VFX.LogWarning("HoleVFXService: No kill streak found in config.");
  return info ? int(info->ParticlesList.size()) : 0;
}

int HoleVFXService::GetWinDelayMs() const {
  // Reads m_config without a test of its own, so HasWinTrigger must be false when there is none.
  if (HasWinTrigger()) return m_config->m_winDelayMs;
  if (m_config) LogChannels::VFX.LogDebug("HoleVFXService: No win trigger configured, returning 0 win delay.");
  return 0;
}

// Takes the clip length from the first animator state of the first matching particle's prefab; a
// gap anywhere along that chain gives 2 seconds instead.
float HoleVFXService::GetVFXDuration(Trigger trigger, Strength strength) const {
  const auto particles = GetParticles(trigger, strength);
  if (!particles || particles->empty() || !particles->front().VFXPrefab) return DefaultDuration;
  const Ref<Animator> player = particles->front().VFXPrefab->GetBelow<Animator>(true);
  if (!player || !player->Controller() || player->Controller()->states.empty()) return DefaultDuration;
  const Ref<AnimationClip> clip = player->Controller()->states.front().clip;
  return clip ? clip->length : DefaultDuration;
}

HoleVFXData::TestKeyOption HoleVFXService::GetTestKeyOption(Trigger trigger) {
  using enum HoleVFXData::TestKeyOption;
  // Triggers other than the two named here fall to One.
  return trigger == Trigger::TestThree ? Three : trigger == Trigger::TestTwo ? Two : One;
}

// ---- Content

void HoleVFXData::ParticlesInfo::Describe(Fields& f) {
  f(NAMED(Strength))(NAMED(VFXPrefab))(NAMED(Target))(NAMED(CooldownMs))(NAMED(IgnoreScale));
}
void HoleVFXData::VFXCommonInfo::Describe(Fields& f) {
  f(NAMED(Trigger))(NAMED(Priority))(NAMED(Pooling))(NAMED(StreakResetTime))(NAMED(ParticlesList))(NAMED(AnimationList));
}
void HoleVFXData::Describe(Fields& f) {
  f(NAMED(m_holeVFXInfoList))(NAMED(m_winParticlesStartDelayMs))(NAMED(m_winDelayMs))(NAMED(m_showDeathExtraTimeUIDelayMs));
}

void HoleVFXServiceData::Describe(Fields& f) { f(NAMED(m_holeVFXListByName)); }

}  // namespace game
