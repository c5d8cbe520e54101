#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

// What OpenAL plays without a loss: 16-bit stereo.
struct AudioSamples {
  std::vector<int16_t> data;
  int rate = 48000;
};

// Sound files. A song takes 100 ms to decode, hence another thread does it, one file after the other.
struct AudioFile {
  static float Length(const std::string& path);  // seconds; throws when it is no sound
  static AudioSamples Decode(const std::string& path);
  static void Decode(const std::string& path, std::function<void(AudioSamples)> done);  // done runs on the main thread
  static void DropWaiting();
};

}  // namespace engine
