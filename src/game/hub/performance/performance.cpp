#include "engine/base/log.h"
#include "game/hub/main.h"
#include "game/hub/performance/messages.h"
#include "game/people/player/player.h"

void hear_performance(Main& main) {
  main.calls.on<c_perf>([&main](Peer from, const c_perf& m) {
    const Player* p = main.player(from);
    const std::string who = p ? p->label : "?";
    const vec3 at = p ? p->position() : vec3(0);
    say("PERF %s [%s] fps=%d process=%.1fms physics=%.1fms draws=%d prims=%d objects=%d view=%dx%d scale=%.2f quality=%d gpu=%.1fms at=(%d,%d)", who, cut(clean(m.device), 220), m.fps, m.process, m.physics, m.draws, m.triangles,
        m.things, m.width, m.height, m.scale, m.quality, m.gpu, at.x, at.z);
    if (!m.parts.empty()) say("PERFPARTS %s rcpu=%.1fms %s", who, m.render, cut(clean(m.parts), 900));
  });
  main.calls.on<c_hitch>([&main](Peer from, const c_hitch& m) {
    const Player* p = main.player(from);
    for (const std::string& line : m.lines) say("HITCH %s [%s] %s", p ? p->label : "?", cut(clean(m.device), 60), cut(clean(line), 640));
  });
}
