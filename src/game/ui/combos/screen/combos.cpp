#include "game/ui/combos/screen/combos.h"
#include "game/fight/effects/blows.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/screen/seen.h"
#include "game/ui/combos/screen/chain.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double ROW = 30, PILL = 26, GAP = 6, WIDE = 360;  // units
constexpr double HEAD = 30;                                 // for the name of a move that begins
constexpr double BESIDE = 260;                              // of the middle it begins
constexpr Color MOVE{0.7, 0.9, 1}, WAY{0.8, 0.88, 1, 0.85}, LEFT_WORDS{1, 0.95, 0.85}, RIGHT_WORDS{0.7, 0.88, 1};

class Combos {
 public:
  explicit Combos(Screen& screen);
  void draw();  // what may follow, while there is something to tell

 private:
  void follow(double dt);
  double pill(vec2 at, std::string_view key, bool lit) const;
  void draw_list(Room& room) const;

  Screen& screen;
  Chain chain;
  Chain::Hint hint;
  std::string title;
  struct Row { std::string_view keys, name; };
  std::vector<Row> rows() const;
  double names_at = 0;  // where their column begins
};

Combos::Combos(Screen& s) : screen(s) {
  s.fight->effects.on<SchemeBegun>([this](const SchemeBegun& m) { chain.begun(m.key); });
  s.fight->effects.on<Rhythm>([this](const Rhythm& m) { if (screen.player) chain.shot(screen.player->klass, m.count); });
  s.steps[Screen::AFTER_BODIES].add(Screen::NEAR, [this](double dt) { follow(dt); });
  s.test->hint = [this] { return hint ? hint.summary() : ""; };
  s.test->reports.add(SelfTest::HINT, [&s](double) { return "hint=" + s.test->hint(); });
  Windows::Pane& pane = s.windows->add({
      .name = "combos",
      .action = "combos",
      .size = {500, 100},
      .accent = UI::BLUE,
      .draw = [this](Room& room) { draw_list(room); },
  });
  pane.opened = [this, &pane] {
    const ClassRow* klass = find_class(screen.player->klass);
    pane.title = title = phrase("Combinații - %s", screen.ui.t(klass ? klass->name : ""));
    const auto widest = [this](std::string_view Row::*words) {
      double wide = 0;
      for (const Row& row : rows()) wide = std::max(wide, screen.ui.canvas.width(screen.ui.t(row.*words), {.size = UI::NORMAL}));
      return wide;
    };
    names_at = widest(&Row::keys) + 28;
    pane.size = {std::max(500.0, names_at + widest(&Row::name) + 40), 76 + 26 * double(rows().size())};
  };
}

void Combos::follow(double dt) {
  Player* me = screen.player;
  if (!me) return hint = {}, void();
  const std::string_view anim = me->pockets.of<Reported>().anim;
  const bool swings = anim == "slash" || anim == "backslash" || anim == "thrust";
  const bool shows = anim.starts_with("sw_") || (anim.starts_with("sh_") && anim != "sh_guard");
  const Chain::Keys keys{
      .direction = screen.wish.direction,
      .facing = me->motion.facing,
      .shield = screen.wish.shield,
      .jump = screen.wish.jump,
      .on_floor = me->motion.body.on_floor,
      .strikes = swings || shows,
      .shows = shows,
      .clicks = screen.clicks,
  };
  chain.step(keys, dt);
  hint = chain.hint(me->klass, me->bag.equip.contains("shield"));
}

// ---- while he strikes

double Combos::pill(vec2 at, std::string_view key, bool lit) const {
  UI& ui = screen.ui;
  const Pen pen{.size = UI::NORMAL, .color = lit ? WHITE : Color(0.85, 0.92, 1, 0.7), .align = CENTRE};
  const std::string words = ui.t(key);
  const double wide = ui.canvas.width(words, pen) + 18;
  ui.canvas.box({at.x, at.y, wide, PILL}, {
      .fill = lit ? Color(0.25, 0.5, 0.9, 0.55) : black(0.4),
      .edge = lit ? Color(0.65, 0.85, 1) : Color(0.6, 0.75, 1, 0.35),
      .line = lit ? 1.5 : 1,
      .radius = 6,
  });
  ui.canvas.text({at.x + 9, at.y + 18}, words, {.size = UI::NORMAL, .color = pen.color});
  return wide + GAP;
}

void Combos::draw() {
  if (!hint || screen.ui.fingers()) return;  // it names keys
  const auto held = screen.hud->scaled();
  UI& ui = screen.ui;
  const Rect& free = screen.hud->places().free;
  const double half = free.bottom() / 2, middle = std::max<double>(free.x, free.middle().x - BESIDE);
  // Over the skills, where he looks, or over what was said in the chat. Where neither has room for all that may follow, what he pressed is enough.
  const auto room_for = [&](size_t ways) {
    const vec2 size(WIDE, HEAD + ROW * double(ways));
    const auto within = [&](double x, double width) { return screen.hud->fit(size, {x, half, width, free.bottom() - half}, {0, 1}); };
    const auto first = within(middle, std::min<double>(2 * BESIDE, free.right() - middle));
    return first ? first : within(free.x, WIDE);
  };
  size_t ways = hint.ways.size() + 1;
  auto found = room_for(ways);
  if (!found && ways > 1) found = room_for(ways = 1);
  if (!found) return;
  const Rect all = *found;
  double x = all.x, y = all.y + HEAD, right = x;
  if (!hint.done.empty()) right = ui.canvas.text({all.x, all.y + 20}, ui.t(hint.done) + "!", {.face = STRONG, .size = 20, .color = MOVE, .rim = 2});
  for (const std::string_view key : hint.lit) x += pill({x, y}, key, true);
  right = std::max(right, x);
  if (ways > 1) for (const Chain::Way& way : hint.ways) {
    y += ROW;
    double at = x;
    for (const std::string_view key : way.keys) if (!key.empty()) at += pill({at, y}, key, false);
    right = std::max(right, ui.canvas.text({at + 4, y + 18}, "→ " + ui.t(way.name), {.size = 13, .color = WAY, .rim = 1.5}));
  }
  screen.hud->take({all.x, all.y, right - all.x, all.h});
}

// ---- the list

std::vector<Combos::Row> Combos::rows() const {
  const std::string_view klass = screen.player->klass;
  std::vector<Row> all;
  if (klass == "razboinic")
    all = {{"click la sclipirea lamei", "lovitura următoare mai iute"},
           {"tot lanțul la timp", "Lovitură de final"},
           {"Shift (ține)", "scut; la timp: Parare"}};
  else if (klass == "asasin")
    all = {{"click la sclipirea pumnalului", "lovitura următoare mai iute"},
           {"tot lanțul la timp", "Lovitură de final"}};
  else
    all = {{"click la sclipire (spre finalul tragerii)", "următoarea vine imediat, mai iute"},
           {"a treia la timp", final_shot(klass)},
           {"un pas, după ce a plecat", "oprește tragerea (mergi liber)"}};
  for (const Scheme* s : class_schemes(klass)) all.push_back({s->keys, s->name});
  return all;
}

void Combos::draw_list(Room& room) const {
  room.gap = 0;
  for (const Row& row : rows()) {
    const Rect r = room.top(26);
    screen.ui.text({r.x + 4, r.y + 18}, row.keys, UI::NORMAL, LEFT_WORDS);
    screen.ui.text({r.x + names_at, r.y + 18}, row.name, UI::NORMAL, RIGHT_WORDS);
  }
}
}  // namespace

void add_combos(Screen& screen) {
  screen.ui.layers.add(UI::BETWEEN, [&screen, combos = std::make_shared<Combos>(screen)] { if (screen.player) combos->draw(); });
}
