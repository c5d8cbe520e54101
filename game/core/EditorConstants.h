/*
 * Constants for layers, scenes, sorting layers, resource paths and tags, so that code needn't
 * repeat the bare numbers and texts. Nothing here compares them with the content, so a change
 * there has to be made here as well. Layers also turns its numbers into bit masks, and Scenes can
 * tell which index follows the active scene.
 */
#pragma once
#include <cstdint>
#include <initializer_list>

namespace game {

// Names and numbers that content/project.json and content/physics.json define.
struct EditorConstants {
  // These are bit positions and not masks: UI is 5, while its mask is 32. Where a mask is wanted,
  // pass them through one of the two functions below.
  struct Layers {
    static constexpr int DEFAULT = 0, TRANSPARENT_FX = 1, IGNORE_RAYCAST = 2, WATER = 4, UI = 5, ON_GROUND = 8, HOLE_TRIGGERS = 9,
                         HOLE_COLLIDERS = 10, IN_HOLE = 11, HOLE_OVERLAPS = 12, IN_GAME_ADS = 30, INVISIBLE_WALL = 31;
    static constexpr uint32_t onlyIncluding(std::initializer_list<int> layers) {
      uint32_t mask = 0;
      // Sets one bit for each layer: DEFAULT and UI give 1 | 32 = 33. A layer named twice changes
      // nothing, and an empty list gives 0. The 1u has to be unsigned to reach bit 31 of
      // INVISIBLE_WALL, and numbers must stay within 0 to 31, as a wider shift is undefined.
      for (int layer : layers) mask |= 1u << layer;
      return mask;
    }
    // Turns all 32 bits round, so layers without a name here are included too. An empty list gives
    // every layer.
    static constexpr uint32_t everythingBut(std::initializer_list<int> layers) { return ~onlyIncluding(layers); }
  };

  struct Scenes {
    // Plain character pointers, here and in the structs below: == between two of them compares
    // addresses, so compare them as std::string or std::string_view.
    static constexpr const char *PRELOAD = "Preload", *HOME = "Home", *EMPTY = "Empty", *CITY = "City", *PIRATES = "Pirates",
                                *JURASSIC = "Jurassic", *MARS = "Mars", *WINTER = "Winter", *SCIFI = "Scifi", *OFFICE = "Office",
                                *FTUE_01 = "FTUE_01", *FTUE_02 = "FTUE_02", *FTUE_03 = "FTUE_03", *FTUE_04 = "FTUE_04",
                                *FTUE_05 = "FTUE_05", *FTUE_06 = "FTUE_06", *FTUE_07 = "FTUE_07", *FTUE_08 = "FTUE_08",
                                *FTUE_09 = "FTUE_09", *FTUE_10 = "FTUE_10", *CITY_TESTING = "CITY_Testing", *BONUS_01 = "Bonus_01",
                                *BONUS_02 = "Bonus_02", *BONUS_03 = "Bonus_03";
    // The divisor in nextSceneIndex, so it has to follow the number of scenes: too small a value
    // would never reach the last ones, too large a value would give an index without a scene.
    static constexpr int TOTAL_SCENES = 25;
    static int nextSceneIndex();  // after the active one; the last is followed by the first
  };

  struct SortingLayers {
    // Some of these are negative, so whatever stores them needs a signed type.
    static constexpr int DEFAULT = 0, UI_OLD = -1746835569, UI_02 = -1367905991, UI = 1816997929;
  };

  struct Resources {  // what is loaded by its path, wherever it is needed
    static constexpr const char *BATTLE_ROYALE_DEFAULT = "levels/BattleRoyale_Default", *END_GAME_DEFAULT = "levels/EndGame_Default",
                                *FTUE_DEFAULT = "levels/FTUE_Default", *MAIN_LIST_DEFAULT = "levels/MainList_Default",
                                *SPEED_RUN_DEFAULT = "levels/SpeedRun_Default",
                                *LOOPABLE_MUSIC_LIBRARY = "SoundLibraries/LoopableMusicLibrary";
  };

  struct Tags {
    static constexpr const char *UNTAGGED = "Untagged", *RESPAWN = "Respawn", *FINISH = "Finish", *EDITOR_ONLY = "EditorOnly",
                                *MAIN_CAMERA = "MainCamera", *PLAYER = "Player", *GAME_CONTROLLER = "GameController",
                                *PIPE_BOTTOM = "PipeBottom", *PIPE_CORE = "PipeCore", *FALLING_OBJECT = "FallingObject",
                                *PIPE_DESTROY = "PipeDestroy", *HOLE_TRIGGER = "HoleTrigger", *EVENT_POSITIONS = "EventPositions",
                                *EVENT_ITEMS = "EventItems", *FX_TEMPORAIRE = "FxTemporaire", *GROUND = "Ground",
                                *COLLECTABLE = "Collectable", *GIFTCAR = "Giftcar", *CREATURE = "Creature",
                                *NEW_HOME_CAMERA = "NewHomeCamera", *MAP_BOUNDS = "MapBounds", *HOLE_MOVE = "HoleMove",
                                *PIPE_EATING_START = "PipeEatingStart", *INFINITE_TOWER_GROUND = "InfiniteTowerGround",
                                *INFINITE_TOWER_AVOID = "InfiniteTowerAvoid", *INFINITE_TOWER = "InfiniteTower",
                                *LOOT_LAIR_FALLING_OBJECT = "LootLairFallingObject",
                                *FALLING_OBJECT_FLEEING_IGNORE = "FallingObjectFleeingIgnore",
                                *FALLING_OBJECT_PEOPLE = "FallingObjectPeople";
  };
};

}  // namespace game
