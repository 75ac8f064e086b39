// The light of the hour, of the lands, and of the village's lanterns.
#pragma once
#include "engine/base/joined.h"
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"

/// How much of each light there is, 0 to 1.
struct Lights {
  double night = 0;
  double cyber = 0, jungle = 0, frost = 0;  // the lands' own
  double blackout = 0;                   // in Cybercity
  double neon = 0, glitch = 0;           // the neon tide and the glitch zone: set from outside in each frame

  /// Night and lands come slowly.
  void follow(const Lights& wanted, double dt);
  double lanterns() const { return smoothstep(0.2, 0.6, night); }
  /// The air of the hour as all of these change it; `fog`: the land's, per metre.
  draw::Air over(draw::Air air, double fog) const;
};

/// The air of a closed place, which no hour reaches: one light from everywhere, no sun, and the land's sky where a door stands open.
draw::Air indoors(vec3 light, vec3 fog);

/// A closed place's own air over the land's: it comes softly at the door, and as softly gives way to the next room's.
class RoomAir {
 public:
  void follow(const draw::Air* wanted, double dt);  // null: under the open sky
  draw::Air over(const draw::Air& open) const;
  double there() const { return share; }

 private:
  const draw::Air* held = nullptr;
  draw::Air own, before;
  double share = 0, changed = 1;         // how much of any room's; of `own` against the one before
};

class Daylight {
 public:
  Daylight(draw::Scene& scene, const World& world);

  Lights now;
  double least_lit = 0;                  // set from outside in each frame: how brightly a feast's windows burn
  double fog;                            // of the land, per metre: a preset may thicken it
  /// Who answers for a place says that this air holds there; it may change by itself. The first answer counts.
  enum Rooms { CLOSED, OPEN };  // OPEN: a sky of its own, over what no closed place holds
  Joined<std::function<const draw::Air*(const vec3& at)>> rooms;

  /// Each frame. `hour`: 12 at noon; `night`: 0 to 1; `middle`: what the camera turns about; `own`: the feet of the own body.
  struct Moment { double hour, night; vec3 middle, own, eye; };
  void step(const Moment& m, double dt);
  void hour(double hour, vec3 own = vec3(0), vec3 eye = vec3(0));  // at once: for pictures
  double closed() const { return room.there(); }  // how much of the air is a closed place's

 private:
  void shine(double hour);
  void light_own(const Moment& m);

  draw::Scene& scene;
  const World& world;
  draw::Material sky;
  RoomAir room;
  vec3 last_middle{0};
  std::vector<draw::Piece> lamps;
  draw::Piece key_light;                 // keeps the own body visible in neon lands
};
