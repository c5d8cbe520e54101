/*
 * Draws the position of a level ingredient at random, by the weights of those that are enabled and
 * unlocked.
 */
#include "game/core/CollectionExtensions.h"

namespace game {

int LevelIngredientExtension::GetIngredientIndex(const std::vector<Ref<ILevelIngredient>>& ingredients, int currentLevel) {
  if (ingredients.empty()) throw Error("There is no ingredient to draw");
  std::vector<float> sums;
  float total = 0;
  for (const Ref<ILevelIngredient>& ingredient : ingredients) {
    const LevelIngredientData data = ingredient->Ingredient();
    if (ingredient->Enabled() && data.UnlockLevel <= currentLevel) total += data.Weight;
    // A disabled or locked one repeats the sum before it, which keeps positions equal to those in
    // the list: weights 2, locked, 3 give 2, 2, 5, and a drawn 2.5 finds the third.
    sums.push_back(total);
  }
  const float drawn = engine::Random::Range(0.f, total);
  const auto first = std::find_if(sums.begin(), sums.end(), [&](float sum) { return sum >= drawn; });
  return std::min(int(first - sums.begin()), int(sums.size()) - 1);
}

}  // namespace game
