#include "game/hub/regions/spine.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "game/hub/main.h"

namespace {
const Switch SWITCHES[] = {
    {"--regions", "a program for each land and channel, which share the data folder"},
    {"--chans=2 --chans=vale:3,jungla:1", "how many channels the lands have"},
    {"--rargs=--nomobs", "what the other programs get besides, with blanks between"},
    {"--region=jungla --hubport=7777", "one of these programs: the first one starts it so"},
};
}  // namespace

/// Known to whoever may read the data folder: no other program of this machine gets a word in.
static std::string secret_of(const std::filesystem::path& data) {
  const std::filesystem::path file = data / regions::SECRET;
  if (const Content known = read_file(file); known && !known.text.empty()) return known.text;
  const std::string fresh = secret_hex(32);
  return write_whole(file, fresh) ? fresh : "";
}

Spine::Spine(Main& m)
    : own(m.args.text("--region=", regions::MAIN)),
      channels(m.args.text("--chans=")),
      main(m),
      base_port(m.args.whole("--hubport=", m.args.whole("--port=", 7777))) {
  if (own != regions::MAIN) end = std::make_unique<Follower>(m, *this);
  else if (m.args.has("--regions")) {
    const int port = int(base_port) + regions::LINK_PORT;
    const std::string secret = secret_of(m.data.folder());
    int error = EACCES;
    auto lines = secret.empty() ? nullptr : Lines::serve(port, secret, error);
    if (!lines) {
      say("SPINE cannot listen on TCP %d (error %d): the land stays whole", port, error);
      return;
    }
    say("SPINE main server: the regions talk on TCP %d", port);
    auto made = std::make_unique<Leader>(m, *this, std::move(lines));
    leader = made.get();
    end = std::move(made);
  }
  if (end) m.services.need<Realm>().others = end.get();
}

std::string Spine::region_of(const vec3& place) const {
  const std::string here = regions::land_of(own);
  return split() ? regions::region_of(main.world.ground, place, here) : here;
}
bool Spine::owns(const vec3& place) const { return !split() || regions::region_of(main.world.ground, place) == regions::land_of(own); }
