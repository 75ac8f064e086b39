// Prints number, stats, price and description of things:   build/tools_item 's85_straja_mag_weapon+5*2' ...
// Without any it lists the icons that there must be:   name slot model outfit class
#include <set>
#include "engine/base/log.h"
#include "game/things/items/bag.h"
#include "game/things/items/stats.h"

static void list_icons() {
  std::set<std::string> listed;
  const auto field = [](const std::string& s) { return s.empty() ? std::string("-") : s; };
  for (const ItemRow& row : items::list())
    for (const char* form : {"", "*2", "*3"}) {
      const std::string id = row.id + form;
      if (*form && !items::class_set(id)) continue;
      const ItemView item = items::get_item(id);
      const std::string set = item.form_set.empty() ? item.set : item.form_set;
      const std::string model = !item.form_model.empty() ? item.form_model : !item.form_helm.empty() ? item.form_helm : item.model;
      if (const std::string icon = items::icon_id(id); listed.insert(icon).second)
        say("%s %s %s %s %s", icon, SLOTS[size_t(item.slot)], field(model), field(set), field(item.klass));
    }
}

int main(int count, char** ids) {
  if (count < 2) list_icons();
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
