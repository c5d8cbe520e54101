#pragma once

namespace game {

enum class BackgroundLoadingProfile { Default, Loading };

}  // namespace game
