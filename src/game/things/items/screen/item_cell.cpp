#include "game/things/items/screen/item_cell.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/items/locks.h"
#include "game/things/screen/things_view.h"

namespace {
constexpr Color TOO_HIGH{0.6, 0.05, 0.05, 0.45};
constexpr Color OTHERS{0.04, 0.05, 0.07, 0.58};
constexpr double LEGIBLE = 36;  // in a smaller cell its step would cover the thing

/// A small gold padlock on a dark ground.
void padlock(Canvas& canvas, const Rect& r) {
  canvas.box(r, {.fill = black(0.72), .radius = 3});
  const vec2 m = r.middle();
  canvas.arc(m + vec2(0, -1.5), 3, 1.6, PI, PI, UI::GOLD);
  canvas.box({m.x - 4, m.y - 1, 8, 6}, {.fill = UI::GOLD.toward(WHITE, 0.2), .lower = UI::GOLD * 0.8, .radius = 1.5});
  canvas.box({m.x - 0.75, m.y + 0.5, 1.5, 3}, {.fill = UI::INK});
}

/// A barred ring, low on the left: somebody else's.
void barred(Canvas& canvas, const Rect& r) {
  const vec2 m(r.x + 11, r.bottom() - 11);
  canvas.disc(m, 7, black(0.7));
  canvas.arc(m, 5, 1.6, 0, 2 * PI, UI::RED);
  canvas.line(m + vec2(-3.5f, 3.5f), m + vec2(3.5f, -3.5f), 1.6, UI::RED);
}

void worn_out(UI& ui, const Rect& r, i64 left) {
  const Color color = left <= 20 ? UI::RED : left <= 50 ? Color{1, 0.7, 0.25} : UI::GREEN * 0.8;
  ui.bar({r.x + 4, r.bottom() - 7, r.w - 8, 3}, double(left) / DURA_MAX, color);
}

/// Light that breathes behind what has evolved, and the frame it earned.
void evolved(UI& ui, const Rect& r, i64 stage) {
  const Color color = items::EVO_COL[stage];
  const double pulse = 0.5 + 0.5 * std::sin(5 * ui.seconds);
  ui.canvas.box(r, {.fill = color.faded(0.1 + 0.08 * pulse * double(stage)), .edge = color.toward(WHITE, 0.15), .line = 2 + 0.5 * double(stage), .radius = 6});
}

void picture_of(UI& ui, const Rect& r, const ItemLooks::Look& look) {
  const Rect inside = r.in(3);
  if (look.icon) return ui.canvas.picture(look.icon, inside);
  ui.canvas.lines({r.x + 4, r.y + 16}, ui.t(look.item.name), {.size = UI::TINY, .align = CENTRE, .width = r.w - 8}, 12, 4);
}
}  // namespace

std::string item_icon(const ProgramFiles& files, std::string_view id) {
  const std::string name = items::icon_id(id) + ".png";
  for (const char* folder : {"ui/icons/", "assets/items/icons/"}) if (files.exists(folder + name)) return folder + name;
  return {};
}

const ItemLooks::Look& ItemLooks::of(UI& ui, std::string_view id) {
  constexpr size_t MOST = 2000;
  if (known.size() >= MOST) known.clear();
  auto [at, fresh] = known.try_emplace(std::string(id));
  Look& look = at->second;
  if (fresh) look = {items::get_item(id), item_icon(ui.files, id), {}, items::step(id)};
  if (!look.icon && !look.file.empty()) look.icon = ui.canvas.load(ui.files, look.file);
  return look;
}

void item_cell(Screen& screen, const Rect& r, std::string_view id, const CellLook& cell) {
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  const ItemLooks::Look* look = id.empty() ? nullptr : &screen.things->looks.of(ui, id);
  if (!look || !look->item) {
    ui.slot(r, cell.over ? UI::GOLD : UI::GOLD_DIM);
    ui.text({r.x, r.y + r.h / 2 + 4}, cell.label, UI::TINY, UI::MUTED.faded(0.7), CENTRE, r.w);
    return;
  }
  const ItemView& item = look->item;
  const Color rarity = items::RARITY[item.rare];
  ui.slot(r, rarity * (item.rare ? 0.9 : 0.62), true);
  {
    const auto held = canvas.within(r.in(3));
    const auto lit = canvas.lit();
    canvas.glow({r.x + r.w / 2, r.bottom() + 4}, 0.84 * r.w, rarity.faded(item.rare ? 0.26 : 0.1));
  }
  if (item.evo) evolved(ui, r, item.evo);
  picture_of(ui, r, *look);
  if (screen.player && item.level > screen.player->level) canvas.box(r.in(3), {.fill = TOO_HIGH, .radius = 3});
  const bool others = cell.to_wear && screen.player && !items::fits(item, screen.player->klass);
  if (others) canvas.box(r.in(3), {.fill = OTHERS, .radius = 3});
  if (cell.hidden) canvas.box(r.in(2), {.fill = black(0.45), .radius = 4});
  if (cell.over) canvas.box(r, {.fill = white(0.07), .radius = 6, .halo = 8, .shine = rarity.faded(0.35)});

  std::string mark;
  for (i64 i = 0; i < item.evo; ++i) mark += "★";
  if (mark.empty() && look->step) mark = phrase("+%d", look->step);
  const double foot = cell.durability < DURA_MAX ? 11 : 6;
  const Pen pen{.face = STRONG, .size = 11, .color = item.evo ? Color{0.55, 0.88, 1} : UI::TEXT, .rim = 1.5, .align = RIGHT, .width = r.w - 6};
  if (!mark.empty() && r.h >= LEGIBLE) canvas.text({r.x, r.bottom() - foot}, mark, pen);
  if (cell.count > 1) canvas.text({r.x, r.y + 14}, ui.L.grouped(cell.count), pen);
  if (cell.durability < DURA_MAX) worn_out(ui, r, cell.durability);
  if (others) barred(canvas, r);
  if (cell.own && screen.player && bag::locks(*screen.player).locked(id)) padlock(canvas, lock_place(r));
}
