#include "game/company/screen/player_panel.h"
#include "engine/base/switches.h"
#include "game/company/chat/messages.h"
#include "game/company/friends/friends.h"
#include "game/company/groups/messages.h"
#include "game/company/screen/company_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/ground/layers.h"
#include "game/land/ground/segments.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SWITCH{"--select=name", "shows what one can do with that player"};
constexpr double REACH = 60, DUEL = 30;        // metres
constexpr double AGAIN = 2;                    // seconds between two presses
constexpr double LOWEST = 0.15, CHEST = 1.1, HIGHEST = 2;  // of a body, metres over its feet
constexpr double CLOSE = 10;                   // pixels by which a click may miss
constexpr double WIDTH = 500, HEIGHT = 112;
constexpr Color LIFE{0.28, 0.78, 0.3};
}  // namespace

PlayerPanel::PlayerPanel(Screen& s, CompanyView& company) : screen(s), company(company) {
  s.wants.add(Screen::PLAYERS, [this](const Event& e) { return e.kind == Event::BUTTON && e.button == LEFT_BUTTON && e.down && screen.player && press(e.at); });
  s.steps[Screen::AFTER_BODIES].add(Screen::PANEL, [this](double) {
    if (selected && (!screen.player || screen.fight->card.asked() || distance(selected->position(), screen.drawn_at) > REACH)) selected = nullptr;
  });
  if (const std::string name = s.main.args.text("--select="); !name.empty())
    s.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, [this, name](double) {
      for (Player& p : screen.main.players) if (p.label == name && !selected) selected = p;
    });
  s.hud->top.add(Hud::PLAYER, [this](Room& room) { if (selected && screen.hud->fits_top(room, HEIGHT)) draw(room); });
  s.ui.layers.add(UI::WINDOWS, [this] { if (selected && screen.player && !screen.ui.writing() && screen.ui.key(KEY_ESCAPE)) selected = nullptr; });
}

// ---- whom one clicks

bool PlayerPanel::press(vec2 pixel) {
  const vec3 eye = screen.view.camera.at;
  Player* p = under(pixel);
  const Mob* m = screen.fight->picked.under(pixel);
  selected = p && m && distance(m->at, eye) < distance(p->position(), eye) ? nullptr : p;
  if (selected) screen.fight->card.shut();  // the newer card takes the older one's place
  return selected && !company.duels.is_foe(selected->id);  // a foe is struck by the same press
}

Player* PlayerPanel::under(vec2 pixel) const {
  const vec3 eye = screen.view.camera.at;
  Player* found = nullptr;
  double nearest = 1e9;
  for (Player& p : screen.main.players) {
    const DrawnBody* body = screen.bodies.of(&p);
    if (&p == screen.player || !body || p.dead || distance(body->at, screen.drawn_at) > REACH) continue;
    const vec3 chest = body->at + vec3(0, CHEST, 0);
    const auto low = screen.view.project(body->at + vec3(0, LOWEST, 0)), high = screen.view.project(body->at + vec3(0, HIGHEST, 0));
    if (!low || !high || distance(chest, eye) >= nearest) continue;
    if (on_segment(pixel, *low, *high).distance > std::max(CLOSE, 0.32 * glm::distance(*low, *high))) continue;
    if (screen.main.world.solids.ray(eye, chest, WORLD)) continue;  // hidden behind a wall
    nearest = distance(chest, eye);
    found = &p;
  }
  return found;
}

// ---- the panel

void PlayerPanel::draw(Room& below) {
  UI& ui = screen.ui;
  const Player& p = *selected;
  const Rect place = below.top(HEIGHT);
  const double width = std::min(WIDTH, double(place.w));
  const Rect all(place.middle().x - width / 2, place.y, width, HEIGHT);
  ui.panel(all, UI::BLUE);
  if (ui.button({all.right() - 34, all.y + 8, 26, 24}, "×", {.tip = "Închide selecția (Esc)"})) {
    selected = nullptr;
    return;
  }
  Room room(all.in(14, 10), 0);
  const Pen name{.face = TITLE, .size = 18, .color = UI::BLUE};
  ui.canvas.text({room.x, room.y + 16}, ui.canvas.shortened(p.label, name, room.w - 34), name);
  const ClassRow* klass = find_class(p.klass);
  ui.text_raw({room.x, room.y + 34}, phrase("%s · %s", ui.t(klass ? klass->name : ""), ui.t(phrase("Nivel %d", p.level))), 13, UI::MUTED);
  ui.bar({room.x, room.y + 42, room.w, 6}, FightBars::share(p.hp, p.max_hp), LIFE);
  Room row(room.bottom(32), 8);
  draw_buttons(row, p);
}

void PlayerPanel::draw_buttons(Room& row, const Player& p) {
  UI& ui = screen.ui;
  Calls& calls = screen.main.calls;
  const double each = (row.w - 24) / 4;
  const auto pressed = [&](const char* words, const char* tip, double& rests, bool off) {
    const bool now = ui.button(row.left(each), words, {.off = off || screen.connection.on_the_way() || ui.seconds < rests, .tip = tip});
    if (now) rests = ui.seconds + AGAIN;
    return now;
  };
  if (ui.button(row.left(each), "Mesaj", {.tip = "Trimite mesaj privat"})) company.chat.write(phrase("/w %s ", p.label));
  if (pressed("Grupă", "Invită în grupă", rests[0], company.group.has(p.id))) calls.send(SERVER, c_group{"invite", p.label});
  if (pressed("Prieten", "Adaugă la prieteni", rests[1], false)) calls.send(SERVER, c_social{"add_character", p.label});
  const Player& me = *screen.player;
  const bool cant_fight = p.dead || me.dead || distance(p.position(), me.position()) > DUEL;
  if (pressed("Duel", "Provoacă la duel", rests[2], cant_fight)) calls.send(SERVER, c_chat{phrase("/duel %s", p.label)});
}
