// What each part of the world costs in triangles and calls: by who put it there, then piece by piece for one of them.
#include <algorithm>
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/hub/measure/screen/census.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"
#include "game/people/villagers/screen/villagers.h"

namespace {
const Switch SWITCH{"--npccensus --censusof=city",
                    "with --primcensus: each villager, too; piece by piece, in place of the scenery, what this source or folder made"};
using draw::Standing;
constexpr const char* SCENERY = "scenery";
constexpr i64 HEAVY = 3000;  // triangles

const char* yes(bool b) { return b ? "true" : "false"; }
std::string path_of(const Standing& s) {
  const std::string path = (s.on.shape() ? s.maker + "/" : "") + holder_of(s, 40) + "/" + name_of(s, 40);
  // Keeps the last 80 characters, which name the piece itself: of 100 the first 20 go. The inner
  // minimum keeps a shorter path from making the difference wrap below zero.
  return path.substr(path.size() - std::min<size_t>(path.size(), 80));
}
double far(const Screen& screen, const Standing& s) { return distance(s.middle, screen.view.camera.at); }

Task<> tell_villagers(Screen& screen) {
  std::vector<Dear> rows;
  for (const Person& who : PEOPLE) {
    const draw::Figure* body = screen.villagers->body(who.id);
    if (!body || !body->thing.shown()) continue;
    const double away = distance(body->thing.at(), screen.view.camera.at);
    // Put together before the wait, so that pose and distance are those of the moment when he was
    // chosen.
    const std::string told = phrase("%s look=%s anim=%s dist=%.0f", who.id, who.look, yes(!body->playing().empty()), away);
    const Cost c = co_await cost_of(screen, {body->thing});
    rows.push_back({c.triangles, told});
  }
  for (const Dear& row : dearest(std::move(rows), 16)) say("PRIMNPC %7d %s", row.cost, row.told);
}

void tell_tower(Screen& screen) {
  for (const Standing& s : screen.scene.standing()) {
    if (!belongs(s.maker, "tower") && !belongs(s.maker, "scenery/halls")) continue;
    const std::string file = mesh_file(*s.shape);
    const size_t levels = s.shape->levels.size();
    say("PRIMTOWER %s copy=%s lods=%d lod_bias=%.2f vis=%s dist=%.0f tris=%d name=%s/%s", file, yes(levels > 1), levels,
        s.bias, yes(s.shown), far(screen, s), s.shape->triangles(), holder_of(s, 40), name_of(s, 40));
    // Only shapes without a file get this second line, and only above 3000 triangles: there is no
    // file to find them by, so it tells surfaces, path and place.
    if (file.empty() && s.shape->triangles() > HEAVY)
      say("PRIMTOWERX class=%s rname=%s surf=%d mat=%s parent_path=%s pos=(%.0f, %.0f, %.0f)", kind_of(s), s.shape->name, s.worn.size(),
          s.worn.empty() ? "-" : s.worn[0].look(), path_of(s), s.middle.x, s.middle.y, s.middle.z);
  }
}

/// Piece by piece.
Task<> tell_part(Screen& screen, std::string part) {
  // Pieces of the same file and name are measured together, as one row with their number. MM:
  // keeps those that are drawn as many copies apart from single ones.
  const Groups pieces = groups_of(screen.scene, [&](const Standing& s) {
    return belongs(s.maker, part) ? (s.copies ? "MM:" : "") + mesh_file(*s.shape) + "/" + name_of(s, 20) : "";
  });
  std::vector<Dear> rows;
  for (const auto& [name, group] : pieces) {
    // The groups are measured one after another, so that just one is left out at a time.
    const Cost c = co_await cost_of(screen, group);
    rows.push_back({c.triangles, phrase("%s (x%d) draws=%d", name, group.size(), c.draws)});
  }
  for (const Dear& row : dearest(std::move(rows), 14)) say("PRIMSCENERY %8d %s", row.cost, row.told);
}

/// What the scenery draws many times of shapes that a program made.
void tell_copies(Screen& screen) {
  struct Sum { i64 groups = 0, triangles = 0; };
  std::map<std::string, Sum> sums;
  for (const Standing& s : screen.scene.standing()) {
    if (!s.shown || !s.copies || !belongs(s.maker, SCENERY) || !mesh_file(*s.shape).empty()) continue;
    // The key holds the triangles and the range too, so shapes of one name that differ in these
    // stay apart. A range of 1e8 or more counts as no limit and is told as 0.
    Sum& sum = sums[phrase("%s name=%s par=%s surf=%d tris=%d vr=%.0f", kind_of(s), name_of(s, 40), holder_of(s, 18), s.worn.size(),
                           s.shape->triangles(), s.until < 1e8 ? s.until : 0)];
    ++sum.groups;
    // Made 64 bits wide before it is multiplied: 20000 copies of 200000 triangles are 4000000000,
    // more than an int holds.
    sum.triangles += i64(s.copies) * s.shape->triangles();
  }
  std::vector<Dear> rows;
  for (const auto& [name, sum] : sums) rows.push_back({sum.triangles, phrase("groups=%d tris_all=%d %s", sum.groups, sum.triangles, name)});
  for (const Dear& row : dearest(std::move(rows), 12)) say("PRIMMM %s", row.told);
}

/// The own figure, and each piece of it.
Task<> tell_player(Screen& screen) {
  // Measured with the figure still whole, as the sum against which his shadow is told.
  const Cost all = co_await measured(screen);
  DrawnBody* body = screen.bodies.of(screen.player);
  if (!body) co_return;
  // A copy of his own, since it is thinned out below and then used across many waits.
  std::vector<Standing> pieces = screen.scene.standing();
  std::erase_if(pieces, [me = body->thing()](const Standing& s) { return !s.shown || !(s.root == me); });
  Group him;
  for (const Standing& s : pieces) him.push_back(s.thing);
  // All his pieces at once, and only their shadows; the loop below then asks for each piece twice,
  // whole and by its shadow.
  const Cost shadows = co_await cost_of(screen, him, draw::LeftOut::SHADOW);
  say("PRIMSHADOW all=%d his=%d", all.shadow, shadows.shadow);
  for (const Standing& s : pieces) {
    const Cost whole = co_await cost_of(screen, {s.thing});
    const Cost shadow = co_await cost_of(screen, {s.thing}, draw::LeftOut::SHADOW);
    const auto& surfaces = s.shape->levels[0].surfaces;
    // Three corners make a triangle, so a first surface with a count of 900 is told as 300. A
    // shape without surfaces gives 0.
    say("PRIMPLAYER %8d shadow=%d %s %s lods=%d tris0=%d", whole.triangles, shadow.shadow, name_of(s, 40), mesh_file(*s.shape),
        surfaces.size(), surfaces.empty() ? 0 : surfaces[0].count / 3);
  }
}
}  // namespace

Task<> prim_census(Screen& screen, std::shared_ptr<Turns> turns) {
  // Held until the census ends. If it were let go sooner, the shadow census could leave things out
  // in the middle of a measurement.
  const auto mine = co_await turns->turn();
  const Cost all = co_await measured(screen);
  std::map<std::string, double> nearest;
  // Besides naming the group, this notes how near its nearest piece is. The rows below read that,
  // so their distances are those from before the first group was measured.
  const Groups makers = groups_of(screen.scene, [&](const Standing& s) {
    double& best = nearest.try_emplace(s.maker, 99999).first->second;
    best = std::min(best, far(screen, s));
    return s.maker;
  });
  std::vector<Dear> rows;
  for (const auto& [maker, group] : makers) {
    const Cost c = co_await cost_of(screen, group);
    rows.push_back({c.triangles, phrase("%s (x%d) nearest=%.0fm shadow=%d draws=%d", maker, group.size(), nearest[maker], c.shadow, c.draws)});
  }
  say("PRIMDRAWS all=%d", all.draws);
  if (screen.main.args.has("--npccensus")) co_await tell_villagers(screen);
  tell_tower(screen);
  const std::string part = screen.main.args.text("--censusof=");
  const std::vector<Standing> standing = screen.scene.standing();
  // If nothing in the scene belongs to the source asked for, as with a misspelt name, the scenery
  // is taken instead.
  const bool known = std::any_of(standing.begin(), standing.end(), [&](const Standing& s) { return belongs(s.maker, part); });
  co_await tell_part(screen, known ? part : SCENERY);
  tell_copies(screen);
  co_await tell_player(screen);
  say("PRIMCENSUS all=%d", all.triangles);
  // The rows were measured first but are told last, after the parts, so that the summary stands
  // together at the end.
  for (const Dear& row : dearest(std::move(rows), 22)) say("PRIMCENSUS %8d %s", row.cost, row.told);
}
