#include "engine/base/text.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/items/sets.h"
#include "game/things/runes/runes.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/awakening.h"
#include "game/things/smith/memory.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/ui/windows/screen/windows.h"

namespace {
using Line = ItemLooks::Line;
constexpr double WIDTH = 268, PAD = 14, CHANGES = 62;  // CHANGES: the column of what would change
constexpr Color TOO_MUCH{1, 0.5, 0.45}, SOURCE{0.62, 0.82, 1};

std::string change(i64 by) { return by ? phrase("%s %d", by > 0 ? "▲" : "▼", std::abs(by)) : ""; }

/// Its three numbers, and how they differ from those of what he wears there now.
void add_numbers(std::vector<Line>& lines, const ItemView& item, const ItemView& worn, bool compares) {
  constexpr struct { const char* name; int ItemRow::*value; } NUMBERS[] = {{"Atac", &ItemRow::atk}, {"Apărare", &ItemRow::def}, {"Viață", &ItemRow::hp}};
  double above = 14;
  for (const auto& n : NUMBERS) {
    const i64 has = item.*n.value, by = compares ? has - worn.*n.value : 0;
    if (!has && !by) continue;
    lines.push_back({.text = n.name, .value = phrase("+%d", has), .change = change(by),
                     .above = std::exchange(above, 0), .number = compares, .better = by > 0});
  }
  if (compares && worn) lines.push_back({.text = phrase("față de %s", worn.name), .color = UI::MUTED, .size = 11});
}

/// The set it belongs to: how much of it he wears, and what that gives.
void add_set(std::vector<Line>& lines, const UI& ui, const Player& p, const ItemView& item) {
  if (item.gear_set.empty()) return;
  const auto counts = items::set_counts(p.bag.equip, p.klass, p.bag.dura);
  const auto found = counts.find(item.gear_set);
  const int worn = found == counts.end() ? 0 : found->second;
  for (const GearSet& set : items::GEAR_SETS) {
    if (set.family != item.gear_set) continue;
    lines.push_back({.text = phrase("%s %d/5", ui.t(set.name), worn), .color = UI::GOLD.toward(WHITE, 0.2), .above = 8});
    for (const SetBonus& b : set.bonuses) {
      std::string gives;
      const auto add = [&](i64 n, const char* what) { if (n) gives += phrase("%s+%d %s", gives.empty() ? "" : ", ", n, what); };
      add(b.gives.atk, "Atac");
      add(b.gives.def, "Apărare");
      add(b.gives.hp, "Viață");
      const bool works = worn >= b.pieces;
      lines.push_back({.text = phrase("%s %d: %s", works ? "✓" : "○", b.pieces, gives), .color = works ? UI::GREEN : UI::MUTED, .size = 12});
    }
  }
  lines.push_back({.text = std::string(items::set_effect(item.gear_set)), .color = worn >= 5 ? UI::GREEN : UI::MUTED, .size = 12});
}

std::vector<Line> lines_of(Screen& screen, std::string_view id, const TipNote& note) {
  Player& p = *screen.player;
  const ItemView& item = screen.things->looks.of(screen.ui, id).item;
  const std::string& worn = bag::at(p, bag::WORN + item.slot);
  const bool fits = items::fits(item, p.klass);
  const Color quiet = UI::MUTED.toward(WHITE, 0.1);
  std::vector<Line> lines{
      {.text = item.name, .color = items::RARITY[item.rare].toward(WHITE, 0.25), .size = 16},
      {.text = phrase("%s · nivel %d", SLOT_NAMES[item.slot], item.level), .color = item.level > p.level ? TOO_MUCH : quiet, .size = 12},
  };
  for (const std::string& t : items::traits(item)) lines.push_back({.text = t, .color = fits ? quiet : TOO_MUCH, .size = 12});
  add_numbers(lines, item, items::get_item(worn), fits && worn != id);
  for (const std::string& c : items::charms(item)) lines.push_back({.text = c, .color = UI::BLUE});

  const runes::Engraved on = runes::of(id);
  const std::string does = runes::does(on.rune, on.chip);
  if (!does.empty()) lines.push_back({.text = does, .color = UI::BLUE.toward(UI::MUTED, 0.5), .size = 12});
  add_set(lines, screen.ui, p, item);

  const auto& weapons = p.pockets.of<WeaponMemory>().weapons;
  if (const auto deeds = weapons.find(std::string(id)); deeds != weapons.end()) {
    const i64 next = awakening::next(deeds->second.kills);
    const std::string more = next ? phrase(" (următoarea treaptă la %d)", next) : "";
    const std::string felled = phrase("monștri doborâți cu ea: %d%s", deeds->second.kills, more);
    if (awakening::stage(p, id)) lines[0].text = awakening::name(p, id);
    lines.push_back({.text = felled, .color = {1, 0.7, 0.3}, .size = 12, .above = 6});
  }
  for (const Expedition& e : EXPEDITIONS) {
    if (item.source != e.id) continue;
    const std::string source = phrase("Sursă: %s. Obiect exclusiv; poate pica și pentru altă clasă.", e.name);
    lines.push_back({.text = source, .color = SOURCE, .size = 12, .above = 6});
  }
  double above = 10;
  for (const std::string_view line : split(std::string_view(note.more), '\n'))
    if (!line.empty()) lines.push_back({.text = std::string(line), .color = SOURCE, .size = 12, .above = std::exchange(above, 2)});

  const std::string price = note.price.empty() ? phrase("%d kreds", items::price(id)) : "";
  lines.push_back({.text = std::string(note.price), .value = price, .color = UI::GOLD.toward(WHITE, 0.2), .above = 10});
  if (note.own && !screen.ui.fingers()) lines.back().text = "L: lacăt";
  return lines;
}

Pen pen_of(const Line& l) { return {.face = l.size > 14 ? STRONG : BODY, .size = l.size, .color = l.color, .width = l.value.empty() ? WIDTH - 2 * PAD : -1}; }
double step(const Line& l) { return std::round(l.size * 1.42); }

void draw_lines(UI& ui, const Rect& r, const std::vector<Line>& lines, Color rarity) {
  Canvas& canvas = ui.canvas;
  canvas.box(r, {
      .fill = {0.05, 0.045, 0.04, 0.98},
      .lower = {0.03, 0.027, 0.024, 0.98},
      .edge = (rarity * 0.8).faded(0.8),
      .edge_lower = UI::GOLD_DIM,
      .line = 1,
      .radius = 6,
      .shadow = 16,
      .drop = 6,
      .shade = black(0.6),
  });
  canvas.box({r.x + 1, r.y + 1, r.w - 2, 52}, {.fill = rarity.faded(0.2), .lower = rarity.faded(0), .radius = 5});
  double y = r.y + PAD;
  const double width = r.w - 2 * PAD;
  for (const Line& l : lines) {
    y += l.above;
    const vec2 at(r.x + PAD, y + l.size);
    canvas.lines(at, l.text, pen_of(l), step(l));
    canvas.text(at, l.value, {.size = l.size, .color = l.color, .align = RIGHT, .width = l.number ? width - CHANGES : width});
    canvas.text(at, l.change, {.size = 12, .color = l.better ? UI::GREEN : UI::RED.toward(WHITE, 0.15), .align = RIGHT, .width = width});
    y += l.high;
  }
}
}  // namespace

void item_tip(Screen& screen, std::string_view id, const TipNote& note) {
  if (!id.empty() && screen.player && items::known(id)) screen.things->looks.show_card(screen, id, note);
}

void ItemLooks::show_card(Screen& screen, std::string_view id, const TipNote& note) {
  Player& p = *screen.player;
  UI& ui = screen.ui;
  std::string key = phrase("%s|%s|%s|%d|%d|%d", id, note.price, note.more, note.own, p.level, ui.L.on);
  for (auto& [slot, worn] : p.bag.equip) key += "|" + worn;
  if (card.key != key) {
    card = {std::move(key), lines_of(screen, id, note), 0, ui.seconds};
    for (Line& l : card.lines) {
      l.text = ui.t(l.text);
      l.value = ui.t(l.value);
    }
  }
  if (!shows_card(ui)) card.since = ui.seconds;  // it wasn't there in the last frame
  card.seen = ui.seconds;
  card.foot = note.foot;
  card.rarity = items::RARITY[items::row(id)->rare];
  card.beside = screen.windows->drawn();
}

Rect ItemLooks::draw_card(UI& ui) {
  constexpr double WAIT = 0.06, COMES = 0.1, EDGE = 8;  // seconds; between it and the window
  if (!card.foot || card.since == ui.seconds) card.at = ui.canvas.from_screen(ui.window.pointer());
  if (card.seen != ui.seconds || ui.seconds - card.since < WAIT) return {};
  // Beside the window, so that it covers none of its cells; where there is no room, over it or at the screen's upper edge.
  const vec2 all = ui.size(), at = card.at;
  const Rect& b = card.beside;
  if (card.height == 0) {  // not before: whoever asked for it may draw at another size
    card.height = 2 * PAD;
    for (Line& l : card.lines) {
      l.high = std::max(step(l), ui.canvas.lines_height(l.text, pen_of(l), step(l)));
      card.height += l.above + l.high;
    }
  }
  const double high = card.height + card.foot;
  const auto within = [&](double place, double length, double whole) { return std::round(clamp(place, EDGE, std::max(EDGE, whole - length - EDGE))); };
  Rect r(within(at.x - WIDTH / 2, WIDTH, all.x), within(at.y - 40, high, all.y), WIDTH, high);
  if (b.w <= 0) r.y = float(within(at.y + 24, high, all.y));  // shown by something that is no window
  else if (b.x - EDGE - WIDTH >= EDGE) r.x = float(b.x - EDGE - WIDTH);
  else if (b.right() + EDGE + WIDTH <= all.x - EDGE) r.x = float(b.right() + EDGE);
  else r.y = float(std::max(EDGE, b.y - EDGE - high));
  const auto faded = ui.canvas.faded(clamp((ui.seconds - card.since - WAIT) / COMES, 0, 1));
  draw_lines(ui, r, card.lines, card.rarity);
  return {r.x, float(std::min<double>(r.bottom(), all.y - EDGE) - card.foot), r.w, float(card.foot)};
}
