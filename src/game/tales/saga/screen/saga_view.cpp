#include "game/tales/saga/screen/saga_view.h"
#include "engine/base/switches.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/screen/known.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/saga/saga.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--choice=0", "answers the story's questions"};
constexpr Color GOLD{1, 0.85, 0.55};

class SagaView {
 public:
  explicit SagaView(Screen& s);

 private:
  void draw_choice();
  void answer(i64 n);
  void lead(const Player& me, Guide::Goals& goals) const;
  Screen& screen;
  std::optional<s_choice> asked;
};

SagaView::SagaView(Screen& s) : screen(s) {
  s.tracker->tell.add(Tracker::SAGA, [&s](Tracker::Lines& lines) {
    if (std::string words = s.player ? saga::line(*s.player) : ""; !words.empty()) lines.push_back({"", std::move(words), GOLD});
  });
  s.guide->goals.add(Guide::SAGA, [this](Guide::Goals& goals) { if (screen.player) lead(*screen.player, goals); });
  s.quit_window->reasons.add(QuitWindow::SAGA, [&s]() -> std::optional<QuitWindow::Reason> {
    constexpr std::string_view SCROLL = "📜 ";
    const std::string words = s.ui.t(saga::line(*s.player));
    if (words.empty()) return {};
    return QuitWindow::Reason{words.substr(words.starts_with(SCROLL) ? SCROLL.size() : 0), -1, QuitWindow::VIOLET};
  });
  s.interaction.with("saga", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"saga", 0}); });
  s.main.calls.on<s_choice>([this](Peer, const s_choice& m) {
    asked = m;
    if (const std::string given = screen.main.args.text("--choice="); !given.empty()) answer(to_whole(given));
  });
  s.forgets.add([this] { asked.reset(); });
  s.ui.layers.add(UI::ASKING, [this] { if (asked && screen.player && !screen.windows->is_open("mission")) draw_choice(); });
}

void SagaView::answer(i64 n) {
  screen.main.calls.send(SERVER, c_item{"saga_choice", n});
  asked.reset();
}

void SagaView::draw_choice() {
  UI& ui = screen.ui;
  const double wide = std::min(520.0, ui.size().x - 24.0), key = ui.fingers() ? 48 : 40, note = 24;
  const Rect card(std::round((ui.size().x - wide) / 2), 96, wide, 62 + 2 * (key + note + 8));
  ui.panel(card, UI::GOLD, "");
  Room room({card.x + 16, card.y + 12, wide - 32, card.h - 24}, 8);
  const Pen title{.face = STRONG, .size = 15, .color = UI::GOLD.toward(WHITE, 0.3), .align = CENTRE, .width = room.w};
  ui.canvas.lines({room.x, room.y + 18}, ui.t(asked->title), title, 18, 2);
  room.skip(34);
  const auto pressed = [&](const std::string& answer) {  // what it brings stands under it, in brackets in the answer: all of it must be read
    const std::string words = ui.t(answer);
    const size_t brings = std::min(words.find(" ("), words.size());
    const Rect r = room.top(key + note);
    const std::string below = words.substr(std::min(brings + 1, words.size()));
    ui.canvas.text({r.x, r.bottom() - 6}, below, {.size = UI::NORMAL, .color = UI::TEXT, .align = CENTRE, .width = r.w});
    return ui.button({r.x, r.y, r.w, key}, words.substr(0, brings), {.style = &Theme::main, .raw = true});
  };
  const bool a = pressed(asked->a), b = pressed(asked->b);
  if (a || b) answer(a ? 0 : 1);
}

void SagaView::lead(const Player& me, Guide::Goals& goals) const {
  const saga::Target to = saga::target(me);
  if (!to) return;
  const std::string asked(saga::asked(me));
  constexpr const char* NAME = "Sigiliul Celor Trei";  // what it asks is the tracker's next line
  Guide::Goal goal{.id = "saga", .name = to.kind.empty() ? NAME : phrase("Saga: %s", kind_of(to.kind).name), .kind = std::string(to.kind), .title = NAME};
  goal.state = asked.empty() ? Guide::OFFERED : Guide::UNDER_WAY;
  goal.giver = person("captain").name;
  goal.where = "Traseu spre obiectivul activ";
  goal.about = asked.empty() ? "Începe saga Sigiliul Celor Trei la Căpitanul Radu." : asked;
  const World& world = screen.main.world;
  for (const Person& p : PEOPLE) {
    if (to.place != p.id) continue;
    goal.at = p.at;
    goal.giver = p.name;
    goal.where = to.place == "broker" ? "Cybercity · piața centrală"
               : to.place == "ilinca" ? "Junglă · ieșirea defileului"
                                      : "Vale · centrul satului";
  }
  if (to.place == "ruin") goal.at = saga::ruin_at(world);
  const auto flat = [](const dvec3& at) { return dvec2(at.x, at.z); };
  if (to.place == "crypt_entry") {
    goal.giver = person("crypt").name;
    goal.where = "Destinație: Cripta · vestul Văii";
    goal.at = flat(world.ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 3));
  }
  if (to.place == "tower") {
    goal.where = "Destinație: Turnul Demonilor · nord-estul Văii";
    goal.at = flat(world.ground.tower.world(0, 0, -TowerShape::HALF - 8));
  }
  goals.push_back(std::move(goal));
}
}  // namespace

void add_saga(Screen& screen) { screen.features.make<SagaView>(screen); }
