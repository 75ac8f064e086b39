#include "game/land/scenery/screen/quality.h"
#include "engine/base/switches.h"

namespace {
const Switch SWITCHES[] = {
    {"--quality=2 --shadowstep=3", "the picture; how light the sun's shadow is, from 0 on"},
    {"--trees=62 --lodpx=1.5", "metres from which a fir is a picture; pixels by which simpler forms may be wrong"},
    {"--nofirlod --nolodtiers", "firs have no simpler forms; nothing has any afar"},
    {"--nobatch --fullshadow --noreach", "equal things are drawn one by one; whole forms throw the shadows; on a phone small things are seen from afar, too"},
};
}  // namespace

PictureQuality::PictureQuality(draw::View& view, draw::Scene& scene, SettingsFile& settings, const Arguments& args, Build build,
                               std::function<void(const Preset&)> changed)
    : view(view), scene(scene), settings(settings), args(args), build(build), changed(std::move(changed)) {}

void PictureQuality::load_quality() {
  const i64 kept = settings.get("picture", "quality").whole(build.light ? 0 : 1);
  const i64 lightest = draw::in_software() ? 3 : 0;  // there shadows take as long as all the rest
  shadow_step = int(clamp(double(args.whole("--shadowstep=", lightest)), 0, 3));
  set_quality(int(clamp(double(args.whole("--quality=", args.has("--autotest") ? 2 : kept)), 0, 2)));
}

void PictureQuality::set_quality(int q) {
  quality = std::clamp(q, 0, 2);
  Preset p = preset();
  p.near_trees = args.real("--trees=", p.near_trees);
  p.fir_levels = !args.has("--nofirlod");
  view.camera.far = p.far;
  changed(p);
  apply();
  keep("picture", "quality", quality);
}

void PictureQuality::set_shadow_step(int n) {
  shadow_step = std::clamp(n, 0, int(std::size(SHADOW_STEPS)) - 1);
  apply();
}

/// What the view needs to know of preset and steps.
void PictureQuality::apply() {
  Preset p = preset();
  p.lod = std::max(0.01, args.real("--lodpx=", p.lod));
  if (build.light) p.scale = build.browser ? p.web_scale : std::min(p.scale, phone_dots());
  const ShadowStep& shadow = SHADOW_STEPS[shadow_step];
  draw::Quality q = p.drawn();
  if (draw::in_software()) q.samples = 1;  // there a second one costs twice the whole picture; edges are smoothed afterwards
  q.shadow_size = shadow.atlas / 2, q.soft_shadows = shadow.soft;
  if (!build.light) q.shadow_reach *= shadow.share;
  q.joined = !args.has("--nobatch");
  q.light_shadows = !args.has("--fullshadow");
  q.levels = !args.has("--nolodtiers");
  view.set(q);
  scene.art.sharpen(quality > 0 && !draw::in_software() ? 8 : 1);  // the processor would take many times as long
}

double PictureQuality::phone_dots() {
  if (dots < 0) dots = clamp(settings.get("phone", "dots").real(1), DOTS[3], DOTS[0]);
  return phone_safe ? std::min(dots, 0.8) : dots;
}

void PictureQuality::set_dots(double share) {
  dots = clamp(share, DOTS[3], DOTS[0]);
  if (build.light && !build.browser) apply();
  keep("phone", "dots", dots);
}

void PictureQuality::keep(const char* section, const char* key, Value value) {
  settings.set(section, key, std::move(value));
  settings.save();
}

void PictureQuality::phone_reach() {
  if (!build.light || args.has("--noreach")) return;
  // Each thing gets its distance once, by the preset in force when it appears; houses, walls and the ground stand to the end.
  scene.end_by_size([this](double size) {
    constexpr double FACTOR[] = {1, 1.3, 1.6};
    return size > 40 ? 1e9 : clamp((30 + 10 * size) * FACTOR[quality], 55, preset().far);
  });
}
