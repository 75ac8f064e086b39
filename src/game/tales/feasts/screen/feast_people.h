// Those who come with a feast and dance: the Goat, Paparuda, the Călușari; and the players who dance or sing with them.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/draw/figure.h"
#include "game/tales/feasts/screen/feast_sounds.h"

class DrawnBody;
class Screen;

class FeastPeople {
 public:
  FeastPeople(Screen& screen, FeastSounds& sounds);
  static bool dances(DrawnBody& body);  // or sings
  void throws();                        // the priest, his cross
  /// Each frame. `goat`: the door at which she is expected.
  void step(std::string_view feast, const vec3& goat, double dt);

 private:
  struct Role { std::string_view feast; const char *outfit, *own, *clip; dvec2 at; double face; };  // own: worn over it; face: degrees
  struct Dancer { const Role* role; std::unique_ptr<draw::Figure> body; };
  struct Dance {                       // of a player
    double since = 0, seen = 0;        // began, and was so in that frame
    bool on = true, leads = true;      // leads: of those together who began first
    i64 played = 0;                    // notes
    vec3 at{0}, from{0};               // where his words come from
    const char* words = nullptr;
    double every = 1;                  // seconds from line to line
    Rect place{};                      // of the words, in the last frame
    draw::Figure* figure = nullptr;    // in this frame
    draw::Piece star;                  // that a caroller holds
  };
  static const std::vector<Role>& roles();
  bool dress(Dancer& d);
  void listen();
  void sing();
  void carry(Dance& d);
  void follow_goat(Dancer& d, i64 which, double dt);
  void lead_goat(draw::Figure& goat, const vec3& door, double dt);
  void draw(Dance& d) const;           // his words: the newest line stands lowest, and all rise

  Screen& s;
  FeastSounds& sounds;
  std::string feast;
  std::vector<Dancer> dancers;
  std::map<i64, Dance> joined;
  double fell = -100, beat = 0;        // when the Goat dropped dead, on the hub's clock
  vec3 goal{0};                        // the door to which she runs
  bool passed = false;                 // what lies on her way
};
