#include "game/fight/skills/screen/skill_book.h"
#include "engine/base/text.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/screen/help.h"
#include "game/fight/skills/screen/selftest.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"
#include "game/things/items/materials.h"
#include "game/things/requests/requests.h"

namespace {
constexpr Color TIERS[] = {{0.85, 0.85, 0.82}, {0.45, 0.8, 1}, {0.62, 0.88, 1}, {0.7, 0.62, 1}};
constexpr double WIDTH = 560;

/// One mark for each level, in the colour of its tier.
void draw_levels(Canvas& canvas, const Rect& r, i64 level) {
  const double step = r.w / double(Growth::SKILL_MAX);
  for (i64 i = 0; i < Growth::SKILL_MAX; ++i)
    canvas.box({r.x + step * double(i), r.y, step - 1.5, r.h}, {.fill = TIERS[Growth::tier_of(i + 1)].faded(i < level ? 0.95 : 0.16), .radius = 1});
}
}  // namespace

SkillBook::SkillBook(Screen& s, SkillBar& bar) : screen(s), bar(bar) {
  book = &add("skills", "skills", "subclass", &SkillBook::draw);
  craft = &add("subclass", "sub", "skills", &SkillBook::draw_subclass);
  add_skill_trials(s);
}

/// Both stand in the middle, so one gives way to the other.
Windows::Pane& SkillBook::add(const char* name, const char* action, const char* other, void (SkillBook::*what)(Room&)) {
  Windows::Pane& pane = screen.windows->add({.name = name, .action = action});
  const auto fit = [this, &pane, what] {
    const SubclassRow* sub = find_subclass(screen.player->growth.subclass);
    titles = {phrase("Skill-uri - %s", find_class(screen.player->klass)->name), sub ? phrase("Subclasa - %s", sub->name) : "Subclasa"};
    pane.title = titles[&pane != book];
    const double wide = screen.windows->width(WIDTH);
    pane.size = {wide, screen.windows->fitting(68 + screen.ui.height_of(wide - 32, [&](Room& room) { (this->*what)(room); }))};
  };
  pane.opened = [this, fit, other] {
    screen.windows->shut(other);
    fit();
  };
  pane.draw = [this, fit, what](Room& room) {
    fit();
    screen.ui.scroll(room, "all", [&](Room& r) { (this->*what)(r); });
  };
  return pane;
}

void SkillBook::ask(const char* what, i64 n) { screen.main.calls.send(SERVER, c_item{what, n}); }
bool SkillBook::at_smith() const {
  const Person* who = person_near(screen.player->position());
  return who && who->is("smith");
}

// ---- what both windows show

void SkillBook::draw_skill(const Rect& r, int slot, const std::string& title, bool levels) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const SkillRow& skill = *me.skills->row(slot);
  const i64 level = me.growth.sk_lv[size_t(slot)];
  const int tier = Growth::tier_of(level);
  const Color color = TIERS[tier];
  const bool can = growth::can_raise(me, slot);

  ui.canvas.box(r, {.fill = white(0.045), .edge = color.faded(0.25 + 0.2 * tier), .line = tier > 1 ? 2.0 : 1.0, .radius = 5});
  ui.area(r, "skill", PASSES);
  ui.tip(phrase("%s - %s", ui.t(skill.name), help_of(ui, skill)));
  const Rect place(r.x + 7, r.y + 7, SKILL - 14, SKILL - 14);
  ui.slot(place, color, tier > 0);
  if (const Picture& p = bar.icon(slot)) ui.canvas.picture(p, place.in(3), {.radius = 4});

  const Rect plus(r.right() - 42, r.y + (r.h - 32) / 2, 32, 32);
  const double left = place.right() + 12, wide = plus.x - 12 - left;
  ui.canvas.text({left, r.y + 18}, title, {.face = STRONG, .size = UI::NORMAL});
  const std::string tier_name = tier && levels ? "   " + ui.t(TIER_NAMES[tier]) : "";
  ui.canvas.text({left, r.y + 18}, Growth::label(level) + tier_name, {.face = STRONG, .size = UI::SMALL, .color = color, .align = RIGHT, .width = wide});

  constexpr const char* EFFECTS[] = {"", ", efecte de Maestru", ", efecte de Mare Maestru, rază mai mare", ", Perfect: geamănul spectral"};
  const bool narrow = r.h > SKILL;
  const Pen small{.size = UI::SMALL, .color = UI::TEXT.faded(0.85), .width = wide};
  const std::string does = phrase("putere ×%.2f, pauză %.1f s%s", me.growth.power(slot), me.skills->full_pause(slot), EFFECTS[tier]);
  ui.canvas.lines({left, r.y + 35}, ui.t(does), small, 15, narrow ? 2 : 1);
  const std::string next = growth::step_asks(level);
  ui.text({left, r.bottom() - 7}, next.empty() ? "nivel maxim" : "următorul nivel: " + next, UI::SMALL, can ? UI::GREEN : UI::MUTED);
  if (levels && !narrow) draw_levels(ui.canvas, {left + wide - 120, r.y + 43, 120, 7}, level);
  const bool raised = ui.button(plus, "+", {.style = can ? &Theme::main : &Theme::button, .name = phrase("plus %d", slot + 1)});
  if (raised) ask("skill", slot);  // the server tells what is missing
}

void SkillBook::draw_points(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  Rect r = room.top(18);
  const i64 points = me.growth.skills_left(me.level);
  const std::string words = ui.t(phrase("Puncte de skill: %d", points));
  const Pen pen{.face = STRONG, .size = UI::NORMAL, .color = points ? UI::GOLD.toward(WHITE, 0.3) : UI::MUTED};
  ui.canvas.text({r.x, r.y + 14}, words, pen);
  double x = r.x + ui.canvas.width(words, pen) + 18;
  for (const char* key : {"carte", "piatra", "esenta"}) {
    const MaterialRow& row = *items::material(key);
    const std::string has = ui.t(phrase("%s: %s", std::string_view(row.name), ui.L.grouped(me.bag.held(key))));
    const Pen small{.size = UI::SMALL, .color = row.color};
    if (x + ui.canvas.width(has, small) > r.right()) {
      r = room.top(14);
      x = r.x;
    }
    ui.canvas.text({x, r.y + 14}, has, small);
    x += ui.canvas.width(has, small) + 14;
  }
}

/// The ground of something to choose, and whether it was pressed now.
bool SkillBook::draw_card(const Rect& r, const char* name, Color color, bool open, bool armed) {
  UI& ui = screen.ui;
  const Touch t = ui.area(r, name);
  const bool bright = armed || (open && t.over);
  const Color edge = !open ? UI::MUTED.faded(0.4) : color.faded(armed ? 1 : 0.6);
  ui.canvas.box(r, {.fill = bright ? color.faded(0.16) : white(0.04), .lower = bright ? color.faded(0.06) : white(0.02),
                    .edge = edge, .line = armed ? 2.0 : 1.0, .radius = 6, .halo = armed ? 8.0 : 0, .shine = color.faded(0.25)});
  const std::string title = armed ? phrase("Confirmă: %s", name) : std::string(name);
  const double size = 16 * std::min(1.0, (r.w - 24) / ui.canvas.width(ui.t(title), {.face = TITLE, .size = 16}));
  ui.heading({r.x + 12, r.y + 24}, title, size, open ? color.toward(WHITE, 0.35) : UI::MUTED);
  return t.clicked;
}

// ---- the book

void SkillBook::draw(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  room.gap = 5;
  for (int slot = 0; slot < 6; ++slot) {
    const SkillRow* skill = me.skills->row(slot);
    if (!skill) continue;
    const auto scope = ui.in(slot);
    draw_skill(room.top(height(room)), slot, phrase("%d · %s", slot + 1, ui.t(skill->name)), true);
  }
  room.skip(4);
  draw_points(room);
  ui.paragraph(room, "1-9: un punct pe nivel · M1-M10: o Carte a maeștrilor · G1-G10: o Piatră a spiritului · apoi Perfect", {.size = 11, .color = UI::MUTED});
  ui.divider({room.x, room.y + 4}, room.w);
  room.skip(16);
  if (me.growth.path.empty()) draw_paths(room);
  else draw_path(room);
}

void SkillBook::draw_paths(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const bool open = me.level >= PATH_LEVEL;
  const Rect head = room.top(20);
  ui.heading({head.x, head.y + 15}, "Drumul tău", 16);
  const std::string how = open ? std::string("alege unul (încă un click îl confirmă)") : phrase("se deschide la nivelul %d", PATH_LEVEL);
  ui.text({head.x, head.y + 15}, how, UI::SMALL, open ? UI::TEXT : UI::MUTED, RIGHT, head.w);
  const auto& paths = find_class(me.klass)->paths;
  const auto words = [&](Room& r, const PathRow& p) {
    r.gap = 5;
    ui.paragraph(r, p.about, {.size = UI::SMALL, .color = open ? UI::TEXT : UI::MUTED});
    ui.paragraph(r, phrase("5: %s · 6: %s", p.skills[0].name, p.skills[1].name), {.face = STRONG, .size = UI::SMALL, .color = open ? UI::BLUE : UI::MUTED});
    ui.paragraph(r, "combo: " + ui.t(p.combo), {.size = UI::SMALL, .color = UI::MUTED});
  };
  const double wide = (room.w - 8) / 2;
  double high = 0;
  for (auto& p : paths) high = std::max(high, ui.height_of(wide - 24, [&](Room& r) { words(r, *find_path(p.key)); }));
  const Rect both = room.top(high + 40);
  for (int k = 0; k < 2; ++k) {
    const PathRow& p = *find_path(paths[k].key);
    const Rect card(both.x + k * (wide + 8), both.y, wide, both.h);
    const bool clicked = draw_card(card, p.name, UI::GOLD, open, ui.armed(p.name));
    Room inside(card.in(12, 0));
    inside.skip(34);
    words(inside, p);
    if (ui.twice(p.name, clicked && open)) ask("path", k);
  }
}

void SkillBook::draw_path(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const PathRow& mine = *find_path(me.growth.path);
  const auto& paths = find_class(me.klass)->paths;
  const auto& other = paths[me.growth.path == paths[0].key ? 1 : 0];
  const bool smith = at_smith();
  const Rect head = room.top(20);
  ui.heading({head.x, head.y + 15}, phrase("Drumul tău: %s", mine.name), 16);
  room.gap = 4;
  ui.paragraph(room, mine.about, {.size = UI::SMALL});
  ui.paragraph(room, ui.t("Combo-ul schimbat:") + " " + ui.t(mine.combo), {.size = UI::SMALL, .color = UI::MUTED});
  room.skip(4);
  const bool asked = ui.button(room.top(32), phrase("Treci pe %s (%d kreds)", other.name, 1000 * me.level),
                               {.style = smith ? &Theme::main : &Theme::button, .name = "other path"});
  if (asked && ui.calm()) ask("path", 2);
  ui.paragraph(room, smith ? "la Fierarul Toma; skill-urile 5 și 6 o iau de la 1" : "Schimbarea drumului: la Fierarul Toma, în sat.",
               {.size = UI::SMALL, .color = UI::MUTED});
}
