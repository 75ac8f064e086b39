/*
 * Builds a table of rows, each with its time, the switches that it needs and what it runs, and
 * hands them to a Timetable among the screen's features. Some rows write a line, some change what
 * is drawn, and some start a task that goes on over many frames. The rows hold the screen by
 * reference, so it must outlive them. What several rows have in common, such as the judder
 * gathered from 14 s on and told at 30 s, they keep alive through shared pointers.
 */
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "engine/base/switches.h"
#include "engine/draw/standing.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/judder.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/measure/screen/timetable.h"
#include "game/hub/screen/screen.h"

namespace {
// These are words for the reader. The rows of add_measurements spell their switches and times
// again, so a change in one place needs the same in the other.
const Switch SWITCHES[] = {
    {"--prof", "measures itself: things by who made them (6 s), frames (from 17.5 s on), what moves (20 s; --nocensus: not), physics (30 s)"},
    {"--prof --drawcensus --fxc --meminfo", "besides, what there is to draw; particles, lights and words; memory"},
    {"--prof --primcensus --shadowcensus", "what each part of the world costs, from second 25 on, and each kind of thing's shadow"},
    {"--prof --kill=woods,scenery/grass", "without what these sources or folders made, and their turns; all3d: without all but characters and monsters"},
    {"--prof --hidemobs --hidehud", "without monsters, the HUD (--hidemini: the minimap, --hidewins: windows), far bursts of particles (--nofarfx)"},
    {"--dresstest", "from second 12 on: what figures cost as they appear behind him and change clothes"},
    {"--orthomap=x,z,metres[,height]", "the land from straight above, without anybody on it; with --nohud --shots= a map (OM_EXPOSURE=0.9: how bright)"},
    {"--mobjudder", "how evenly others move, from 14 s to 30 s"},
    {"--zones --near --dumpme --newlog", "where places lie; what stands nearest, and at him; each model that comes into the world"},
    {"--namesonly --hideme --shadowflip=20", "only the world and the names over players; without the own figure; whole forms throw shadows from then on"},
};

constexpr double EACH_FRAME = Measurement::EACH_FRAME;
constexpr double SEEN_WELL = 45;  // metres
// Compared with what draw::maker_name gives for a painter. If the two differ, hide() takes the
// minimap away with its layer, and --hidemini finds nothing.
constexpr const char* MINIMAP = "maps/minimap";

/// How evenly others move on this screen.
struct OthersMove {
  // Kept apart, since a player's id and a monster's number may be equal and would then share one
  // track.
  Judder players, monsters;

  void watch(Screen& s, double dt) {
    // Both go on even in a frame that shows nobody, so that one who comes back later is known to
    // have been away.
    players.next_frame(), monsters.next_frame();
    // Only puppets that have a body on this screen count, and by the place where the body is
    // drawn, not by the player's own position.
    for (const Player& p : s.main.players)
      if (const DrawnBody* body = s.bodies.of(&p); body && p.role == Role::PUPPET) players.see(p.id, body->at, dt);
    s.fight->mobs.each([&](const Mob& m) {
      // One who is hidden or 45 metres off or more isn't passed on. When he comes near again he
      // begins a new row, and the way between isn't taken for speed.
      if (m.shape->thing().shown() && distance(m.at, s.view.camera.at) < SEEN_WELL) monsters.see(m.number, m.at, dt);
    });
  }
  void tell() const {
    const Judder::Told p = players.told(), m = monsters.told();
    say("PLJUDDER moving_frames=%d jerks25=%d median_dev=%.3f p90_dev=%.3f", p.moving, p.jerks, p.median, p.p90);
    say("MOBJUDDER mobs=%d moving_frames=%d jerks25=%d median_dev=%.3f p90_dev=%.3f", m.figures, m.moving, m.jerks, m.median, m.p90);
  }
};

/// Painters of the interface that are no longer asked.
void hide(Screen& s, int from, int until) {
  // Both ends of the range belong to it. The minimap stays even if its layer lies within, as it
  // has a switch of its own.
  s.ui.layers.leave_out([=](int layer, const char* by) { return layer >= from && layer <= until && draw::maker_name(by) != MINIMAP; });
}
/// Only the names over players stay, and windows: the wardrobe's changes what a name looks like.
void hide_all_but_names(Screen& s) {
  s.ui.layers.leave_out([](int layer, const char* by) {
    const bool draws_names = draw::maker_name(by) == "hud/hud";
    // True leaves a painter out. The one that draws the names loses only the layers HUD and
    // BETWEEN; the others lose everything up to and including WORDS, and keep what lies above.
    return draws_names ? layer == UI::HUD || layer == UI::BETWEEN : layer <= UI::WORDS;
  });
}
}  // namespace

void add_measurements(Screen& s) {
  // Only ever switches the profile on: if it runs already, a missing --prof doesn't stop it.
  Profile::on |= s.main.args.has("--prof");
  Timetable& table = s.features.make<Timetable>(s);
  const auto others = std::make_shared<OthersMove>();
  // One for both censuses. The second starts at 28 s, when the first may still be at work, and
  // each would spoil the other's numbers by what it leaves out.
  const auto turns = std::make_shared<Turns>();
  // A vector, since the elements of a bare list are const and couldn't be moved into the table.
  for (Measurement& m : std::vector<Measurement>{
           {.at = 6, .given = "--prof", .run = [&s](double) { tell_parts(s); }},
           {.at = 6, .given = "--prof --kill=", .run = [&s](double) { kill_parts(s); }},
           {.at = 8, .given = "--prof --nofarfx", .run = [&s](double) { s.scene.calm_afar = true; }},
           {.at = 12, .given = "--prof", .run = [](double) { Profile::report(); }},  // what loading took says nothing
           {.at = 15, .given = "--prof --drawcensus", .run = [&s](double) { tell_draw_census(s); }},
           {.at = 15, .every = 7, .given = "--prof --fxc", .run = [&s](double) { tell_effects(s); }},
           {.at = 17.5, .every = 15, .given = "--prof", .run = [&s](double) { tell_profile(s); }},
           {.at = 20, .given = "--prof !--nocensus", .run = [&s](double) { tell_census(s), tell_particles(s); }},
           {.at = 30, .given = "--prof", .run = [&s](double) { tell_physics(s); }},
           {.at = 30, .given = "--prof --meminfo", .run = [&s](double) { tell_memory(s); }},
           {.at = 25, .given = "--prof --primcensus", .run = [&s, turns](double) {
              say("LODTIERS given=%d", s.art.tiered());
              // This only sets the census going; it waits through later frames by itself, and the
              // row is done at once.
              s.tasks.run(prim_census(s, turns));
            }},
           {.at = 28, .given = "--prof --shadowcensus", .run = [&s, turns](double) { s.tasks.run(shadow_census(s, turns)); }},

           {.given = "--prof --hidemobs", .run = [&s](double) { s.fight->mobs.left_out = true; }},
           {.given = "--prof --hidehud", .run = [&s](double) { hide(s, UI::HUD, UI::WORDS); }},
           {.given = "--prof --hidewins", .run = [&s](double) { hide(s, UI::WINDOWS, UI::ASKING); }},
           {.given = "--namesonly", .run = [&s](double) { hide_all_but_names(s); }},
           {.given = "--prof --hidemini", .run = [&s](double) { s.ui.layers.leave_out([](int, const char* by) { return draw::maker_name(by) == MINIMAP; }); }},
           {.every = EACH_FRAME, .given = "--hideme", .player = true, .run = [&s](double) {
              // The body is looked up anew each time, so one that appears later or takes the place
              // of another is left out too.
              if (DrawnBody* me = s.bodies.of(s.player)) me->thing().leave_out(draw::LeftOut::ALL);
            }},

           {.at = 1, .every = 1, .given = "--orthomap=", .run = [&s](double) { clear_for_map(s); }},
           {.at = 1, .every = EACH_FRAME, .given = "--orthomap=", .run = [&s](double) { orthomap_frame(s); }},
           {.given = "--newlog", .run = [&s](double) { tell_arrivals(s); }},
           {.at = 2, .given = "--zones", .run = [&s](double) { tell_zones(s); }},
           {.at = 6, .given = "--smithpose=", .run = [&s](double) { tell_smiths(s); }},
           {.at = 8, .given = "--near", .player = true, .run = [&s](double) { tell_nearest(s); }},
           {.at = 8, .given = "--dumpme", .player = true, .run = [&s](double) { tell_own_pieces(s); }},
           {.at = 12, .given = "--dresstest", .player = true, .run = [&s](double) { s.tasks.run(dress_test(s)); }},
           {.at = s.main.args.real("--shadowflip="), .given = "--shadowflip=", .run = [&s](double) { s.tasks.run(flip_shadows(s)); }},
           {.at = 14, .every = EACH_FRAME, .until = 30, .given = "--mobjudder", .run = [&s, others](double dt) { others->watch(s, dt); }},
           {.at = 30, .given = "--mobjudder", .run = [others](double) { others->tell(); }},
       })
    table.add(std::move(m));
}
