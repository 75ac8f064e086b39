// Prints number, stats, price and description of things:   build/tools_item 's85_straja_mag_weapon+5*2' ...
#include "engine/base/log.h"
#include "game/things/items/stats.h"

int main(int count, char** ids) {
  int unknown = 0;
  for (int i = 1; i < count; ++i) {
    const ItemView item = items::get_item(ids[i]);
    if (!item) {
      say_error("%s: no such thing", ids[i]);
      ++unknown;
      continue;
    }
    say("%s: number %d, level %d, attack %d, defence %d, life %d, price %d kreds, icon %s\n%s\n", ids[i], items::num(ids[i]), item.level, item.atk, item.def, item.hp,
        items::price(ids[i]), items::icon_id(ids[i]), items::describe(item));
  }
  return unknown ? 1 : 0;
}
