// What runes are made of where one can see it: fire, ice, lightning, blood, and the light of the Moon and the Sun.
#pragma once
#include "game/fight/effects/screen/stage.h"

namespace matter {
enum Element : u8 { NONE, FIRE, ICE, STORM, BLOOD, MOON, SUN };
Element element(std::string_view rune);  // by its key
Color color(Element e);

// ---- for this frame
/// A tongue of fire that stands up from a place and turns to the eye. `size`: its width and height.
void tongue(Vfx& fx, vec3 foot, vec2 size, double strength, double seed);
/// A little of it: a flame, a crystal, an arc, a drop, a moon, a sun. `seed`: one looks unlike the next; `seen`: how clearly.
void piece(Vfx& fx, Element e, vec3 at, double size, double seed, double seen = 1);

// ---- these live by themselves
void blaze(Vfx& fx, vec3 at, int tongues, double life, double reach, double ring = 0);  // a fire; on a ring of that radius
void shards(Vfx& fx, vec3 at, int count, double size, double speed, vec3 way = {0, 0.6f, 0});
void spike(Vfx& fx, vec3 at, double high, double after = 0);       // of ice: it breaks in the end
void drops(Vfx& fx, vec3 at, int count, double speed, double up = 0.6);
void gush(Vfx& fx, vec3 at, int tongues, double reach, vec3 lean = vec3(0));  // blood leaps up, falls round the place and lies there
void celestial(Vfx& fx, Element e, vec3 at, double k);             // the Moon's or the Sun's mark on the ground
/// Where a blow of this element lands; 1 is a whole one.
void burst(Vfx& fx, Element e, vec3 at, double k);
}  // namespace matter
