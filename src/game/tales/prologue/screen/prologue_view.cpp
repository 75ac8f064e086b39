#include "game/tales/prologue/screen/prologue_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/prologue/prologue.h"
#include "game/things/requests/requests.h"
#include "game/things/runes/runes.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color CYAN{0.35, 0.9, 1.0};
constexpr double SIGN_SEEN = 65;  // metres
constexpr const char* OPTIONS[] = {"Scânteie aurie - +1 daună la o lovitură normală, cel mult o dată la 3 s.",
                                   "Licăr turcoaz - +1 viață la o lovitură normală, cel mult o dată la 3 s."};
constexpr const char* STORY =
    "Un circuit de neon însurat cu o rună veche. Nu se suportă, dar nici nu se lasă. Pot potoli o singură scânteie din cearta lor și o pun pe arma ta.";
constexpr const char* FREE =
    "Runa de început e din partea casei: de la nivelul 2, pe orice armă fără gravură. Nici kreds, nici materiale, nici sarcini. Alege o scânteie pentru arma din mână.";
constexpr const char* LIMITS =
    "Rună de început: bonus fix, fără creștere cu nivelul, doar contra monștrilor. Nu formează hibrizi. O gravură avansată o înlocuiește.";

std::string line(const Player& me) {
  switch (prologue::stage(me)) {
    case Prologue::SIGN: return "Prima scânteie · 1/3: cercetează semnul de lângă fântână (G).";
    case Prologue::FRAGMENTS: return phrase("Prima scânteie · 2/3: fragmente din gelatine %d / 3.", me.pockets.find<Prologue>()->fragments);
    case Prologue::BACK: return "Prima scânteie · 3/3: du fragmentele lui Aurel (G).";
    default: return {};
  }
}

void lead(const Player& me, Guide::Goals& goals) {
  Guide::Goal goal{
      .id = "prologue",
      .title = "Prima scânteie",
      .state = Guide::UNDER_WAY,
      .giver = "Gravorul Aurel",
      .where = "Vale · centrul satului",
      .about = "Prima scânteie · urmează obiectivul și revino la Aurel.",
  };
  switch (prologue::stage(me)) {
    case Prologue::SIGN:
      goal.name = "Semnul de lângă fântână";
      goal.at = prologue::SIGN;
      break;
    case Prologue::FRAGMENTS:
      goal.name = "Fragmente din gelatine";
      goal.kind = "slime";
      break;
    case Prologue::BACK:
      goal.name = "Gravorul Aurel";
      goal.at = prologue::AUREL_APPROACH;
      break;
    default: return;
  }
  goals.push_back(std::move(goal));
}

class PrologueView {
 public:
  explicit PrologueView(Screen& s);

 private:
  void ask(const char* word, i64 n = 0) { screen.main.calls.send(SERVER, c_item{word, n}); }
  bool talk(const Player& me);
  void draw_choice(Room& room);
  void draw_sign();
  vec3 sign() const { return screen.main.world.ground.on_ground({prologue::SIGN.x, 0, prologue::SIGN.y}, 0.04); }
  bool sees_sign(const Player& me) const { return prologue::stage(me) == Prologue::SIGN && distance(me.position(), sign()) < SIGN_SEEN; }

  Screen& screen;
  Windows::Pane& pane;
  double turned = 0;     // of the sign
  bool brought = false;  // he came with the fragments: the panel tells their story
};

PrologueView::PrologueView(Screen& s)
    : screen(s),
      pane(s.windows->add({
          .name = "spark",
          .title = "Prima scânteie",
          .size = {620, 380},
          .draw = [this](Room& room) { draw_choice(room); },
          .first = true,
          .stays = [&s] { return s.player && !s.player->dead && prologue::at_aurel(*s.player); },
      })) {
  s.tracker->tell.add(Tracker::PROLOGUE, [&s](Tracker::Lines& lines) {
    if (std::string words = s.player ? line(*s.player) : ""; !words.empty()) lines.push_back({"✦", std::move(words), CYAN.toward(WHITE, 0.3)});
  });
  s.guide->goals.add(Guide::PROLOGUE, [&s](Guide::Goals& goals) { if (s.player) lead(*s.player, goals); });
  s.interaction.at_places.add(Interaction::PROLOGUE, [this](const Player& me) {
    if (prologue::stage(me) != Prologue::SIGN || !prologue::near_sign(me)) return false;
    ask("prologue_inspect");
    return true;
  });
  s.interaction.at_places.add(Interaction::ENGRAVER, [this](const Player& me) { return talk(me); });
  if (!s.interaction.knows("runes")) s.interaction.with("runes", [](const Person&) {});  // he is named as one who answers
  s.steps[Screen::AFTER_BODIES].add(Screen::SIGNS, [this](double dt) {
    turned += 0.5 * dt;
    draw_sign();
  });
  s.hud->words.add(Hud::ABOUT, [this](const Player& me) {
    const char* words = prologue::near_sign(me) ? "G - Cercetează semnul" : "Semnul de lângă fântână";
    if (sees_sign(me)) screen.hud->say({.at = sign() + vec3(0, 1.3f, 0), .text = words, .color = CYAN, .key = prologue::near_sign(me)});
  });
}

/// At Aurel's: the fragments first, then what he engraves for nothing.
bool PrologueView::talk(const Player& me) {
  if (me.dead || !prologue::at_aurel(me)) return false;
  brought = prologue::stage(me) == Prologue::BACK;
  if (brought) ask("prologue_finish");
  screen.windows->open("spark");
  return true;
}

void PrologueView::draw_choice(Room& room) {
  UI& ui = screen.ui;
  if (!screen.player) return;
  const Player& me = *screen.player;
  const double from = room.y;
  room.gap = 0;
  if (brought) {
    ui.paragraph(room, STORY, {.size = UI::NORMAL, .color = UI::TEXT}, 22);
    room.skip(10);
  }
  const bool engraved = prologue::engraved(me);
  ui.paragraph(room, engraved ? prologue::ENGRAVED : FREE, {.size = UI::NORMAL, .color = UI::TEXT}, 22);
  room.skip(10);
  ui.paragraph(room, LIMITS, {.size = UI::SMALL, .color = UI::MUTED}, 19);
  room.skip(14);
  for (i64 n = 0; n < std::ssize(OPTIONS); ++n) {
    const Rect place = room.top(44);
    const std::string words = ui.t(OPTIONS[n]);
    const size_t name = ui.canvas.width(words, {.size = UI::NORMAL}) > place.w - 40 ? words.find(" - ") : words.npos;  // on a phone what it does stands below
    const bool taken = ui.button(place, std::string_view(words).substr(0, name), {.off = engraved || me.level < prologue::FREE_FROM, .raw = true, .name = OPTIONS[n]});
    ui.canvas.box({place.x + 6, place.y + 6, 4, place.h - 12}, {.fill = runes::find(prologue::STARTERS[n])->color, .radius = 2});
    if (name != words.npos) {
      room.skip(6);
      ui.paragraph(room, std::string_view(words).substr(name + 3), {.size = UI::SMALL, .color = UI::TEXT}, 18);
    }
    if (taken) {
      ask("prologue_choice", n);
      screen.windows->shut("spark");
    }
    room.skip(8);
  }
  if (ui.button(room.top(38), "Mai târziu - vezi gravurile avansate")) {
    screen.windows->shut("spark");
    screen.windows->open("runes");
  }
  pane.size = {screen.windows->width(620), room.y - from + 76};
}

void PrologueView::draw_sign() {
  if (!screen.player || !sees_sign(*screen.player)) return;
  Radiance& lights = screen.fight->vfx.lights;
  lights.sign(Sign::CIRCLE, lights.lay(sign(), 0.6), Vfx::linear(CYAN) * 1.6, 1, turned, 1);
}
}  // namespace

void add_prologue(Screen& screen) { screen.features.make<PrologueView>(screen); }
