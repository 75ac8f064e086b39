// Somebody at a window: presses, writes and drags as a player does. All of it takes the road of real events.
#pragma once
#include "game/ui/screen/ui.h"
#include "folder.h"

/// What hands do at a window. `Who` has `window`, `ui` and `frame(count)`.
template <class Who> struct Hands {
  Who& who() { return static_cast<Who&>(*this); }
  void button(vec2 at, bool down, Button which = LEFT_BUTTON) { who().window->put({.kind = Event::BUTTON, .down = down, .button = which, .at = at}); }
  void move(vec2 to) { who().window->put({.kind = Event::MOVE, .at = to}); }
  void press(vec2 at) {
    move(at);
    button(at, true);
    button(at, false);
    who().frame(2);
  }
  /// False when no control has these words.
  bool press(std::string_view words) {
    const auto at = who().ui->find(words);
    if (at) press(at->middle());
    return at.has_value();
  }
  void press_line(const std::string& line) { if (const auto at = who().ui->find_line(line)) press(at->middle()); }
  void write(std::string_view text) {
    who().window->put_text(text);
    who().frame(2);
  }
  void key(Key key, Key with = KEY_NONE) {
    Window& w = *who().window;
    if (with) w.put_key(with, true);
    w.put_key(key, true);
    w.put_key(key, false);
    if (with) w.put_key(with, false);
    who().frame(2);
  }
  void finger(vec2 at, bool down, bool moves = false) {
    who().window->put({.kind = Event::FINGER, .down = down, .repeat = moves, .at = at});
    who().frame(1);
  }
  void drag(vec2 from, vec2 to) {
    finger(from, true);
    for (int i = 1; i <= 8; ++i) finger(from + (to - from) * (i / 8.0), true, true);
    finger(to, false);
  }
};

struct Person : Hands<Person> {
  Folder folder;
  Store store{folder.path};
  SettingsFile settings{store, "settings.cfg"};
  ProgramFiles files;
  Arguments arguments;
  std::unique_ptr<Window> window;
  std::unique_ptr<UI> ui;
  std::vector<Event> world;  // what no window wanted

  explicit Person(int width = 640, int height = 480, Arguments given = {"--lang=ro"}) : arguments(std::move(given)) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    window = Window::open({"test", width, height});
    ui = std::make_unique<UI>(*window, files, settings, arguments);
    ui->canvas.dry = true;
  }
  void frame(int count = 1) {
    for (; count > 0; --count) {
      ui->listen([&](const Event& e) { world.push_back(e); });
      ui->frame(1.0 / 60);
    }
  }
};
