#include "game/ui/music/screen/music.h"
#include "engine/base/log.h"
#include "engine/sound/sound.h"
#include "game/fight/screen/fray.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"

namespace {
constexpr double FIGHT_IN = 1.5, FIGHT_OUT = 9;  // seconds of fighting before its music begins, and how long that holds afterwards
struct Track { const char *key, *files; };  // files: one after the other
constexpr Track TRACKS[] = {
    {"vale", "vale vale_bed vale_2"},
    {"jungla", "jungle"},
    {"cyber", "cyber"},
    {"tower", "tower"},
    {"crypt", "crypt"},
    {"battle", "battle battle_bed battle_2"},
};
}  // namespace

Music::Music(Screen& s) : screen(s) {}

std::string Music::wanted() {
  const Player* p = screen.player;
  if (!p) return {};
  const double clock = screen.main.clock;
  fighting = screen.features.need<Fray>().now() ? fighting + 0.5 : 0;
  if (fighting >= FIGHT_IN) fought_at = clock;
  if (clock - fought_at < FIGHT_OUT) return "battle";

  const dvec3 at = p->motion.body.position;
  const Ground& ground = screen.main.world.ground;
  if (closed_at(ground, at).kind == Closed::CRYPT) return "crypt";
  if (ground.tower.inside(at) && ground.tower.floor_of(at) < TowerShape::FLOORS) return "tower";  // its roof is open
  const dvec2 level(at.x, at.z);
  if (length(level - Lands::CYBER) < Lands::CYBER_R + 20) return "cyber";
  if (length(level - Lands::JUNGLE) < Lands::JUNGLE_R + 10) return "jungla";
  return "vale";
}

void Music::frame(double dt) {
  next_look -= dt;
  if (next_look > 0) return;
  next_look = 0.5;
  const std::string key = wanted();
  if (key == now) return;
  now = key;
  std::vector<std::string> files;
  for (const Track& t : TRACKS) {
    if (key != t.key) continue;
    for (const std::string_view name : split(t.files, ' ')) files.push_back(phrase("assets/music/%s.ogg", name));
  }
  if (!files.empty()) std::rotate(files.begin(), files.begin() + long(turns[key]++ % files.size()), files.end());
  screen.sound.music(std::move(files));
  if (!screen.main.args.has("--autotest")) return;
  std::string place = "-";
  if (const Player* p = screen.player) {
    const vec3 at = p->position();
    place = phrase("(%d, %d, %d)", nearest(at.x), nearest(at.y), nearest(at.z));
  }
  say("MUSIC t=%.1f %s at %s", screen.main.clock, key, place);
}
