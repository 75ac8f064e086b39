#include "game/camps/targets/screen/attack_page.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/ui/windows/screen/windows.h"

AttackPage::AttackPage(Screen& s, const Known<s_hotar>& c) : HotarPage(s, c) {
  s.windows->page("hotarnic", ATTACK, {.words = "Atacă", .draw = [this](Room& room) { draw(room); }});
}

void AttackPage::draw(Room& room) const {
  if (!known(room)) return;
  ui.scroll(room, "attack", [this](Room& r) {
    ui.paragraph(r, "Ai 5 minute să spargi Inima taberei. Dacă mori sau ieși din atac, ai pierdut.", {.size = 13, .color = SOFT});
    for (i64 i = 0; i < std::ssize(camp->choices); ++i) draw_camp(r.top(r.w < 520 ? 176 : 118), camp->choices[size_t(i)], i);
    draw_new_list(r.top(ui.fingers() ? 44 : 34), camp->next, 2);
  });
}

void AttackPage::draw_camp(const Rect& r, const CampChoice& c, i64 number) const {
  const bool narrow = r.w < 520;
  const size_t faces = std::min<size_t>(narrow ? 4 : 5, c.kinds.size());
  const auto own = ui.in(number);
  ui.row(r, UI::GOLD_DIM, ui.area(r, "target", PASSES).over);
  const double wide = narrow ? r.w - 24 : 190;
  const Rect button(r.right() - wide - 12, r.bottom() - 54, wide, 42);
  const Pen name{.face = TITLE, .size = 17, .color = UI::GOLD};
  ui.canvas.text({r.x + 14, r.y + 26}, ui.canvas.shortened(c.game ? ui.t(c.owner) : c.owner, name, r.w - 28), name);
  ui.text({r.x + 14, r.y + 46}, phrase("Nv. %d · %d monștri · %s", c.level, c.count, c.game ? "tabără sălbatică" : "tabăra unui jucător"), 12, SOFT);
  tokens::elements(ui, {r.x + 14, r.y + 64}, c.elements);
  for (size_t i = 0; i < faces; ++i) portraits::draw(ui, ui.files, {r.x + 12 + 42.0 * double(i), r.y + 73, 38, 38}, c.kinds[i], UI::GOLD_DIM, {.round = true});
  const Pen pays{.face = STRONG, .size = 15, .color = UI::GOLD.toward(WHITE, 0.3), .align = RIGHT, .width = button.w};
  ui.text({button.x, narrow ? r.y + 98 : button.y - 13}, phrase("pradă: %s kreds", ui.L.grouped(c.pay)), pays);
  if (ui.button(button, "Atacă", {.name = "attack"})) raid(10 + number);
}
