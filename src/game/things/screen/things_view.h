// What a screen shows of things outside the windows: what lies on the ground, and the keys that take and drink.
#pragma once
#include <unordered_map>
#include "engine/draw/scene.h"
#include "game/things/counters/screen/charm_table.h"
#include "game/things/counters/screen/merchant_side.h"
#include "game/things/loot/lying.h"
#include "game/things/smith/screen/anvil_window.h"
#include "game/things/rewards/screen/daily_window.h"

class Player;
class Screen;
struct ItemRow;

class ThingsView {
 public:
  explicit ThingsView(Screen& screen);
  void clear() { lying.clear(); }  // the server's world is gone
  ItemLooks looks;                 // of things in windows
  BagWindow bag;
  MerchantSide merchant;
  CharmTable charms;
  AnvilWindow anvil;
  DailyWindow daily;

 private:
  struct Shown {
    draw::Piece icon, ring;
    vec3 at{0};
    const ItemRow* item = nullptr;
    std::string file;  // of its icon
    Later<bool> here;  // that file
  };
  void show(const s_drop& m);
  void name_lying(const Player& me);
  draw::Piece icon_of(const std::string& file, vec3 at) const;

  Screen& screen;
  std::unordered_map<i64, Shown> lying;  // by the server's numbers
};
