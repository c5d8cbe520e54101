#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {
using namespace engine;

struct PlayerProfile;

// Shows a player's name, picture, frame and flag, as far as it has the parts for them.
class PlayerProfileView : public Component {
public:
  void Setup(const PlayerProfile&, bool changeFrameColor = false);
  void SetTextColor(Color color) {
    if (m_nameText) m_nameText->color = color;
  }
  void Describe(Fields&) override;

private:
  Ref<Text> m_nameText;
  Ref<Image> m_avatarImage, m_flagImage;
  Ref<Graphic> m_colorFrame;
  std::string m_nameFormat = "{0}";
};

}  // namespace game
