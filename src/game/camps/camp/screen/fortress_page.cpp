#include "game/camps/camp/screen/fortress_page.h"
#include "game/camps/camp/screen/editor.h"
#include "game/people/player/player.h"

namespace {
constexpr i64 MINUTES = 4;      // at each gate
constexpr double NARROW = 560;  // below it everything stands under each other
}

FortressPage::FortressPage(Screen& s, const Known<s_hotar>& c, CampEditor& e) : HotarPage(s, c), editor(e) {
  s.windows->page("hotarnic", FORTRESS, {.words = "Cetate", .draw = [this](Room& room) { draw(room); }});
}
bool FortressPage::ready() const {
  return std::all_of(camp->fort.gates.begin(), camp->fort.gates.end(), [](const s_hotar::Gate& g) { return g.count >= Camp::LEAST; });
}

void FortressPage::draw(Room& room) {
  if (!known(room)) return;
  ui.scroll(room, "fortress", [this](Room& r) {
    const s_hotar::Fort& fort = camp->fort;
    if (!fort.open) return draw_closed(r);
    const std::string state = fort.published ? "Publicată: o pot ataca alții."
                              : ready()      ? "Ciornă: sparge tu două porți din trei ca s-o publici."
                                             : phrase("Pune cel puțin %d monștri în fiecare poartă.", Camp::LEAST);
    draw_state(r, state, fort.published);
    if (fort.shield > 0) draw_shield(r, phrase("Sub scut încă %d min.", minutes(fort.shield)));
    draw_gates(r);
    draw_trial(r);
    if (r.w < NARROW) {
      draw_log(r);
      return draw_targets(r);
    }
    Room log(r), targets(r);
    log.w = 0.54f * r.w;
    targets.left(log.w + 8);
    draw_log(log);
    draw_targets(targets);
    r.skip(std::max(log.y, targets.y) - r.y);
  });
}

void FortressPage::draw_closed(Room& room) const {
  const bool attacks = screen.player->level >= Fortress::LEVEL;
  const Rect head = room.top(26);
  ui.heading({head.x, head.y + 20}, "Cetatea", 19);
  static constexpr const char* RULES[] = {
      "Trei tabere ale tale, una după alta, ca trei porți.",
      "Atacatorul trebuie să spargă două Inimi din trei, fără să-și refacă viața între porți.",
      "Spargerea unei cetăți plătește de trei ori cât o tabără.",
  };
  for (const char* line : RULES) ui.paragraph(room, line, {.size = 14});
  const std::string opens = attacks ? "Cetatea ta se deschide după ce ți-ai publicat tabăra. Pe ale altora le poți ataca de acum."
                                    : phrase("Se deschide la nivelul %d.", Fortress::LEVEL);
  ui.paragraph(room, opens, {.size = 14, .color = AMBER});
  if (attacks) draw_targets(room);
}

// ---- his own

void FortressPage::draw_gates(Room& room) {
  constexpr double ARROW = 18, HIGH = 112;
  if (room.w < NARROW) {
    for (i64 i = 0; i < i64(Fortress::GATES); ++i) draw_gate(room.top(HIGH + 8), i);
    return;
  }
  const Rect all = room.top(HIGH);
  const double wide = (all.w - 2 * ARROW) / 3;
  for (i64 i = 0; i < i64(Fortress::GATES); ++i) {
    const Rect r(all.x + (wide + ARROW) * double(i), all.y, wide, all.h);
    draw_gate(r, i);
    if (i) ui.text_raw({r.x - ARROW, r.middle().y + 5}, "▶", 12, UI::GOLD_DIM, CENTRE, ARROW);
  }
}

void FortressPage::draw_gate(const Rect& r, i64 number) {
  const s_hotar::Gate& g = camp->fort.gates[size_t(number)];
  const auto own = ui.in(number);
  const bool enough = g.count >= Camp::LEAST;
  ui.row(r, enough ? UI::GOLD_DIM : AMBER.faded(0.6));
  Room in(r.in(12, 8), 6);
  const Rect head = in.top(20);
  ui.heading({head.x, head.y + 16}, phrase("Poarta %d", number + 1), 16);
  ui.text({head.x, head.y + 15}, g.count ? phrase("%d monștri · nv. %d", g.count, g.level) : "Goală", 12, enough ? SOFT : AMBER, RIGHT, head.w);
  const std::string budget = phrase("Buget %d / %d · putere %d", g.spent, camp->fort.budget, g.power);
  ui.bar(in.top(18), double(g.spent) / double(std::max<i64>(1, camp->fort.budget)), BUDGET, budget, 11);
  if (ui.button(in.bottom(ui.fingers() ? 44 : 32), g.count ? "Schimbă poarta" : "Construiește poarta", {.name = "gate"})) editor.open(number);
}

void FortressPage::draw_trial(Room& room) const {
  const s_hotar::Fort& fort = camp->fort;
  Room line(room.top(ui.fingers() ? 44 : 36), 12);
  if (fort.published) ui.text({line.x, line.y + 22}, "O poartă schimbată o face iar ciornă.", 12, SOFT);
  else if (!ready()) ui.text({line.x, line.y + 22}, phrase("Câte %d monștri în fiecare poartă.", Camp::LEAST), 13, AMBER);
  else if (ui.button(line.left(std::min<double>(220, line.w)), "Încearcă-ți cetatea", {.style = &Theme::main})) raid(40);
  if (room.w < NARROW) line = Room(room.top(32));
  const Align side = room.w < NARROW ? LEFT : RIGHT;
  ui.text({line.x, line.y + 14}, phrase("Câte %d minute la fiecare poartă.", MINUTES), 12, SOFT, side, line.w);
  ui.text({line.x, line.y + 30}, "Spargerea ei plătește de trei ori cât o tabără.", 12, SOFT, side, line.w);
}

void FortressPage::draw_log(Room& room) const {
  constexpr size_t SHOWN = 6;
  const std::vector<FortressAttack>& log = camp->fort.log;
  const Rect head = room.top(22);
  ui.heading({head.x, head.y + 17}, "Ultimele atacuri", 16);
  if (log.empty()) return ui.text({room.x, room.top(18).y + 13}, "Niciun atac încă.", 13, SOFT);
  for (size_t i = 0; i < std::min(SHOWN, log.size()); ++i) {
    const FortressAttack& a = log[i];
    const auto one = ui.in(i64(i));
    constexpr double wide = 58;
    Room buttons = draw_attack(room, a.said(), a.broke, a.t, (wide + 4) * double(a.replays.size()));
    for (size_t gate = 0; gate < a.replays.size(); ++gate) {
      const Rect r = buttons.left(wide);
      if (ui.button(r, phrase("▶ P%d", gate + 1), {.raw = true})) ask("raid_replay", a.replays[gate]);
      ui.canvas.fill({r.x + 4, r.bottom() - 3, r.w - 8, 2}, gate < a.gates.size() && a.gates[gate] ? UI::RED : UI::GREEN);
    }
  }
}

// ---- those of others

void FortressPage::draw_targets(Room& room) const {
  const s_hotar::Fort& fort = camp->fort;
  const double key = ui.fingers() ? 44 : 30;
  Room head(room.top(key));
  const Rect list = head.right(164);
  ui.heading({head.x, head.middle().y + 6}, "Atacă o cetate", 16);
  draw_new_list(list, fort.next, 41);
  for (i64 i = 0; i < std::ssize(fort.choices); ++i) {
    const FortressChoice& c = fort.choices[size_t(i)];
    const auto own = ui.in(i);
    const Rect r = room.top(std::max(46.0, key + 8));
    ui.row(r, UI::GOLD_DIM, ui.area(r, "fortress", PASSES).over);
    const Pen name{.face = STRONG, .size = 14, .color = UI::GOLD};
    const std::string whose = ui.t(c.game ? c.owner : phrase("cetatea lui %s", c.owner));
    ui.canvas.text({r.x + 12, r.middle().y - 3}, ui.canvas.shortened(whose, name, r.w - 122), name);
    const std::string worth = ui.t(phrase("Nv. %d", c.level)) + "  ·  " + ui.t(phrase("pradă %s kreds", ui.L.grouped(c.pay)));
    ui.text_raw({r.x + 12, r.middle().y + 14}, worth, 12, SOFT);
    if (ui.button({r.right() - 98, r.middle().y - key / 2, 90, key}, "Atacă", {.name = "attack"})) raid(50 + i);
  }
}
