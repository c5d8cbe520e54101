#pragma once

namespace samples {

void RegisterSamples();  // the classes that the scenes below content/scenes/samples name

}  // namespace samples
