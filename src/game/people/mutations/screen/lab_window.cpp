#include "game/people/mutations/screen/lab_window.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/neon/screen/neon.h"
#include "game/ui/screen/asks.h"
#include "game/ui/windows/screen/service.h"

using namespace mutations;

namespace {
constexpr Color GREY{0.6, 0.62, 0.68}, MIXED{1, 0.55, 0.4}, SOFT{0.75, 0.77, 0.82};
}

LabWindow::LabWindow(Screen& s)
    : screen(s), ui(s.ui),
      pane(s.windows->add({
          .name = "lab",
          .title = "Laboratorul Doctoriței Vera",
          .size = {620, 500},
          .accent = {0.55, 0.9, 1},
          .draw = [this](Room& room) { draw(room); },
      })) {
  serve(s, pane, {"lab"});
}
void LabWindow::ask(const char* word, i64 n) {
  const double since = ui.seconds - asked_at;
  if (since < 0.5 || screen.connection.unheard(since)) return;  // a double click grafts one stage, not two; nor does one in a tunnel
  asked_at = ui.seconds;
  screen.main.calls.send(SERVER, c_item{word, n});
}

void LabWindow::draw(Room& room) {
  const double from = room.y;
  const Mutations& mine = mutations::of(*screen.player);
  std::vector<Tab> tabs;
  for (size_t i = 0; i < mine.at.size(); ++i) {
    const Mutations::Graft& g = mine.at[i];
    tabs.push_back({PLACES[i].name, g ? phrase("%s %d", FAMILIES[g.family].name, g.stage) : "", g ? FAMILIES[g.family].color : GREY});
  }
  ui.tabs(room, place, tabs);
  state(room, mine);
  const Mutations::Graft& here = mine.at[size_t(place)];
  for (int i = 0; i < std::ssize(FAMILIES); ++i) family(room, i, here);
  if (here) {
    const Rect foot = room.top(ui.fingers() ? 44 : 32), button = ui.fingers() ? foot : Rect(foot.right() - 270, foot.y, 270, foot.h);
    const i64 price = REMOVE_PRICE * here.stage;
    const ButtonOptions look{.style = screen.player->kreds >= price ? &Theme::button : &Theme::link};
    if (ui.sure(button, phrase("Scoate mutația (%d kreds)", price), "Sigur?", look)) ask("mut_remove", place);
  }
  pane.size = {screen.windows->width(620), room.y - from + 68};
}

void LabWindow::state(Room& room, const Mutations& mine) {
  const Mutations::Graft& here = mine.at[size_t(place)];
  const Color color = here ? FAMILIES[here.family].color : GREY;
  const Rect r = room.top(ui.fingers() ? 66 : 52);
  ui.canvas.box(r, {.fill = color.faded(0.14), .edge = color.faded(0.5), .line = 1, .radius = 6});
  std::string text = "Nicio mutație aici. Genele unei familii schimbă locul acesta pentru totdeauna.";
  if (here) {
    text = phrase("%s: %s, treapta %d din %d - %s", PLACES[place].name, FAMILIES[here.family].name, here.stage, Mutations::STAGES,
                  in_words(here.family, here.stage, place));
  }
  ui.canvas.lines({r.x + 14, r.y + 22}, ui.t(text), {.size = 13, .color = here ? color.toward(WHITE, 0.4) : SOFT, .width = r.w - (here ? 124 : 28)}, 18, 3);
  if (here) neon::steps(ui.canvas, {r.right() - 94, r.y + 14, 80, 8}, int(here.stage), int(Mutations::STAGES), color);
  const i64 more = mine.families() - 1;
  if (more > 0) {
    ui.paragraph(room, phrase("Corpul tău e instabil: %d familii, darurile −%d%%. Uneori se strică imaginea pe tine.", more + 1, WEAKENED * more),
                 {.size = 12, .color = MIXED});
  } else {
    ui.paragraph(room, phrase("Fiecare loc ia o singură familie. "
                              "Familii diferite în locuri diferite fac corpul instabil (darurile −%d%% pe familie în plus).", WEAKENED),
                 {.size = 12, .color = UI::MUTED});
  }
}

/// Only a family that fits there offers its next stage.
void LabWindow::family(Room& room, int number, const Mutations::Graft& here) {
  const Family& f = FAMILIES[number];
  const bool phone = ui.fingers(), own = here.family == number, top = own && here.stage == Mutations::STAGES, fits = (own || !here) && !top;
  const auto id = ui.in(f.name);
  const Rect r = room.top(!fits ? 56 : phone ? 118 : 66);
  const i64 has = screen.player->bag.held(f.gene);
  ui.row(r, f.color, own);
  ui.canvas.fill({r.x + 1, r.y + 5, 4, r.h - 10}, f.color.faded(!here || own ? 1 : 0.45));
  ui.canvas.text({r.x + 16, r.y + 22}, ui.t(phrase("%s  -  ai %d gene", f.name, has)), {.face = STRONG, .size = 14, .color = f.color.toward(WHITE, 0.2)});
  if (!fits) return ui.text({r.x + 16, r.y + 43}, top ? std::string("Treapta cea mai înaltă.") : phrase("Din: %s", f.where), 12, SOFT, LEFT, r.w - 30);
  const i64 stage = here.stage + 1, cost = PLACES[place].cost[here.stage];
  const double wide = phone ? r.w - 28 : 128;
  const std::string next = phrase("Treapta %d: %d gene - %s", stage, cost, in_words(number, stage, place));
  ui.canvas.lines({r.x + 16, r.y + 41}, ui.t(next), {.size = 12, .color = UI::TEXT, .width = r.w - (phone ? 30 : 180)}, 15, 2);
  const Rect button(r.right() - wide - 14, r.bottom() - (phone ? 50 : 51), wide, phone ? 44.0 : 36.0);
  if (asks(ui, button, "Grefează", has >= cost, {.style = &Theme::main})) ask("mutate", place * 4 + number);
}
