// What a figure costs the frame in which it appears, and those in which it changes clothes.
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/figure.h"
#include "game/people/player/screen/seen.h"

namespace {
struct Worn { const char *weapon, *helmet, *armour; };
constexpr Worn FIRST{"w_elfbow", "h_iron", "a_chain"};
// An empty string leaves that slot bare, as told() and wear() both skip it. Looks 0 and 5 are the
// same, and so are 3 and 7, so some changes go back to what he wore before in that round.
constexpr Worn LOOKS[] = {{"w_bow", "h_iron", ""}, {"w_bow", "h_leather", ""}, {"w_bow", "h_horn", ""}, {"w_bow", "h_iron", "a_plate"},
                          {"w_longbow", "h_horn", "ex_armour_aram"}, {"w_bow", "h_iron", ""}, {"w_bow", "h_leather", "a_dark"}, {"w_bow", "h_iron", "a_plate"}};

std::string told(const Worn& w) {
  List items;
  for (const char* item : {w.weapon, w.helmet, w.armour}) if (*item) items.push_back(item);
  return to_json(items);
}
double milliseconds() { return seconds_now() * 1000; }

/// Another player as this screen would show him, but no list of players knows him.
struct Dummy {
  Player player;
  PlayerFigure figure;
  vec3 at{0};
  double facing = 0;
  double worst = 0;  // milliseconds of the longest call that dressed him last
  i64 frames = 0;    // that it took

  Dummy(Screen& screen, Peer id) : player(screen.main, Role::PUPPET, id), figure(screen.scene, screen.art.model("assets/warrior.glb")) {
    player.set_class("vanator");
  }
  BodyLook wear(const Worn& w) {
    auto& equip = player.pockets.of<Reported>().equip;
    // Without this a helmet or armour of the last look would stay on when the new one leaves the
    // slot bare. The figure itself doesn't change here: it does once dress() gets the look that
    // this returns.
    equip.clear();
    for (const auto& [slot, item] : {std::pair("weapon", w.weapon), {"helmet", w.helmet}, {"armour", w.armour}}) if (*item) equip[slot] = item;
    return look_of(player);
  }
  /// So many metres behind the own character, and to his side.
  void stand(Screen& screen, double behind, double aside = 0) {
    if (!screen.player) return;
    facing = screen.player->motion.facing;
    // The second is the first turned by a quarter: facing 0 gives ahead (0, 0, 1) and right (-1,
    // 0, 0).
    const dvec3 ahead(std::sin(facing), 0, std::cos(facing)), right(-ahead.z, 0, ahead.x);
    at = screen.main.world.ground.on_ground(dvec3(screen.player->position()) - ahead * behind + right * aside);
  }
  void pose(double dt) { figure.pose(at, facing, "idle", 1, 0, dt); }
};
using DummyPtr = std::shared_ptr<Dummy>;

// The pointer is taken by value, so the figure lives on while this waits between frames.
Task<> stay(DummyPtr who, i64 frames) {
  for (i64 i = 0; i < frames; ++i) {
    const double dt = co_await next_step();
    who->pose(dt);
  }
}

/// He changes once all that he is to wear has been read.
Task<> dress(DummyPtr who, Worn worn) {
  const BodyLook look = who->wear(worn);
  who->worst = 0, who->frames = 0;
  // Asks again in each frame until nothing is wanting. The count goes up only after a wait, so a
  // look that is complete at the first call tells 0 frames.
  for (;; ++who->frames) {
    const double began = milliseconds();
    who->figure.dress(look);
    who->worst = std::max(who->worst, milliseconds() - began);
    if (!who->figure.wants(look)) co_return;
    co_await stay(who, 1);
  }
}

Task<> pass(Screen& screen, i64 round) {
  const double began = milliseconds();
  // The rounds take the ids -900 to -902, and those who stay at the end -905 to -907, so no two
  // share one.
  const auto who = std::make_shared<Dummy>(screen, Peer(-900 - round));
  const double made = milliseconds();
  co_await dress(who, round ? LOOKS[0] : FIRST);
  say("DRESSTEST round=%d hidden_frames=%d visible=%s worst_call=%.1fms", round, who->frames, who->figure.figure.thing.shown() ? "true" : "false", who->worst);
  // He is placed only now, so while he first dresses he is posed at the origin. The rounds put him
  // 4, 14 and 24 metres behind.
  who->stand(screen, 4 + 10 * double(round));
  // first_dress counts the frames waited as well, where worst_call holds a single call.
  say("DRESSTEST round=%d new_setup=%.1fms first_dress=%.1fms", round, made - began, milliseconds() - made);
  for (size_t i = 1; i < std::size(LOOKS); ++i) {
    // These frames lie before the clock is read, so they aren't part of what the change took.
    co_await stay(who, 20);
    const double asked = milliseconds();
    co_await dress(who, LOOKS[i]);
    const double waited = milliseconds() - asked;
    say("DRESSTEST round=%d change=%d %s worst_call=%.1fms frames_waited=%d (%.0fms)", round, i, told(LOOKS[i]), who->worst, who->frames, waited);
  }
  co_await stay(who, 20);
}
}  // namespace

Task<> dress_test(Screen& screen) {
  for (i64 round = 0; round < 3; ++round) {
    co_await pass(screen, round);
    for (int i = 0; i < 30; ++i) co_await next_step();
  }
  // Three stay, near and far.
  std::vector<DummyPtr> all;
  for (const char* armour : {"ex_armour_aram", "a_plate", "a_dark"}) {
    const auto who = std::make_shared<Dummy>(screen, Peer(-905 - i64(all.size())));
    co_await dress(who, {"w_iron", "h_horn", armour});
    // Read before he is added to the list, so the three stand 6, 20 and 40 metres behind, and -2,
    // 0 and 2 to the side.
    constexpr double BEHIND[] = {6, 20, 40};
    who->stand(screen, BEHIND[all.size()], 2 * (double(all.size()) - 1));
    all.push_back(who);
  }
  say("DRESSTEST done");
  // This never ends, as the list that keeps the three figures belongs to this task.
  for (;;) {
    const double dt = co_await next_step();
    for (const DummyPtr& who : all) who->pose(dt);
  }
}
