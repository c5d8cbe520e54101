#pragma once

namespace engine {

bool HasLatestTouchClicked();  // a control that answers; not while one steers: what opens then comes by itself

}  // namespace engine
