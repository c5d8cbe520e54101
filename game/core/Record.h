/*
 * Stamps records with a time and decides which of two versions of the same data to keep. Each
 * public rule hands its comparison to ResolveConflict, which settles missing records first and
 * compares only when both exist. The comparison's sign then becomes the verdict. Oldest and
 * Smallest are Latest and Greatest with the arguments swapped.
 */
#pragma once
#include <cmath>
#include <compare>
#include <cstdint>
#include <type_traits>

#include "engine/base/DateTime.h"

namespace game {
using namespace engine;

// The clock that stamps what is stored: seconds of the device's local time.
struct Timestamp {
  static const DateTime ARBITRARY_DATE;
  static int64_t Now();  // negative before that date
};

// What a data source holds under a key, and since when.
template <class T> struct Record {
  // In seconds as Timestamp::Now gives them. The sign alone decides whether the record exists,
  // whatever data holds.
  int64_t timestamp;  // negative: there is none
  T data;
  // Needs a T that can be made without arguments.
  static Record Null() { return {-1, T()}; }
  bool IsNull() const { return timestamp < 0; }
};

// None is an inner step, "no record missing"; the public rules turn it into one of the other
// answers.
enum class ConflictResolutionResult { None, KeepFirst, KeepSecond, Choose };

// The public rules below fit this signature, so code can take one as a parameter.
template <class T> using ConflictRule = ConflictResolutionResult (*)(const Record<T>& first, const Record<T>& second);

// Which of two records wins. A missing one always loses; Choose says that they are equal.
struct ConflictResolution {
  template <class T> static ConflictResolutionResult Latest(const Record<T>& first, const Record<T>& second) {
    return ResolveConflict(first, second, LatestNonNull<T>);
  }
  template <class T> static ConflictResolutionResult Oldest(const Record<T>& first, const Record<T>& second) {
    return ResolveConflict(first, second, OldestNonNull<T>);
  }
  template <class T> static ConflictResolutionResult Greatest(const Record<T>& first, const Record<T>& second) {
    return ResolveConflict(first, second, GreatestNonNull<T>);
  }
  template <class T> static ConflictResolutionResult Smallest(const Record<T>& first, const Record<T>& second) {
    return ResolveConflict(first, second, SmallestNonNull<T>);
  }

private:
  // Above zero favours the first record, below zero the second, and zero means a tie.
  template <class T> using CompareFunction = int (*)(const Record<T>& first, const Record<T>& second);

  // Yields -1, 0 or 1 without subtracting the values, so distant integers can't overflow. T needs
  // only < and >, and only for the rules that compare data.
  template <class T> static int Compare(T a, T b) {
    // NaN fails both < and >, and would otherwise tie with every number. Here NaN against 5 gives
    // -1, and two NaNs give 0.
    if constexpr (std::is_floating_point_v<T>)
      if (std::isnan(a) || std::isnan(b)) return std::isnan(b) - std::isnan(a);  // below every number
    return (a > b) - (a < b);
  }
  template <class T> static int LatestNonNull(const Record<T>& first, const Record<T>& second) {
    return Compare(first.timestamp, second.timestamp);
  }
  template <class T> static int OldestNonNull(const Record<T>& first, const Record<T>& second) {
    return Compare(second.timestamp, first.timestamp);
  }
  template <class T> static int GreatestNonNull(const Record<T>& first, const Record<T>& second) {
    return Compare(first.data, second.data);
  }
  // With the order swapped, 3 against 8 compares 8 to 3, gives 1 and keeps the first. NaN counts
  // as lowest, so it wins here.
  template <class T> static int SmallestNonNull(const Record<T>& first, const Record<T>& second) {
    return Compare(second.data, first.data);
  }

  // The comparison sees only records that exist, so it needn't check for missing ones.
  template <class T>
  static ConflictResolutionResult ResolveConflict(const Record<T>& first, const Record<T>& second, CompareFunction<T> compare) {
    const ConflictResolutionResult result = CheckAnyRecordNull(first.IsNull(), second.IsNull());
    return result == ConflictResolutionResult::None ? CompareResultToConflictResolutionResult(compare(first, second)) : result;
  }
  static ConflictResolutionResult CheckAnyRecordNull(bool isFirstNull, bool isSecondNull);
  static ConflictResolutionResult CompareResultToConflictResolutionResult(int compareResult);
};

}  // namespace game
