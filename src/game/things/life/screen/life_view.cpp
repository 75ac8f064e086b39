#include "game/things/life/screen/life_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/things/items/materials.h"
#include "game/things/items/screen/needs.h"
#include "game/things/life/effects.h"
#include "game/things/life/food.h"
#include "game/things/life/treasure.h"
#include "game/things/requests/requests.h"
#include "game/ui/screen/asks.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--autofish", "pulls when a fish bites"};
constexpr Color WARM{1.0, 0.7, 0.35}, SOFT = UI::MUTED.toward(WHITE, 0.2);

/// A float on the water, the line to it, and the rings that tell of a bite.
class FishingView {
 public:
  explicit FishingView(Screen& s) : screen(s) {
    s.fight->effects.on<Fished>([this](const Fished& f) { hear(f); });
    s.forgets.add([this] { lines.clear(); });
    s.steps[Screen::AFTER_BODIES].add(Screen::FISHING, [this](double dt) { draw(dt); });
  }

 private:
  struct Line {
    vec3 at{0};
    double since = 0, ring_in = 0.6;
    bool bites = false;
  };
  void hear(const Fished& f) {
    if (f.state == Fished::OVER) {
      if (lines.erase(f.who)) screen.fight->vfx.ring(f.at, 0.9, {0.8, 0.92, 1, 0.7}, 0.6);
      return;
    }
    Line& l = lines[f.who];
    if (l.bites != (f.state == Fished::BITES)) l.ring_in = 0;
    l.at = f.at;
    l.bites = f.state == Fished::BITES;
    if (l.bites && screen.player && f.who == screen.player->id && screen.main.args.has("--autofish")) screen.test->hands.tap("talk");
    screen.fight->sounds.play_at(f.at, "splash", l.bites ? 0 : -9, l.bites ? 0.8 : 1.4);
  }
  void draw(double dt) {
    for (auto at = lines.begin(); at != lines.end();) {
      const Player* who = screen.main.player(at->first);
      const DrawnBody* body = who ? screen.bodies.of(who) : nullptr;
      if (!body || distance(body->at, at->second.at) > 12) at = lines.erase(at);
      else draw((at++)->second, *body, dt);
    }
  }
  void draw(Line& l, const DrawnBody& body, double dt) {
    l.since += dt;
    if ((l.ring_in -= dt) <= 0) {
      screen.fight->vfx.ring(l.at, l.bites ? 1.1 : 0.45, {0.85, 0.95, 1, l.bites ? 0.8 : 0.35}, l.bites ? 0.5 : 1.4);
      l.ring_in = l.bites ? 0.28 : 1.7;
    }
    const float dips = l.bites ? 0.12f * float(std::sin(l.since * 22)) - 0.08f : 0.025f * float(std::sin(l.since * 2.4));
    const vec3 cork = l.at + vec3(0, 0.07f + dips, 0), hand = body.over(1.25);
    Radiance& lights = screen.fight->vfx.lights;
    lights.glow(cork, 0.11, Color(1.5, 0.22, 0.12));
    lights.glow(cork + vec3(0, 0.07f, 0), 0.07, Color(1.3, 1.3, 1.2));
    std::array<vec3, 9> thread;
    for (size_t i = 0; i < thread.size(); ++i) {
      const float t = float(i) / float(thread.size() - 1);
      thread[i] = glm::mix(hand, cork, t) - vec3(0, (l.bites ? 0.1f : 0.5f) * 4 * t * (1 - t), 0);
    }
    lights.ribbon(thread, 0.012, Color(0.75, 0.8, 0.85, 0.6));
  }
  Screen& screen;
  std::map<Peer, Line> lines;
};

class Kitchen {
 public:
  explicit Kitchen(Screen& s)
      : screen(s), ui(s.ui),
        pane(s.windows->add({
            .name = "cooking",
            .action = "cook",
            .title = "Gătit și mâncare",
            .size = {620, 430},
            .accent = WARM,
            .draw = [this](Room& room) { draw(room); },
        })) {
    s.interaction.alone.add(Interaction::CAMP_FIRE, [this](const Player& me) {
      if (!food::near_fire(me)) return false;
      screen.windows->open("cooking");
      return true;
    });
    s.tracker->tell.add(Tracker::FOOD, [&s](Tracker::Lines& lines) {
      if (const food::Recipe* r = s.player ? food::eaten(*s.player) : nullptr)
        lines.push_back({"", phrase("🍲 %s (%d min)", r->name, left(*s.player)), {0.6, 1, 0.6}});
    });
  }

 private:
  static i64 left(const Player& p) { return whole(p.pockets.find<Meal>()->left / 60) + 1; }
  void ask(const char* word, i64 n) const { screen.main.calls.send(SERVER, c_item{word, n}); }

  void draw(Room& room) {
    const double from = room.y;
    const Player& me = *screen.player;
    const food::Recipe* eaten = food::eaten(me);
    const bool fire = food::near_fire(me);
    if (eaten) {
      const Rect now = room.top(40);
      ui.canvas.box(now, {.fill = UI::GREEN.faded(0.12), .edge = UI::GREEN.faded(0.4), .line = 1, .radius = 6});
      ui.canvas.text({now.x + 14, now.y + 25}, ui.t(eaten->name), {.face = STRONG, .size = 14, .color = UI::GREEN});
      ui.text({now.x, now.y + 25}, phrase("%s (încă %d min)", eaten->gives, left(me)), 13, UI::TEXT, RIGHT, now.w - 14);
    }
    ui.cards(room, std::ssize(food::RECIPES), 270, ui.fingers() ? 142 : 134, [&](const Rect& r, i64 i) { dish(r, i, fire); });
    if (!fire) ui.paragraph(room, "Gătești doar la un foc de tabără (în sat, lângă fântână, și la fiecare avanpost).", {.size = 12, .color = {1, 0.8, 0.5}});
    ui.paragraph(room, "Pescuiești cu G lângă apă adâncă.", {.size = 12, .color = SOFT});
    pane.size = {screen.windows->width(620), room.y - from + 68};
  }

  void dish(const Rect& r, i64 n, bool fire) {
    const food::Recipe& dish = food::RECIPES[n];
    const i64 has = screen.player->bag.held(dish.cooked());
    const auto scope = ui.in(dish.name);
    ui.row(r, WARM);
    ui.canvas.text({r.x + 12, r.y + 22}, ui.t(dish.name), {.face = STRONG, .size = 15});
    ui.text({r.x + 12, r.y + 40}, phrase("%s, %d min", dish.gives, dish.minutes), 12, {1.0, 0.8, 0.5});
    const double columns = double(dish.fish.size());
    bool can = fire;
    const Rect line(r.x + 12, r.y + 50, r.w - 24, 24);
    for (size_t i = 0; i < dish.fish.size(); ++i) {
      const auto& [fish, count] = dish.fish[i];
      can &= need(ui, cell(line, int(columns), 20, int(i), 10), items::material_name(fish), screen.player->bag.held(fish), count, columns > 2 ? 11 : 13);
    }
    const double key = ui.fingers() ? 44 : 36;
    Room two(Rect(r.x + 12, r.bottom() - key - 10, r.w - 24, key));
    const double half = (two.w - two.gap) / 2;
    if (asks(ui, two.left(half), "Gătește", can)) ask("cook", n);
    if (ui.button(two, has ? phrase("Mănâncă (%d)", has) : std::string("Mănâncă"), {.off = !has}) && ui.seconds >= eats_from) {
      eats_from = ui.seconds + 0.5;  // a double click eats one dish, not two
      ask("eat", n);
    }
  }
  Screen& screen;
  UI& ui;
  Windows::Pane& pane;
  double eats_from = 0;
};
}  // namespace

void add_life(Screen& screen) {
  screen.features.make<FishingView>(screen);
  screen.features.make<Kitchen>(screen);
  screen.tracker->tell.add(Tracker::TREASURE, [&screen](Tracker::Lines& lines) {
    if (std::string words = screen.player ? treasure::hint(*screen.player) : ""; !words.empty()) lines.push_back({"", std::move(words), {1, 0.8, 0.4}});
  });
}
