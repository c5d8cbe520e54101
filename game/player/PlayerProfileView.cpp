/*
 * Copies a profile into those parts of the view that are assigned.
 */
#include "game/player/PlayerProfileView.h"

#include "engine/base/Format.h"
#include "game/player/PlayerProfile.h"

namespace game {

void PlayerProfileView::Setup(const PlayerProfile& profile, bool changeFrameColor) {
  if (m_nameText) m_nameText->text = Format(m_nameFormat, Text::Plain(profile.m_Name));
  // Without a picture the sprite already in the view stays. The flag below is replaced even by
  // none, so a reused view doesn't show the previous player's flag.
  if (m_avatarImage && profile.m_ProfilePicture()) m_avatarImage->sprite = profile.m_ProfilePicture();
  if (m_colorFrame && changeFrameColor) m_colorFrame->color = profile.m_FrameColor();
  if (m_flagImage) m_flagImage->sprite = profile.m_Flag();
}

void PlayerProfileView::Describe(Fields& f) {
  f(NAMED(m_nameText))(NAMED(m_avatarImage))(NAMED(m_colorFrame))(NAMED(m_flagImage))(NAMED(m_nameFormat));
}

}  // namespace game
