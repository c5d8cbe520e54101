#pragma once
#include "engine/audio/AudioClip.h"
#include "game/core/Registry.h"

namespace game {

class SoundLibraryRegistry;

class SoundItem : public RegistryItem<SoundLibraryRegistry> {
public:
  Ref<AudioClip> Clip;
  float MaxVolume = 1;
  void Describe(Fields& f) override { f(NAMED(Clip))(NAMED(MaxVolume)); }
};

// Songs by the names of their files.
class SoundLibraryRegistry : public Registry<SoundItem> {
public:
  Ref<SoundItem> GetSoundItemByName(const std::string& itemName) const {  // none: there is no such one
    for (const Ref<SoundItem>& item : items)
      if (item && item->name == itemName) return item;
    return {};
  }
  Ref<AudioClip> GetAudioClipByName(const std::string& itemName) const {
    const Ref<SoundItem> item = GetSoundItemByName(itemName);
    return item ? item->Clip : nullptr;
  }
};

}  // namespace game
