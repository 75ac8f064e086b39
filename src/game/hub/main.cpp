#include "game/hub/main.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/hub/rooms.h"
#include "game/hub/rounds.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/hub/guard/guard.h"
#include "game/land/ground/probe.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/fight/fights.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/monster.h"
#include "game/people/villagers/roster.h"
#include "game/people/player/deeds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/hub/snapshots/sender.h"

namespace {
const Switch SWITCH{"--dumph --groundsum", "the land's heights, their sum, and no more; --probe --probetower: what is solid in the crypt, the tower"};
}  // namespace

Main::Main(Arguments a, std::filesystem::path folder, ProgramFiles own)
    : args(std::move(a)),
      is_server(args.has("--server")),
      files(std::move(own)),
      data(std::move(folder)),
      fights(std::make_unique<Fights>()),
      calls(is_server ? Calls(TO_SERVER, Calls::FROM_SCREENS) : Calls(TO_SCREEN)) {
  services.make<Numbers>();
  services.make<Perks>();
  services.make<Deeds>();
  services.make<Rounds>(*this);
  for (const auto keep : {keep_people, keep_things, keep_tales, keep_company, keep_trials, keep_camps, keep_academy}) keep(*this);
  fights->walls.add([&ground = world.ground](const vec3& a, const vec3& b) { return ground.giants.apart(dvec3(a), dvec3(b), ground); });
  calls.refused = [this, told = std::map<std::string, double>()](Peer from, const char* name, const char* why) mutable {
    constexpr double AGAIN = 60;  // seconds
    const double now = seconds_now();
    if (const auto before = told.find(name); before != told.end() && now - before->second < AGAIN) return;
    told[name] = now;
    say("%s dropped %s from %d: %s", is_server ? "SERVER" : "SCREEN", name, from, why);
  };
}
Main::~Main() {
  tasks.clear();
  services.clear();
}

bool Main::build() {
  const auto heights = args.has("--dumph") ? data.folder() / "heights.bin" : std::filesystem::path();
  if (!build_world(world, files, {.server = is_server, .ground_sum = args.has("--groundsum"), .heights_file = heights})) return false;
  if (args.has("--probetower")) return probe_tower(world), false;
  if (args.has("--probe")) return probe_crypt(world), false;
  add_people(world);
  return true;
}

void Main::build(Work& work) {
  plan_world(work, world, files, {.server = is_server});
  work.then([this] { add_people(world); });
}

Player* Main::player(Peer id) const {
  const auto f = found.find(id);
  if (f != found.end()) if (Player* p = f->second) return p;
  for (Player& p : players) if (p.id == id) { found[id] = p; return &p; }
  if (f != found.end()) found.erase(f);
  return nullptr;
}
double Main::day_part() const {
  constexpr double DAY = 2400;  // seconds, with the night
  return modulo(clock + day_shift, DAY) / DAY;
}
double Main::night() const {
  const double t = day_part();
  return smoothstep(0.70, 0.76, t) * (1 - smoothstep(0.94, 1.00, t));
}

const Grid<Player*>& Main::player_grid() {
  if (near_players_of == tick) return near_players;
  near_players_of = tick;
  near_players.clear();
  for (Player& p : players) near_players.add(p.position(), &p);
  near_players.finish();
  return near_players;
}
const Grid<Monster*>& Main::monster_grid() {
  if (near_monsters_of == tick) return near_monsters;
  near_monsters_of = tick;
  near_monsters.clear();
  for (Monster& m : monsters) if (m.alive()) near_monsters.add(m.position(), &m);
  near_monsters.finish();
  return near_monsters;
}
bool Main::is_here(const Player& p) { return !p.anchor.gone(); }
void Main::end_turn() {
  players.end_turn();
  near_players_of = -1;
}
std::vector<MobEntry> Main::mob_list() const {
  std::vector<MobEntry> all;
  for (const Monster& m : monsters) all.push_back(m.entry());
  return all;
}

void Main::link(std::unique_ptr<Peers> p) {
  peers = std::move(p);
  linked.clear();
  calls.through(peers.get());
}
void Main::deliver() {
  constexpr size_t MUCH = 64 << 10;  // bytes, and microseconds of a turn: whoever says more holds up no server's world
  constexpr i64 ENOUGH = 50'000;
  if (!peers) return;
  const i64 began = microseconds();
  size_t heard = 0;
  for (Peers::Event e; peers && peers->next(e);) {
    switch (e.kind) {
      case Peers::Event::CAME: linked.push_back(e.peer); came(e.peer); break;
      case Peers::Event::SAID: calls.take(e.peer, e.data); break;
      case Peers::Event::LEFT:
        std::erase(linked, e.peer);
        gone(e.peer);
        calls.forget(e.peer);
        found.erase(e.peer);
        break;
    }
    heard += e.data.size();
    if (is_server && heard > MUCH && microseconds() - began > ENOUGH) break;
  }
}
void Main::drop(Peer peer, bool at_once) {
  if (!peers) return;
  calls.flush();  // what he was told last shall reach him
  peers->drop(peer, at_once);
}
void Main::drop_after(Peer peer, double seconds) {
  struct Later { static Task<> drop(Main& owner, Peer peer, double seconds) { co_await after(seconds); owner.drop(peer); } };
  tasks.run(Later::drop(*this, peer, seconds));
}

void Main::tell(const Player& p, std::string text) { if (!p.is_bot()) calls.send(p.id, s_note{std::move(text)}); }
void Main::mention(const Player& p, std::string text) { if (!p.is_bot()) calls.send(p.id, s_note{.text = std::move(text), .calm = true}); }
void Main::announce(std::string text) { if (Realm* realm = services.find<Realm>()) realm->send_all(s_wnote{std::move(text)}); }
std::vector<Peer> Main::everyone() const {
  std::vector<Peer> all;
  for (const Player& p : players) if (!p.is_bot()) all.push_back(p.id);
  return all;
}
int Main::people() const {
  int count = 0;
  for (const Player& p : players) count += !p.is_bot();
  return count;
}
