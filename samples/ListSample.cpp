/*
 * Fills a scroll list with the places 1 to 1000. A row works out its player from its place alone,
 * so nothing is stored per player.
 */
#include "samples/ListSample.h"

#include <iterator>
#include <numeric>

#include "engine/render/Sprite.h"
#include "game/ui/DatePickerUI.h"

namespace samples {

void ListSampleRow::Init(int place) {
  struct Player {
    const char *name, *country;
  };
  static constexpr Player players[] = {{"Milo", "it"}, {"Kira", "ua"}, {"Boo", "us"},  {"Mia", "de"},  {"Otto", "fi"},
                                       {"Yuna", "kr"}, {"Zoé", "fr"},  {"Ravi", "in"}, {"Luca", "br"}, {"Aiko", "jp"}};
  // 7 and 10 share no factor, so ten places in a row show ten different players: place 1 gives
  // index 7, 2 gives 4, 3 gives 1.
  const auto& [name, country] = players[place * 7 % std::size(players)];
  const bool hasMedal = place <= 3;
  m_place->text = hasMedal ? "" : std::to_string(place);
  // Set either way, so a row given another place does not keep an old medal.
  m_medal->object->SetActive(hasMedal);
  if (hasMedal) m_medal->sprite = Assets::Load<Sprite>("icons/medal-" + std::to_string(place));
  m_flag->sprite = Assets::Load<Sprite>(std::string("icons/flags/") + country);
  m_name->text = name;
  m_points->text = std::to_string(9000 - place * 8);
}

void ListSample::OnStarted() {
  std::vector<int> places(1000);
  std::iota(places.begin(), places.end(), 1);
  Generate(places, true, false);
}

}  // namespace samples
