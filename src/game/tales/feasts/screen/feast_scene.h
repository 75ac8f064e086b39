// What one sees and hears of a feast in the village: its dark, its basket, its fire and its lights. All of it follows from what the
// server told, from the village's clock and from what the player has done today.
#pragma once
#include "game/hub/screen/known.h"
#include "game/land/year/folk.h"
#include "game/tales/feasts/offers.h"
#include "game/tales/feasts/screen/feast_moments.h"
#include "game/tales/feasts/screen/feast_people.h"

class FeastScene {
 public:
  FeastScene(Screen& screen, const Known<s_feast>& feast);

 private:
  void step(double dt);
  void darken() const;
  void set_out();                        // what stands about, anew when it changed
  void hang(std::map<std::string, std::vector<draw::Copy>>& all) const;
  void shine() const;
  void kindle(const vec3& at, const Color& smoke, double thick = 1);
  void burn(const vec3& at, int tongues, double high) const;
  std::optional<mat4> house_of(size_t door) const;
  const Titled* today() const;           // what the player has done of this feast today; null: nothing
  // What moves and sounds, for each feast.
  void andrei(double dt);
  void ignat(double dt);
  void colinde(double dt);
  void anulnou(double dt);
  void boboteaza(double dt);
  void flowers(double dt);
  void martisor(double dt);
  void see_tied(const FeastDeed& d);
  void paste(double dt);
  void paparuda(double dt);
  void sumedru(double dt);
  bool fireworks() const;                // those of midnight
  bool now_and_then(double dt, double seconds) { return s.main.chance.real() < dt / seconds; }
  vec3 ground(const dvec2& at, double up = 0) const { return s.main.world.ground.on_ground({at.x, 0, at.y}, up); }
  void let_out(const draw::Spray& spray, const vec3& at);  // until the feast ends

  Screen& s;
  const Known<s_feast>& feast;
  const Folk folk;
  FeastSounds sounds;
  FeastPeople people;
  FeastMoments moments;
  std::string shown, stands;             // the feast, and what of it stands about
  draw::Piece things, moves, rain;       // moves: the cross
  std::vector<draw::Piece> streams, stars;
  struct Tied { draw::Thing thread; double since = -1; };
  std::map<std::string, Tied> threads;   // on whom, and since when on the hub's clock
  std::vector<std::pair<double, vec3>> bangs;  // of rockets that climb: when, on the hub's clock, and where
  i64 told = 0;                          // the last tale at the fire
  double thrown = -100, due = 0;         // when the cross flew; seconds until the next rocket, stroke or patter
};
