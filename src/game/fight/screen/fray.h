// Whether the own character fights now, and whether his player has eyes for anything else: `screen.features.need<Fray>()`.
#pragma once
#include <vector>

class Player;
class Screen;

class Fray {
 public:
  explicit Fray(Screen& screen);
  bool now() const { return fights; }     // he strikes, or was hurt a moment ago, and a foe is near
  bool lately() const;                    // or so it was some seconds ago
  /// He fights where foes come in crowds or with a chief, or a chief there awaits him.
  bool takes_his_eyes() const;

 private:
  void step();
  bool foe_near();
  Screen& screen;
  std::vector<Player*> enemies;
  bool fights = false;
  double hurt_at = -99, fought_at = -99;  // on the hub's clock
  long long hp = 0;                       // in the last frame
};
