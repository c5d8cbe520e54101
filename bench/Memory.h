#pragma once
#include <jemalloc/jemalloc.h>

#include <cstddef>
#include <cstdint>

// In use: what the allocator keeps for later doesn't count.
inline double Megabytes() {
  uint64_t epoch = 1;
  size_t size = sizeof epoch, bytes = 0;
  mallctl("epoch", &epoch, &size, &epoch, size);
  size = sizeof bytes;
  mallctl("stats.allocated", &bytes, &size, nullptr, 0);
  return double(bytes) / 1e6;
}
