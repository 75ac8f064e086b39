#include "game/fight/skills/screen/skill_bar.h"
#include "engine/base/crumbs.h"
#include "engine/base/text.h"
#include "game/fight/skills/messages.h"
#include "game/fight/skills/screen/help.h"
#include "game/fight/skills/skills.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SLOT = 54, STEP = 60, ABOVE_EDGE = 94, POTIONS = 16 + 104;
constexpr int FIRST_ROW = 4;  // slots, on a screen too narrow for all in one
constexpr Color EDGES[Growth::SLOTS] = {{0.85, 0.3, 0.2}, {0.8, 0.85, 0.95}, {0.95, 0.7, 0.3}, {1, 0.8, 0.25}, {0.45, 0.7, 1}, {0.55, 0.8, 1},
                                        {0.75, 0.55, 1}, {0.75, 0.55, 1}, {0.75, 0.55, 1}};
constexpr Color UNUSABLE{0.4, 0.38, 0.34}, DIMMED{0.38, 0.38, 0.42}, COST{0.55, 0.75, 1};
constexpr struct { Color edge, level; } TIERS[] = {{{}, {0.9, 0.9, 0.88}}, {{0.4, 0.75, 1}, {0.5, 0.82, 1}}, {{0.6, 0.9, 1}, {0.7, 0.92, 1}}, {{0.7, 0.6, 1}, {0.78, 0.7, 1}}};

std::string action(int slot) { return "sk" + std::to_string(slot + 1); }

std::string icon_file(const Player& p, int slot) {
  if (slot >= 6) return phrase("ui/icons/sk_%s_%d.png", p.growth.subclass, slot - 6);
  if (slot >= 4) return phrase("ui/icons/sk_%s_%d.png", p.growth.path, slot - 4);
  return p.klass == "razboinic" ? phrase("assets/items/icons/sk_%d.png", slot) : phrase("assets/items/icons/sk_%s_%d.png", p.klass, slot);
}
}  // namespace

SkillBar::SkillBar(Screen& s) : screen(s) {
  s.main.calls.on<s_cd>([this](Peer, const s_cd& m) {
    pauses[size_t(m.n)] = {m.seconds, std::max(0.1, m.seconds)};
    screen.test->skill_began();
  });
  s.main.calls.on<s_pauses>([this](Peer, const s_pauses& m) {
    for (size_t n = 0; n < std::min(m.left.size(), pauses.size()); ++n) pauses[n] = {m.left[n], std::max(pauses[n].full, m.left[n])};
  });
  s.wants.add(Screen::DEEDS, [this](const Event& e) { return press(e); });
  s.steps[Screen::BEFORE_BODIES].add([this](double dt) { step(dt); });
  s.ui.layers.add(UI::HUD, [this] {
    if (!screen.player || screen.ui.fingers()) return;
    const auto held = screen.hud->scaled();
    draw();
  });
}

void SkillBar::use(int slot) {
  const SkillRow* skill = screen.player ? screen.player->skills->row(slot) : nullptr;
  if (!skill) return;
  crumb(phrase("skill %s", skill->name));
  screen.main.calls.send(SERVER, c_skill{slot});
}

bool SkillBar::press(const Event& e) {
  if (e.kind != Event::KEY || !e.down || e.repeat || !screen.player) return false;
  for (int slot = 0; slot < Growth::SLOTS; ++slot) {
    if (e.key != screen.keys.code(action(slot))) continue;
    use(slot);
    return true;
  }
  return false;
}

void SkillBar::step(double dt) {
  for (Pause& p : pauses) p.left = std::max(0.0, p.left - dt);
}

const Picture& SkillBar::icon(int slot) {
  const Player& me = *screen.player;
  const bool his = icons.klass == me.klass && icons.path == me.growth.path && icons.subclass == me.growth.subclass;
  if (!his) icons = {me.klass, me.growth.path, me.growth.subclass, {}};
  Picture& icon = icons.of[size_t(slot)];
  if (!icon)  // a browser may still fetch it
    if (const std::string file = icon_file(me, slot); screen.main.files.exists(file)) icon = screen.ui.canvas.load(screen.main.files, file);
  return icon;
}

int SkillBar::slots() const {
  int all = 0;
  while (all < Growth::SLOTS && screen.player->skills->row(all)) ++all;
  return all;
}
Rect SkillBar::ground() const {
  const vec2 size = screen.ui.size();
  int across = slots(), rows = 1;
  if (!across) return {};
  if (STEP * across + POTIONS + 2 * MARGIN > size.x) across = FIRST_ROW, rows = 2;
  const double width = STEP * across + POTIONS, below = STEP * (rows - 1);
  return Rect(std::round((size.x - width) / 2), size.y - ABOVE_EDGE - below, width, SLOT + below).in(-MARGIN);
}

void SkillBar::draw() {
  const Rect all = ground();
  if (all.w <= 0) return;
  screen.ui.glass(all);
  const int across = all.h > SLOT + 2 * MARGIN ? FIRST_ROW : Growth::SLOTS;
  for (int slot = 0; slot < slots(); ++slot) {
    const bool second = slot >= across;
    draw_slot({all.x + MARGIN + STEP * (second ? slot - across : slot), all.y + MARGIN + STEP * second, SLOT, SLOT}, slot);
  }
}

void SkillBar::draw_slot(const Rect& r, int slot) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const SkillRow& skill = *me.skills->row(slot);
  const Pause& pause = pauses[size_t(slot)];
  const int tier = me.growth.tier(slot);
  const bool usable = me.energy >= skill.cost && pause.left <= 0;
  const Color edge = !usable ? UNUSABLE : tier ? TIERS[tier].edge : EDGES[slot];

  if (tier) {
    const double pulse = 0.5 + 0.5 * std::sin(4 * screen.main.clock + slot);
    ui.canvas.box(r.in(-2 - tier), {.edge = TIERS[tier].edge.faded(0.16 + 0.12 * pulse * tier), .line = 1.0 + tier, .radius = 8});
  }
  ui.slot(r, edge, usable);
  if (const Picture& p = icon(slot)) ui.canvas.picture(p, r.in(3), {.color = usable ? WHITE : DIMMED, .radius = 4, .grey = usable ? 0.0 : 0.8});
  else ui.canvas.lines({r.x + 3, r.y + 28}, ui.t(skill.name), {.size = UI::TINY, .align = CENTRE, .width = r.w - 6}, 11, 2);
  if (pause.left > 0) {
    ui.pie(r.in(2), pause.left / pause.full);
    ui.text_raw({r.x, r.y + 35}, std::to_string(whole(std::ceil(pause.left))), 20, WHITE, CENTRE, r.w);
  }
  ui.key_cap({r.x - 4, r.y - 6}, screen.keys.name_of(action(slot)), UI::TINY);

  const std::string level = Growth::label(me.growth.sk_lv[size_t(slot)]);
  ui.canvas.box({r.x + 2, r.bottom() - 15, 8 + 6.5 * double(level.size()), 13}, {.fill = black(0.75), .radius = 3});
  ui.text_raw({r.x + 5, r.bottom() - 5}, level, UI::TINY, TIERS[tier].level);
  ui.text_raw({r.x, r.bottom() - 5}, std::to_string(whole(skill.cost)), UI::TINY, COST, RIGHT, r.w - 5);

  const Touch t = ui.area(r, action(slot));
  if (t.pressed) use(slot);
  if (t.over)
    ui.tip(phrase("%s %s - %s (energie %d, pauză %.1f s)", ui.t(skill.name), level, help_of(ui, skill), whole(skill.cost), me.skills->full_pause(slot)));
}
