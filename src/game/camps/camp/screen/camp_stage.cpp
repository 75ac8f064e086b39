#include "game/camps/camp/screen/camp_stage.h"

CampStage::CampStage(UI& ui, draw::Art& art) : sight(art), ui(ui), art(sight.scene) {
  sight.scene.air = CampArt::air();
  sight.angle = 44;
  sight.far = 52, sight.nearest = 22, sight.farthest = 70;
  sight.turn = PI;  // one looks in at the gate
  sight.tilt = 58 * PI / 180;
  sight.middle = {0, 0, 0.5f};
}

void CampStage::lay(const Layout& layout) {
  Layout still = layout;
  std::erase_if(still, [](const ::Piece& p) { return p.what == "m"; });
  if (plot && still == shown) return;
  shown = std::move(still);
  plot.reset();
  plot.emplace(sight.scene, shown, vec3(0), ui.light());
  sight.changed();
}

void CampStage::clear() {
  figures.clear();
  plot.reset();
  art.forget();
}

void CampStage::stand(const Who& who) {
  Figure& f = figures[who.number];
  if (f.kind != &who.kind) f = {&who.kind, nullptr, true, who.at};
  f.told = true;
  const MobArt::Who made{.kind = who.kind, .level = who.level, .number = who.number, .elite = who.strong};
  if (!f.body && art.ready(made)) f.body = art.make(made), sight.changed();
  if (!f.body) return;
  if (f.at != who.at) sight.changed();
  f.at = who.at;
  f.body->thing().place({float(who.at.x), float(0.02 + who.kind.look.floats), float(who.at.y)});
  f.body->thing().turn(who.facing);
  MobPose pose = who.pose;
  if (pose.move.empty()) pose.move = name_of(who.kind.gait.idle);
  f.body->pose(pose, ui.step_time);
}

Touch CampStage::show(const Rect& r) {
  std::erase_if(figures, [this](const auto& f) { return !f.second.told && (sight.changed(), true); });
  missing = false;
  for (auto& [number, f] : figures) missing |= !f.body && !art.missing({.kind = *f.kind}), f.told = false;
  if (plot && plot->step()) sight.changed();
  return sight.show(ui, r);
}

std::optional<dvec2> CampStage::spot(vec2 at) const {
  const auto p = sight.ground(at);
  if (!p) return {};
  return dvec2(p->x, p->z);
}

void CampStage::trace(std::span<const dvec2> points, Color color, double width) const {
  std::vector<vec2> line;
  for (const dvec2 p : points) if (const auto at = seen(p, 0.05)) line.push_back(*at);
  if (line.size() > 2) ui.canvas.path(line, width, color, true);
}
void CampStage::ring(dvec2 at, double radius, Color color, double width) const {
  std::array<dvec2, 36> points;
  for (size_t i = 0; i < points.size(); ++i) points[i] = at + radius * dvec2(std::cos(double(i) * TAU / 36), std::sin(double(i) * TAU / 36));
  trace(points, color, width);
}
void CampStage::outline(dvec2 at, i64 quarters, dvec2 size, Color color, double width) const {
  const dvec2 half = (quarters % 2 ? dvec2(size.y, size.x) : size) / 2.0;
  trace(std::array{at - half, at + dvec2(half.x, -half.y), at + half, at + dvec2(-half.x, half.y)}, color, width);
}
