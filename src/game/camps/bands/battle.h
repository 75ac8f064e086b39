// Monsters fight for a camp by themselves, in steps of half a second: who stands where, whom he strikes and what his duty does. It hangs
// on what it is given alone. First the band fells everybody, then it breaks the Heart.
//
//   const Replay fight = Battle(band, camp.mobs, camp.layout, camp.level, [&] { return chance.real(); }, [&] { return chance.real(); }).run();
#pragma once
#include <functional>
#include "game/camps/bands/replay.h"

class Battle {
 public:
  using Draw = std::function<double()>;  // 0 included, 1 not
  struct Unit {
    const Kind* kind = nullptr;
    i64 level = 1;
    int side = 0;                        // 0 the band, 1 the camp
    dvec2 at{0};                         // x, z
    i64 hp = 1, most = 1;
    Duty duty = Duty::NONE;
    std::string elements{};
    double harm = 0;                     // of a blow, before whom it meets
    i64 def = 0, critical = 0;           // of its gear; per cent
    std::map<char, i64> against{};       // its gear's, per cent by element
    double reach = 1.8, pause = 1.2;     // metres; seconds between blows
    double speed = 3.6;                  // metres a second
    double ready = 0, rooted = 0, duty_in = 4;  // seconds left: until it strikes, while it can't walk, until its duty acts
    bool risen = false, heart = false;
    bool stands() const { return hp > 0; }
  };
  struct Snare { dvec2 at; double ready = 0; };

  /// One of the herd, as it fights. `spread`: of its blows, 0.85 to 1.15.
  static Unit unit(const Caught& c, int side, dvec2 at, double spread);
  static Unit heart(i64 level);

  Battle(std::vector<Unit> units, Draw draw) : units(std::move(units)), draw(std::move(draw)) {}
  /// `band` and `mobs` as they fight; one draw of `spreads` for each of them.
  Battle(const std::vector<Caught>& band, const std::vector<Guard>& mobs, const Layout& layout, i64 level, const Draw& spreads, Draw draw);

  bool step();                           // false: it is over
  Replay run();
  void strike(size_t by, size_t whom);

  std::vector<Unit> units;               // the band, the camp's monsters, the Heart
  Replay told;                           // until now

 private:
  void tell(const char* what, i64 by, i64 whom, i64 amount) { told.events.push_back({Replay::tenth(t), what, by, whom, amount}); }
  void frame();
  i64 standing(int side) const;          // without the Heart
  void call(int side);                   // a herald raises the fallen
  void act(size_t i);
  void heal(size_t i);
  void root(size_t i);                   // its nearest foe
  std::vector<size_t> struck(size_t by, size_t foe) const;  // by its next blow at him
  void walk(size_t i, const Unit& toward);
  void burst(size_t i);
  void crowd();
  i64 nearest_foe(size_t i) const;       // -1: none
  i64 target(size_t i) const;

  Draw draw;
  std::vector<Snare> snares;
  double t = 0, next_frame = 0, broken_in = 0;  // seconds; broken_in: of the second phase
  bool at_heart = false;                 // the second phase: its guards have fallen
  bool called[2]{};                      // by sides: once each
};
