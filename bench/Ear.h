#pragma once
#include <ebur128.h>
#include <sndfile.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/audio/Voices.h"
#include "engine/base/Time.h"
#include "engine/scene/Asset.h"

// Hears what the game would play, without a sound card and as fast as the game runs. It needs a run that has begun.
class Ear : public engine::Object {
public:
  struct Impression {
    double loudness = 0;  // LUFS
    double peak = 0;      // dB
    std::map<std::string, int> cutOff;
    std::string Text() const {
      char text[64];
      std::snprintf(text, sizeof text, "%.1f LUFS, peaks at %.1f dB", loudness, peak);
      std::string all = text;
      for (const auto& [name, count] : cutOff) all += ", " + std::to_string(count) + " " + name + " cut off";
      return all;
    }
  };

  explicit Ear(const std::string& wav = {}) {  // none: nothing is kept
    engine::Voices::Open(engine::Voices::Output::Memory);
    for (const auto& song : engine::Assets::LoadAll<engine::AudioClip>("sounds/songs"))  // or they would begin late: frames are short
      while (!song->Buffer()) engine::RunPosted();
    Begin();
    SF_INFO info{.samplerate = engine::Voices::Rate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    if (!wav.empty()) m_file.reset(sf_open(wav.c_str(), SFM_WRITE, &info));
    engine::Voices::cutOff.Add(this, [this](const engine::AudioClip& clip) { ++m_cutOff[clip.name]; });
    if (std::getenv("SOUNDS"))
      engine::Voices::begun.Add(this, [this](const engine::AudioClip& clip, float gain) {
        std::printf("%7.2f s %s %.2f\n", m_heard, clip.name.c_str(), double(gain));
      });
  }

  void Frame(double seconds) {  // after each frame of the game
    m_heard += seconds;
    const auto count = size_t(std::llround(m_heard * engine::Voices::Rate)) -
                       std::exchange(m_samples, size_t(std::llround(m_heard * engine::Voices::Rate)));
    m_block.resize(2 * count);
    engine::Voices::Render(m_block);
    ebur128_add_frames_float(m_meter.get(), m_block.data(), count);
    if (m_file) sf_writef_float(m_file.get(), m_block.data(), sf_count_t(count));
  }

  Impression Take() {  // of what was heard since the last time
    Impression impression{.cutOff = std::exchange(m_cutOff, {})};
    ebur128_loudness_global(m_meter.get(), &impression.loudness);
    for (unsigned ear : {0u, 1u}) {
      double peak = 0;
      ebur128_sample_peak(m_meter.get(), ear, &peak);
      impression.peak = std::max(impression.peak, peak);
    }
    impression.peak = 20 * std::log10(impression.peak);
    Begin();
    return impression;
  }

  double Loudness() const {  // of the last 0.4 seconds
    double loudness = 0;
    ebur128_loudness_momentary(m_meter.get(), &loudness);
    return loudness;
  }

private:
  struct End {
    void operator()(ebur128_state* meter) const { ebur128_destroy(&meter); }
  };
  void Begin() { m_meter.reset(ebur128_init(2, engine::Voices::Rate, EBUR128_MODE_I | EBUR128_MODE_SAMPLE_PEAK)); }
  std::unique_ptr<ebur128_state, End> m_meter;
  std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> m_file{nullptr, sf_close};
  std::vector<float> m_block;
  std::map<std::string, int> m_cutOff;
  double m_heard = 0;
  size_t m_samples = 0;
};
