#pragma once

namespace engine {

bool HasLatestTouchClicked();  // a control that answers; not while one steers: what opens then comes by itself

// A key or a touch went down in this frame. Not a second tap: that means what the first one clicked.
bool AnyWentDownAnew();

}  // namespace engine
