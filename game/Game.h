#pragma once
#include <filesystem>
#include <string>

namespace game {

void RegisterGame();  // all classes that content, services and signals name: the stand-ins', each room's and the samples'

// Opens the first picture; the rest goes on behind it. scene: opens in place of the first one. remote: configuration to lay over ours.
bool StartGame(const std::string& scene, const std::filesystem::path& remote);  // false: there is no first picture, which is told

}  // namespace game
