#pragma once
#include <optional>
#include <string>

#include "engine/base/Vectors.h"
#include "engine/render/Sprite.h"

namespace game {
using namespace engine;

// How a player shows himself. The name tells players apart; in records only that is stored, and the rest is asked of the bot with that name.
struct PlayerProfile {
  std::string m_Name;
  Ref<Sprite> m_ProfilePicture() const, m_Flag() const;
  Color m_FrameColor() const;
  mutable Ref<Sprite> m_profilePicture, m_flag;
  mutable std::optional<Color> m_frameColor;
  bool operator==(const PlayerProfile& other) const { return m_Name == other.m_Name; }
  void Describe(Fields&);
};

}  // namespace game
