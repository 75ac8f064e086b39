#include "game/people/goals/screen/goals_window.h"
#include "engine/base/contains.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/hub/screen/screen.h"
#include "game/people/companions/companions.h"
#include "game/people/goals/goals.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

namespace {
constexpr const char* WINDOW = "goals";
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);
constexpr const char* PORTRAITS[] = {"fox", "wolf", "slime", "c_drone", "t_demon"};  // whose portrait a pet has, in the order of PETS

/// How far it has come, as a ring: full ones turn to gold.
void ring(UI& ui, vec2 at, i64 now, i64 all) {
  const bool done = now >= all;
  ui.canvas.disc(at, 28, black(0.45));
  ui.canvas.arc(at, 26, 4, 0, TAU, white(0.07));
  if (now > 0) ui.canvas.arc(at, 26, 4, -PI / 2, TAU * double(now) / double(all), done ? UI::GOLD : Color(0.85, 0.62, 0.25));
  const std::string inside = done ? "✓" : phrase("%d/%d", now, all);
  const double letters = done ? 21 : inside.size() > 5 ? 10 : 13;
  const Color ink = done ? UI::GOLD.toward(WHITE, 0.3) : UI::TEXT;
  ui.canvas.text({at.x - 24, at.y + 0.37 * letters}, inside, {.face = STRONG, .size = letters, .color = ink, .align = CENTRE, .width = 48});
}

/// A name and a line or two beside what stands at its left.
void card(UI& ui, const Rect& r, const std::string& name, const std::string& about, Color edge, bool lit, double picture) {
  ui.row(r, edge, lit);
  const double left = r.x + 10 + picture, wide = r.right() - 10 - left;
  ui.canvas.text({left, r.y + 20}, ui.t(name), {.face = STRONG, .size = 14, .color = lit ? edge.toward(WHITE, 0.4) : UI::TEXT});
  ui.canvas.lines({left, r.y + 37}, ui.t(about), {.size = 11, .color = SOFT, .width = wide}, 14, 2);
}
}  // namespace

GoalsWindow::GoalsWindow(Screen& s) : screen(s) {
  s.windows->add({.name = WINDOW, .action = "goals", .title = "Jurnalul aventurierului", .size = {940, 620}, .fills = true});
  s.windows->page(WINDOW, OWN_GOALS, {
      .words = "Scopuri",
      .draw = [this](Room& r) { page(r, "goals", [this](Room& in) { goals(in); }); },
      .more = [this] {
        const GoalsReached* reached = me().pockets.find<GoalsReached>();
        return phrase("%d / %d", reached ? std::ssize(reached->ids) : 0, std::ssize(GOALS));
      },
  });
  s.windows->page(WINDOW, OWN_COMPANIONS, {
      .words = "Companioni",
      .draw = [this](Room& r) { page(r, "companions", [this](Room& in) { companions(in); trades(in); }); },
  });
  s.windows->page(WINDOW, OWN_MOUNTS, {
      .words = "Mount-uri",
      .draw = [this](Room& r) { page(r, "mounts", [this](Room& in) { mounts(in); }); },
  });
}
const Player& GoalsWindow::me() const { return *screen.player; }
void GoalsWindow::ask(const char* word, i64 n) const { screen.main.calls.send(SERVER, c_item{word, n}); }
void GoalsWindow::page(Room& room, const char* name, const std::function<void(Room&)>& draw) const { screen.ui.scroll(room, name, draw); }

void GoalsWindow::goals(Room& room) const {
  UI& ui = screen.ui;
  const Counted* counted = me().pockets.find<Counted>();
  const GoalsReached* reached = me().pockets.find<GoalsReached>();
  ui.cards(room, std::ssize(GOALS), 288, 98, [&](const Rect& r, i64 i) {
    const Goal& g = GOALS[size_t(i)];
    const bool done = reached && reached->has(g.key);
    ui.row(r, done ? UI::GOLD : UI::GOLD_DIM, done);
    ring(ui, {r.x + 38, r.middle().y}, done ? g.number : std::min(g.number, counted ? counted->of(g.count) : 0), g.number);
    const double left = r.x + 76, wide = r.right() - 10 - left;
    const Pen name{.face = STRONG, .size = 14, .color = done ? UI::GOLD.toward(WHITE, 0.25) : UI::TEXT};
    const Pen gives{.size = 11, .color = done ? UI::MUTED : UI::GOLD.toward(WHITE, 0.2), .width = wide};
    const std::string won = ui.t(goals::pays(g, "%s", "%s"));
    ui.canvas.text({left, r.y + 21}, ui.canvas.shortened(ui.t(g.name), name, wide), name);
    ui.canvas.lines({left, r.y + 39}, ui.t(g.about), {.size = UI::SMALL, .color = done ? UI::MUTED : SOFT, .width = wide}, 15, 2);
    ui.canvas.lines({left, r.bottom() + 4 - ui.canvas.lines_height(won, gives, 13, 2)}, won, gives, 13, 2);
  });
}

void GoalsWindow::companions(Room& room) const {
  UI& ui = screen.ui;
  const double key = ui.fingers() ? 44 : 28;
  const auto won = companions::pets_of(me());
  const Pet* now = me().pockets.find<Pet>();
  ui.cards(room, std::ssize(PETS), 288, 70 + key, [&](const Rect& r, i64 i) {
    const PetRow& pet = PETS[i];
    const bool mine = now && now->key == pet.key, owned = contains(won, &pet);
    const Color edge = mine ? UI::GREEN : UI::GOLD_DIM;
    card(ui, r, pet.name, pet.about, edge, mine, 66);
    portraits::draw(ui, ui.files, {r.x + 8, r.y + 10, 56, 56}, PORTRAITS[i], edge, {.round = true, .dim = !owned});
    const Rect button(r.x + 76, r.bottom() - key - 6, r.w - 84, key);
    if (!owned) ui.text({button.x, button.y + 18}, "Se deblochează din scopuri", UI::SMALL, UI::MUTED);
    else if (ui.button(button, mine ? "Trimite acasă" : "Cheamă", {.name = pet.name})) ask("pet", i);
  });
}

void GoalsWindow::trades(Room& room) const {
  UI& ui = screen.ui;
  const double key = ui.fingers() ? 44 : 28;
  const Job* job = me().pockets.find<Job>();
  room.skip(6);
  const Rect head = room.top(ui.fingers() ? 42 : 22);
  ui.heading({head.x, head.y + 17}, "Meseria", 17);
  const std::string costs = phrase("prima e gratuită; schimbarea: %d kreds, cu confirmare", TRADE_CHANGE * me().level);
  ui.text({head.x, head.y + (ui.fingers() ? 36 : 16)}, costs, UI::SMALL, SOFT, ui.fingers() ? LEFT : RIGHT, head.w);
  ui.cards(room, std::ssize(TRADES), 288, 64 + key, [&](const Rect& r, i64 i) {
    const Trade& trade = TRADES[i];
    const bool mine = job && job->key == trade.key;
    card(ui, r, trade.name, trade.about, mine ? UI::GOLD : UI::GOLD_DIM, mine, 0);
    const Rect button(r.x + 10, r.bottom() - key - 6, r.w - 20, key);
    if (mine) ui.text({button.x, button.y + 18}, "Meseria ta", UI::SMALL, UI::GOLD);
    else if (ui.button(button, "Alege meseria", {.name = trade.name})) ask("job", i);
  });
}

void GoalsWindow::mounts(Room& room) const {
  UI& ui = screen.ui;
  const double key = ui.fingers() ? 44 : 28;
  const auto owned = companions::mounts_of(me());
  const MountPick* pick = me().pockets.find<MountPick>();
  const bool picked = pick && !pick->key.empty();
  ui.paragraph(room, "Alege mount-ul folosit la următoarea încălecare (V). Dacă ești deja călare, descălecă și încalecă din nou.",
               {.size = UI::SMALL, .color = SOFT}, 18);
  const char* fastest = picked ? "Automat - cel mai rapid" : "✓ Automat - cel mai rapid";
  if (ui.button(room.top(ui.fingers() ? 44 : 34), fastest, {.off = !picked})) ask("mount_pick", -1);
  ui.cards(room, std::ssize(MOUNTS), 288, 58 + key, [&](const Rect& r, i64 i) {
    const MountRow& mount = MOUNTS[i];
    const bool chosen = picked && pick->key == mount.key, has = contains(owned, &mount);
    const std::string speed = phrase("Viteză: +%d%%", nearest(mount.speed * 100));
    card(ui, r, chosen ? "✓ " + ui.t(mount.name) : mount.name, speed, chosen ? UI::GREEN : UI::GOLD_DIM, chosen, 0);
    const Rect button(r.x + 10, r.bottom() - key - 6, r.w - 20, key);
    if (!has) ui.text({button.x, button.y + 18}, mount.price ? "Disponibil la negustor" : "Se deblochează din scopuri", UI::SMALL, UI::MUTED);
    else if (ui.button(button, chosen ? "Selectat" : "Alege mount-ul", {.off = chosen, .name = mount.name})) ask("mount_pick", i);
  });
}
