#include "game/ui/keys/screen/key_help.h"
#include "engine/canvas/seldom.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double ROW = 26, WHAT = 190;  // a row's height; where the words begin

struct Line {
  std::vector<std::string> keys;
  std::string what;
};

/// More than the key's own name, for windows that offer more than it says.
std::string what_opens(const Screen& screen, std::string_view action) {
  constexpr std::pair<std::string_view, std::string_view> MORE[] = {
      {"skills", "skill-uri: nivele, Maestru, Perfect"},
      {"group", "grupul (invită, ieși)"},
      {"guild", "ghilda și avanposturile lumii (/g text: chat de ghildă)"},
      {"sub", "subclasa: alege, crește skill-urile"},
      {"market", "piața satului: cumpără / vinde între jucători"},
      {"guide", "alege misiunea urmărită sau oprește săgețile de drum"},
      {"map", "harta lumii (sau clic pe hartă): trage, mărește, pune un semn"},
  };
  for (const auto& [of, text] : MORE) if (of == action) return std::string(text);
  if (action == "cook") return phrase("gătit și mâncare (%s la foc de tabără; lângă apă: pescuit; cu o hartă: comoara)", screen.keys.name_of("talk"));
  return std::string(screen.keys.label(action));
}

/// Whoever makes a key do something adds it here. Windows that have a key come by themselves.
std::vector<Line> lines(const Screen& screen) {
  const auto key = [&](std::string_view action) { return screen.keys.name_of(action); };
  std::vector<Line> all{
      {{key("up"), key("left"), key("down"), key("right")}, "mers"},
      {{key("jump")}, "săritură"},
      {{"click stânga", key("attack")}, "lovitură (click la sclipirea lamei: lanț)"},
      {{key("shield")}, "scut / blocare (ține; la timp: parare)"},
      {{key("sk1"), key("sk2"), key("sk3"), key("sk4"), key("sk5"), key("sk6")}, "skill-uri (5 și 6: drumul ales)"},
      {{key("sk7"), key("sk8"), key("sk9")}, "skill-urile subclasei (de la nivelul 20)"},
      {{"click pe un monstru"}, "îl alegi ca țintă (Esc: renunți)"},
      {{key("talk")}, "vorbește (negustor, fierar, căpitan; Paznicul Criptei: unde e cripta)"},
      {{key("take")}, std::string(screen.keys.label("take"))},
      {{key("mount")}, std::string(screen.keys.label("mount"))},
      {{key("pot1"), key("pot2")}, "poțiune de viață / de energie"},
      {{"click dreapta", key("cam_l"), key("cam_r")}, "rotește camera"},
      {{"rotița"}, "apropie / depărtează camera"},
  };
  for (const Windows::Pane* p : screen.windows->with_keys()) all.push_back({{key(p->action)}, what_opens(screen, p->action)});
  all.insert(all.end(), {
      {{"Enter"}, "scrii celorlalți (/ arată comenzile)"},
      {{"/sat"}, "(scris în chat) te întoarce în sat dacă te-ai blocat"},
      {{"F2"}, "calitatea graficii"},
      {{"F9"}, "canalul următor (CH1, CH2...)"},
      {{"F10"}, "schimbă personajul"},
      {{"F11"}, "ecran complet"},
      {{"Esc"}, "setări: sunet, grafică, taste (Esc închide)"},
  });
  return all;
}

/// Left of the skills, or over them: the key that tells all others; over it, as long as he is new, the first ones he needs. Adds where they stand.
void draw_corner(Screen& screen, std::vector<Rect>& written) {
  constexpr double ROW = 24, FIRST_KEYS = 290;  // units that these need
  UI& ui = screen.ui;
  const Rect skills = screen.fight->skills.ground();
  const bool is_new = screen.player->level <= 1;
  const Color ink = UI::TEXT.faded(is_new ? 1 : 0.75);  // later it only reminds
  const auto key = [&](std::string_view action) { return screen.keys.name_of(action); };
  const auto draw = [&](double y, std::initializer_list<Line> row) {
    double x = 16;
    for (const Line& line : row) {
      for (const std::string& name : line.keys) x += ui.key_cap({x, y}, ui.t(name), 11) + 4;
      x = ui.canvas.text({x + 4, y + 13}, ui.t(line.what), {.size = UI::SMALL, .color = ink, .rim = 2}) + 16;
    }
    written.push_back({16, y, x - 32, 18});
  };
  const bool over = is_new && skills.x < FIRST_KEYS;
  const double y = over ? skills.y - 4 - ROW : ui.size().y - 33;
  if (!is_new) return draw(y, {{{key("help")}, skills.x < 120 ? "" : "toate tastele"}});
  draw(y, {{{key("help")}, "toate tastele"}, {{"Enter"}, "scrie"}});
  draw(y - ROW, {{{key("talk")}, "vorbește"}, {{key("bag")}, "inventar"}});
  draw(y - 2 * ROW, {{{key("up"), key("left"), key("down"), key("right")}, "mers"}, {{"click stânga"}, "lovitură"}});
}
}  // namespace

void add_key_help(Screen& screen) {
  UI& ui = screen.ui;
  Windows::Pane& pane = screen.windows->add({.name = "help", .action = "help", .title = "Taste", .stands = LEFT});
  pane.opened = [&screen, &ui, &pane] {
    double wide = 0;
    const std::vector<Line> all = lines(screen);
    for (const Line& line : all) wide = std::max(wide, ui.canvas.width(ui.t(line.what), {.size = UI::NORMAL}));
    pane.size = {WHAT + wide + 50, screen.windows->fitting(70 + ROW * double(all.size()))};
  };
  pane.draw = [&screen, &ui](Room& window) {
    ui.scroll(window, "all", [&](Room& room) {
      room.gap = 0;
      for (const Line& line : lines(screen)) {
        const Rect row = room.top(ROW);
        double x = row.x;
        for (const std::string& key : line.keys) x += ui.key_cap({x, row.y + 3}, ui.t(key), UI::SMALL) + 4;
        ui.text({row.x + WHAT, row.y + 17}, line.what, UI::NORMAL);
      }
    });
  };
  struct Corner {
    Seldom part{0.25};
    std::vector<Rect> written{};
  };
  ui.layers.add(UI::HUD, [&screen, &ui, corner = std::make_shared<Corner>()] {
    if (!screen.player || ui.fingers() || ui.writing() || screen.windows->is_open("help")) return;
    const auto held = screen.hud->scaled();
    corner->part.show(ui.canvas, {0, 0, ui.size().x, ui.size().y}, ui.seconds, [&] {
      corner->written.clear();
      draw_corner(screen, corner->written);
    });
    for (const Rect& r : corner->written) screen.hud->take(r);
  });
}
