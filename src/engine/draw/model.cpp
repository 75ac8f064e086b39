/*
 * Turns the bytes of a binary glTF file into a LoadedModel, without touching the graphics chip.
 * read_model() leads: a Reader checks the file and hands out its numbers, then come materials, the
 * tree of nodes with its meshes, the skeleton with its clips, and last the simpler forms of each
 * part. Later stages lean on earlier ones, as surfaces name materials by index and corners name
 * bones. Helpers give up by throwing Refused, which read_model() turns into an otherwise empty
 * model with a reason.
 */
#include "engine/draw/model.h"
#include <algorithm>
#include <cstring>
#include <numeric>
#include <set>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include "engine/base/contains.h"
#include "engine/base/text.h"
#include "engine/base/value.h"

namespace draw {
namespace {

// A small file may name the same numbers many times over: what all of it together may grow to.
constexpr size_t MOST_CORNERS = 4'000'000, MOST_POSES = 4'000'000, MOST_BONES = 250;

// Caught in read_model(), which copies `why` into the model's error. The pointer has to outlive
// the throw, so string literals go in here.
struct Refused { const char* why; };

/// The parts of a binary glTF file. Whatever points outside it ends the reading.
class Reader {
 public:
  // The text starts at byte 20, and the size test comes first so that the subtraction below can't
  // wrap around. The numbers follow behind 8 bytes of their own. A file may end after its text:
  // `bytes` then stays empty, and an accessor that has elements is refused later. `bytes` is only
  // a view, so the file's memory must outlive the Reader.
  explicit Reader(std::string_view file) {
    if (file.size() < 20 || file.substr(0, 4) != "glTF") throw Refused{"no binary glTF"};
    const size_t length = word(file, 12);
    if (word(file, 16) != 0x4e4f534a || length > file.size() - 20) throw Refused{"its text is cut off"};
    auto text = from_json(file.substr(20, length));
    if (!text) throw Refused{"its text is no JSON"};
    json = std::move(*text);
    const size_t next = 20 + length;
    if (next + 8 > file.size()) return;
    bytes = file.substr(next + 8, word(file, next));
  }

  // Callers pass -1 for an index the file leaves out, so a missing reference and one past the end
  // are refused alike.
  const Value& at(const char* list, i64 number) const {
    const List& all = json[list].list();
    if (number < 0 || size_t(number) >= all.size()) throw Refused{"it names what it doesn't have"};
    return all[size_t(number)];
  }

  /// Numbers in an element of that kind, and bytes in a number of that type; 0 for unknown ones.
  static i64 numbers_in(std::string_view kind) {
    return kind == "SCALAR" ? 1 : kind == "VEC2" ? 2 : kind == "VEC3" ? 3 : kind == "VEC4" ? 4 : kind == "MAT4" ? 16 : 0;
  }
  static i64 bytes_in(i64 type) {
    return type == 5126 || type == 5125 ? 4 : type == 5122 || type == 5123 ? 2 : type == 5120 || type == 5121 ? 1 : 0;
  }
  /// An accessor's numbers, `parts` for each element.
  std::vector<float> numbers(i64 accessor, int parts) const {
    const Value& a = at("accessors", accessor);
    const Value& view = at("bufferViews", a["bufferView"].whole(-1));
    const i64 type = a["componentType"].whole(), count = a["count"].whole();
    const i64 own = numbers_in(a["type"].text()), size = bytes_in(type), step = view["byteStride"].whole(own * size);
    const i64 start = view["byteOffset"].whole() + a["byteOffset"].whole(), end = i64(bytes.size());
    // Count is held to the size of the block and step to 1000 before the two are multiplied, so a
    // false count can't ask for huge memory. The last element needs only its own bytes, not a full
    // step: three VEC3 of floats, 16 bytes apart, end at 2 * 16 + 12 = 44.
    const bool sound = own && size && count >= 0 && count <= end && step >= own * size && step <= 1000 && start >= 0 && start <= end;
    if (!sound || (count && start + (count - 1) * step + own * size > end)) throw Refused{"its numbers are cut off"};
    const bool shares = a["normalized"].flag();
    std::vector<float> out(size_t(count) * size_t(parts));
    for (i64 i = 0; i < count; ++i)
      for (i64 p = 0; p < std::min<i64>(parts, own); ++p) {
        const char* from = bytes.data() + start + i * step + p * size;
        float& to = out[size_t(i * parts + p)];
        // `x` gives the type and holds the bytes; memcpy is needed because elements may lie
        // unaligned. For normalized signed bytes 127 becomes 1, and -128 would give -1.008, so it
        // is pulled back to -1.
        const auto take = [&](auto x, double most) {
          std::memcpy(&x, from, sizeof x);
          to = float(shares ? std::max(-1.0, double(x) / most) : double(x));
        };
        switch (type) {
          case 5120: take(std::int8_t(), 127); break;
          case 5121: take(u8(), 255); break;
          case 5122: take(std::int16_t(), 32767); break;
          case 5123: take(u16(), 65535); break;
          case 5125: take(u32(), 4294967295.0); break;
          // Only floats get here, since types unknown to bytes_in() were refused above. NaN and
          // infinity become 0, so the clamps and comparisons further on don't meet them.
          default: std::memcpy(&to, from, 4); if (!std::isfinite(to)) to = 0;
        }
      }
    return out;
  }

  Value json;

 private:
  static u32 word(std::string_view s, size_t at) { u32 x; std::memcpy(&x, s.data() + at, 4); return x; }
  std::string_view bytes;
};

double real(const Value& list, size_t i, double otherwise) { return i < list.list().size() ? list.list()[i].real(otherwise) : otherwise; }
vec3 point(const Value& list, double otherwise) { return {real(list, 0, otherwise), real(list, 1, otherwise), real(list, 2, otherwise)}; }

Pose pose_of(const Value& node) {
  const Value& r = node["rotation"];
  // The file has x, y, z, w while glm's constructor takes w first. A missing rotation becomes the
  // identity, and so does one with hardly any length, which couldn't be normalized.
  quat q(float(real(r, 3, 1)), float(real(r, 0, 0)), float(real(r, 1, 0)), float(real(r, 2, 0)));
  const float size = glm::dot(q, q);
  return {size > 1e-6f ? q * (1 / std::sqrt(size)) : quat(1, 0, 0, 0), point(node["translation"], 0)};
}
mat4 place_of(const Value& node) {
  if (node["matrix"].list().size() == 16) {
    mat4 m;
    // Both sides go column by column: number 13 lands in m[3][1], the y of the translation.
    for (int i = 0; i < 16; ++i) m[i / 4][i % 4] = float(real(node["matrix"], size_t(i), 0));
    return m;
  }
  return glm::scale(pose_of(node).whole(), point(node["scale"], 1));
}

// `corners` adds up over the whole file, because nodes may name one mesh many times and it is read
// and stored anew each time.
Mesh mesh_of(const Reader& file, const Value& from, size_t& corners) {
  Mesh mesh;
  const Value& fields = from["attributes"];
  const auto field = [&](const char* name, int parts) { return fields[name].none() ? std::vector<float>() : file.numbers(fields[name].whole(-1), parts); };
  const auto place = field("POSITION", 3), normals = field("NORMAL", 3), uv = field("TEXCOORD_0", 2), color = field("COLOR_0", 4),
             bones = field("JOINTS_0", 4), weights = field("WEIGHTS_0", 4);
  const size_t count = place.size() / 3;
  if ((corners += count) > MOST_CORNERS) throw Refused{"it is too large"};
  // An optional field counts only when it covers every corner; a shorter one is treated as
  // missing, so the loop below can index it without more tests.
  const auto whole = [&](const std::vector<float>& all, size_t parts) { return all.size() >= count * parts; };
  mesh.skinned = whole(bones, 4) && whole(weights, 4) && count;
  mesh.corners.resize(count);
  for (size_t i = 0; i < count; i++) {
    Corner& c = mesh.corners[i];
    c.place = {place[i * 3], place[i * 3 + 1], place[i * 3 + 2]};
    if (whole(normals, 3)) c.normal = pack_normal({normals[i * 3], normals[i * 3 + 1], normals[i * 3 + 2]});
    if (whole(uv, 2)) c.uv = {uv[i * 2], uv[i * 2 + 1]};
    if (whole(color, 4)) {
      // Colour is kept as its square root, which leaves more steps for dark shades: 0.25 becomes
      // 0.5 * 255 + 0.5 = 128 instead of 64. Alpha stays linear.
      for (size_t p = 0; p < 3; ++p) c.color[p] = u8(std::sqrt(std::clamp(color[i * 4 + p], 0.f, 1.f)) * 255 + 0.5f);
      c.color[3] = u8(std::clamp(color[i * 4 + 3], 0.f, 1.f) * 255 + 0.5f);
    }
    if (!mesh.skinned) continue;
    int left = 255;  // weights add up to exactly one
    // Goes from the last bone to the first, which takes what is left, so rounding can't spoil the
    // sum: 0.5 and 0.5 become 127 and 128. The min keeps `left` from falling below zero when the
    // file's weights exceed one.
    for (size_t b = 4; b-- > 0;) {
      const int w = b ? std::min(int(std::clamp(weights[i * 4 + b], 0.f, 1.f) * 255 + 0.5f), left) : left;
      // 250 fits a byte and lies past the last bone of even the fullest skeleton, 249, so a wrong
      // number is still recognised when read_model() sets such bones to 0.
      c.bones[b] = u8(std::clamp(bones[i * 4 + b], 0.f, float(MOST_BONES)));
      c.weights[b] = u8(w);
      left -= w;
    }
  }
  std::vector<float> order;
  if (from["indices"].none()) for (size_t i = 0; i < count; ++i) mesh.triangles.push_back(u32(i));
  else order = file.numbers(from["indices"].whole(-1), 1);
  // Indices count towards the limit too, six for one corner: 1,000 corners with 6,000 indices add
  // 2,000 in all.
  if ((corners += order.size() / 6) > MOST_CORNERS) throw Refused{"it is too large"};
  // Indices came through float, which is exact up to 16,777,216, far above MOST_CORNERS, so those
  // that pass the test are unchanged.
  for (const float i : order) {
    if (!(i >= 0 && i < float(count))) throw Refused{"a triangle has no such corner"};
    mesh.triangles.push_back(u32(i));
  }
  // Leftovers that make no whole triangle are dropped: 8 indices become 6.
  mesh.triangles.resize(mesh.triangles.size() / 3 * 3);
  if (!whole(normals, 3)) mesh.find_normals();
  return mesh;
}

/// "assets/outfits/x.glb" and "../people/trim.png" give "assets/people/trim.png".
std::string beside(const std::string& file, std::string_view name) {
  std::vector<std::string_view> way = split(file, '/');
  way.pop_back();
  for (const std::string_view part : split(name, '/')) {
    // With nothing left to leave, ".." is ignored: "x.glb" and "../../trim.png" give "trim.png".
    if (part == "..") { if (!way.empty()) way.pop_back(); }
    else if (part != "." && !part.empty()) way.push_back(part);
  }
  std::string out;
  for (const std::string_view part : way) (out += out.empty() ? "" : "/") += part;
  return out;
}

LoadedModel::Material material_of(const Reader& file, const Value& from, const std::string& name) {
  LoadedModel::Material m;
  const Value& pbr = from["pbrMetallicRoughness"];
  // Gives an empty name when no texture is set or its image has no uri. With `kind`, the sampler
  // changes the defaults it finds there: 9728 adds CRISP, 33071 takes REPEATS away. Only wrapS is
  // looked at, so it speaks for both directions.
  const auto picture = [&](const Value& use, int* kind = nullptr) -> std::string {
    if (use["index"].none()) return {};
    const Value& texture = file.at("textures", use["index"].whole(-1));
    if (kind && !texture["sampler"].none()) {
      const Value& s = file.at("samplers", texture["sampler"].whole(-1));
      if (s["magFilter"].whole() == 9728) *kind |= CRISP;
      if (s["wrapS"].whole(10497) == 33071) *kind &= ~REPEATS;
    }
    const std::string& uri = file.at("images", texture["source"].whole(-1))["uri"].text();
    return uri.empty() ? uri : beside(name, uri);
  };
  m.name = from["name"].text();
  m.color = picture(pbr["baseColorTexture"], &m.color_kind);
  m.matter = picture(pbr["metallicRoughnessTexture"], &m.matter_kind);
  m.normal = picture(from["normalTexture"]);
  m.corners = picture(from["occlusionTexture"]);
  m.light = picture(from["emissiveTexture"]);
  const Value& tint = pbr["baseColorFactor"];
  m.tint = vec4(point(tint, 1), float(real(tint, 3, 1)));
  m.glow = point(from["emissiveFactor"], 0) * float(from["extensions"]["KHR_materials_emissive_strength"]["emissiveStrength"].real(1));
  m.rough = pbr["roughnessFactor"].real(1);
  m.metal = pbr["metallicFactor"].real(1);
  const std::string& alpha = from["alphaMode"].text();
  m.alpha = alpha == "MASK" ? LoadedModel::Material::CUT : alpha == "BLEND" ? LoadedModel::Material::BLENDED : LoadedModel::Material::SOLID;
  m.cut = from["alphaCutoff"].real(0.5);
  m.two_sided = from["doubleSided"].flag();
  m.unlit = !from["extensions"]["KHR_materials_unlit"].none();
  return m;
}

// Only the first skin is read. Bones are numbered by their position in its joints list.
void read_skeleton(const Reader& file, LoadedModel& to) {
  const Value& skin = file.at("skins", 0);
  const List& joints = skin["joints"].list();
  if (joints.empty() || joints.size() > MOST_BONES) throw Refused{"it has no bones, or too many"};
  const auto unbind = file.numbers(skin["inverseBindMatrices"].whole(-1), 16);
  if (unbind.size() < joints.size() * 16) throw Refused{"its bones are cut off"};
  Skeleton& s = to.skeleton;
  std::unordered_map<i64, size_t> bone_of;  // by node
  for (size_t i = 0; i < joints.size(); i++) {
    const Value& node = file.at("nodes", joints[i].whole(-1));
    bone_of[joints[i].whole()] = i;
    s.names.push_back(node["name"].text());
    s.rest.push_back(pose_of(node));
    to.skin.unbind.push_back(glm::make_mat4(&unbind[i * 16]));
  }
  to.skin.bones = s.names;
  // Nodes name their children, not their parents, so the links are turned around here. A joint
  // under a node that is no joint keeps -1, and that node's own place doesn't enter `places`.
  s.parents.assign(joints.size(), -1);
  for (const auto& [node, bone] : bone_of)
    for (const Value& child : file.at("nodes", node)["children"].list())
      if (const auto c = bone_of.find(child.whole(-1)); c != bone_of.end()) s.parents[c->second] = int(bone);
  for (size_t i = 0; i < joints.size(); ++i) {
    // With parents first, one forward pass is enough, as the parent's place is already there. This
    // also refuses rings, in which some bone must stand before its parent.
    if (s.parents[i] >= int(i)) throw Refused{"a bone stands before its parent"};
    const mat4 m = s.rest[i].whole();
    s.places.push_back(s.parents[i] < 0 ? m : s.places[size_t(s.parents[i])] * m);
  }

  size_t poses = 0;
  for (const Value& animation : file.json["animations"].list()) {
    const List& samplers = animation["samplers"].list();
    struct Track { size_t bone; bool turn; std::vector<float> times, values; };
    std::vector<Track> tracks;
    Clip clip;
    size_t read = 0;
    for (const Value& channel : animation["channels"].list()) {
      const auto bone = bone_of.find(channel["target"]["node"].whole(-1));
      const std::string& path = channel["target"]["path"].text();
      const i64 number = channel["sampler"].whole(-1);
      // Channels for other nodes or for scale are passed over; they don't cost the whole file.
      if (bone == bone_of.end() || (path != "rotation" && path != "translation") || number < 0 || size_t(number) >= samplers.size()) continue;
      Track t{bone->second, path == "rotation", file.numbers(samplers[size_t(number)]["input"].whole(-1), 1), {}};
      t.values = file.numbers(samplers[size_t(number)]["output"].whole(-1), t.turn ? 4 : 3);
      // The key search below only moves forward, so times must not fall. Equal neighbours are
      // fine: their length is 0 and k becomes 0.
      if (t.times.empty() || t.values.size() < t.times.size() * (t.turn ? 4 : 3) || !std::is_sorted(t.times.begin(), t.times.end())) continue;
      if ((read += t.times.size()) > MOST_POSES) throw Refused{"its clips are too long"};
      clip.seconds = std::max(clip.seconds, double(t.times.back()));
      tracks.push_back(std::move(t));
    }
    clip.seconds = std::min(clip.seconds, 600.0);
    // Both ends get a frame, so 1 second makes 31, and an animation without usable channels still
    // gets one. At the longest, 600 seconds make 18,001 frames: 200 bones then need 3,600,200
    // poses and fit, 250 bones don't.
    const size_t frames = size_t(std::lround(clip.seconds * Clip::RATE)) + 1, bones = joints.size();
    if ((poses += frames * bones) > MOST_POSES) throw Refused{"its clips are too long"};
    clip.poses.reserve(frames * bones);
    // The rest pose goes in first, because a track sets only the turn or only the place of one
    // bone, and the other values must be there already.
    for (size_t f = 0; f < frames; f++) clip.poses.insert(clip.poses.end(), s.rest.begin(), s.rest.end());
    // Frame times rise, so `key` never has to go back within a track. With keys at 0, 0.1 and 0.5
    // seconds, frame 6 at 0.2 moves on to key 1 and mixes with k = (0.2 - 0.1) / 0.4 = 0.25.
    // Before the first key and after the last the clamp holds the end value; a single key is its
    // own `next`.
    for (const Track& t : tracks)
      for (size_t f = 0, key = 0; f < frames; f++) {
        const float time = float(double(f) / Clip::RATE);
        while (key + 2 < t.times.size() && t.times[key + 1] < time) key++;
        const size_t next = std::min(key + 1, t.times.size() - 1);
        const float length = t.times[next] - t.times[key], k = length > 0 ? std::clamp((time - t.times[key]) / length, 0.f, 1.f) : 0;
        Pose& pose = clip.poses[f * bones + t.bone];
        const float *a = &t.values[key * (t.turn ? 4 : 3)], *b = &t.values[next * (t.turn ? 4 : 3)];
        if (!t.turn) { pose.at = glm::mix(vec3(a[0], a[1], a[2]), vec3(b[0], b[1], b[2]), k); continue; }
        const quat q = glm::slerp(quat(a[3], a[0], a[1], a[2]), quat(b[3], b[0], b[1], b[2]), k);
        const float size = glm::dot(q, q);
        // A turn that can't be normalized is left out, and the pose keeps the one it had.
        if (size > 1e-6f && size < 1e6f) pose.turn = q * (1 / std::sqrt(size));
      }
    s.clips[animation["name"].text()] = std::move(clip);
  }
}

void read_parts(const Reader& file, i64 number, const mat4& above, int depth, size_t& corners, size_t& nodes, LoadedModel& to) {
  // The depth stops a node that lies below itself. The count stops shallow trees whose nodes share
  // children, which could otherwise double with each step down.
  if (depth > 100 || ++nodes > 20'000) throw Refused{"its nodes have no end"};
  const Value& node = file.at("nodes", number);
  const mat4 at = above * place_of(node);
  if (!node["mesh"].none()) {
    const Value& mesh = file.at("meshes", node["mesh"].whole(-1));
    LoadedModel::Part part{mesh["name"].text(), at, !node["skin"].none(), {{0, {}}}};
    auto& surfaces = part.levels[0].surfaces;
    for (const Value& p : mesh["primitives"].list()) {
      if (p["mode"].whole(4) != 4) continue;
      const i64 material = p["material"].whole(-1);
      // Works only because the materials were read before the nodes. A missing or negative number
      // ends as -1, no material.
      if (material >= i64(to.materials.size())) throw Refused{"it names what it doesn't have"};
      Mesh triangles = mesh_of(file, p, corners);
      // One surface without full bones and weights makes the whole part unskinned, and it then
      // keeps its node's place.
      part.skinned &= triangles.skinned;
      surfaces.push_back({part.name, int(std::max<i64>(-1, material)), std::move(triangles)});
    }
    if (part.skinned) part.at = mat4(1);  // its bones place it
    to.parts.push_back(std::move(part));
  }
  for (const Value& child : node["children"].list()) read_parts(file, child.whole(-1), at, depth + 1, corners, nodes, to);
}

/// Simpler forms for afar and for shadows.
void add_forms(LoadedModel::Part& part, const LoadedModel& model, const std::string& mesh, const SimplerForms& forms) {
  if (!forms.alone.empty() && matches(mesh, forms.alone)) return;
  const std::vector<LoadedModel::Surface>& surfaces = part.levels[0].surfaces;
  const std::vector<const Mesh*> solid = model.solid(part);
  std::vector<const Mesh*> whole;
  std::vector<size_t> corners;
  for (const LoadedModel::Surface& s : surfaces) {
    whole.push_back(&s.mesh);
    corners.push_back(s.mesh.corners.size());
  }
  // A shadow form joins all surfaces of the part, so a single one that isn't solid rules it out.
  if (!contains(solid, nullptr)) {
    const auto shipped = forms.shadows.of(mesh, {std::accumulate(corners.begin(), corners.end(), size_t(0))});
    for (const Tier& t : shipped ? (*shipped)[0] : shadow_forms(solid)) part.shades.push_back({t.error, picked(whole, t.triangles)});
  }
  if (part.skinned ? !forms.people : !forms.world) return;
  const auto shipped = forms.levels.of(mesh, corners);
  std::vector<Tiers> tiers = shipped ? *shipped : thinned(solid);
  // Surfaces have tiers at different errors, and each distinct error becomes a level. With tiers
  // at 0.1 and 0.4 for one surface and 0.2 for another, the levels are 0.1, 0.2 and 0.4. At 0.1
  // the second still shows its full mesh; at 0.2 the first keeps its 0.1 tier.
  std::set<double> errors;
  for (size_t s = 0; s < tiers.size(); ++s) {
    tiers[s] = fitted(whole[s]->triangles.size(), {}, tiers[s]);
    for (const Tier& t : tiers[s]) errors.insert(t.error);
  }
  // Collected apart, since `surfaces` refers into part.levels[0] and growing part.levels inside
  // the loop could move that away.
  std::vector<LoadedModel::Level> levels;
  for (const double error : errors) {
    LoadedModel::Level& level = levels.emplace_back();
    level.error = error;
    for (size_t s = 0; s < tiers.size(); ++s) {
      const Tier* best = nullptr;
      for (const Tier& t : tiers[s]) if (t.error <= error) best = &t;
      level.surfaces.push_back({surfaces[s].name, surfaces[s].material, best ? picked({whole[s]}, best->triangles) : surfaces[s].mesh});
    }
  }
  std::move(levels.begin(), levels.end(), std::back_inserter(part.levels));
}

}  // namespace

LoadedModel read_model(std::string_view bytes, const std::string& name, const SimplerForms& forms) {
  LoadedModel m;
  try {
    const Reader file(bytes);
    for (const Value& material : file.json["materials"].list()) m.materials.push_back(material_of(file, material, name));
    size_t corners = 0, nodes = 0;
    for (const Value& root : file.at("scenes", file.json["scene"].whole(0))["nodes"].list()) read_parts(file, root.whole(-1), mat4(1), 0, corners, nodes, m);
    if (!file.json["skins"].list().empty()) read_skeleton(file, m);
    for (LoadedModel::Part& p : m.parts) {
      // Has to wait for the skeleton, which tells how many bones there are, and come before
      // add_forms(), which derives further meshes from these.
      for (LoadedModel::Surface& s : p.levels[0].surfaces)
        for (Corner& c : s.mesh.corners)
          for (u8& b : c.bones) if (b >= m.skin.bones.size()) b = 0;
      add_forms(p, m, name + "::" + p.name, forms);
    }
  } catch (const Refused& r) {
    // Drops whatever was read so far, so a model with an error holds no half-filled parts.
    m = {};
    m.error = r.why;
  }
  return m;
}

std::vector<const Mesh*> LoadedModel::solid(const Part& part) const {
  std::vector<const Mesh*> all;
  // Each surface keeps its slot, with nullptr where it isn't solid, so positions here match those
  // in `surfaces`. No material counts as solid.
  for (const Surface& s : part.levels[0].surfaces) all.push_back(s.material >= 0 && materials[size_t(s.material)].alpha != Material::SOLID ? nullptr : &s.mesh);
  return all;
}

int Skeleton::bone(std::string_view name) const {
  const auto at = std::find(names.begin(), names.end(), name);
  return at == names.end() ? -1 : int(at - names.begin());
}

ShapePtr Model::shape(std::string_view part) const {
  for (const Part& p : parts) if (part.empty() || p.name == part) return p.shape;
  return nullptr;
}
Box Model::box() const {
  Box b;
  for (const Part& p : parts) if (p.shape) b.add(p.shape->box.placed(p.at));
  return b;
}

}  // namespace draw
