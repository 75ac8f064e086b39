// What the HUD costs the processor in a crowd that fights, and how it looks there: forty players and twenty monsters round the own figure.
// With a name it also writes pictures, a tenth of a second apart.   SDL_VIDEODRIVER=offscreen hud [1280x720 [pictures [switches of the program]]]
#include <cstdio>
#include <cstdlib>
#include <new>
#include <sys/resource.h>
#include <thread>
#include "../clocks.h"
#include "../memory.h"
#include "../../tests/support/direct.h"
#include "../../tests/support/folder.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/window/pixels.h"
#include "game/company/chat/messages.h"
#include "game/company/groups/messages.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/skills.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"

namespace {
// Runs a server and a screen in one process, joined by a direct link, and times the layers of the
// user interface between two callbacks of its own. Each turn steps the server first and then the
// screen, both by STEP, and fight() renews the crowd's orders, life and energy before that turn.
// The scene and the canvas stay dry until the figures are printed; only then, if a file name was
// given, are some frames drawn and written as PNG.
constexpr vec3 HERE{-107, 0, 41};  // the bandits' camp, with its chief
constexpr double STEP = 1 / 60.0;
constexpr i64 TOUGH = 20000;  // life: the fight lasts
constexpr int PICTURES = 6;
constexpr const char* NAMES[] = {"Mirela", "Vlad22", "xDarius", "Sorin07", "Andra_", "Ionut", "Bogdan99", "Teo", "Raluca", "Cristi_PvP", "Dana", "Marius"};
constexpr const char* CLASSES[] = {"razboinic", "mag", "vanator", "asasin", "ocrotitor"};

// Joins a player whose id is -1 - number, so 0 to 39 become -1 to -40, which befall and fight
// count on. The first twelve have plain names, the next is Mirela12. Turning by 2.4 radians and
// going 0.2 further out for each number lays them in a spiral, 3 to 10.8 away from HERE.
Player& fighter(Main& server, int number) {
  Player& p = server.players.join(std::make_unique<Player>(server, Role::SERVER, -1 - number));
  p.label = std::string(NAMES[size_t(number) % std::size(NAMES)]) + (number < 12 ? "" : std::to_string(number));
  p.set_class(CLASSES[size_t(number) % std::size(CLASSES)]);
  p.bag.equip["weapon"] = find_class(p.klass)->start_weapon;
  p.level = 1 + number % 9;
  p.recount();
  p.hp = p.max_hp;
  const double angle = number * 2.4, away = 3 + 0.2 * number;
  p.put(server.world.ground.on_ground(HERE + vec3(std::cos(angle) * away, 0, std::sin(angle) * away), 0.1));
  return p;
}

/// The twenty who live nearest are at home here, two of them chiefs.
void gather_monsters(Main& server) {
  std::vector<Monster*> near;
  for (Monster& m : server.monsters) if (m.alive()) near.push_back(&m);
  std::sort(near.begin(), near.end(), [](const Monster* a, const Monster* b) { return distance(a->home, HERE) < distance(b->home, HERE); });
  // Needs at least twenty living monsters. Home, goal and place become the same point, so none of
  // them still refers to where the monster lived before.
  for (size_t i = 0; i < 20; ++i) {
    const double angle = double(i) * 2.4, away = 2 + 0.3 * double(i);
    near[i]->home = near[i]->goal = server.world.ground.on_ground(HERE + vec3(std::cos(angle) * away, 0, std::sin(angle) * away));
    near[i]->put(near[i]->home);
  }
}

/// All that a screen can be told in a fight: a group, what people say, news, poison.
void befall(Main& server, Player& own) {
  // The negative ids are the first four that fighter() makes.
  server.calls.send(own.id, s_group{{own.id, -1, -2, -3, -4}});
  for (const char* line : {"doi pe stânga, aveți grijă la aruncători", "vin acum", "cine are poțiuni?",
                           "lăsați-l pe Căpitan la urmă, întâi cei mici, că altfel ne aleargă pe toți prin tabără"})
    for (const char* who : {"Mirela", "[LUP] Teo"}) server.calls.send(own.id, s_chat{who, line});
  server.calls.send(own.id, s_whisper{"Andra_", "ne vedem la fântână după asta"});
  server.tell(own, "Sarcina căpitanului: încă doi tâlhari și te întorci în sat pentru răsplată.");
  own.stack_poison(3, 20, nullptr);
}
}  // namespace

int main(int count, char** words) {
  const std::string size = count > 1 ? words[1] : "1280x720", file = count > 2 ? words[2] : "";
  const Folder server_folder, folder;
  auto* peers = new Direct;
  Main server(Arguments{"--server"}, server_folder.path);
  if (!server.build()) return 1;
  if (const std::string why = server.serve(std::unique_ptr<Peers>(peers)); !why.empty()) return say_error("%s", why), 1;
  server.calls.admit = nullptr;

  const auto parts = split(std::string_view(size), 'x');
  const auto window = Window::open({"hud", int(to_whole(parts[0])), int(to_whole(parts[1]))});
  if (!window) return 1;
  Arguments switches{"--lang=ro", "--quality=0", "--connect=127.0.0.1", "--port=9", "--login=Ana:parola1", "--register",
                     "--autotest", "--times=1000000", "--pitch=-0.5", "--dist=11", "--yaw=0.67"};
  // Words from the third on are added behind the switches set above.
  for (int i = 3; i < count; ++i) switches.all.emplace_back(words[i]);
  Screen screen(switches, folder.path, *window);
  screen.scene.dry = screen.ui.canvas.dry = true;
  screen.main.link(peers->link());

  const auto turn = [&] {
    server.deliver();
    server.step(STEP);
    server.frame(STEP);
    screen.deliver();
    screen.step(STEP);
    screen.frame(STEP, 0);
  };
  // The limit counts turns, each with a pause of at least 1 ms, so it gives up after six seconds
  // or more.
  for (int i = 0; i < 6000 && !screen.player; ++i) {
    turn();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (!screen.player) return say_error("nobody came into the world"), 1;

  // Taken before the crowd joins, while the screen's own player is the one to be found at the
  // beginning.
  Player& own = *server.players.begin();
  own.put(server.world.ground.on_ground(HERE + vec3(2, 0, 4), 0.1));
  gather_monsters(server);
  std::vector<Player*> crowd;
  for (int i = 0; i < 40; ++i) crowd.push_back(&fighter(server, i));
  const auto fight = [&] {
    for (Player* p : crowd) {
      p->in.attack = true;
      // The remainders of the forty ids all differ, so at each tick just one of the crowd clicks.
      p->in.clicks += server.tick % 40 == u64(-p->id) % 40;
      // Spreads the skills over 150 ticks and changes the slot each time: id -1 uses slot 0 at
      // tick 113, as 113 + 37 = 150, and slot 1 at tick 263.
      if ((server.tick + u64(-p->id) * 37) % 150 == 0) p->skills->use(int(server.tick / 150 % 4));
      p->energy = std::max(p->energy, 60.0);
      // The length of 100 stands for "none found": it is more than the 14 searched, so the first
      // living monster replaces it, and if there is none the player stands still. Closer than 2 it
      // stops as well.
      vec3 way(100, 0, 0);  // to the nearest monster
      server.monsters_near(p->position(), 14, [&](const Monster& m) {
        if (m.alive() && distance(m.position(), p->position()) < length(way)) way = m.position() - p->position();
      });
      p->in.direction = length(way) < 14 && length(way) > 2 ? vec2(way.x, way.z) / length(way) : vec2(0);
      p->hp = std::max(p->hp, p->max_hp / 3);
      p->dead = false;
    }
    own.hp = std::max(own.hp, own.max_hp / 2);
    server.monsters_near(HERE, 40, [](Monster& m) { if (m.alive()) m.hp = std::max(m.hp, m.max_hp * 2 / 3); });
    // Touches a monster once, since its max_hp is no longer below TOUGH afterwards; one that turns
    // up later with less is caught in the next turn.
    for (Monster& m : server.monsters) if (m.max_hp < TOUGH && distance(m.position(), HERE) < 40) m.hp = m.max_hp = TOUGH;
  };
  double from = 0, worst = 0, all = 0;  // of what a frame draws, for the first time, too
  long before = 0, asked = 0, memory = 0;
  int frames = 0, dear = 0;
  const auto interrupted = [] {  // how often other programs took the processor
    rusage used{};
    getrusage(RUSAGE_THREAD, &used);
    return used.ru_nivcsw;
  };
  // This layer starts the measurement and the one at LOADING + 1 ends it, so the HUD's own layers
  // must lie between the two numbers.
  screen.ui.layers.add(-1, [&] {
    before = interrupted();
    asked = taken;
    from = milliseconds(CLOCK_THREAD_CPUTIME_ID);
  });
  screen.ui.layers.add(UI::LOADING + 1, [&] {
    const double took = milliseconds(CLOCK_THREAD_CPUTIME_ID) - from;
    // A frame in which the thread was pushed off the processor is left out of every sum and of
    // frames too, so the averages still fit.
    if (interrupted() != before) return;
    ++frames;
    memory += taken - asked;
    all += took;
    dear += took > 0.5;
    worst = std::max(worst, took);
  });
  // A minute of game time; befall comes at turns 0, 1200 and 2400, which is every 20 seconds.
  for (int i = 0; i < 3600; ++i) {
    if (i % 1200 == 0) befall(server, own);
    fight();
    turn();
  }
  std::printf("%zu players, %lld monsters: the HUD takes %.3f ms of the processor a frame, %.2f ms at worst, "
              "more than 0.5 ms in %d of %d frames; it asks for memory %.1f times\n",
              screen.main.players.size(), (long long)screen.fight->mobs.alive(), all / frames, worst, dear, frames, double(memory) / frames);
  if (file.empty()) return 0;
  for (int i = 0; i < 1500; ++i) {  // until all figures have been read
    fight();
    turn();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  // The last call is 2700 turns, or 45 seconds of game time, ago, so messages and poison are sent
  // afresh for the pictures.
  befall(server, own);
  screen.fight->picked.pick(screen.fight->mobs.nearest(screen.drawn_at, 20, "")->number);
  // Makes 48 turns. Pictures fall on turns 17, 23 and so on to 47, six turns or a tenth of a
  // second apart, and i / 6 - 1 numbers them 1 to 6. Turns 0 to 3 are drawn without being kept;
  // the others between pictures stay dry.
  for (int i = 0; i < 12 + 6 * PICTURES; ++i) {  // the first ones make the shaders, and names fade in
    const bool taken = i >= 12 && i % 6 == 5;
    screen.scene.dry = screen.ui.canvas.dry = !taken && i > 3;
    fight();
    turn();
    if (taken && !write_whole(phrase("%s_%d.png", file, i / 6 - 1), write_png(drawn_pixels(int(window->size().x), int(window->size().y))))) return 1;
  }
}
