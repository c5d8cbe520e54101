/*
 * Templates that shuffle, pick from, swap, rotate and filter vectors, plus a weighted draw among
 * level ingredients. Those that rearrange work on the caller's list, and the pickers in
 * CollectionsExtensions return references into it, which last only as long as its elements stay
 * where they are. Chance comes from engine::Random::Range, except in one shuffle and one seeded
 * pick that have generators of their own. GetRandomUniques rests on GetDistinctRandomValues,
 * either for the values to keep or for those to leave out. A swap beyond the end or a shift of too
 * short a list logs a warning and changes nothing.
 */
#pragma once
#include <algorithm>
#include <numeric>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "game/core/TextExtensions.h"

namespace game {
using namespace engine;

struct ArrayExtensions {
  template <class T> static void Shuffle(std::vector<T>& list) {  // even, from a source of its own
    // Made at the first call and kept, so later shuffles go on with its sequence. As a static of a
    // template there is one for each T.
    static engine::Random s_random(std::random_device{}());
    // Place n - 1 is settled from the n places still open, itself included: three elements need a
    // draw among 3 and then one among 2.
    for (size_t n = list.size(); n > 1; --n) std::swap(list[s_random.Next(int(n))], list[n - 1]);
  }
};

struct CollectionsExtensions {
  // An empty list throws, since no index passes at().
  template <class T> static const T& GetRandom(const std::vector<T>& list) { return list.at(engine::Random::Range(0, int(list.size()))); }
  template <class T> static const T& GetRandom(const std::vector<T>& list, int seed) {  // the same one for the same seed
    return list.at(engine::Random(uint32_t(seed)).Next(int(list.size())));
  }
  template <class T> static const T& GetClamped(const std::vector<T>& list, int index) {
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // forbids; an empty list then throws in at(0). With 3 elements, 7 gives the last and -2 the
    // first.
    return list.at(std::clamp(index, 0, std::max(int(list.size()) - 1, 0)));
  }
  template <class T> static const T& GetLooped(const std::vector<T>& list, int index) {  // below 0 always means the last
    // The max avoids a remainder by zero, so an empty list throws in at() instead. With 3
    // elements, 4 gives index 1, while both -1 and -2 give index 2.
    return list.at(index < 0 ? list.size() - 1 : size_t(index) % std::max<size_t>(list.size(), 1));
  }
};

struct FisherYatesRandom {
  template <class T> static std::vector<T>& Shuffle_Fisher_Yates(std::vector<T>& list) {  // even, from the game's source
    // Range leaves out its upper end, so i + 1 lets an element also stay where it is; without that
    // the result would not be even.
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[engine::Random::Range(0, i + 1)]);
    return list;
  }
};

struct IndexRange {  // both ends belong to it
  int start = 0, end = 0;
};

struct ListExtensions {
  template <class T> static void Swap(std::vector<T>& list, int firstIndex, int secondIndex);
  template <class T> static void SwapRange(std::vector<T>& list, IndexRange baseRange, IndexRange destRange);  // they must not overlap
  template <class T> static void Shuffle(std::vector<T>& list) {  // uneven: each place draws from the whole list
    for (int i = 0; i < int(list.size()); ++i) Swap(list, i, engine::Random::Range(0, int(list.size())));
  }
  template <class T> static void Shift(std::vector<T>& list, int offset);  // towards the end; below 0 towards the front
  // An empty list gives a default T, where GetRandom would throw. That value has no place in the
  // list, so the result is a copy and not a reference.
  template <class T> static T GetRandomValue(const std::vector<T>& list) {
    return list.empty() ? T() : CollectionsExtensions::GetRandom(list);
  }

  // So many, each at most once. None: there aren't so many.
  template <class T> static std::optional<std::vector<T>> GetDistinctRandomValues(const std::vector<T>& source, int amount);
  template <class T> static std::optional<std::vector<T>> GetRandomUniques(const std::vector<T>& input, int quantity);

  // Keeps the first of equal values, in the order of the source. It needs only == from T, but
  // compares each value with those already kept, so long lists get slow.
  template <class T> static std::vector<T> GetUniqueValues(const std::vector<T>& source) {
    std::vector<T> unique;
    for (const T& value : source)
      if (std::find(unique.begin(), unique.end(), value) == unique.end()) unique.push_back(value);
    return unique;
  }
  // How often a value occurs doesn't count: {1} contains all of {1, 1}. No values at all are
  // contained in any list.
  template <class T> static bool ContainsAll(const std::vector<T>& source, const std::vector<T>& values) {
    return std::all_of(values.begin(), values.end(),
                       [&](const T& value) { return std::find(source.begin(), source.end(), value) != source.end(); });
  }
  template <class T> static std::vector<T> SubArray(const std::vector<T>& data, int index, int length) {
    // The signs are tested first, because size_t would turn a negative index into a huge number.
    // An index equal to the size passes with length 0 and gives an empty list.
    if (index < 0 || length < 0 || size_t(index) + length > data.size()) throw Error("SubArray: out of range");
    return {data.begin() + index, data.begin() + index + length};
  }
  template <class T> static std::string ToString(const std::vector<T>& list) { return DebugUtils::PrintCollection(list, ","); }

private:
  static void Warn(const std::string& text) { Log::Write(LogType::Warning, text); }
};

struct Utils {
  struct Random {
    // Takes weight after weight off the drawn number until it falls within one: with weights 2, 3,
    // 5, a drawn 4 passes the first, leaves 2 and stops at the second. The lists belong together
    // by position; a weight missing for an object that is reached throws, and running out of
    // objects gives a default T.
    template <class T> static T GetRandomByWeight(const std::vector<int>& weights, const std::vector<T>& objects) {
      int drawn = engine::Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
      for (size_t i = 0; i < objects.size(); ++i) {
        if (drawn < weights.at(i)) return objects[i];
        drawn -= weights[i];
      }
      return T();
    }
  };
};

struct LevelIngredientData {  // from which level on, and how often compared with others
  int UnlockLevel = 0;
  float Weight = 0;
};
struct ILevelIngredient {
  virtual ~ILevelIngredient() = default;
  virtual LevelIngredientData Ingredient() const = 0;
  virtual bool Enabled() const = 0;
};
struct LevelIngredientExtension {
  static int GetIngredientIndex(const std::vector<Ref<ILevelIngredient>>& ingredients, int currentLevel = 0);
  static Ref<ILevelIngredient> GetIngredient(const std::vector<Ref<ILevelIngredient>>& ingredients, int currentLevel = 0) {
    return ingredients.at(GetIngredientIndex(ingredients, currentLevel));
  }
};

// ---- Longer ones

template <class T> void ListExtensions::Swap(std::vector<T>& list, int firstIndex, int secondIndex) {
  // The larger index stands for both in this check. One that is too large only warns, but a
  // negative one gets as far as at(), which throws.
  const int largest = std::max(firstIndex, secondIndex);
  if (largest >= int(list.size()))
    return Warn(Format("Can't swap indexes, the list is out of range : {0} > {1}", largest, int(list.size())));
  std::swap(list.at(firstIndex), list.at(secondIndex));
}

template <class T> void ListExtensions::SwapRange(std::vector<T>& list, IndexRange base, IndexRange dest) {
  const int largest = std::max({base.start, base.end, dest.start, dest.end});
  if (largest >= int(list.size()))
    return Warn(Format("Can't swap index range, the list is out of range : {0} > {1}", largest, int(list.size())));
  if (base.end < base.start || dest.end < dest.start)
    return Warn("Can't swap index range, baseRange.end < baseRange.start OR destRange.end < destRange.start");
  // From here on base is the earlier block, whichever way round the caller named them.
  if (dest.start < base.start) std::swap(base, dest);
  const auto at = [&](int index) { return list.begin() + index; };
  // Gathered in a second list, as the blocks may differ in length and the middle then moves. In a
  // b c d e, swapping 0..0 with 3..4 collects d e, then b c, then a. The total length stays the
  // same, so it fits back exactly from base.start on.
  std::vector<T> swapped(at(dest.start), at(dest.end + 1));  // the later block first, then what lies between, then the earlier one
  swapped.insert(swapped.end(), at(base.end + 1), at(dest.start));
  swapped.insert(swapped.end(), at(base.start), at(base.end + 1));
  std::copy(swapped.begin(), swapped.end(), at(base.start));
}

template <class T> void ListExtensions::Shift(std::vector<T>& list, int offset) {
  if (offset == 0) return;
  if (list.size() < 2) return Warn("Can't shift, the list does not have enough elements");
  // Brings every offset into 0 to count - 1. The remainder keeps the sign of the offset, hence the
  // added count: with 5 elements, 7 gives 2 and -1 gives 4.
  const int count = int(list.size()), toEnd = (offset % count + count) % count;
  // The last toEnd elements become the first: 1 2 3 4 with toEnd 1 turns into 4 1 2 3.
  std::rotate(list.begin(), list.end() - toEnd, list.end());
}

template <class T> std::optional<std::vector<T>> ListExtensions::GetDistinctRandomValues(const std::vector<T>& source, int amount) {
  // An amount of 0 or less passes this check and gives a list without elements, which differs from
  // no list.
  if (int(source.size()) < amount) return {};
  std::vector<T> left = source, drawn;
  for (int i = 0; i < amount; ++i) {
    // A copy, because erase below moves the elements and a reference would then show another one.
    const T value = left[engine::Random::Range(0, int(left.size()))];
    // Takes away the first equal element, perhaps not the drawn one, which leaves the same values
    // behind. A value that the source holds twice can therefore be drawn twice.
    left.erase(std::find(left.begin(), left.end(), value));
    drawn.push_back(value);
  }
  return drawn;
}

template <class T> std::optional<std::vector<T>> ListExtensions::GetRandomUniques(const std::vector<T>& input, int quantity) {
  const int count = int(input.size());
  if (count < quantity) return {};
  if (count == quantity) return input;
  // Draws whichever group is smaller: of 10 elements, 3 are drawn directly, while 7 are found by
  // drawing 3 to leave out. Only the direct way returns them in the order drawn, so callers can't
  // count on a random order.
  if (quantity < count / 2) return GetDistinctRandomValues(input, quantity);
  std::vector<T> kept = input;  // in their order
  // There is always a list to dereference, as count - quantity is not above count here.
  const std::vector<T> left = *GetDistinctRandomValues(input, count - quantity);
  for (const T& excluded : left) kept.erase(std::find(kept.begin(), kept.end(), excluded));
  return kept;
}

}  // namespace game
