#pragma once
#include "engine/base/Vectors.h"
#include "engine/scene/Asset.h"
#include "game/core/GameMode.h"

namespace engine {
class Sprite;
}

namespace game {
using namespace engine;

// What one game mode is called, and which template runs its matches.
class GameModeParameters : public Asset {
public:
  std::string id;  // the name of a GameMode
  Ref<Sprite> icon, preview;
  Color color;
  bool hasBestScore = false;
  std::string scoreFormat = "{0:#,0}";
  bool showInPopup = false;
  std::string title, description, loadingTitle, loadingDescription;  // keys of texts
  AssetReference gameModeAssetReference;
  int playerCount = 7;   // holes in a match, the player's included
  float rivalsPace = 1;  // how fast they grow by what they eat, the player being 1; levels have their own
  GameMode Mode() const;
  void Describe(Fields&) override;
};

}  // namespace game
