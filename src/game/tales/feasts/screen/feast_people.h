// Those who come with a feast and dance: the Goat, Paparuda, the Călușari; and the players who dance or sing with them.
#pragma once
#include "engine/draw/figure.h"
#include "game/tales/feasts/screen/feast_sounds.h"

class DrawnBody;
class Screen;

class FeastPeople {
 public:
  FeastPeople(Screen& screen, FeastSounds& sounds);
  static bool dances(DrawnBody& body);  // or sings
  /// Each frame. `goat`: the door at which she is expected.
  void step(std::string_view feast, const vec3& goat, double dt);

 private:
  struct Role { std::string_view feast; const char *outfit, *own, *clip; dvec2 at; double face; };  // own: worn over it; face: degrees
  struct Dancer { const Role* role; std::unique_ptr<draw::Figure> body; };
  struct Line { vec3 at{0}; std::string text; double since = 0; };  // rises, and is gone
  struct Dance {                       // of a player
    double since = 0;
    i64 said = 0, played = 0;          // lines, notes
    vec3 at{0};
  };
  static const std::vector<Role>& roles();
  bool dress(Dancer& d);
  void listen();
  void sing();
  void lead_goat(draw::Figure& goat, const vec3& door, double dt);
  /// The next of these lines rises once it is due.
  void call_out(Dance& d, const char* text, double every, const vec3& from);

  Screen& s;
  FeastSounds& sounds;
  std::string feast;
  std::vector<Dancer> dancers;
  std::vector<Line> lines;
  std::map<i64, Dance> joined;
  double fell = -100, beat = 0;        // when the Goat dropped dead, on the hub's clock
};
