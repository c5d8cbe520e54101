#pragma once
#include <optional>
#include <set>

#include "engine/render/View.h"
#include "game/map/MovableManager.h"

namespace game {

class MovableSplineAdapter;

// Keeps what is hunted near the player, just out of his sight: a map is large and a hole fast, so few things are enough for a hunt.
class HuntNearPlayer {
public:
  using Places = std::vector<Ref<SceneObject>>;                               // what stands at one is its child
  bool Add(const Places& places) { return m_places.insert(&places).second; }  // its things may change places; false: it is there
  void Add(Ref<MovableSplineAdapter> walker) { m_walkers.push_back(walker); }
  Ref<SceneObject> FindPlace(const Places&);  // of those added, for a new thing; none: no free one is out of sight
  void Update(const MovableSet* people);      // what he has left behind comes after him, along the paths of these

private:
  bool Look();  // false: there is no player
  bool IsSeen(Vec3 place, float radius) const { return m_view && m_view->Shows(place, radius); }
  float Away(Vec3 place) const;  // from the player; what lies ahead counts as nearer
  int CountSeen() const;
  std::pair<Ref<SceneObject>, float> FindNearPlace(const Places&) const;  // with how far away such places may be
  void BringThings(const Places&);
  void BringWalker(const MovableSet* people);

  struct Step {  // somewhere on a path
    Ref<Spline> path;
    float share;
    Vec3 place;
  };
  std::vector<Step> m_steps;
  std::set<const Places*> m_places;
  std::vector<Ref<MovableSplineAdapter>> m_walkers;
  std::optional<View> m_view;
  Vec3 m_player{0}, m_lastPlace{0}, m_heading{0};
  bool m_hasEnough = false;  // in view: what comes anew may be anywhere
  float m_untilCheck = 0;
};

}  // namespace game
