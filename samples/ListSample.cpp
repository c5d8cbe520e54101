#include "samples/ListSample.h"

#include <numeric>

namespace samples {

void ListSampleRow::Init(int place) {
  m_place->text = std::to_string(place);
  m_name->text = "Player " + std::to_string(place * 7919 % 9973);
}

void ListSample::OnStarted() {
  std::vector<int> places(1000);
  std::iota(places.begin(), places.end(), 1);
  Generate(places, true, false);
}

}  // namespace samples
