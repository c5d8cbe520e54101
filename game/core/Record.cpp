/*
 * Supplies the clock for stored records and the steps of conflict resolution that don't depend on
 * the type of the data.
 */
#include "game/core/Record.h"

namespace game {

// Stored stamps count from here, so another date would shift the meaning of those already saved.
const DateTime Timestamp::ARBITRARY_DATE(2023, 9, 1);

int64_t Timestamp::Now() {
  constexpr int64_t ASecond = 10'000'000;  // in ticks
  const int64_t ticks = (DateTime::Now() - ARBITRARY_DATE).ticks;
  // Half a second before the date is -5,000,000 ticks: the division gives 0, the correction -1, so
  // it stays negative.
  return ticks / ASecond - (ticks % ASecond < 0);  // rounded down, not towards zero
}

// None means that both records exist and still have to be compared.
ConflictResolutionResult ConflictResolution::CheckAnyRecordNull(bool isFirstNull, bool isSecondNull) {
  if (isFirstNull && isSecondNull) return ConflictResolutionResult::Choose;
  if (isFirstNull) return ConflictResolutionResult::KeepSecond;
  if (isSecondNull) return ConflictResolutionResult::KeepFirst;
  return ConflictResolutionResult::None;
}

// The sign speaks for the first record: above zero keeps it, below zero keeps the second.
ConflictResolutionResult ConflictResolution::CompareResultToConflictResolutionResult(int compareResult) {
  if (compareResult == 0) return ConflictResolutionResult::Choose;
  return compareResult < 0 ? ConflictResolutionResult::KeepSecond : ConflictResolutionResult::KeepFirst;
}

}  // namespace game
