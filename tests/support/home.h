// A server and a player's program in one process, with somebody at the window.
#pragma once
#include <thread>
#include "game/hub/screen/screen.h"
#include "direct.h"
#include "any_day.h"
#include "person.h"

struct Home : Hands<Home> {
  Folder server_folder, folder;
  Direct* peers = new Direct;
  Main server;
  std::unique_ptr<Window> window;
  std::unique_ptr<Screen> screen;
  UI* ui = nullptr;

  explicit Home(std::vector<std::string> switches = {}, int width = 1024, int height = 720, Arguments servers = {"--server"})
      : server(any_day(std::move(servers)), server_folder.path) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    server.build();
    if (const std::string why = server.serve(std::unique_ptr<Peers>(peers)); !why.empty()) throw std::runtime_error(why);
    server.calls.admit = nullptr;  // it counts real seconds, and here they fly
    window = Window::open({"test", width, height});
    start(std::move(switches));
  }
  /// The player starts his program (again), and it finds the server.
  void start(std::vector<std::string> switches = {}) {
    screen.reset();
    Arguments a{"--lang=ro", "--quality=0", "--nodaily", "--connect=127.0.0.1", "--port=9"};
    a.all.insert(a.all.end(), switches.begin(), switches.end());
    screen = std::make_unique<Screen>(any_day(a), folder.path, *window);
    ui = &screen->ui;
    ui->canvas.dry = screen->scene.dry = true;
    link();
    frame(3);
  }
  void link() { screen->main.link(peers->link()); }

  void turn() {
    server.deliver();
    server.step(1 / 60.0);
    server.frame(1 / 60.0);
    screen->deliver();
    screen->step(1 / 60.0);
    screen->frame(1 / 60.0, 0);
  }
  void frame(int count) { while (count-- > 0) turn(); }
  /// Goes on until something has happened; false when it didn't within so many seconds of the game.
  bool until(const std::function<bool()>& happened, double seconds = 30) {
    for (double t = 0; t < seconds; t += 1 / 60.0) {
      if (happened()) return true;
      turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  bool sees(std::string_view words) { return until([&] { return ui->find(words).has_value(); }); }
  bool in_world() { return until([&] { return bool(screen->player); }); }
};
