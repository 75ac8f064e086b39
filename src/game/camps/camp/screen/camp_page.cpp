#include "game/camps/camp/screen/camp_page.h"
#include "game/camps/camp/screen/editor.h"

namespace {
constexpr double NARROW = 520;  // below it things stand under each other
}

CampPage::CampPage(Screen& s, const Known<s_hotar>& c, CampEditor& e) : HotarPage(s, c), editor(e) {
  s.windows->page("hotarnic", CAMP, {.words = "Tabăra ta", .draw = [this](Room& room) { draw(room); }});
}

void CampPage::draw(Room& room) {
  if (!known(room)) return;
  const double key = ui.fingers() ? 44 : 36;
  draw_foot(room.bottom(room.w < NARROW ? 2 * key + 8 : key), key);  // stays in sight
  ui.scroll(room, "camp", [this](Room& r) {
    const s_hotar::Own& own = camp->camp;
    const bool enough = own.count >= Camp::LEAST;
    const std::string state = own.published ? "Publicată: o pot ataca alții și îți strânge tribut."
                              : enough      ? "Ciornă: încearc-o tu și sparge-i Inima ca s-o publici."
                                            : phrase("Goală: pune cel puțin %d monștri din Ocol.", Camp::LEAST);
    draw_state(r, state, own.published);
    ui.text({r.x, r.top(16).y + 12}, own.count ? phrase("Monștri: %d · Nivelul taberei: %d", own.count, own.level) : "Niciun monstru pus încă.", 13);
    const std::string budget = phrase("Buget %d / %d · putere %d", own.spent, own.budget, own.power);
    ui.bar(r.top(20), double(own.spent) / double(std::max<i64>(1, own.budget)), BUDGET, budget, 12);
    draw_vault(r, own);
    if (own.shield > 0) draw_shield(r, phrase("Sub scut încă %d min: nu poate fi atacată.", minutes(own.shield)));
    draw_log(r, own);
  });
}

/// What waits is large, and taking it is what one came for.
void CampPage::draw_vault(Room& room, const s_hotar::Own& own) const {
  const bool narrow = room.w < NARROW;
  const i64 waits = own.vault + own.held;
  const Rect r = room.top(narrow ? 148 : 100);
  ui.canvas.box(r, {.fill = UI::GOLD.faded(0.13), .lower = UI::GOLD.faded(0.03), .edge = UI::GOLD.faded(0.5), .line = 1, .radius = 7});
  const double x = r.x + 16;
  ui.text({x, r.y + 23}, "Vistieria", 13, SOFT);
  ui.canvas.text({x, r.y + 51}, ui.t(phrase("%d kreds", waits)), {.face = TITLE, .size = 25, .color = UI::GOLD.toward(WHITE, 0.3)});
  std::string tribute = "Tributul începe după ce publici tabăra.";
  if (own.published) tribute = phrase("Tribut: %s / %s kreds (se umple în 12 ore)", ui.L.grouped(own.vault), ui.L.grouped(own.full));
  ui.text({x, r.y + 71}, tribute, 12, SOFT);
  ui.text({x, r.y + 88}, phrase("Din atacuri respinse: %s kreds", ui.L.grouped(own.held)), 12, SOFT);
  const Rect button = narrow ? Rect(x, r.bottom() - 50, r.w - 32, 42) : Rect(r.right() - 236, r.y + 28, 220, 44);
  const std::string takes = waits ? phrase("Ia %s kreds", ui.L.grouped(waits)) : "Vistieria e goală";
  if (ui.button(button, takes, {.style = waits ? &Theme::main : &Theme::button, .off = !waits, .name = "vault"})) ask("hotar", 1);
}

void CampPage::draw_log(Room& room, const s_hotar::Own& own) const {
  const Rect head = room.top(22);
  ui.heading({head.x, head.y + 17}, "Ultimele atacuri", 16);
  if (own.log.empty()) return ui.text({room.x, room.top(18).y + 13}, "Niciun atac încă.", 13, SOFT);
  for (size_t i = 0; i < std::min<size_t>(own.log.size(), own.shield > 0 ? 4 : 5); ++i) {
    const CampAttack& a = own.log[i];
    const auto one = ui.in(i64(i));
    const Room button = draw_attack(room, a.said(), a.broke, a.t, a.replay > 0 ? 112 : 0);
    if (a.replay > 0 && ui.button(button, "▶ " + ui.t("Privește"), {.raw = true, .name = "watch"})) ask("raid_replay", a.replay);
  }
}

void CampPage::draw_foot(const Rect& r, double key) {
  const s_hotar::Own& own = camp->camp;
  const bool narrow = r.w < NARROW, built = own.count > 0 || !own.layout.empty(), tries = !own.published && own.count >= Camp::LEAST;
  Room foot(r);
  if (ui.button(narrow ? foot.top(key) : foot.left(220), built ? "Schimbă tabăra" : "Construiește tabăra", {.name = "edit"})) return editor.open();
  if (tries) {
    const auto style = own.vault + own.held ? &Theme::button : &Theme::main;  // what waits for him comes first
    if (ui.button(narrow ? foot.top(key) : foot.left(220), "Încearcă-ți tabăra", {.style = style})) raid(20);
    return;
  }
  const double y = foot.y + key / 2;
  if (!own.published) return ui.text({foot.x, y + 4}, phrase("Pune cel puțin %d monștri ca s-o poți încerca.", Camp::LEAST), 12, SOFT);
  ui.text({foot.x, y - 4}, "Dacă o schimbi, redevine ciornă", 12, SOFT);
  ui.text({foot.x, y + 12}, "și o încerci din nou ca s-o publici.", 12, SOFT);
}
