#include "game/ui/camera/screen/selftest.h"
#include "engine/base/switches.h"
#include "game/hub/screen/screen.h"

namespace {
const Switch SWITCHES[] = {
    {"--orbit=7,2,1.1,12,40", "the camera circles him: metres away, up, and up to what it looks at; degrees a second; where it begins"},
    {"--campose=x,y,z,x,y,z", "it stands there and looks there (--camlock=x,z,height,yaw,pitch,distance)"},
    {"--cinecam=0.05 --cinefollow=2.2", "it glides round him, so many radians a second; how quickly it follows"},
    {"--lookat=x,z", "he is seen before that place"},
};
}  // namespace

void add_camera_trials(Screen& s) {
  const Arguments& args = s.main.args;
  const auto stand = [&s](auto view) {
    s.rig.stand = [&s, view]() -> std::optional<CameraRig::Stand> {
      if (!s.player) return {};
      return view();
    };
  };
  if (args.has("--cinecam") || !args.text("--cinecam=").empty())
    s.rig.flight = CameraRig::Flight{args.real("--cinecam=", 0.05), args.real("--cinefollow=", 2.2)};
  if (const auto n = args.reals("--camlock="); n.size() == 6)
    stand([&s, n] {
      const dvec3 to(s.main.world.ground.on_ground({n[0], 0, n[1]}, n[2]));
      return CameraRig::Stand{to + dvec3(std::sin(n[3]) * std::cos(n[4]), -std::sin(n[4]), std::cos(n[3]) * std::cos(n[4])) * n[5], to};
    });
  if (const auto n = args.reals("--campose="); n.size() == 6) stand([n] { return CameraRig::Stand{{n[0], n[1], n[2]}, {n[3], n[4], n[5]}}; });
  if (auto n = args.reals("--orbit="); n.size() >= 4) {
    n.resize(5);
    stand([&s, n] {
      const double angle = glm::radians(n[3] * s.main.clock + n[4]);
      const dvec3 him(s.drawn_at);
      return CameraRig::Stand{him + dvec3(std::sin(angle) * n[0], n[1], std::cos(angle) * n[0]), him + dvec3(0, n[2], 0), 40};
    });
  }
  if (const auto n = args.reals("--lookat="); n.size() == 2)
    s.steps[Screen::BEFORE_BODIES].add(Screen::TRIALS, [&s, n](double) { if (s.player) s.rig.yaw = std::atan2(s.drawn_at.x - n[0], s.drawn_at.z - n[1]); });
}
