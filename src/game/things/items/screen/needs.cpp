#include "game/things/items/screen/needs.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/items/materials.h"

namespace {
constexpr Color SHORT{1, 0.45, 0.38}, SOFT = UI::MUTED.toward(WHITE, 0.2);

void row(UI& ui, const Rect& r, std::string_view what, const std::string& much, bool enough, double size) {
  ui.canvas.fill({r.x, r.bottom() - 1, r.w, 1}, UI::GOLD.faded(0.1));
  ui.text_raw({r.x, r.bottom() - 5}, much, size, enough ? UI::TEXT : SHORT, RIGHT, r.w);
  const Pen pen{.size = size, .color = SOFT};
  ui.canvas.text({r.x, r.bottom() - 5}, ui.canvas.shortened(ui.t(what), pen, r.w - ui.canvas.width(much, pen) - 6), pen);
}
}  // namespace

bool need(UI& ui, const Rect& r, std::string_view what, i64 has, i64 asked, double size) {
  row(ui, r, what, size < 13 ? phrase("%d/%d", has, asked) : phrase("%d / %d", has, asked), has >= asked, size);
  return has >= asked;
}

bool price(Screen& screen, Room& room, const Price& all) {
  row(screen.ui, room.top(20), "Cost", screen.ui.t(phrase("%d kreds", all.kreds)), screen.player->kreds >= all.kreds, 13);
  if (!all.mats.empty()) needs(screen, room, all.mats);
  return !all.lacks(*screen.player);
}

bool needs(Screen& screen, Room& room, const items::Counts& all) {
  constexpr double HIGH = 20, APART = 14;
  const size_t columns = all.size() > 4 ? 2 : 1, lines = (all.size() + columns - 1) / columns;
  const Rect place = room.top(HIGH * double(lines));
  bool enough = true;
  for (size_t i = 0; i < all.size(); ++i) {
    const auto& [material, asked] = all[i];
    const Rect r = cell(place, int(columns), HIGH, int(i), APART), flat(r.x, place.y + HIGH * double(i / columns), r.w, HIGH);
    enough &= need(screen.ui, flat, items::material_name(material), screen.player->bag.held(material), asked, columns == 2 ? 11 : 13);
  }
  return enough;
}
