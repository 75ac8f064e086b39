// What a full server costs: real screens' links on one machine.   bench_crowd [players [seconds [word]]]
// Within ten seconds all log in; then they walk in one place, walk all over the Valley, a hundred of them fight its monsters while
// the others walk on, all fight the Titan, all stand still, eight raid camps while the others walk, 120 fill every copy of every
// expedition, and everything goes on at once, with all events of the land, for some seconds each; then they leave in the same moment.
// With a word only what has it in its name:   bench_crowd 250 20 everything
// Times are the server's own processor time, so they hold on a busy machine, too, as long as everybody says his 60 inputs a second.
// If not, give the run more of the machine:   setsid -w bash -c 'echo -15 > /proc/self/autogroup; exec build/bench_crowd'
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <csignal>
#include <cstdio>
#include <fstream>
#include "clocks.h"
#include "engine/base/loop.h"
#include "engine/base/machine.h"
#include "engine/net/link.h"
#include "game/camps/raid/raids.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/runs/ways.h"
#include "game/fight/skills/messages.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/player/party.h"
#include "game/trials/expeditions/expeditions.h"
#include "people.h"
#include "someone.h"

namespace {
constexpr int THEIR_THREADS = 4;               // of the players' program
constexpr int FIGHTERS = 100, IN_EXPEDITIONS = 120, RAIDERS = raid::SLOTS, CLIMBERS = 40;
constexpr double JOINING = 10, PATIENCE = 60;  // seconds
constexpr const char* PASSWORD = "parola1";
constexpr std::string_view NAME = "walker";
std::string name_of(int walker) { return std::string(NAME) + std::to_string(walker); }
int number_of(const Player& p) { return std::atoi(p.account.c_str() + NAME.size()); }

/// Some of the players, by their numbers.
struct Some {
  int first = 0, end = 1'000'000;
  bool operator()(const Player& p) const { return number_of(p) >= first && number_of(p) < end; }
};

/// What the server and the players' program tell each other.
struct Common {
  std::atomic<int> port = 0;
  std::atomic<bool> walk = true, leave = false;
  std::atomic<int> fighters = 0;             // the first ones
  std::atomic<i64> inputs = 0, reports = 0;  // said and heard by all players
};

/// Logs in, and walks in circles or fights whoever is near.
struct Walker {
  Common& common;
  const int number;
  Someone screen;
  double next = 0, angle;
  i64 said = 0, heard = 0;

  Walker(Common& c, const Entrance& door, int n) : common(c), number(n), screen(door, name_of(n)), angle(n) {
    screen.refused = [this](const std::string& why) { std::printf("walker %d is not let in: %s\n", number, why.c_str()); };
    screen.fell = [this] { std::printf("walker %d lost the server\n", number); };
  }
  void turn(double now) {
    screen.turn(now);
    common.reports += screen.reports - std::exchange(heard, screen.reports);
    if (!screen.in || now < next) return;
    next = std::max(next + 1 / 60.0, now - 0.1);
    angle += 0.02;
    ++common.inputs;
    ++said;
    if (number < common.fighters) fight();
    else screen.calls.send(SERVER, common.walk ? c_input{std::sin(angle), std::cos(angle)} : c_input{});
  }
  /// Holds the button, clicks twice a second, and tries the next of his six skills every second.
  void fight() {
    screen.calls.send(SERVER, c_input{.attack = true, .clicks = said / 30});
    if ((said + number) % 60 == 0) screen.calls.send(SERVER, c_skill{said / 60 % 6});
  }
};

void run_walkers(Common& common, const std::string& certificate, int first, int players) {
  const Entrance door{common.port, certificate, PASSWORD};
  std::vector<std::unique_ptr<Walker>> all;
  const double begin = seconds_now();
  for (int next = first; !common.leave;) {
    if (next < players && seconds_now() - begin > JOINING * next / players) {
      all.push_back(std::make_unique<Walker>(common, door, next));
      next += THEIR_THREADS;
    }
    for (auto& w : all) w->turn(seconds_now());
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
  }
  for (auto& w : all) w->screen.go_away(PATIENCE);
  for (double end = seconds_now() + 1; seconds_now() < end; std::this_thread::sleep_for(std::chrono::milliseconds(3)))
    for (auto& w : all) w->screen.turn(seconds_now());
}

/// A character of each class in turn, of levels 1 to 90.
Map character(int i) {
  const ClassRow& c = CLASSES[size_t(i) % CLASSES.size()];
  return {{"class", c.key}, {"level", 1 + i % 90}, {"equip", Map{{"weapon", c.start_weapon}}}};
}

double work() { return milliseconds(CLOCK_THREAD_CPUTIME_ID); }  // of this thread
i64 waits() {  // how often this thread had to wait for a lock or a disk
  rusage r;
  getrusage(RUSAGE_THREAD, &r);
  return r.ru_nvcsw;
}

/// Sets each fighter who has nobody left to strike beside a monster that isn't above his level.
void find_foes(Main& main, Some who) {
  for (Player& p : main.players) {
    if (!who(p) || p.dead) continue;
    bool busy = false;
    main.monsters_near(p.position(), 12, [&](const Monster& m) { busy |= distance(m.position(), p.position()) < 12; });
    for (int tries = 0; tries < 200 && !busy; ++tries) {
      const Monster& m = main.monsters[size_t(main.chance.whole(0, i64(main.monsters.size()) - 1))];
      busy = m.alive() && !m.owner && m.level <= std::max<i64>(5, p.level) && m.level + 20 > p.level;
      if (busy) p.put(main.world.ground.on_ground(m.position() + vec3(2, 0, 0), 0.3));
    }
  }
}

/// They stand round the Titan, who never falls.
void surround_titan(Main& main, Some who, bool all_anew) {
  Monster* titan = nullptr;
  for (Monster& m : main.monsters) if (m.alive() && m.kind->world) titan = &m;
  if (!titan) return;
  titan->hp = titan->max_hp = 1'000'000'000;
  for (Player& p : main.players) {
    if (!who(p) || p.dead || (!all_anew && distance(p.position(), titan->position()) < 16)) continue;
    const vec3 way = facing_of(main.chance.real(0, TAU));
    p.put(main.world.ground.on_ground(titan->position() + way * float(main.chance.real(2, 14)), 0.3));
    p.motion.facing = std::atan2(-way.x, -way.z);
  }
}

/// Groups of five fight in all copies of all expeditions, against monsters that never fall.
void fill_expeditions(Main& main, bool all_anew) {
  Expeditions& all = main.services.need<Expeditions>();
  std::vector<std::vector<Player*>> groups(expeditions::COPIES);
  for (Player& p : main.players) if (const int group = number_of(p) / 5; group < expeditions::COPIES) groups[size_t(group)].push_back(&p);
  for (std::vector<Player*>& group : groups) {
    if (group.empty()) continue;
    if (all_anew) {
      const int number = int(&group - groups.data());
      Party party{.number = number + 1};
      for (const Player* p : group) party.members.push_back(Realm::key(*p));
      for (Player* p : group) {
        p->pockets.of<Party>() = party;
        p->level = 80;
        p->recount();
        ways::bring(*p, vec3(EXPEDITIONS[number / expeditions::SLOTS].entry + dvec3(0, 0, 1)));
        p->hurt_at = -99;
      }
      all.ask(*group[0], ExpeditionAsk::GROUP);
      for (size_t i = 1; i < group.size(); ++i) all.ask(*group[i], ExpeditionAsk::JOIN);
      const ExpeditionCopy* copy = all.of(*group[0]);
      if (!copy) continue;
      for (Player* p : group) p->put(vec3(expeditions::console(copy->slot, 0) + dvec3(0, 0.2, 2)));
      all.ask(*group[0], ExpeditionAsk::BEGIN);
    }
    for (Player* p : group) p->hp = p->max_hp;
    if (const ExpeditionCopy* copy = all.of(*group[0])) for (Monster* m : copy->run.troop.all()) m->hp = m->max_hp;
  }
}

/// One on each plot raids a camp of the game, whose monsters never fall.
void fill_plots(Main& main, Some who) {
  Raids& raids = main.services.need<Raids>();
  for (Monster& m : main.monsters) if (m.alive() && copy_at(dvec3(m.position())).kind == Closed::RAID) m.hp = m.max_hp;
  for (Player& p : main.players) {
    if (!who(p)) continue;
    p.hp = p.max_hp;
    if (raids.of(p)) continue;
    p.level = 80;
    p.recount();
    p.hurt_at = -99;
    p.put(main.world.ground.on_ground({-17, 0, 3}, 0.1));
    p.pockets.of<AttackLists>().camps = {{.key = "g:78:0"}};
    raids.ask(p, 10);
  }
}

/// They fight on the demon tower's first floor, whose monsters never fall.
void fill_tower(Main& main, Some who) {
  const TowerShape& tower = main.world.ground.tower;
  for (Monster& m : main.monsters) if (m.alive() && tower.inside(dvec3(m.position()))) m.hp = m.max_hp;
  for (Player& p : main.players) {
    if (!who(p)) continue;
    p.hp = p.max_hp;
    if (!p.dead && !tower.inside(dvec3(p.position()))) p.put(vec3(tower.world(main.chance.real(-6, 6), TowerShape::FLOOR_HEIGHT + 0.3, main.chance.real(-6, 6))));
  }
}

/// What is measured of the server for some seconds.
struct Measure {
  const Common* common;
  const Tunnel::Counts* wire;
  std::vector<double> ticks;  // milliseconds of work, with what the turn around them took
  i64 waited = 0;
  double begin = seconds_now(), begin_all = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
  i64 inputs = common->inputs, reports = common->reports, sent = i64(wire->bytes_out);

  void print(std::string_view what, int players) {
    std::sort(ticks.begin(), ticks.end());
    const double seconds = seconds_now() - begin, each = seconds * std::max(1, players), count = double(ticks.size());
    if (ticks.empty()) return;
    std::printf("%s: ticks: middle %.2f, 99%% %.2f, worst %.2f ms; %.0f a second, %d waited; all threads %.2f of a core; %d MB\n",
                std::string(what).c_str(), ticks[ticks.size() / 2], ticks[ticks.size() * 99 / 100], ticks.back(), count / seconds, int(waited),
                (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - begin_all) / 1000 / seconds, int(memory_in_use() >> 20));
    std::printf("  each of %d players: %.1f kB a second on the wire; says %.0f inputs, hears %.0f reports\n", players, double(i64(wire->bytes_out) - sent) / 1000 / each,
                double(common->inputs - inputs) / each, double(common->reports - reports) / each);
    std::fflush(stdout);
  }
};
}  // namespace

int main(int count, char** args) {
  const int players = count > 1 ? std::atoi(args[1]) : 250;
  const double seconds = count > 2 ? std::atof(args[2]) : 10;
  const Identity identity = make_identity({"crowd", "Us", "RO", "20260101000000", "20460101000000"});
  Common& common = *new (mmap(nullptr, sizeof(Common), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Common;
  const pid_t others = fork();
  if (others == 0) {
    while (!common.port) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::vector<std::thread> threads;
    for (int t = 0; t < THEIR_THREADS; ++t) threads.emplace_back(run_walkers, std::ref(common), identity.certificate, t, players);
    for (std::thread& t : threads) t.join();
    std::_Exit(0);
  }

  char folder[] = "/tmp/ulmaro-crowd-XXXXXX";
  write_people(mkdtemp(folder), players, name_of, PASSWORD, character);
  Main main(Arguments{"--server", "--titan=1", "--eventsoon", "--glitch=Pajiștea_lupilor", "--meteor=5", "--strigoitest", "--tide=100",
                      "--d77alarm=2:100", "--d77life=3600"}, folder);
  main.build();
  Link::Failure failure;
  auto made = Link::serve({0, [&] { return identity; }, size_t(players), "127.0.0.1"}, failure);
  if (!made) return std::puts("no port"), 1;
  Link& link = *made;
  main.serve(std::move(made));

  const auto fresh = [&] { return Measure{&common, &link.counts()}; };
  Measure now = fresh();
  const auto walk = [&](double low_x, double high_x, double low_z, double high_z) {
    for (Player& p : main.players) p.put(main.world.ground.on_ground({float(main.chance.real(low_x, high_x)), 0, float(main.chance.real(low_z, high_z))}, 0.5));
  };
  struct Phase {
    std::string_view name;
    std::function<void()> begin, keep = [] {};  // keep: twice a second from then on
    double settles = 2;                         // seconds until it is measured: setting all down anew at once is no part of it
  };
  const Some fighters{0, FIGHTERS}, raiders{0, RAIDERS}, others_raid{IN_EXPEDITIONS, IN_EXPEDITIONS + RAIDERS};
  const Some climbers{others_raid.end, others_raid.end + CLIMBERS}, at_titan{climbers.end, climbers.end + CLIMBERS}, in_fields{at_titan.end};
  const auto everything = [&](bool all_anew) {
    main.fights->blackout = true;
    fill_expeditions(main, all_anew);
    fill_plots(main, others_raid);
    fill_tower(main, climbers);
    surround_titan(main, at_titan, all_anew);
    find_foes(main, in_fields);
  };
  std::vector<Phase> phases{
      {"all log in", [] {}},
      {"all walk in one place", [&] { walk(-8, 8, 4, 18); }},
      {"all walk over the Valley", [&] { walk(-150, 150, -150, 150); }},
      {"100 fight in the fields, the others walk", [&] { common.fighters = FIGHTERS; }, [&] { find_foes(main, fighters); }},
      {"all fight the Titan", [&] { common.fighters = players; surround_titan(main, {}, true); }, [&] { surround_titan(main, {}, false); }},
      {"all stand still in one place", [&] { common.walk = false; common.fighters = 0; walk(-8, 8, 4, 18); }},
      {"8 raid camps, the others walk over the Valley", [&] {
         common.walk = true;
         common.fighters = RAIDERS;
         walk(-150, 150, -150, 150);
         fill_plots(main, raiders);
       }, [&] { fill_plots(main, raiders); }},
      {"120 fill 24 expeditions", [&] { common.walk = false; common.fighters = IN_EXPEDITIONS; fill_expeditions(main, true); }, [&] { fill_expeditions(main, false); }},
      {"everything at once: 24 expeditions, 8 raids, the tower, the Titan, all events", [&] { common.fighters = players; everything(true); }, [&] { everything(false); }, 25},
      {"all leave", [&] { common.leave = true; }, [] {}, 0},
  };
  if (count > 3) std::erase_if(phases, [&](const Phase& p) { return &p != &phases.front() && &p != &phases.back() && p.name.find(args[3]) == p.name.npos; });
  size_t phase = 0;
  double begins = 0, ends = PATIENCE, work_before = work();
  int steps = 0;
  i64 waits_before = 0;

  Loop loop;
  loop.sleeps = true;
  loop.deliver = [&] { work_before = steps ? work() : work_before; steps = 0; waits_before = waits(); main.deliver(); };
  loop.step = [&](double dt) { main.step(dt); ++steps; };
  loop.frame = [&](double dt) {
    main.frame(dt);
    now.waited += waits() > waits_before;
    if (steps && main.tick % 30 == 0) phases[phase].keep();
    for (int i = 0; i < steps; ++i) now.ticks.push_back((work() - work_before) / steps);
    if (phase && seconds_now() < begins) { now = fresh(); return; }
    if (seconds_now() < ends && (phase || main.people() < players)) return;
    now.print(phases[phase].name, main.people());
    if (++phase == phases.size()) { loop.stop(); return; }
    phases[phase].begin();
    begins = seconds_now() + phases[phase].settles;
    ends = begins + seconds;
  };
  common.port = link.port();
  loop.run();
  kill(others, SIGKILL);
  waitpid(others, nullptr, 0);
  main.stop();
  std::filesystem::remove_all(folder);
}
