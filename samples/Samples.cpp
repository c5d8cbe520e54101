#include "samples/Samples.h"

#include "samples/ListSample.h"
#include "samples/UIAnimationSample.h"

namespace samples {

void RegisterSamples() {
  Register<UIAnimationSample>("UIAnimationSample");
  Register<ListSampleRow>("ListSampleRow");
  Register<ListSample>("ListSample");
  Register<CalendarSample>("CalendarSample");
  Register<DotsSample>("DotsSample");
}

}  // namespace samples
