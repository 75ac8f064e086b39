#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/net/household.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/performance/messages.h"
#include "game/people/player/player.h"

namespace {
constexpr size_t REST = 150;  // letters of a line beside what the screen wrote

/// Who may write so much into the log: whoever has logged in, and of one household no more than it would say.
class Reporters {
 public:
  explicit Reporters(Main& main) : main(main) {}
  bool admit(Peer from, size_t letters) {
    constexpr size_t A_MINUTE = 16'000;  // a screen that stalls has half as many to say
    if (main.door->account_of(from).empty()) return false;
    const double now = seconds_now();
    std::erase_if(minutes, [now](const auto& m) { return now > m.second.ends; });
    return (minutes.try_emplace(household(main.about(from).address), Minute{now + 60}).first->second.letters += letters) <= A_MINUTE;
  }

 private:
  struct Minute {
    double ends;
    size_t letters = 0;
  };
  Main& main;
  std::map<std::string, Minute> minutes;  // by households
};
}  // namespace

void hear_performance(Main& main) {
  Reporters& reporters = main.services.make<Reporters>(main);
  main.calls.on<c_perf>([&main, &reporters](Peer from, const c_perf& m) {
    if (!reporters.admit(from, 2 * REST + m.device.size() + m.parts.size())) return;
    const Player* p = main.player(from);
    const std::string who = p ? p->label : "?";
    const vec3 at = p ? p->position() : vec3(0);
    say("PERF %s [%s] fps=%d process=%.1fms physics=%.1fms draws=%d prims=%d objects=%d view=%dx%d scale=%.2f quality=%d gpu=%.1fms at=(%d,%d)",
        who, cut(clean(m.device), 220), m.fps, m.process, m.physics, m.draws, m.triangles, m.things,
        m.width, m.height, m.scale, m.quality, m.gpu, at.x, at.z);
    if (!m.parts.empty()) say("PERFPARTS %s rcpu=%.1fms %s", who, m.render, cut(clean(m.parts), 900));
  });
  main.calls.on<c_hitch>([&main, &reporters](Peer from, const c_hitch& m) {
    const Player* p = main.player(from);
    for (const std::string& line : m.lines)
      if (reporters.admit(from, REST + line.size())) say("HITCH %s [%s] %s", p ? p->label : "?", cut(clean(m.device), 60), cut(clean(line), 640));
  });
}
