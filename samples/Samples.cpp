#include "samples/Samples.h"

#include "samples/UIAnimationSample.h"

namespace samples {

void RegisterSamples() { Register<UIAnimationSample>("UIAnimationSample"); }

}  // namespace samples
