#pragma once
#include "engine/base/Event.h"
#include "game/core/IService.h"

namespace game {

// The local player's name and picture, kept with his settings.
class MainPlayerProfileService : public Object, public virtual IService {
public:
  Event<> ProfileChanged;
  std::string Name() const, Avatar() const;  // the picture's name
  std::string ShownName() const;             // in the player's language until he chooses one
  bool NameChanged() const, AvatarChanged() const;
  void SetName(std::string), SetAvatar(std::string), SetNameChanged(bool), SetAvatarChanged(bool);
  void Save();  // after any of these
  void Dispose() override {}
};

}  // namespace game
