#include "engine/audio/AudioFile.h"

#include <sndfile.h>

#include <deque>
#include <future>
#include <memory>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace engine {

namespace {
struct File {
  SF_INFO info{};
  std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> handle;
  explicit File(const std::string& path) : handle(sf_open(path.c_str(), SFM_READ, &info), sf_close) {
    if (!handle || info.channels < 1 || info.samplerate < 1) throw Error(path + ": " + sf_strerror(handle.get()));
  }
};
}  // namespace

float AudioFile::Length(const std::string& path) {
  const File file(path);
  return float(double(file.info.frames) / file.info.samplerate);
}

AudioSamples AudioFile::Decode(const std::string& path) {
  const File file(path);
  const size_t channels = file.info.channels, right = channels > 1 ? 1 : 0;
  AudioSamples samples{{}, file.info.samplerate};
  constexpr sf_count_t BlockLength = 4096;  // what the header says of the length may be wrong
  std::vector<int16_t> block(BlockLength * channels);
  while (const size_t count = sf_readf_short(file.handle.get(), block.data(), BlockLength)) {
    for (size_t i = 0; i < count; ++i) {
      samples.data.push_back(block[i * channels]);
      samples.data.push_back(block[i * channels + right]);
    }
  }
  return samples;
}

// ---- The other thread

namespace {
struct Job {
  std::string path;
  std::function<void(AudioSamples)> done;  // only the main thread may copy, call or drop it
  AudioSamples samples;
};
}  // namespace
static std::mutex s_lock;  // for the two below
static std::deque<std::shared_ptr<Job>> s_waiting;
static bool s_isWorking = false;
static std::future<void> s_worker;

static std::shared_ptr<Job> NextJob() {
  const std::scoped_lock lock(s_lock);
  s_isWorking = !s_waiting.empty();
  if (!s_isWorking) return {};
  std::shared_ptr<Job> job = std::move(s_waiting.front());
  s_waiting.pop_front();
  return job;
}

static void Work() {
  while (std::shared_ptr<Job> job = NextJob()) {
    Guard("a sound file", [&] { job->samples = AudioFile::Decode(job->path); });
    Post([job = std::move(job)] { job->done(std::move(job->samples)); });
  }
}

void AudioFile::Decode(const std::string& path, std::function<void(AudioSamples)> done) {
  const std::scoped_lock lock(s_lock);
  s_waiting.push_back(std::make_shared<Job>(Job{path, std::move(done), {}}));
  if (!std::exchange(s_isWorking, true)) s_worker = std::async(std::launch::async, Work);
}

void AudioFile::DropWaiting() {
  std::deque<std::shared_ptr<Job>> dropped;
  const std::scoped_lock lock(s_lock);
  dropped.swap(s_waiting);
}

}  // namespace engine
