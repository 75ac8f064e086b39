// The inside of an expedition, as one sees it. This builds all six: what bars the way stands in land/places/expeditions/props.h, and a
// theme of its own source tells what the rooms are made of, how they are lit and what moves there:
//
//   void furnish_temple(Interior& in) {
//     in.looks["wall"] = in.masonry({0.8, 0.79, 0.72}, {1.9, 0.95});
//     in.raise(0, {.floor = "floor", .walls = "wall", .height = 5.5});       // a room without a ceiling
//     in.add("wall", forms::block({1, 1, 8}), forms::at({3, 0, 2}));         // one call for each room and material
//     in.put("te_wall", {-10, 2.4, 19.8}, PI, vec3(0.52f));                  // a model that bars nobody's way
//     in.lamp({0, 8, 0}, {0.95, 0.87, 0.68}, 28);
//     in.moves.push_back([orb](double t, double) { orb.turn(t); });          // in each frame
//   }
//
// All of it is told in the copy's own metres: x along the three rooms, z across them, the floor at 0.
#pragma once
#include "game/hub/screen/screen.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/scenery/screen/daylight.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/arrivals.h"

struct s_expedition;

class Interior {
 public:
  static constexpr float HIGH = 10, DOOR = 4, LINTEL = 8;  // metres: walls; half a doorway, and its height

  Interior(Screen& screen, int expedition);
  /// Into that copy, where the player stands now.
  void stand_in(int slot);
  void show(bool on) { all.show(on); }
  void step(double dt);
  int room_at(double x) const;                       // each corridor belongs half to either

  Screen& s;
  draw::Art& art;
  const int expedition;
  const Expedition::Room (&rooms)[3];
  int slot = -1;

  // ---- what themes tell
  std::map<std::string, draw::Material> looks;
  draw::Air airs[3];                                 // of the rooms; a sun in one with a ceiling shines where shadows are drawn
  struct Walls {
    const char *floor, *walls, *ceiling = nullptr;   // no ceiling: the sky shows
    double height = 10;                              // of the long walls
    vec4 hole{0};                                    // through which light falls: from x, z to x, z, from the room's middle
  };
  void raise(int room, const Walls& w);
  /// The light that falls through its hole, seen in the air. After its `airs` are told.
  void beam(int room, vec4 hole, Color light);
  void dig(const Walls& w);                          // the corridors between them
  void add(const std::string& look, const draw::Mesh& mesh, const mat4& at = mat4(1), Color tint = {});
  void put(const char* model, vec3 at, double turn = 0, vec3 scale = vec3(1), bool upside_down = false) {
    models.put({model, dvec3(at), dvec3(0), turn, dvec3(scale), upside_down}, draw::Shadow::NONE);
  }
  /// A shirt's hem: diamonds between two lines, from -x to x. It stands and is seen from +z; on the floor it lies by `LYING`.
  static draw::Mesh hem(float run, float high);
  static const mat4 LYING;
  draw::Thing stand(draw::Mesh mesh, const draw::Material& look, const mat4& at = mat4(1));  // by itself, as it moves or shines
  draw::Thing lamp(vec3 at, Color light, double reach) { return all.lamp(at, light, reach); }
  std::vector<std::function<void(double time, double dt)>> moves;
  float corridor(int i) const { return float(rooms[i].east() + rooms[i + 1].west()) / 2; }  // its middle, where its door stands
  draw::Thing doors[2];                              // shown while their corridor is shut
  Color device{1, 1, 1};                             // the light of what makes a room easier, once it is on
  draw::Thing orb(vec3 at, double radius, Color light);
  const s_expedition* run() const;                   // the player's, in this copy
  void veil(const draw::Material& look, Color light);  // doors of light

  // ---- of what they are made
  draw::Material masonry(Color tint, vec2 stone, double rough = 0.85) const;
  /// A picture that lies on the world itself, `metres` wide.
  draw::Material worn(const char* texture, Color tint, double metres, double rough = 0.85, double metal = 0) const;
  draw::Material shining(Color light) const { return draw::Material("plain unlit shadowless", {{"tint", light}}); }

  draw::Piece all;
  Arrivals models;

 private:
  void furnish();

  std::vector<std::string> pictures;                 // that its theme needs: some are read in each frame, so that none is held up
  std::vector<draw::PicturePtr> held;
  bool furnished = false;
  forms::Heap walls[3], heaps[3];                    // walls: with floors and ceilings
  draw::Thing devices[3], chest;
  struct Skylight { draw::Thing lamp; Color light; };
  std::vector<Skylight> skylights;
  vec3 suns[3];
};

void furnish_subnet(Interior& in);
void furnish_factory(Interior& in);
void furnish_citadel(Interior& in);
void furnish_sanctuary(Interior& in);
void furnish_school(Interior& in);
void furnish_temple(Interior& in);
