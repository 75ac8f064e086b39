#include "engine/draw/figure.h"
#include <algorithm>
#include "engine/draw/scene_parts.h"

namespace draw {

Figure::Figure(Scene& scene, ModelPtr m, bool with_shapes, const char* maker)
    : thing(scene.add(vec3(0), maker)),
      model(std::move(m)),
      table(scene.art.table),
      places(model->skeleton.places) {
  thing.alive();
  if (places.empty()) places.push_back(mat4(1));
  if (with_shapes) for (const Model::Part& p : model->parts) wear(model, p.name);
}

Figure::~Figure() {
  for (const Worn& w : worn) table.give(w.cells, int(w.bones.size()) * 3);
}

/// Whether two files hang on their bones alike.
static bool alike(const Skin& a, const Skin& b) {
  if (&a == &b) return true;
  if (a.bones != b.bones) return false;
  for (size_t i = 0; i < a.unbind.size(); ++i)
    for (int k = 0; k < 4; ++k)
      if (glm::length(a.unbind[i][k] - b.unbind[i][k]) > 1e-4f) return false;
  return true;
}

Thing Figure::wear(const ModelPtr& from, std::string_view part) {
  if (!from) return {};
  const auto found = std::find_if(from->parts.begin(), from->parts.end(), [&](const Model::Part& p) { return part.empty() || p.name == part; });
  if (found == from->parts.end()) return {};
  Thing t = thing.add(found->shape);
  t.place(found->at);
  if (!found->skinned) return t;
  auto group = std::find_if(worn.begin(), worn.end(), [&](const Worn& w) { return alike(*w.skin, from->skin); });
  if (group == worn.end()) {
    group = worn.insert(group, {&from->skin, {}, from});
    for (const std::string& bone : from->skin.bones) group->bones.push_back(std::max(0, model->skeleton.bone(bone)));
    group->cells = table.keep(int(group->bones.size()) * 3);
    write(*group, group->cells);
  }
  t.bones(group->cells);
  return t;
}

Thing Figure::on_bone(int bone) {
  if (bone < 0 || size_t(bone) >= places.size()) return thing.add();
  std::erase_if(holders, [](const Held& h) { return !h.place; });
  Thing t = thing.add();
  t.place(places[size_t(bone)]);
  holders.push_back({bone, t, false});
  return t;
}

Thing Figure::held(std::string_view name, const ShapePtr& shape, const mat4& at_rest) {
  const int bone = model->skeleton.bone(name);
  auto place = std::find_if(holders.begin(), holders.end(), [&](const Held& h) { return h.shared && h.bone == bone && h.place; });
  if (bone >= 0 && place == holders.end()) {
    on_bone(bone);
    holders.back().shared = true;
    place = std::prev(holders.end());
  }
  Thing t = bone < 0 ? thing.add(shape) : place->place.add(shape);
  t.place(bone < 0 ? at_rest : glm::inverse(model->skeleton.places[size_t(bone)]) * at_rest);
  return t;
}

double Figure::length(const std::string& clip) const {
  const auto found = model->skeleton.clips.find(clip);
  return found == model->skeleton.clips.end() ? 0 : found->second.seconds;
}

void Figure::play(const std::string& clip, double over, bool loop, bool restart) {
  const auto found = model->skeleton.clips.find(clip);
  if (found == model->skeleton.clips.end()) return;
  if (now.clip == &found->second && !restart) { now.loop = loop; return; }
  before = now;
  now = {&found->second, 0, 1, loop};
  name = clip, blend = over;
  mixed = before.clip && over > 0 ? 0 : 1;
}

void Figure::step(Playing& p, double dt) {
  if (!p.clip) return;
  p.at += dt;
  if (p.loop && p.clip->seconds > 0) p.at = modulo(p.at, p.clip->seconds);
  else p.at = clamp(p.at, 0, p.clip->seconds);
}

/// Between two turns: a straight mix, made whole again. Frames lie close enough for it.
static quat between(const quat& a, const quat& b, float t) {
  const float u = 1 - t, v = glm::dot(a, b) < 0 ? -t : t;
  const quat q(a.w * u + b.w * v, a.x * u + b.x * v, a.y * u + b.y * v, a.z * u + b.z * v);
  return q * (1 / std::sqrt(std::max(1e-12f, glm::dot(q, q))));
}

void Figure::advance(double dt) {
  if (!thing) return;
  step(now, dt * rate);
  step(before, dt * rate);
  if (mixed < 1) mixed = std::min(1.0, mixed + dt / blend);
  // Nobody sees the bones of who is hidden, and far away every third frame does.
  skipped += dt;
  const double far = glm::distance(thing.at(), thing.scene()->watched);
  if (!after_clip && holders.empty() && !thing.shown()) return;
  const bool anew = far < 60 || skipped > 0.045;
  if (anew && now.clip) {
    skipped = 0;
    const size_t bones = places.size();
    struct Moment { const Pose *low, *high; float t; };
    const auto moment = [bones](const Playing& p) {
      const double frame = p.at * Clip::RATE;
      const size_t last = p.clip->poses.size() / bones - 1, low = std::min(size_t(std::max(0.0, frame)), last);
      return Moment{&p.clip->poses[low * bones], &p.clip->poses[std::min(low + 1, last) * bones], float(frame - double(low))};
    };
    const auto pose_at = [](const Moment& m, size_t bone) {
      const Pose &low = m.low[bone], &high = m.high[bone];
      return Pose{between(low.turn, high.turn, m.t), glm::mix(low.at, high.at, m.t)};
    };
    const Moment a = moment(now), b = mixed < 1 && before.clip ? moment(before) : a;
    const float k = float(smoothstep(0, 1, mixed));
    for (size_t i = 0; i < bones; i++) {
      Pose pose = pose_at(a, i);
      if (mixed < 1) {
        const Pose was = pose_at(b, i);
        pose = {between(was.turn, pose.turn, k), glm::mix(was.at, pose.at, k)};
      }
      const mat4 m = pose.whole();
      const int parent = model->skeleton.parents[i];
      places[i] = parent < 0 ? m : places[size_t(parent)] * m;
    }
  }
  if (!anew) return;
  if (now.clip && rate > 0 && !ended()) thing.posed();
  if (after_clip) after_clip(*this);
  for (const Worn& w : worn) write(w, w.cells);
  for (Held& h : holders) h.place.place(places[size_t(h.bone)]);
}

/// The bones of one skin into the table, for the shapes that hang on it.
void Figure::write(const Worn& w, int first) const {
  vec4* cells = table.change(first, int(w.bones.size()) * 3);
  for (size_t i = 0; i < w.bones.size(); ++i) {
    const mat4 m = places[size_t(w.bones[i])] * w.skin->unbind[i];
    *cells++ = {m[0].x, m[1].x, m[2].x, m[3].x};
    *cells++ = {m[0].y, m[1].y, m[2].y, m[3].y};
    *cells++ = {m[0].z, m[1].z, m[2].z, m[3].z};
  }
}

void Figure::set_bone(int number, const mat4& place) {
  const mat4 change = place * glm::inverse(places[size_t(number)]);
  std::vector<bool> moves(places.size());
  for (size_t i = size_t(number); i < places.size(); ++i) {  // what hangs on it stands after it
    moves[i] = int(i) == number || (model->skeleton.parents[i] >= 0 && moves[size_t(model->skeleton.parents[i])]);
    if (moves[i]) places[i] = change * places[i];
  }
}

const mat4& Figure::bone_or_root(std::string_view name) const { return places[size_t(std::max(0, model->skeleton.bone(name)))]; }
const mat4& Figure::bone(std::string_view name) const { return bone_or_root(name); }

// ------------------------------------------------------------------------------------------------- images

Image::~Image() {
  if (Scene* scene = thing.scene()) for (const Bones& b : bones) if (b.cells) scene->art.table.give(b.first, b.cells);
}

void Image::take(const Figure& of, const Figure& pose) {
  if (!thing || !of.thing) return;
  Table& table = thing.home->art.table;
  took = of.model.get();
  bones.resize(std::max(bones.size(), of.worn.size()));
  for (size_t i = 0; i < of.worn.size(); ++i) {
    const int cells = int(of.worn[i].bones.size()) * 3;
    if (bones[i].cells != cells) {
      if (bones[i].cells) table.give(bones[i].first, bones[i].cells);
      bones[i] = {table.keep(cells), cells};
    }
    pose.write(of.worn[i], bones[i].first);
  }
  taken = 0;
  take(of, pose, of.thing, glm::inverse(of.thing.whole()), mat4(1));
  for (size_t i = taken; i < parts.size(); ++i) parts[i].show(false);
}

void Image::take(const Figure& of, const Figure& pose, Thing from, const mat4& to_root, const mat4& moved) {
  from.below([&](Thing t) {
    const auto held = std::find_if(of.holders.begin(), of.holders.end(), [&](const Figure::Held& h) { return h.place == t; });
    const mat4 now = held == of.holders.end() ? moved : pose.places[size_t(held->bone)] * glm::inverse(of.places[size_t(held->bone)]);
    const Scene::Node& n = t.home->nodes[t.number];
    if (n.hidden) return;
    Looks& looks = t.home->art.looks;
    const bool has_form = n.shape && !n.crowd && !n.shape->levels[0].surfaces.empty();
    if (has_form && !(looks.traits(looks.wear(n.shape->levels[0].surfaces[0].material)) & (ADDED | BLENDED))) {
      const ShapePtr shape = n.shape;
      const mat4 at = now * to_root * n.world;
      int first = 0;
      for (size_t i = 0; i < of.worn.size(); ++i) if (int(n.bones) == of.worn[i].cells) first = bones[i].first;
      if (taken == parts.size()) parts.push_back(thing.add(shape, worn));  // `n` may have moved
      Thing& part = parts[taken++];
      part.shape(shape);
      part.place(at);
      if (first) part.bones(first);
      part.show(true);
    }
    take(of, pose, t, to_root, now);
  });
}

void Image::light(Color c) {
  for (size_t i = 0; i < taken; ++i) {
    thing.home->nodes[parts[i].number].own = c;
    thing.home->touch(parts[i].number);
  }
}

}  // namespace draw
