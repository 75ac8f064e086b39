#include "engine/draw/art.h"
#include <algorithm>
#include <cstddef>
#include <cstring>
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"

namespace draw {

/// A model on its way: its file, then its pictures, then the chip.
struct Art::Loading {
  std::string name;
  Reshape reshape;
  Later<bool> here;
  std::optional<Later<LoadedModel>> file;
  std::optional<LoadedModel> read;
  std::vector<std::string> pictures;  // still to come
  std::vector<PicturePtr> held;
};

/// Soft noise that repeats, in four channels: grain, clouds, ripples.
static Pixels soft_noise(int size) {
  const auto scatter = [](int x, int y, u32 seed) {
    u32 h = u32(x) * 0x5d3b9e27u ^ u32(y) * 0xa1c7564bu ^ seed * 0x3f84d5a9u;
    h = (h ^ h >> 15) * 0x7b1e8c35u;
    h = (h ^ h >> 13) * 0xd32f6a91u;
    return float((h ^ h >> 16) & 0xffffff) / 0xffffff;
  };
  std::vector<vec4> sums(size_t(size * size), vec4(0)), grid;
  float share = 0.5f;
  for (int cells = 8; cells <= size / 2; cells *= 2, share *= 0.5f) {
    grid.clear();
    for (int y = 0; y < cells; ++y)
      for (int x = 0; x < cells; ++x)
        grid.push_back({scatter(x, y, u32(cells)), scatter(x, y, u32(977 + cells)), scatter(x, y, u32(2 * 977 + cells)),
                        scatter(x, y, u32(3 * 977 + cells))});
    const int step = size / cells;
    const auto at = [&](int x, int y) { return grid[size_t(y % cells * cells + x % cells)]; };
    std::vector<vec4> row(size_t(cells) + 1);  // of it, as high as the pixels
    const auto part = [&](int i) { return float(smoothstep(0, 1, double(i % step) / step)); };
    for (int y = 0; y < size; ++y) {
      for (int i = 0; i <= cells; ++i) row[size_t(i)] = share * glm::mix(at(i, y / step), at(i, y / step + 1), part(y));
      for (int x = 0; x < size; ++x) sums[size_t(y * size + x)] += glm::mix(row[size_t(x / step)], row[size_t(x / step) + 1], part(x));
    }
  }
  Pixels p{size, size, {}};
  for (const vec4& sum : sums) for (int c = 0; c < 4; ++c) p.rgba.push_back(u8(std::clamp(sum[c] * 1.6f - 0.3f, 0.f, 1.f) * 255));
  return p;
}

static const Pixels& noise_picture() {
  static const Pixels made = soft_noise(256);
  return made;
}
vec4 noise_at(vec2 at) {
  const Pixels& p = noise_picture();
  const float x = at.x * float(p.width) - 0.5f, y = at.y * float(p.height) - 0.5f;
  const i64 i = cell(x, 1), j = cell(y, 1);
  const auto pixel = [&](i64 right, i64 down) {
    const u8* c = &p.rgba[size_t(modulo(j + down, p.height) * p.width + modulo(i + right, p.width)) * 4];
    return vec4(c[0], c[1], c[2], c[3]) / 255.f;
  };
  const float u = x - float(i), v = y - float(j);
  return glm::mix(glm::mix(pixel(0, 0), pixel(1, 0), u), glm::mix(pixel(0, 1), pixel(1, 1), u), v);
}

Art::Art(const ProgramFiles& files)
    : forms{{files, "assets/lodtiers"}, {files, "shadowforms"}}, looks(files), files(files), workers(std::make_unique<Workers>(2)) {
  glGenVertexArrays(1, &array);
  glGenBuffers(1, &visitors);
  pinned["noise"] = std::make_shared<Texture>(noise_picture(), REPEATS);
  noise = pinned["noise"]->name;
  still_bones = u32(table.keep(256 * 3));
  vec4* rows = table.change(int(still_bones), 256 * 3);
  for (int i = 0; i < 256 * 3; ++i) rows[i] = vec4(i % 3 == 0, i % 3 == 1, i % 3 == 2, 0);

  const std::string text = files.read("shaders/picture.glsl").text, head = "#version 300 es\n";
  const auto pass = [&](const std::string& kind) {
    return make_program("picture " + kind, head + "#define VERTEX\n" + text, head + "#define " + kind + "\n" + text);
  };
  passes = {pass("DOWN"), pass("UP"), pass("FINISH"), pass("SMOOTH"), pass("SHAFTS")};
  Pixels squares{64, 64, std::vector<u8>(64 * 64 * 4, 255)};
  for (int i = 0; i < 64 * 64; ++i) std::fill_n(&squares.rgba[size_t(i) * 4], 3, u8((i / 8 + i / 64 / 8) % 2 ? 90 : 150));
  pinned["missing"] = std::make_shared<Texture>(squares);
}
Art::~Art() {
  workers.reset();
  square.reset();
  round.reset();
  models.clear();
  loading.clear();
  glDeleteVertexArrays(1, &array);
  for (const u32 b : {visitors, corners, triangles}) glDeleteBuffers(1, &b);
  for (const u32 p : {passes.down, passes.up, passes.finish, passes.smooth, passes.shafts}) glDeleteProgram(p);
}

// ------------------------------------------------------------------------------------------------- triangles

/// A buffer that keeps what it holds while it grows.
static void grow(u32 kind, u32& buffer, i64& size, i64 wanted) {
  if (wanted <= size) return;
  u32 larger = 0;
  glGenBuffers(1, &larger);
  glBindBuffer(kind, larger);  // in a browser the first binding decides whether a buffer may ever hold triangles
  glBindBuffer(GL_COPY_WRITE_BUFFER, larger);
  glBufferData(GL_COPY_WRITE_BUFFER, wanted, nullptr, GL_STATIC_DRAW);
  if (buffer) {
    glBindBuffer(GL_COPY_READ_BUFFER, buffer);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, 0, 0, size);
    glDeleteBuffers(1, &buffer);
  }
  buffer = larger, size = wanted;
}

void Art::expect(i64 corners, i64 triangles) {
  if (corners > corner_room.size) corner_room.grow(corners);
  if (triangles * 3 > triangle_room.size) triangle_room.grow(triangles * 3);
}

void Art::keep(Shape& shape, const Mesh& mesh, Surface& to) {
  const auto take = [](Room& room, i64 count) {
    i64 first = room.take(count);
    if (first < 0) {
      room.grow(IN_BROWSER ? room.size + count + (1 << 16) : std::max(room.size * 5 / 4, room.size + count + (1 << 17)));  // there memory is dear
      first = room.take(count);
    }
    return first;
  };
  const i64 points = std::max<i64>(1, i64(mesh.corners.size())), order = std::max<i64>(1, i64(mesh.triangles.size()));
  const i64 first = take(corner_room, points), start = take(triangle_room, order);
  shape.rooms.push_back({first, points, start, order});
  const u32 before[] = {corners, triangles};
  glBindVertexArray(0);
  grow(GL_ARRAY_BUFFER, corners, corner_size, corner_room.size * i64(sizeof(Corner)));
  grow(GL_ELEMENT_ARRAY_BUFFER, triangles, triangle_size, triangle_room.size * 4);
  const auto send = [](u32 buffer, i64 at, i64 bytes, const void* data) {
    if (!bytes) return;  // a browser takes that for all there is
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer);
    glBufferSubData(GL_COPY_WRITE_BUFFER, at, bytes, data);
  };
  send(corners, first * i64(sizeof(Corner)), i64(mesh.corners.size() * sizeof(Corner)), mesh.corners.data());
  static std::vector<u32> moved;
  moved.clear();
  for (const u32 t : mesh.triangles) moved.push_back(t + u32(first));
  send(triangles, start * 4, i64(moved.size() * 4), moved.data());
  to.first = to.outline = u32(start);
  to.count = u32(mesh.triangles.size());
  to.skinned = mesh.skinned;
  if (before[0] == corners && before[1] == triangles) return;

  glBindVertexArray(array);
  glBindBuffer(GL_ARRAY_BUFFER, corners);
  const auto field = [](u32 at, int parts, u32 type, bool share, size_t offset) {
    glEnableVertexAttribArray(at);
    glVertexAttribPointer(at, parts, type, share, sizeof(Corner), reinterpret_cast<void*>(offset));
  };
  field(0, 3, GL_FLOAT, false, offsetof(Corner, place));
  field(1, 4, GL_INT_2_10_10_10_REV, true, offsetof(Corner, normal));
  field(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, color));
  field(3, 2, GL_FLOAT, false, offsetof(Corner, uv));
  field(5, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, weights));
  glEnableVertexAttribArray(4);
  glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(Corner), reinterpret_cast<void*>(offsetof(Corner, bones)));
  glEnableVertexAttribArray(6);
  glVertexAttribDivisor(6, 1);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles);
  glBindVertexArray(0);
}

/// Equal forms in other colours throw their shadows together: these surfaces name the first of their like.
void Art::share_outline(const std::shared_ptr<Shape>& shape, std::vector<std::pair<const Mesh*, Surface*>> surfaces) {
  u64 key = surfaces.size(), at = 0;
  const auto mix = [&](u64 a, u64 b) {  // none waits for the one before: a model has many thousands
    at += 0x9e3779b97f4a7c15u;
    key += (a + at) * (b ^ (at >> 7 | 1));
  };
  const auto bits = [](const auto& four_bytes) {
    u32 x;
    std::memcpy(&x, &four_bytes, 4);
    return u64(x);
  };
  for (const auto& [mesh, surface] : surfaces) {
    mix(std::hash<std::string>()(surface->material.look()), mesh->corners.size() << 1 | mesh->skinned);  // glass throws none
    for (const Corner& c : mesh->corners) {
      mix(bits(c.place.x) << 32 | bits(c.place.y), bits(c.place.z));
      mix(bits(c.bones) << 32 | bits(c.weights), 0);
    }
    for (size_t i = 0; i + 2 < mesh->triangles.size(); i += 3) mix(u64(mesh->triangles[i]) << 32 | mesh->triangles[i + 1], mesh->triangles[i + 2]);
  }
  Outline& known = outlines[key];
  if (const auto first = known.shape.lock()) {
    for (size_t i = 0; i < surfaces.size(); ++i) surfaces[i].second->outline = known.first[i];
    if (first != shape) shape->kept.push_back(first);
    return;
  }
  known = {shape, {}};
  for (const auto& [mesh, surface] : surfaces) known.first.push_back(surface->first);
}

Shape::~Shape() { art.drop(*this); }
void Art::drop(const Shape& shape) {
  for (const auto& r : shape.rooms) {
    corner_room.give(r[0], r[1]);
    triangle_room.give(r[2], r[3]);
  }
}

ShapePtr Art::shape(Mesh mesh, Material material, std::string name, bool kept) {
  Shape::Level level;
  level.parts.push_back({std::move(mesh), std::move(material)});
  std::vector<Shape::Level> levels;
  levels.push_back(std::move(level));
  return shape(std::move(levels), std::move(name), kept);
}

ShapePtr Art::shape(std::vector<Shape::Level> levels, std::string name, bool kept) { return make(std::move(levels), std::move(name), kept); }
std::shared_ptr<Shape> Art::make(std::vector<Shape::Level> levels, std::string name, bool kept) {
  auto made = std::make_shared<Shape>(*this);
  made->name = std::move(name);
  made->levels = std::move(levels);
  if (made->levels.empty()) made->levels.emplace_back();
  for (Shape::Level& l : made->levels) {
    if (!l.surfaces.empty()) continue;  // another shape's, which `kept` holds
    for (const Shape::Part& p : l.parts) {
      Surface s;
      s.material = p.material;
      keep(*made, p.mesh, s);
      l.surfaces.push_back(std::move(s));
    }
  }
  for (const Shape::Level& l : made->levels)
    for (const Shape::Part& p : l.parts) if (const Box b = p.mesh.box(); !b.empty()) made->box.add(b);
  if (made->box.empty()) made->box.add(vec3(0));
  if (!kept)
    for (Shape::Level& l : made->levels) {
      l.parts.clear();
      l.parts.shrink_to_fit();
    }
  return made;
}

ShapePtr Art::levels(const std::vector<std::pair<ShapePtr, double>>& near_to_far, std::string name) {
  std::vector<Shape::Level> levels;
  std::vector<ShapePtr> kept;
  double start = 0;
  for (const auto& [from, until] : near_to_far) {
    if (from) {
      levels.push_back(from->levels[0]);
      kept.push_back(from);
    } else
      levels.emplace_back();
    levels.back().error = std::exchange(start, until) * PIXEL;
  }
  if (start < 1e8 && !levels.back().parts.empty()) levels.emplace_back().error = start * PIXEL;
  const auto made = make(std::move(levels), std::move(name));
  for (const ShapePtr& s : kept) made->box.add(s->box);  // their triangles may be on the chip alone
  made->kept = std::move(kept);
  return made;
}

bool Art::in_time(const std::function<void()>& make) {
  if (making > share) return false;
  const double began = seconds_now();
  make();
  making += seconds_now() - began;
  return true;
}

const ShapePtr& Art::once(const std::string& name, const std::function<ShapePtr(Art&)>& make) {
  ShapePtr& s = made_once[name];
  if (!s) s = make(*this);
  return s;
}

ShapePtr Art::joined(const std::vector<Placed>& all, std::string name) {
  size_t most = 1;
  for (const Placed& p : all) if (p.shape) most = std::max(most, p.shape->levels.size());
  std::vector<Shape::Level> levels(most);
  for (size_t l = 0; l < most; ++l) {
    for (const Placed& p : all) {
      if (!p.shape) continue;
      const Shape::Level& from = p.shape->levels[std::min(l, p.shape->levels.size() - 1)];
      levels[l].error = std::max(levels[l].error, from.error * growth(p.at));
      for (const Shape::Part& part : from.parts) {
        auto to = std::find_if(levels[l].parts.begin(), levels[l].parts.end(), [&](const Shape::Part& o) { return o.material == part.material; });
        if (to == levels[l].parts.end()) {
          to = levels[l].parts.insert(to, {{}, part.material});
          size_t corners = 0, order = 0;  // room at once: village and camps are large
          for (const Placed& o : all)
            if (o.shape)
              for (const Shape::Part& q : o.shape->levels[std::min(l, o.shape->levels.size() - 1)].parts)
                if (q.material == part.material) corners += q.mesh.corners.size(), order += q.mesh.triangles.size();
          to->mesh.corners.reserve(corners);
          to->mesh.triangles.reserve(order);
        }
        to->mesh.join(part.mesh, p.at, p.tint);
      }
    }
  }
  return make(std::move(levels), std::move(name), false);
}

// ------------------------------------------------------------------------------------------------- pictures

static std::string picture_key(const std::string& name, int kind) { return name + char('0' + kind); }

PicturePtr Art::to_chip(Pixels&& from, int kind) const {
  for (int i = 0; i < halvings && std::min(from.width, from.height) > 256; ++i) from = halved(from);
  const auto made = std::make_shared<const Texture>(from, IN_BROWSER && !(kind & CRISP) ? kind | PRESSED : kind);
  if (sharp > 1) made->sharpen(sharp);
  return made;
}

void Art::sharpen(int samples) {
  if (std::exchange(sharp, samples) == samples) return;
  for (const auto& [key, known] : pictures) if (const PicturePtr p = known.lock()) p->sharpen(samples);
}

PicturePtr Art::picture(const std::string& name, int kind) {
  auto& known = pictures[picture_key(name, kind)];
  if (auto here = known.lock()) return here;
  if (auto pixels = read_picture(files.read(name).text)) {
    PicturePtr made = to_chip(std::move(*pixels), kind);
    known = made;
    return made;
  }
  say_error("the picture %s can't be used", name);
  known = pinned["missing"];
  return pinned["missing"];
}

// ------------------------------------------------------------------------------------------------- models

Material Art::material_of(const LoadedModel& from, int index) {
  if (index < 0) return Material("plain");
  const LoadedModel::Material& m = from.materials[size_t(index)];
  const auto special = std::find_if(worn.begin(), worn.end(), [&](const auto& w) { return matches(m.name, w.first); });
  std::string look = special != worn.end() ? special->second : "plain";
  if (m.alpha == LoadedModel::Material::CUT) look += " cut";
  if (m.alpha == LoadedModel::Material::BLENDED) look += " blended";
  if (m.two_sided) look += " two_sided";
  if (m.unlit) look += " unlit";
  std::string key = look;
  for (const std::string* p : {&m.color, &m.matter, &m.normal, &m.corners, &m.light}) key += "|" + *p;
  for (const double v : {double(m.tint.x), double(m.tint.y), double(m.tint.z), double(m.tint.w),
                         double(m.glow.x), double(m.glow.y), double(m.glow.z),
                         m.rough, m.metal, m.cut, double(m.color_kind)})
    key += " " + std::to_string(v);
  auto& made = materials[key];
  if (made) return made;
  std::vector<Setting> settings{{"tint", m.tint}, {"matter", vec4(float(m.rough), float(m.metal), float(m.cut), 0)}};
  if (m.glow != vec3(0)) settings.push_back({"glow", m.glow});
  const auto add = [&](const char* name, const std::string& file, int kind) { if (!file.empty()) settings.push_back({name, picture(file, kind)}); };
  add("color", m.color, m.color_kind);
  add("matter_map", m.matter, m.matter_kind);
  add("bumps", m.normal, REPEATS);
  if (m.corners != m.matter) add("corners", m.corners, REPEATS);  // else it stands in the red of `matter_map`
  add("light", m.light, m.color_kind);
  return made = Material(look, std::move(settings));
}

const Material& Art::alike(const std::string& look, const std::vector<Setting>& settings) {
  std::string key = "=" + look;
  for (const Setting& s : settings) {
    key += "|" + s.name;
    for (const vec4& v : s.values) for (int i = 0; i < 4; ++i) key += " " + std::to_string(v[i]);
    if (s.picture) key += " " + std::to_string(reinterpret_cast<uintptr_t>(s.picture.get()));
  }
  Material& made = materials[key];
  if (!made) made = Material(look, settings);
  return made;
}

ModelPtr Art::finish(const std::string& name, LoadedModel&& from) {
  auto model = std::make_shared<Model>();
  model->name = name;
  if (!from.error.empty()) {
    say_error("the model %s can't be used: %s", name, from.error);
    model->missing = true;
    model->parts.push_back({"missing", shape(box(vec3(0.5f)), Material("plain", {{"tint", Color(0.8, 0.1, 0.6)}}), name), mat4(1), false});
    return models[name] = model;
  }
  for (LoadedModel::Part& p : from.parts) {
    std::vector<Shape::Level> levels;
    for (LoadedModel::Level& l : p.levels) {
      levels.emplace_back().error = l.error;
      for (LoadedModel::Surface& s : l.surfaces) levels.back().parts.push_back({std::move(s.mesh), material_of(from, s.material)});
    }
    with_levels += levels.size() > 1;
    const auto made = make(std::move(levels), name + "::" + p.name);
    readable.push_back(made);
    for (Shape::Level& l : made->levels) {
      std::vector<std::pair<const Mesh*, Surface*>> all;
      for (size_t i = 0; i < l.parts.size(); ++i) all.push_back({&l.parts[i].mesh, &l.surfaces[i]});
      share_outline(made, std::move(all));
    }
    for (const LoadedModel::Shade& s : p.shades) {
      Surface& to = made->shades.emplace_back(Shape::Shade{s.error, {}}).surface;
      keep(*made, s.mesh, to);
      share_outline(made, {{&s.mesh, &to}});
      to.first = to.outline;
    }
    model->parts.push_back({p.name, made, p.at, p.skinned});
  }
  if (light) lighten();
  model->skeleton = std::move(from.skeleton);
  model->skin = std::move(from.skin);
  return models[name] = model;
}

void Art::lighten() {
  if (!light) std::erase_if(models, [](const auto& m) { return m.second.use_count() == 1; });  // what was only joined makes room on the chip
  for (const auto& shape : readable)
    if (const auto s = shape.lock())
      for (Shape::Level& l : s->levels) for (Shape::Part& p : l.parts) p.mesh = {};
  readable = {};
  light = true;
}

static LoadedModel load(const ProgramFiles& files, const SimplerForms& forms, const std::string& name, const Reshape& reshape) {
  const Content c = files.read(name);
  LoadedModel m;
  if (c) {
    m = read_model(c.text, name, forms);
    if (reshape.change && m.error.empty()) reshape.change(m);
    return m;
  }
  m.error = c.state == Content::MISSING ? "there is no such file" : "it can't be read";
  return m;
}

ModelPtr Art::model(const std::string& name) {
  if (IN_BROWSER && !soon(name) && !files.here(name)) say_error("%s is needed before it has come: the page hangs", name);
  for (; !soon(name); step(100)) if (!workers->help()) std::this_thread::sleep_for(std::chrono::microseconds(200));
  return models[name];
}

ModelPtr Art::soon(const std::string& file, const Reshape& reshape) {
  const std::string name = file + reshape.name;
  if (const auto known = models.find(name); known != models.end()) return known->second;
  auto& l = loading[name];
  if (!l) l = std::make_unique<Loading>(Loading{.name = file, .reshape = reshape, .here = files.bring(file)});
  return nullptr;
}

void Art::let_go(const std::string& file) {
  const auto at = models.find(file);
  if (at == models.end() || at->second.use_count() > 1) return;
  for (const Model::Part& p : at->second->parts) if (p.shape.use_count() > 1) return;
  models.erase(at);
}

void Art::step(double milliseconds) {
  constexpr size_t MOST_OPEN = IN_BROWSER ? 3 : 1000;  // pictures: each is large until it is on the chip
  const double began = seconds_now(), end = began + milliseconds / 1000;
  // Each may take a millisecond. It is opened once for all models that wait for it.
  for (auto at = opening.begin(); at != opening.end() && seconds_now() < end;) {
    if (!at->second.here()) { ++at; continue; }
    const std::string& key = at->first;
    PicturePtr made = pictures[key].lock();
    if (auto pixels = at->second.take(); pixels && !made) {
      made = to_chip(std::move(*pixels), key.back() - '0');
      pictures[key] = made;
    }
    for (const auto& [name, l] : loading)
      if (std::erase(l->pictures, key)) l->held.push_back(made);  // none: `picture` will tell what is wrong with it
    at = opening.erase(at);
  }
  for (auto at = loading.begin(); at != loading.end() && seconds_now() < end;) {
    Loading& l = *at->second;
    if (!l.read) {
      if (!l.file && l.here.here()) l.file = workers->run([this, file = l.name, reshape = l.reshape] { return load(files, forms, file, reshape); });
      if (!l.file || !l.file->here()) { ++at; continue; }
      l.read = l.file->take();
      if (light && std::count_if(loading.begin(), loading.end(), [&](const auto& other) { return other.second->name == l.name; }) == 1)
        files.let_go(l.name);  // its model stays
      for (const LoadedModel::Material& m : l.read->materials)
        for (const auto& [name, kind] : {std::pair(&m.color, m.color_kind),
                                         {&m.matter, m.matter_kind},
                                         {&m.normal, int(REPEATS)},
                                         {&m.corners, int(REPEATS)},
                                         {&m.light, m.color_kind}}) {
          const std::string key = picture_key(*name, kind);
          if (name->empty() || contains(l.pictures, key)) continue;
          if (auto here = pictures[key].lock()) { l.held.push_back(std::move(here)); continue; }
          l.pictures.push_back(key);
        }
    }
    for (const std::string& key : l.pictures)
      if (opening.size() < MOST_OPEN && !opening.contains(key))
        opening[key] = workers->run([&files = files, name = key.substr(0, key.size() - 1)] { return read_picture(files.read(name).text); });
    if (!l.pictures.empty()) { ++at; continue; }
    finish(at->first, std::move(*l.read));
    at = loading.erase(at);
  }
  making += 0.5 * std::min(seconds_now() - began, share);  // the more is read in a frame, the less is made in it
}

Art::Memory Art::memory() const { return {Texture::all_bytes, corner_size + triangle_size, table.size()}; }

Art::TierMemory Art::tier_memory() const {
  TierMemory m;
  for (const auto& [file, model] : models)
    for (const Model::Part& p : model->parts) {
      if (!p.shape || p.shape->levels.size() < 2) continue;
      ++m.meshes;
      i64 kept = 0;
      for (const Shape::Part& s : p.shape->levels[0].parts) kept += i64(s.mesh.corners.size() * sizeof(Corner) + s.mesh.triangles.size() * 4);
      m.readable += kept > 0;
      m.kept += kept;
      for (size_t l = 0; l < p.shape->levels.size(); ++l)
        for (const Surface& s : p.shape->levels[l].surfaces) (l ? m.simpler : m.triangles) += s.count * 4;
      for (const auto& room : p.shape->rooms) m.corners += room[1] * i64(sizeof(Corner));
    }
  m.triangles += m.simpler;
  return m;
}
i64 Art::held() const { return i64(models.size() + materials.size()) + Texture::count; }

void Art::send() {
  looks.send();
  table.send();
}

}  // namespace draw
