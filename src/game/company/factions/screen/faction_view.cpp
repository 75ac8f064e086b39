#include "game/company/factions/screen/faction_view.h"
#include "engine/base/switches.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--norift", "no curtain of light round the Rift"};
constexpr double BROAD = 560, SIDE = 268;  // of a window in which both stand side by side; the height of one
constexpr double HIGH = 7;                 // metres: the curtain
constexpr double UNASKED = 2;              // seconds: it comes in the middle of a fight, and a blow is no choice
constexpr int PARTS = 120;
i64 of(const std::map<std::string, i64>& all, const char* key) {
  const auto n = all.find(key);
  return n == all.end() ? 0 : n->second;
}
}  // namespace

FactionView::FactionView(Screen& s) : screen(s), own(s), tags(s) {
  s.windows->add({.name = "faction", .action = "faction", .title = "Facțiunile", .size = {700, 474}, .draw = [this](Room& room) { draw(room); },
                  .opened = [&s] { s.main.calls.send(SERVER, c_fac{"info"}); }, .fills = true});
  s.main.calls.on<s_fac_open>([this](Peer, const s_fac_open&) {
    screen.windows->open("faction");
    came_at = screen.ui.seconds;
  });
  s.hud->gems.add([this](const Player& p) -> std::optional<Gem> {
    const auto* row = tags ? row_of(tags->rows, p.id) : nullptr;
    const FactionRow* f = row ? find_faction(row->faction) : nullptr;
    return f ? std::optional(Gem{f->color, true}) : std::nullopt;
  });
  if (!s.main.args.has("--norift")) raise_curtain();
}

void FactionView::raise_curtain() {
  draw::Mesh m;
  for (int i = 0; i <= PARTS; ++i) {
    const double turn = TAU * i / PARTS;
    const dvec2 at = war_zone::CENTRE + dvec2(std::sin(turn), std::cos(turn)) * war_zone::REACH;
    const double foot = screen.main.world.ground.land_at(at.x, at.y);
    for (const double up : {0.0, HIGH}) {
      const vec3 point(at.x - war_zone::CENTRE.x, foot + up, at.y - war_zone::CENTRE.y);
      m.add(point, {0, 0, 1}, {float(turn * war_zone::REACH), float(up)});
    }
  }
  for (u32 i = 0; i < PARTS; ++i) m.quad(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2);
  const draw::Material glow("war_curtain", {{"size", vec4(float(TAU * war_zone::REACH), float(HIGH), 0, 0)}});
  curtain = screen.scene.add(screen.art.shape(m, glow), {}, vec3(war_zone::CENTRE.x, 0, war_zone::CENTRE.y));
  curtain.range(0, 360, 20);
}

// ---- the window

void FactionView::draw(Room& room) {
  if (!own) return;
  screen.ui.scroll(room, "factions", [this](Room& all) {
    all.gap = 10;
    if (all.w >= BROAD) {
      Room both(all.top(SIDE), 10);
      const Rect left = both.left((both.w - 10) / 2);
      draw_side(left, FACTIONS[0]);
      draw_side(both, FACTIONS[1]);
    } else for (const FactionRow& side : FACTIONS) draw_side(all.top(SIDE), side);
    draw_own(all);
  });
}

void FactionView::draw_side(const Rect& r, const FactionRow& side) {
  UI& ui = screen.ui;
  const auto scope = ui.in(side.key);
  const bool mine = own->f == side.key;
  const Color dark = side.color.toward(black(1), 0.78);
  ui.canvas.box(r, {
      .fill = dark.faded(0.92),
      .lower = side.color.toward(black(1), 0.92).faded(0.94),
      .edge = mine ? side.color : side.color.toward(black(1), 0.5),
      .line = mine ? 2.0 : 1.0,
      .radius = 4,
  });
  Room in(r.in(14, 12), 0);
  const Rect head = in.top(60);
  Picture& emblem = emblems[size_t(&side - FACTIONS)];
  if (!emblem) emblem = ui.canvas.load(ui.files, phrase("ui/icons/fac_%s.png", side.key));
  ui.canvas.picture(emblem, {head.x, head.y, 56, 56});
  ui.canvas.text({head.x + 68, head.y + 25}, ui.t(side.name), {.face = TITLE, .size = 19, .color = side.color.toward(WHITE, 0.35)});
  ui.text({head.x + 68, head.y + 46}, phrase("Membri: %d", of(own->n, side.key)), 13, UI::MUTED.toward(WHITE, 0.2));
  in.skip(12);
  const Rect week = in.top(34);
  ui.text({week.x, week.y + 20}, "Săptămâna aceasta", 13, UI::MUTED.toward(WHITE, 0.2));
  ui.text_raw({week.x, week.y + 23}, phrase("%d", of(own->score, side.key)), 24, side.color.toward(WHITE, 0.4), RIGHT, week.w);
  ui.text({week.x, in.top(22).y + 12}, own->won == side.key ? "♛ A câștigat săptămâna trecută: +5% experiență" : "", 12, UI::GOLD);
  ui.paragraph(in, side.gives, {.size = 13}, 18);
  Room foot(r.in(14, 12), 0);
  const Rect button = foot.bottom(ui.fingers() ? 44 : 38);
  if (mine) return ui.text({button.x, button.y + 25}, "Facțiunea ta", 14, side.color.toward(WHITE, 0.4), CENTRE, button.w);
  const bool low = screen.player->level < factions::LEVEL, waits = own->switch_in > own.age();
  const bool off = low || waits || screen.connection.on_the_way() || ui.seconds < came_at + UNASKED;
  const bool joins = own->f.empty() ? ui.button(button, "Intră", {.style = &Theme::main, .off = off})
                                    : ui.sure(button, "Intră", phrase("Sigur? %d kreds", factions::MOVE_KREDS), {.off = off});
  if (joins) screen.main.calls.send(SERVER, c_fac{"join", side.key});
}

void FactionView::draw_own(Room& room) {
  UI& ui = screen.ui;
  const auto left = [this](double seconds) { return amounts::span(std::max<i64>(0, whole(seconds - own.age()))); };
  const Rect line = room.top(26);
  const std::string stands = screen.player->level < factions::LEVEL ? phrase("Facțiunile se aleg de la nivelul %d.", factions::LEVEL)
                             : own->f.empty()                        ? "Alege una dintre ele."
                                                                     : phrase("Gloria ta: %d   ·   la rând în Falie: %d", own->glory, own->streak);
  ui.text({line.x, line.y + 18}, stands, 15, UI::GOLD);
  if (!own->f.empty() && own->switch_in > own.age())
    ui.paragraph(room, phrase("Te poți muta peste %s.", left(own->switch_in)), {.size = 13, .color = UI::MUTED}, 18);
  ui.paragraph(room, "În Falia, la nord de sat, fiecare dușman doborât aduce 1 glorie, iar monștrii dau cu 25% mai multă experiență și kreds.",
               {.size = 13}, 18);
  ui.paragraph(room, phrase("Săptămâna se încheie peste %s. Cine o câștigă are +5%% experiență în următoarea.", left(own->week_left)),
               {.size = 13, .color = UI::MUTED.toward(WHITE, 0.2)}, 18);
}
