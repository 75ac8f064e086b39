// Pages of the canvas: painters, letters, widgets.
#pragma once
#include <filesystem>
#include "game/door/screen/load_screen.h"
#include "game/door/screen/login.h"
#include "pages.h"

struct WidgetPages {
  Store folder{std::filesystem::temp_directory_path() / "ulmaro-gallery"};
  SettingsFile settings{folder, "settings.cfg"};
  Arguments arguments{"--lang=ro"};
  UI ui;
  std::string name = "Făt_Frumos", empty, password = "dor de ducă", note = "Un text mai lung decât locul lui, ca să se vadă cum alunecă sub caret";
  bool remember = true, sound = false, night = true;
  int tab = 1, kind = 2;
  i64 turned = 0;
  int language = 0, shadows = 2;
  double volume = 70, scale = 1.15;
  std::string pressed_link;

  WidgetPages(Gallery& g) : ui(g.window, g.files, settings, arguments) {}

  void ground() {
    const vec2 s = ui.size();
    ui.canvas.fade({0, 0, s.x, s.y}, {0.30, 0.36, 0.34}, {0.36, 0.40, 0.40}, {0.25, 0.22, 0.16}, {0.30, 0.27, 0.19});
  }
  void page(const std::function<void()>& draw) {
    ui.layers = {};
    ui.layers.add(0, [this, draw] {
      ground();
      draw();
    });
    ui.frame(1.0 / 60);
  }
  void press(vec2 at, bool down = true) {
    ui.take({.kind = Event::MOVE, .at = at});
    ui.take({.kind = Event::BUTTON, .down = down, .at = at});
  }

  void states() {
    static constexpr std::string_view STATES[] = {"repaus", "sub cursor", "apăsat", "oprit", "focus"};
    const Rect valley(24, 24, 700, 400), neon(748, 24, 508, 400);
    ui.panel(valley, UI::GOLD, "Setări", "Ferestrele Văii");
    for (int i = 0; i < 5; ++i) {
      const double x = valley.x + 20 + i * 133;
      const State state = i == 4 ? REST : State(i);
      ui.text({x, valley.y + 76}, STATES[i], UI::SMALL, UI::MUTED, CENTRE, 125);
      ui.look(VALLEY.button, {x, valley.y + 88, 125, 32}, state, i == 4, "Anulează");
      ui.look(VALLEY.main, {x, valley.y + 134, 125, 42}, state, i == 4, "Primește");
      ui.look(VALLEY.line, {x, valley.y + 192, 125, 36}, state, i == 4, "Ileana", LEFT);
      ui.look(VALLEY.link, {x, valley.y + 240, 125, 28}, state, i == 4, "Ai uitat parola?");
      ui.slot({x + 38, valley.y + 276, 50, 50}, i == 1 ? UI::GREEN : i == 2 ? UI::BLUE : UI::GOLD_DIM, i == 1 || i == 2);
    }
    ui.row({valley.x + 20, valley.y + 340, 320, 26}, UI::GOLD, true);
    ui.text({valley.x + 32, valley.y + 358}, "Limba", 13, UI::GOLD.toward(WHITE, 0.35));
    ui.text_raw({valley.x + 20, valley.y + 358}, "română", 13, UI::MUTED, RIGHT, 308);
    ui.bar({valley.x + 360, valley.y + 345, 150, 16}, 0.7, {0.85, 0.62, 0.25}, "70%");
    ui.bar({valley.x + 530, valley.y + 345, 150, 16}, 0.35, {0.78, 0.13, 0.11}, "1.127 / 3.220", 11, 10);
    ui.weave({valley.x + 6, valley.bottom() - 24, valley.w - 12, 18});
    ui.neon_panel(neon, {0.302, 0.878, 1}, "DISPOZITIV DE DECRIPTARE");
    Room room(neon.in(18, 60));
    ui.paragraph(room, "Cartela 7 din 20 · sigiliul V77\n\n„Orașul n-a căzut din cer. L-am chemat noi, cu firul roșu al bunicii și cu o antenă.”",
                 {.color = {0.80, 0.93, 1}, .shadow = 0}, 21);
    ui.neon_weave({neon.x + 18, neon.bottom() - 40, neon.w - 36, 18}, Color(0.302, 0.878, 1, 0.35));
    // Over the world.
    ui.glass({24, 460, 300, 74}, UI::GOLD, 0.46);
    ui.heading({40, 486}, "Făt_Frumos", 15);
    ui.bar({40, 496, 268, 14}, 0.72, {0.78, 0.13, 0.11}, "2.318 / 3.220", 11);
    ui.bar({40, 516, 268, 5}, 0.55, {0.25, 0.55, 0.95});
    double x = 350;
    for (const char* key : {"G", "Space", "F7"}) x += ui.key_cap({x, 470}, key) + 8;
    for (int i = 0; i < 5; ++i) {
      const Rect r(350 + i * 60, 500, 50, 50);
      ui.slot(r, UI::GOLD, true);
      ui.canvas.box(r.in(3), {.fill = {0.35, 0.12, 0.08}, .lower = {0.85, 0.3, 0.2}, .radius = 3});
      ui.pie(r.in(3), i * 0.25);
    }
    ui.divider({350, 580}, 290);
    ui.boxed({24, 556, 300, 40}, {0.1, 0.08, 0.06, 0.9}, UI::GOLD_DIM);
    ui.shade_right({900, 460, 350, 120});
    ui.shade_right({900, 460, -150, 120});
    ui.canvas.text({860, 500}, "★ Știma Apelor  Nv. 31", {.face = STRONG, .size = 15, .rim = 2});
    ui.canvas.text({860, 530}, "-128  Lup bătrân", {.face = STRONG, .size = 22, .color = {1, 0.45, 0.35}, .rim = 2});
    ui.logo({720, 560}, 64);
  }

  void letters() {
    ui.panel({20, 20, 820, 680}, UI::GOLD, "Litere și semne", "ă â î ș ț · Ă Â Î Ș Ț");
    double y = 92;
    for (const double size : {10.0, 11.0, 12.0, 13.0, 14.0, 16.0, 19.0, 24.0, 30.0}) {
      for (const Face face : {BODY, STRONG, TITLE})
        ui.canvas.text({44 + 260.0 * int(face), y}, size > 16 ? "Țară și vânt" : "Înțeleptul își știe țara", {.face = face, .size = size});
      y += size + 15;
    }
    ui.canvas.text({44, y}, "if (0x2F != B8) return 01234567;  Terminalul D77", {.face = MONO, .size = 14});
    ui.canvas.text({480, y}, "SIGILIU 0x77  ≥ █▓▒░", {.face = MONO_STRONG, .size = 14});
    for (int i = 0; i < 3; ++i)
      ui.canvas.text({44, y + 34 + i * 32}, "✓✔✕★♛♚⚑⚔⚡◆◈☺☠❄➜✦⚲☀☾▶↻⌖⌁⟲⟋⤒ 🔒🍲🎣🏆📢🎁📜🗺🛡 ♥", {.size = 14.0 + 4 * i, .color = UI::GOLD.toward(WHITE, 0.2)});
    for (int i = 0; i < 6; ++i)
      ui.canvas.text({880, 70 + 46 * i}, i % 2 ? "-128  Lup bătrân" : "★ Știma Apelor  Nv. 31",
                     {.face = STRONG, .size = 12.0 + 3 * i, .color = i % 2 ? Color(1, 0.45, 0.35) : WHITE, .rim = 2});
    const Rect column(880, 360, 340, 300);
    ui.glass(column, UI::GOLD, 0.6);
    Pen pen{.size = 13, .width = column.w - 24};
    static constexpr std::string_view LONG = "Se rupe la margine, între cuvinte; un-cuvânt-prea-lung-pentru-rândul-lui-se-rupe-unde-trebuie, iar restul merge mai departe.";
    double at = column.y + 26;
    for (const Align align : {LEFT, CENTRE, RIGHT}) {
      pen.align = align;
      at += ui.canvas.lines({column.x + 12, at}, LONG, pen, 18) + 10;
    }
    pen.align = LEFT;
    ui.canvas.lines({column.x + 12, at}, LONG, pen, 18, 2);
  }

  /// What windows with many things are made of, in both worlds.
  void lists() {
    const auto window = [this](const Rect& r, bool neon) {
      const auto own = ui.in(neon);
      const auto worn = ui.wearing(neon ? neon_theme(UI::NEON) : VALLEY);
      neon ? ui.neon_panel(r, UI::NEON, "TERMINAL // LISTE") : ui.panel(r, UI::GOLD, "Liste", "rânduri, carduri, file");
      Room room(Rect(r.x + 16, r.y + 56, r.w - 32, r.h - 72));
      ui.tabs(room, tab, {{"Ocolul tău", "12/30"}, {"Tabăra ta"}, {"Atacă", {}, UI::RED}, {"Cete"}});
      ui.tabs(room, kind, {{"Numele"}, {"Arma"}, {"Aura"}, {"Companionul"}, {"Montura"}, {"Mutațiile"}, {"Podoabe"}, {"Relicve"}, {"Urme"}, {"Sigilii"}});
      ui.cards(room, 3, 170, 44, [&](const Rect& card, i64 i) {
        const bool armed = ui.armed("card");
        ui.row(card, armed ? UI::RED : UI::GOLD_DIM, armed);
        ui.text({card.x + 12, card.y + 27}, armed ? "Încă o dată" : phrase("Cardul %d", i + 1), 14);
        ui.twice("card", ui.area(card, "press").clicked);
      });
      ui.sure(room.bottom(36), "Eliberează", "Sigur?");
      ui.line(room.bottom(36), empty, {.hint = neon ? "V77UL{...}" : "preț (kreds)", .digits = !neon, .style = neon ? &Theme::code : &Theme::line});
      ui.pages(room, "rows", turned, 23, 30, [&](const Rect& row, i64 i) {
        ui.row(row, neon ? UI::NEON : UI::GOLD_DIM, ui.area(row, "row").over);
        ui.text({row.x + 12, row.y + 20}, phrase("Rândul %d", i + 1), 13);
      });
    };
    window({24, 24, 604, 672}, false);
    window({652, 24, 604, 672}, true);
  }

  void controls() {
    const vec2 size = ui.size();
    const Rect window(clamp(size.x / 2 - 300, 8, 400), 24, std::min(600.f, size.x - 16), size.y - 48);
    ui.panel(window, UI::GOLD, "Comenzi", "toate sunt vii");
    ui.scroll({window.x + 20, window.y + 64, window.w - 34, window.h - 84}, "all", [&](Room& room) {
      const auto two = [&](double height) { Room row(room.top(height), 12); const Rect a = row.left((row.w - 12) / 2); return std::pair(a, Rect(row)); };
      auto [a, b] = two(36);
      ui.line(a, name, {.hint = "Numele", .most = 16});
      ui.line(b, empty, {.hint = "3-16: litere, cifre, _"});
      std::tie(a, b) = two(36);
      ui.line(a, password, {.hidden = true});
      ui.line(b, note);
      std::tie(a, b) = two(34);
      static constexpr std::string_view LANGUAGES[] = {"Română", "English"}, SHADOWS[] = {"fără", "joase", "înalte", "foarte înalte"};
      ui.choice(a, language, LANGUAGES, {.raw = true});
      ui.choice(b, shadows, SHADOWS, {.tip = "Umbrele mai fine cer o placă video mai bună."});
      std::tie(a, b) = two(24);
      ui.check(a, "Ține-mă minte", remember);
      ui.check(b, "Sunet în fundal", sound);
      std::tie(a, b) = two(24);
      ui.slider(a, volume, 0, 100, 5);
      ui.slider(b, scale, 0.8, 1.4);
      std::tie(a, b) = two(34);
      ui.button(a, "Anulează", {.tip = "Închide fereastra fără să schimbe nimic."});
      ui.toggle(b, "Noapte", night);
      ui.button(room.top(42), "Primește", {.style = &Theme::main});
      room.skip(6);
      constexpr const char* TERMS =
          "Am cel puțin 16 ani și accept [url=terms]Termenii de utilizare[/url] și [url=privacy]Politica de confidențialitate[/url]. "
          "[b]Cuvinte tari[/b] și [color=#7fd0ff]colorate[/color], rupte în rânduri.";
      const std::string link = ui.rich(room, TERMS, VALLEY.text);
      if (!link.empty()) pressed_link = link;
      if (!pressed_link.empty()) ui.paragraph(room, "apăsat: " + pressed_link, {.size = 12, .color = UI::GREEN});
      const Rect grid = room.top(3 * 58 - 8);
      for (int i = 0; i < 18; ++i) {
        const Rect r = cell(grid, 6, 50, i);
        const auto scope = ui.in(i);
        const Touch touch = ui.area(r, "cell");
        ui.slot(r, touch.over ? UI::GOLD : UI::GOLD_DIM, touch.over);
        ui.text_raw({r.x, r.y + 30}, std::to_string(i + 1), 12, UI::MUTED, CENTRE, r.w);
      }
      for (int i = 0; i < 8; ++i) {
        const Rect row = room.top(28);
        ui.row(row);
        ui.text_raw({row.x + 12, row.y + 19}, phrase("Rândul %d", i + 1), 13);
      }
    });
  }
};

/// The screens before the game, in the sizes of a desk, a large screen, an old one and a phone.
inline void add_door(Gallery& gallery, const std::shared_ptr<WidgetPages>& pages) {
  struct Size { const char* name; int width, height; };
  struct Screen { const char* name; std::vector<std::string> switches; };
  static const Screen SCREENS[] = {{"login", {}}, {"account", {"--newacc"}}, {"path", {"--newpath"}}, {"terms", {"--readterms"}}, {"load", {"load"}}};
  for (const Size& size : {Size{"", 1280, 720}, {"-full", 1920, 1080}, {"-old", 800, 600}, {"-phone", 400, 700}})
    for (const Screen& screen : SCREENS) {
      const auto login = std::make_shared<std::unique_ptr<Login>>();
      const auto load = std::make_shared<std::unique_ptr<LoadScreen>>();
      gallery.pages.push_back({std::string(screen.name) + size.name, [=, &gallery](double time) {
        UI& ui = pages->ui;
        if (time < 1.5 / 60) {
          gallery.window.resize(size.width, size.height);
          SavedAccounts(pages->folder).put("Ileana_din_Deal", std::string(64, 'a'));
          Arguments arguments;
          arguments.all = screen.switches;
          if (screen.switches == std::vector<std::string>{"load"}) {
            *load = std::make_unique<LoadScreen>(ui);
            (*load)->say("Actualizez lumea", "Descarc numai fișierele care lipsesc. Descărcările întrerupte se reiau.");
          } else {
            *login = std::make_unique<Login>(ui, pages->folder, arguments);
            (*login)->network = "legat la server · 24 ms";
          }
        }
        if (*load) (*load)->progress(time * 52e6, 150e6);
        ui.layers = {};
        ui.layers.add(0, [=] { if (*load) (*load)->draw(); else (*login)->draw(); });
        ui.frame(1.0 / 60);
      }, *screen.name == 'l' && screen.name[2] == 'a' ? 1.2 : 0.1, [pages](const Event& e) { pages->ui.take(e); }});
    }
}

inline void add_widgets(Gallery& gallery) {
  const auto pages = std::make_shared<WidgetPages>(gallery);
  const auto hear = [pages](const Event& e) { pages->ui.take(e); };
  const auto add = [&](const char* name, void (WidgetPages::*draw)(), std::function<void(i64 frame)> act = {}) {
    gallery.pages.push_back({name, [pages, draw, act](double time) {
      if (act) act(nearest(time * 60));
      pages->page([pages, draw] { (pages.get()->*draw)(); });
    }, act ? 1.2 : 0.1, hear});
  };
  add("states", &WidgetPages::states);
  add("letters", &WidgetPages::letters);
  add("controls", &WidgetPages::controls);
  add("lists", &WidgetPages::lists);
  add("writing", &WidgetPages::controls, [pages](i64 frame) {  // a word is selected, as by two clicks
    if (const auto at = pages->ui.find_line(pages->note); at && frame == 5) pages->ui.take({.kind = Event::BUTTON, .down = true, .clicks = 2, .at = vec2(at->x + 60, at->y + 18)});
    if (frame == 8) pages->ui.take({.kind = Event::BUTTON});
  });
  add("menu", &WidgetPages::controls, [pages](i64 frame) {
    if (const auto at = pages->ui.find("înalte"); at && (frame == 5 || frame == 6)) pages->press(at->middle(), frame == 5);
  });
  add_door(gallery, pages);
}
