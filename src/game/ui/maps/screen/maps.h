// The maps of a player: the world map in its window, the minimap in the HUD's corner, and what is marked on both. A feature that has a
// place in the land marks it once:
//
//   screen.maps->marks.add(Maps::EVENTS, [this](MapView& map) {
//     if (meteor && map.shows(maps::VALLEY)) map.beacon(meteor->at, "☄", 16, meteor->color);
//   });
#pragma once
#include "engine/base/joined.h"
#include "game/ui/maps/screen/view.h"

class Screen;

class Maps {
 public:
  explicit Maps(Screen& screen);

  enum Turn { FORTS = -1, LAND, EVENTS, GROUNDS, ROUTE, PEOPLE, POWERS, OWN };  // who marks earlier keeps his place for words
  Joined<std::function<void(MapView&)>> marks;
  void mark(MapView& map) const;               // all of them

  std::optional<dvec2> pin;                    // the player's own; until he takes it away or leaves the game
  Joined<std::function<void()>> pinned;        // he moved it, or took it away
  void toggle_pin(dvec2 at, double reach);     // takes it away when it stands that near

  /// A picture from the program's files; none while it is on its way, or when there is none.
  Picture picture(const maps::Sheet& sheet);
  void take(std::string_view file, const Pixels& pixels);

  // ---- the minimap's corner
  struct Line { std::string text{}; Color color{}; double size = UI::TINY; explicit operator bool() const { return !text.empty(); } };
  /// A closed place shows itself there instead of the land.
  struct Plan { std::string name{}; Line below{}; bool opens_map = false; explicit operator bool() const { return !name.empty(); } };
  Joined<std::function<Plan(const Rect& box)>> plans;  // drawn into that box, and named under it; nothing while one is elsewhere
  enum Below { SEASON, TIDE };
  Joined<std::function<Line()>> lines;                 // under the place's name
  i64 channel = 0;                             // of the world, when it has several

 private:
  void mark_own(MapView& map) const;
  void mark_people(MapView& map) const;

  Screen& screen;
  std::unordered_map<std::string_view, Picture> pictures;  // by their files; empty while they are on their way
};

/// Lands, places, bosses and hunting grounds.
void add_land_marks(Screen& screen, Maps& maps);
/// The window "map".
void add_world_map(Screen& screen, Maps& maps);
/// The minimap with the plate under it.
void add_minimap(Screen& screen, Maps& maps);
/// On a closed place's plan: its monsters, who else is in it, and the own arrow. `of` tells where a place of the world lies in the box.
void draw_bodies(Screen& screen, const std::function<bool(const vec3&)>& inside, const std::function<vec2(const vec3&)>& of);
/// The crypt seen from above, while one is in it.
void add_crypt_plan(Screen& screen, Maps& maps);
