/*
 * Offers static calls only, so there is no object to create or own. The single state behind them
 * is the view started last: StartView has to come before TrackViewExit with the same name. The
 * other reports need no such pairing.
 */
#pragma once
#include <string>

#include "engine/base/Json.h"

namespace game {
using namespace engine;

// Reports items, views, offers and how matches go. Parameters may be none.
struct OptimizationCustomEventTrackerWrapper {
  // These strings go out as the "source" of "leave_view", so changing one also changes what the
  // reports contain.
  static constexpr const char *GAME_VIEW = "game", *SPECIFIC_GAME_MODE_VIEW = "specific_game_mode", *MAIN_MENU_VIEW = "main_menu",
                              *ENDLESS_HOLE_VIEW = "endless_hole", *POST_GAME_VIEW = "post_game";
  // With false the second provider is left out.
  static void TrackCustomEvent(const std::string& eventName, Json parameters = {}, bool sendToGameAnalytics = true);
  static void TrackShowEvent(const std::string& item_id, bool isRv, Json parameters = {});
  static void TrackClickEvent(const std::string& item_id, bool isRv, Json parameters = {});
  static void TrackNewItem(const std::string& item_id, const std::string& item_type, const std::string& source, Json additionalParams = {});
  static void TrackFunnel(const std::string& funnelName, const std::string& funnelStep);
  static void TrackPlayerSpawn(float cameraAngle, float mapRotation);

  static void StartView(const std::string& view, const std::string& map = {});
  // Another name logs an error and sends nothing, and the current view stays as it was.
  static void TrackViewExit(const std::string& view);  // must be the one that was started last
  // Stays true after the exit has been reported, until another view starts.
  static bool IsInView(const std::string& view);

  static void TrackHalfTimeStart(), TrackHalfTimeEnd(), TrackFirstQuarterTime(), TrackThirdQuarterTime();
  static void TrackRVMapOffered(const std::string& mapName, bool accepted),
      TrackRVGameModeOffered(const std::string& modeName, bool accepted);

  static void TrackCompleteMissionEvent(const std::string& description);
  static void TrackUpgradeEvent(const std::string& item_id, int newLevel, int64_t cost);
  static void TrackMapRespin(const std::string& mapBeforeRespin, int respinCount);
  static void TrackSlotMachineResult(const std::string& result, int multiplier, int spinCount);
};

}  // namespace game
