#include "game/ui/settings/screen/settings.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "game/door/screen/quit_window.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/quality.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/settings/screen/problem_report.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--fpscap=60", "pictures a second"};
constexpr vec2 LARGEST{780, 660};
constexpr double CONTROL = 32, LABEL = 250, NARROW = 600;  // below it labels stand over their controls
constexpr double PICTURES[] = {30, 60, 120, 0};            // a second; 0: as many as go

/// "medie" as "Medie".
std::string capital(std::string_view word) {
  const std::string first = cut(word, 1);
  return upper(first) + std::string(word.substr(first.size()));
}

class Settings {
 public:
  Settings(Screen& screen, Windows::Pane& pane);
  void draw(Room& room);

 private:
  void apply();
  void fit();                        // into the window as it is
  void sound_and_picture(Room& room);
  void keys(Room& room);
  void buttons(const Rect& r);
  void by_key(const Rect& r);        // what a phone's menu has no room for
  bool hear(const Event& e);         // the key that an action waits for

  Rect row(Room& room, std::string_view label);
  bool level(Room& room, std::string_view label, const char* key, double otherwise, Bus& bus);
  bool box(Room& room, std::string_view label, std::string_view words, const char* section, const char* key);
  void keep(const char* section, const char* key, Value value);
  void save();

  Screen& screen;
  Windows::Pane& pane;
  int page = 0;
  std::string waits, note;           // the action that waits for its new key; what there is to tell
  bool unsaved = false;              // a slider is still being moved
};

Settings::Settings(Screen& s, Windows::Pane& p) : screen(s), pane(p) {
  apply();
  pane.opened = [this] { if (!screen.ui.fingers()) fit(); };
  pane.shut = [this] {
    waits.clear();
    save();
  };
  s.ui.early.add(UI::NEW_KEY, [this](const Event& e) { return hear(e); });
  s.wants.add(Screen::SETTINGS, [this](const Event& e) {  // meanwhile he stands still and silent: neither his keys nor a press beside the window do anything
    const bool enter = e.key == KEY_ENTER || e.key == KEY_PAD_ENTER;
    const bool acts = e.kind == Event::KEY ? enter || !screen.keys.who_has(e.key, {}).empty() : e.kind == Event::BUTTON && e.button == LEFT_BUTTON;
    return acts && e.down && screen.windows->is_open("settings");
  });
}

void Settings::apply() {
  SettingsFile& kept = screen.settings;
  screen.sound.master.set(kept.get("sound", "volume").real(80));
  screen.sound.bus("Music").set(kept.get("sound", "music").real(60));
  if (kept.get("screen", "vsync").whole(1) != 1) screen.window.sync(false);
  screen.most_frames = screen.main.args.real("--fpscap=", kept.get("screen", "fps").real(60));
  screen.rig.sens = clamp(kept.get("screen", "mouse").real(1), 0.3, 2.5);
}

void Settings::keep(const char* section, const char* key, Value value) {
  screen.settings.set(section, key, std::move(value));
  unsaved = true;
}
void Settings::save() {
  if (std::exchange(unsaved, false)) screen.settings.save();
}

// ---- the window

void Settings::fit() {
  const vec2 window = screen.ui.window.size() / float(screen.ui.zoom);
  pane.size = {std::min(LARGEST.x, window.x - 24), std::min(LARGEST.y, window.y - 80)};
}

void Settings::draw(Room& room) {
  UI& ui = screen.ui;
  const bool whole = ui.fingers();  // all of it scrolls
  if (!whole) fit();
  const double from = room.y;

  if (!ui.fingers() && ui.tabs(room, page, {{"Sunet și imagine"}, {"Taste"}})) {
    waits.clear();
    note.clear();
  }
  const auto options = [this](Room& r) { page == 0 ? sound_and_picture(r) : keys(r); };
  if (whole) by_key(room.top(42)), options(room);
  else buttons(room.bottom(42));
  const Rect line = whole ? room.top(20) : room.bottom(20);
  ui.text({line.x, line.y + 15}, note, {.size = 13, .color = UI::BLUE, .align = CENTRE, .width = line.w});
  if (whole) {
    buttons(room.top(42));
    pane.size = {screen.windows->width(LARGEST.x), room.y - from + 68};
  } else ui.scroll(room, page == 0 ? "picture" : "keys", options);
  if (!ui.window.held(LEFT_BUTTON)) save();
}

void Settings::buttons(const Rect& r) {
  UI& ui = screen.ui;
  const bool narrow = r.w < NARROW;
  Room room(r);
  const double third = (r.w - 2 * room.gap) / 3, middle = narrow ? third * 1.3 : third;
  if (ui.button(room.left(narrow ? 0.9 * third : third), narrow ? "Raportează" : "Raportează o problemă")) screen.open_site(problem_page(screen));
  if (ui.button(room.left(middle), "Ieși din joc")) {
    screen.windows->shut("settings");
    screen.quit_window->ask();
  } else if (ui.button(room, "Închide", {.style = &Theme::main})) screen.windows->shut("settings");
}

void Settings::by_key(const Rect& r) {
  const std::pair<Key, const char*> all[] = {
      {screen.keys.code("calendar"), "Calendar"},
      {screen.keys.code("wardrobe"), "Garderoba"},
      {KEY_F10, r.w < 400 ? "Personaje" : "Schimbă personajul"},
  };
  for (int i = 0; const auto& [key, words] : all) {
    if (!screen.ui.button(cell(r, 3, r.h, i++), words)) continue;
    screen.windows->shut("settings");
    for (const bool down : {true, false}) screen.window.put_key(key, down);
  }
}

Rect Settings::row(Room& room, std::string_view label) {
  const bool narrow = room.w < NARROW;
  Rect r = room.top(narrow ? CONTROL + 18 : CONTROL);
  const double down = narrow ? 18 : 0, across = narrow ? 0 : LABEL;
  screen.ui.text({r.x, r.y + (narrow ? 12 : 21)}, label, {.size = narrow ? 12.0 : 14.0, .color = narrow ? UI::MUTED : UI::TEXT});
  return {r.x + across, r.y + down, r.w - across, r.h - down};
}

bool Settings::level(Room& room, std::string_view label, const char* key, double otherwise, Bus& bus) {
  const Rect r = row(room, label);
  double value = screen.settings.get("sound", key).real(otherwise);
  screen.ui.text_raw({r.right() - 44, r.y + 21}, std::to_string(whole(std::round(value))), 14, UI::TEXT, RIGHT, 44);
  if (!screen.ui.slider({r.x, r.y, r.w - 56, r.h}, value, 0, 100, 1)) return false;
  bus.set(value);
  keep("sound", key, value);
  return true;
}

bool Settings::box(Room& room, std::string_view label, std::string_view words, const char* section, const char* key) {
  bool on = screen.settings.get(section, key).whole(1) == 1;
  if (!screen.ui.check(row(room, label), words, on)) return false;
  keep(section, key, i64(on));
  return true;
}

void Settings::sound_and_picture(Room& room) {
  UI& ui = screen.ui;
  int language = ui.L.on;
  if (ui.choice(row(room, "Limba / Language"), language, std::array<std::string_view, 2>{"Română", "English"}, {.raw = true}))
    ui.L.choose(language ? "en" : "ro", true);
  level(room, "Volum", "volume", 80, screen.sound.master);
  level(room, "Muzica", "music", 60, screen.sound.bus("Music"));

  std::array<std::string, 3> names;
  for (int i = 0; i < 3; ++i) names[size_t(i)] = capital(Preset::of(i, ui.light()).name);
  int quality = screen.picture->quality;
  if (ui.choice(row(room, "Calitatea graficii (F2)"), quality, std::array<std::string_view, 3>{names[0], names[1], names[2]})) {
    screen.picture->set_quality(quality);
    if (ui.light() && quality > 0) note = ui.fingers() ? "Dacă telefonul nu ține pasul, jocul coboară singur calitatea."
                                                       : "Dacă jocul merge greu, coboară singur calitatea.";
  }

  const bool shadow_set = box(room, "Umbra soarelui", "o face mai ușoară când jocul merge greu", "picture", "shadow_auto");
  if (shadow_set && screen.settings.get("picture", "shadow_auto").whole() == 0) screen.picture->set_shadow_step(0);

  const std::vector<double> sizes = screen.hud->sizes();
  std::vector<std::string> parts;
  int size = 0;
  for (const double k : sizes) {
    if (std::abs(k - screen.hud->size()) < std::abs(sizes[size_t(size)] - screen.hud->size())) size = int(parts.size());
    parts.push_back(phrase("%d%%", std::lround(100 * k)));
  }
  if (ui.choice(row(room, "Mărimea HUD-ului"), size, std::vector<std::string_view>(parts.begin(), parts.end()), {.raw = true})) {
    screen.hud->set_size(sizes[size_t(size)]);
    keep("screen", "hud", sizes[size_t(size)]);
  }

  int full = ui.window.full();
  if (ui.window.may_be_full() && ui.choice(row(room, "Ecran"), full, std::array<std::string_view, 2>{"Fereastră", "Ecran complet"})) ui.full_screen(full);
  if (box(room, "VSync", "sincronizat cu monitorul (fără rupturi în imagine)", "screen", "vsync"))
    ui.window.sync(screen.settings.get("screen", "vsync").whole() == 1);

  const auto pictures = [this](double a_second) {
    screen.most_frames = a_second;
    keep("screen", "fps", i64(a_second));
  };
  const auto at = std::find(std::begin(PICTURES), std::end(PICTURES), screen.most_frames);
  int cap = at == std::end(PICTURES) ? 0 : int(at - std::begin(PICTURES));
  if (ui.choice(row(room, "Cadre pe secundă, cel mult"), cap, std::array<std::string_view, 4>{"30", "60", "120", "fără limită"})) pictures(PICTURES[cap]);
  bool spares = screen.most_frames == 30;
  const char* saves = ui.fingers() ? "30 de cadre pe secundă: telefonul se încălzește mai puțin și bateria ține mai mult"
                                   : "30 de cadre pe secundă: calculatorul se încălzește mai puțin";
  if (ui.light() && ui.check(row(room, "Economie baterie"), saves, spares))
    pictures(spares ? 30 : 60);

  const Rect speed = row(room, "Viteza camerei cu mouse-ul");
  if (ui.slider(speed, screen.rig.sens, 0.3, 2.5, 0.05)) keep("screen", "mouse", screen.rig.sens);
  box(room, "Vânzarea la negustor", "întreabă înainte să vinzi un obiect", "shop", "ask_sell");
}

// ---- keys

void Settings::keys(Room& room) {
  UI& ui = screen.ui;
  room.gap = 4;
  for (const Keys::Action& a : Keys::ACTIONS) {
    if (!screen.keys.works(a.key) && !screen.windows->opens(a.key)) continue;
    const auto scope = ui.in(a.key);
    const Rect r = room.top(CONTROL);
    ui.row(r, UI::GOLD_DIM, waits == a.key);
    const double wide = std::min(280.0, r.w * 0.45);
    ui.text({r.x + 12, r.y + 21}, a.label, {.size = 14, .width = r.w - wide - 20});
    const bool asked = waits == a.key;
    const std::string words = asked ? "apasă o tastă…  (Esc: lasă)" : screen.keys.name_of(a.key);
    if (!ui.button({r.right() - wide, r.y, wide, r.h}, words, {.raw = !asked, .name = "key"})) continue;
    waits = a.key;
    note = phrase("Apasă tasta nouă pentru „%s”.", ui.t(a.label));
  }
  if (!ui.button(room.top(36), "Implicite (tastele de la început)")) return;
  screen.keys.reset();
  waits.clear();
  note = "Tastele au revenit la cele de la început.";
}

bool Settings::hear(const Event& e) {
  if (waits.empty() || e.kind != Event::KEY || !e.down || e.repeat) return false;
  note = screen.keys.bind(waits, e.key);
  waits.clear();
  return true;
}
}  // namespace

void add_settings(Screen& screen) {
  Windows::Pane& pane = screen.windows->add({.name = "settings", .title = "Setări", .size = LARGEST, .first = true});
  pane.draw = [settings = std::make_shared<Settings>(screen, pane)](Room& room) { settings->draw(room); };
}
