#include "engine/draw/scene_parts.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include "engine/draw/model.h"
#include "engine/draw/particles.h"

namespace draw {

Copy::Copy(vec3 at, double size, quat turn, Color c, vec4 own) : color(c), own(own) {
  mat4 m = glm::mat4_cast(turn) * float(size);
  m[3] = vec4(at, 1);
  place(m);
}

Scene::Scene(Art& art) : art(art) {}
Scene::~Scene() {
  emitters.clear();
  spare_emitters.clear();
  sky.remove();
  if (sky_record) art.table.give(sky_record, RECORD);
  for (u32 i = 0; i < nodes.size(); ++i) if (nodes[i].used && nodes[i].parent < 0) drop(i);
}

Piece Scene::add(const ShapePtr& shape, const Material& m, vec3 at, const char* maker) {
  Piece p(make(-1, shape, m, maker));
  p.place(at);
  return p;
}
Piece Scene::lamp(vec3 at, Color light, double reach, const char* maker) {
  Piece p = add(at, maker);
  p.light(light, reach);
  return p;
}
Piece Scene::add(const ModelPtr& still, vec3 at, const char* maker) {
  Piece p = add(at, maker);
  if (still) for (const Model::Part& part : still->parts) p.add(part.shape).place(part.at);
  return p;
}
Thing Thing::add(const ModelPtr& still, vec3 at) {
  Thing t = add(at);
  if (t && still) for (const Model::Part& part : still->parts) t.add(part.shape).place(part.at);
  return t;
}

Thing Scene::thing(i64 number) {
  Thing t;
  if (number >= 0) t.home = this, t.number = u32(number), t.life = nodes[size_t(number)].life;
  return t;
}

Thing Scene::make(i64 parent, const ShapePtr& shape, const Material& m, const char* maker) {
  u32 number = u32(nodes.size());
  if (free_nodes.empty()) {
    nodes.emplace_back();
    for (auto* row : {&x, &y, &z, &reach, &until, &grown}) row->push_back(1);
    flags.push_back(0);
    forms_of.push_back(-1);
  } else {
    number = free_nodes.back();
    free_nodes.pop_back();
  }
  Node& n = nodes[number];
  const u32 life = n.life;
  n = Node();
  n.life = life, n.used = true, n.shape = shape, n.maker = parent < 0 ? maker : nodes[size_t(parent)].maker;
  flags[number] = 0, forms_of[number] = -1, until[number] = 1e9f;
  if (m) {
    n.dress = std::make_unique<Dress>();
    n.dress->instead = m;
  }
  ++used;
  link(number, parent);
  undress(number);
  for (const auto& hears : hear) hears(thing(number));
  return thing(number);
}

void Scene::link(u32 number, i64 parent) {
  Node& n = nodes[number];
  n.parent = parent, n.before = -1, n.next = -1;
  if (parent >= 0) {
    n.next = nodes[size_t(parent)].child;
    if (n.next >= 0) nodes[size_t(n.next)].before = number;
    nodes[size_t(parent)].child = number;
  }
  touch(number);
}
void Scene::unlink(Node& n, u32 number) {
  if (n.next >= 0) nodes[size_t(n.next)].before = n.before;
  if (n.before >= 0) nodes[size_t(n.before)].next = n.next;
  else if (n.parent >= 0) nodes[size_t(n.parent)].child = n.next;
}

void Scene::drop(u32 number) {
  while (nodes[number].child >= 0) drop(u32(nodes[number].child));
  Node& n = nodes[number];
  unlink(n, number);
  if (forms_of[number] >= 0) let_form(forms_of[number]);
  if (n.record) art.table.give(n.record, RECORD);
  clear_crowd(n);
  if (n.lamp) std::erase(lamp_nodes, number);
  const u32 life = n.life + 1;
  n = Node();
  n.life = life;
  flags[number] = 0, forms_of[number] = -1;
  free_nodes.push_back(number);
  --used;
}

void Scene::clear_crowd(Node& n) {
  if (n.crowd && n.crowd->lasting && n.crowd.use_count() == 1) art.table.give(n.crowd->first, int(n.crowd->count) * RECORD);
  n.crowd.reset();
}

void Scene::touch(u32 number) {
  if (nodes[number].touched) return;
  nodes[number].touched = true;
  moved.push_back(number);
}

void Scene::undress(u32 number) {
  if (!nodes[number].undressed) {
    nodes[number].undressed = true;
    undressed.push_back(number);
  }
  for (i64 c = nodes[number].child; c >= 0; c = nodes[size_t(c)].next) undress(u32(c));
}

void Scene::settle() {
  for (const u32 number : undressed) {
    Node& n = nodes[number];
    if (!n.undressed) continue;
    n.undressed = false;
    dress(n, number);
  }
  undressed.clear();
  for (size_t i = 0; i < moved.size(); ++i) {
    const Node& n = nodes[moved[i]];
    if (!n.touched || !n.used) continue;
    bool later = false;  // what hangs on something that moved too is worked out with it
    for (i64 p = n.parent; p >= 0 && !later; p = nodes[size_t(p)].parent) later = nodes[size_t(p)].touched;
    if (later) continue;
    const Node* parent = n.parent >= 0 ? &nodes[size_t(n.parent)] : nullptr;
    settle(moved[i], parent ? &parent->world : nullptr, !parent || parent->shown, parent ? parent->faded : 0);
  }
  moved.clear();
}

void Scene::settle(u32 number, const mat4* parent, bool shown, float faded) {
  Node& n = nodes[number];
  n.touched = false;
  n.moved_in = frames;
  mat4 own = n.whole;
  if (!n.given) {
    const mat3 turn = glm::mat3_cast(n.way);
    own = mat4(vec4(turn[0] * n.size.x, 0), vec4(turn[1] * n.size.y, 0), vec4(turn[2] * n.size.z, 0), vec4(n.at, 1));
  }
  n.world = parent ? *parent * own : own;
  n.shown = shown && !n.hidden && n.left_out != LeftOut::ALL;
  n.faded = 1 - (1 - faded) * (1 - n.gone);
  if (forms_of[number] >= 0) set_record(n, number);
  for (i64 c = n.child; c >= 0; c = nodes[size_t(c)].next) settle(u32(c), &n.world, n.shown, n.faded);
}

void Scene::end_by_size(std::function<double(double)> until) {
  end_of = std::move(until);
  for (u32 i = 0; i < nodes.size(); ++i) if (nodes[i].shape && !nodes[i].crowd) touch(i);
}

void Scene::set_end(Node& n, u32 number) {
  n.ended = true;
  if (n.from > 0 || n.soft > 0 || until[number] < 1e9f) return;
  for (const Form::Level& l : forms[size_t(forms_of[number])].levels)
    for (const int part : l.parts) if (parts[size_t(part)].traits & FACING) return;
  for (i64 p = number; p >= 0 && !n.simple; p = nodes[size_t(p)].parent) n.simple = nodes[size_t(p)].alive;
  if (n.simple) return;
  const vec3 size = n.shape->box.placed(n.world).size();
  until[number] = float(end_of(std::max({size.x, size.y, size.z})));
  if (until[number] < 1e9f) n.soft = 5;
}

void Scene::set_record(Node& n, u32 number) {
  if (end_of && !n.ended && !n.crowd) set_end(n, number);
  const bool seen = n.shown && n.faded < 1;
  const bool throws_none = n.shadow == Shadow::NONE || n.left_out == LeftOut::SHADOW;
  const bool ranged = n.from > 0 || n.soft > 0 || n.faded > 0;
  flags[number] = u8((seen ? SEEN : 0) | (throws_none ? NO_SHADOW : 0) | (n.shadow == Shadow::ONLY ? ONLY_SHADOW : 0) | (ranged ? RANGED : 0));
  if (Crowd* c = n.crowd.get()) {
    float size = 0;  // of its shape
    if (c->lasting) size = glm::length(n.shape->box.size()) + glm::length(n.shape->box.middle());
    if (c->lasting && !(c->written && c->world == n.world && c->tint == vec4(n.tint))) {
      c->written = true, c->world = n.world, c->tint = vec4(n.tint);
      Copy* to = reinterpret_cast<Copy*>(art.table.change(c->first, int(c->count) * RECORD));
      if (c->all.empty()) c->all.assign(to, to + c->count);
      Box b;
      for (size_t i = 0; i < c->count; ++i) {
        const Copy& from = c->all[i];
        mat4 m = glm::transpose(mat4(from.x, from.y, from.z, vec4(0, 0, 0, 1)));
        m = n.world * m;
        to[i] = from;
        to[i].place(m);
        to[i].color = vec4(from.color) * vec4(n.tint);
        if (n.own != vec4(0)) to[i].own = glm::max(from.own, n.own);  // what all of them share
        b.add(vec3(m[3]));
      }
      c->largest = 1e-6f;
      for (size_t i = 0; i < c->count; ++i)
        for (const vec4& row : {to[i].x, to[i].y, to[i].z}) c->largest = std::max(c->largest, std::max({std::abs(row.x), std::abs(row.y), std::abs(row.z)}));
      c->middle = b.middle();
      c->reach = glm::length(b.size()) / 2;
      if (n.world == mat4(1) && c->tint == vec4(1)) c->all = {};
    }
    x[number] = c->middle.x, y[number] = c->middle.y, z[number] = c->middle.z, reach[number] = c->reach + size * c->largest, grown[number] = c->largest;
    return;
  }
  if (!n.record) n.record = art.table.keep(RECORD);
  Copy& to = *reinterpret_cast<Copy*>(art.table.change(n.record, RECORD));
  to.place(n.world);
  to.color = n.tint, to.own = n.own;
  const vec3 middle = vec3(n.world * vec4(n.shape->box.middle(), 1));
  const float size = growth(n.world);
  x[number] = middle.x, y[number] = middle.y, z[number] = middle.z, grown[number] = size;
  reach[number] = glm::length(n.shape->box.size()) * 0.5f * size * (n.bones ? 1.5f : 1.f);
}

// ------------------------------------------------------------------------------------------------- what things wear

int Scene::part_of(const Surface& s, const Material& m) {
  const Looks::Worn& worn = art.looks.wear(m);
  const u64 name = u64(s.first) << 24 | u64(worn.slot);
  const auto [at, fresh] = part_numbers.try_emplace(name, 0);
  if (fresh) {
    if (free_parts.empty()) {
      at->second = int(parts.size());
      parts.emplace_back();
    } else {
      at->second = free_parts.back();
      free_parts.pop_back();
    }
    Part& p = parts[size_t(at->second)];
    p.surface = s;
    p.surface.material = m;
    p.worn = &worn;
    p.traits = art.looks.traits(worn);
    p.users = 0;
    // Few changes of program, then of material: the order is found once, not in each frame.
    p.key = u64(bool(p.traits & LAST)) << 63 |
            u64(s.skinned) << 62 |
            u64(reinterpret_cast<std::uintptr_t>(worn.look) >> 4 & 0xffffff) << 38 |
            u64(worn.slot & 0xfffff) << 18 |
            (s.first >> 4 & 0x3ffff);
    rank.insert(std::lower_bound(rank.begin(), rank.end(), p.key, [this](int o, u64 key) { return parts[size_t(o)].key < key; }), at->second);
    count.resize(parts.size() * size_t(Gaps::KINDS));
  }
  ++parts[size_t(at->second)].users;
  return at->second;
}
void Scene::let_part(int number) {
  Part& p = parts[size_t(number)];
  if (--p.users) return;
  part_numbers.erase(u64(p.surface.first) << 24 | u64(p.worn->slot));
  for (auto at = std::lower_bound(rank.begin(), rank.end(), p.key, [this](int o, u64 key) { return parts[size_t(o)].key < key; }); at != rank.end(); ++at)
    if (*at == number) { rank.erase(at); break; }
  p = Part();
  free_parts.push_back(number);
}
void Scene::let_form(int number) {
  Form& f = forms[size_t(number)];
  if (--f.users) return;
  for (const auto* list : {&f.levels, &f.shades}) for (const Form::Level& l : *list) for (const int part : l.parts) let_part(part);
  if (f.shape) plain_forms.erase(f.shape);
  f = Form();
  free_forms.push_back(number);
}

/// Makes what a thing shows, from its shape and from all that it wears.
struct Scene::Tailor {
  Tailor(Scene& scene, u32 number);
  int form();

 private:
  Material worn(const Surface& s, int number) const;
  void cut(const Shape::Level& l, std::vector<int>& shown, std::vector<int>& shade);
  void simplify(std::vector<Form::Level>& shades);

  Scene& scene;
  const Node& n;
  Material instead;                                // its own, or taken over from what it hangs on
  std::vector<std::pair<int, Material>> overlays;  // with those from above, by their layers
  u32 traits = 0;                                  // of whatever it shows
};

Scene::Tailor::Tailor(Scene& s, u32 number) : scene(s), n(s.nodes[number]) {
  for (i64 p = number; p >= 0; p = scene.nodes[size_t(p)].parent) {
    const Dress* d = scene.nodes[size_t(p)].dress.get();
    if (!d) continue;
    if (!instead) instead = d->instead;
    for (const auto& o : d->overlays)
      if (std::none_of(overlays.begin(), overlays.end(), [&](const auto& q) { return q.first == o.first; })) overlays.push_back(o);
  }
  std::sort(overlays.begin(), overlays.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
}

/// Its number. Those that wear nothing share one.
int Scene::Tailor::form() {
  const bool plain = !instead && overlays.empty() && (!n.dress || n.dress->surfaces.empty());
  if (const auto shared = scene.plain_forms.find(n.shape.get()); plain && shared != scene.plain_forms.end()) return shared->second;
  Form f;
  for (const Shape::Level& l : n.shape->levels) {
    f.levels.push_back({float(l.error), {}});
    f.shades.push_back({float(l.error), {}});
    cut(l, f.levels.back().parts, f.shades.back().parts);
  }
  simplify(f.shades);
  int number = int(scene.forms.size());
  if (scene.free_forms.empty()) scene.forms.emplace_back();
  else {
    number = scene.free_forms.back();
    scene.free_forms.pop_back();
  }
  if (plain) {
    f.shape = n.shape.get();
    scene.plain_forms[f.shape] = number;
  }
  scene.forms[size_t(number)] = std::move(f);
  return number;
}

/// What it wears by itself always counts; what it would take over from above is for solid things.
Material Scene::Tailor::worn(const Surface& s, int number) const {
  const bool clear = scene.art.looks.traits(scene.art.looks.wear(s.material)) & (ADDED | BLENDED);
  if (n.dress)
    for (const auto& [surface, own] : n.dress->surfaces) if (surface == number) return own;
  if (n.dress && n.dress->instead) return n.dress->instead;
  return instead && !clear ? instead : s.material;
}

/// The parts that draw a level, and those that throw its shadow: solid neighbours are one there.
void Scene::Tailor::cut(const Shape::Level& l, std::vector<int>& shown, std::vector<int>& shade) {
  Surface solid;
  const auto close = [&] {
    if (solid.count) shade.push_back(scene.part_of(solid, solid.material));
    solid.count = 0;
  };
  for (size_t i = 0; i < l.surfaces.size(); ++i) {
    const Surface& s = l.surfaces[i];
    const Material m = worn(s, int(i));
    shown.push_back(scene.part_of(s, m));
    const u32 has = scene.parts[size_t(shown.back())].traits;
    if (!(has & (ADDED | BLENDED)))
      for (const auto& [layer, material] : overlays) shown.push_back(scene.part_of(s, material));
    traits |= has;
    if (has & (ADDED | BLENDED | SHADOWLESS)) continue;
    if (has & Looks::OWN_DEPTH) { shade.push_back(scene.part_of(s, m)); continue; }
    const Material bare = has & TWO_SIDED ? scene.both_sides : Material();
    if (solid.count && (solid.first + solid.count != s.outline || solid.skinned != s.skinned || solid.material != bare)) close();
    if (!solid.count) solid.first = s.outline, solid.skinned = s.skinned, solid.material = bare;
    solid.count += s.count;
  }
  close();
}

/// What shows through, has holes or moves throws a shadow of its own; for the rest a simpler outline will do.
void Scene::Tailor::simplify(std::vector<Form::Level>& shades) {
  if (n.shape->shades.empty() || traits & (ADDED | BLENDED | SHADOWLESS | Looks::OWN_DEPTH)) return;
  for (size_t l = 1; l < shades.size(); ++l) for (const int part : shades[l].parts) scene.let_part(part);
  shades.resize(1);
  const Material bare = traits & TWO_SIDED ? scene.both_sides : Material();
  for (const Shape::Shade& s : n.shape->shades) shades.push_back({float(s.error), {scene.part_of(s.surface, bare)}});
}

void Scene::dress(Node& n, u32 number) {
  const int old = forms_of[number];
  forms_of[number] = n.used && n.shape ? Tailor(*this, number).form() : -1;
  if (forms_of[number] >= 0) {
    ++forms[size_t(forms_of[number])].users;
    if (!n.bones) n.bones = art.still_bones;
  } else flags[number] = 0;
  if (old >= 0) let_form(old);
  touch(number);
}

// ------------------------------------------------------------------------------------------------- things

#define NODE(t) ((t).home->nodes[(t).number])

Thing::operator bool() const { return home && NODE(*this).life == life; }
void Thing::alive() {
  if (*this) NODE(*this).alive = true;
}
void Thing::posed() {
  if (*this) NODE(*this).posed_in = home->frames;
}
void Thing::leave_out(LeftOut what) {
  if (!*this || NODE(*this).left_out == what) return;
  NODE(*this).left_out = what;
  home->touch(number);
}
void Thing::remove() {
  if (*this) home->drop(number);
  home = nullptr;
}
void Thing::place(vec3 at) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  n.at = at;
  if (n.given) n.whole[3] = vec4(at, 1);
  home->touch(number);
}
void Thing::place(const mat4& whole) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  n.whole = whole;
  n.at = vec3(whole[3]);
  n.given = true;
  home->touch(number);
}
void Thing::turn(quat way) {
  if (!*this) return;
  NODE(*this).way = way;
  NODE(*this).given = false;
  home->touch(number);
}
/// What turns by the clock turns smoothly for weeks.
void Thing::turn(double facing) { turn(glm::angleAxis(float(std::fmod(facing, 2 * TAU)), vec3(0, 1, 0))); }
void Thing::scale(vec3 size) {
  if (!*this) return;
  NODE(*this).size = size;
  NODE(*this).given = false;
  home->touch(number);
}
void Thing::show(bool on) {
  if (!*this || NODE(*this).hidden != on) return;
  NODE(*this).hidden = !on;
  home->touch(number);
}
void Thing::fade(double gone) {
  if (!*this || NODE(*this).gone == float(gone)) return;
  NODE(*this).gone = float(clamp(gone, 0, 1));
  home->touch(number);
}
void Thing::tint(Color c) {
  if (!*this) return;
  if (!NODE(*this).shape) return below([&](Thing t) { t.tint(c); });
  NODE(*this).tint = c;
  home->touch(number);
}
vec3 Thing::at() const { return vec3(whole()[3]); }
mat4 Thing::whole() const {
  if (!*this) return mat4(1);
  if (!home->moved.empty()) home->settle();
  return NODE(*this).world;
}
vec3 Thing::size() const { return *this ? NODE(*this).size : vec3(1); }
bool Thing::shown() const {
  if (!*this) return false;
  if (!home->moved.empty()) home->settle();
  return NODE(*this).shown;
}
Box Thing::box() const {
  Box b;
  if (!*this) return b;
  const Scene::Node& n = NODE(*this);
  if (n.shape) b.add(n.shape->box.placed(whole()));
  Thing(*this).below([&](Thing t) { if (const Box inner = t.box(); !inner.empty()) b.add(inner); });
  return b;
}

void Thing::set(const Setting& s) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  Looks& looks = home->art.looks;
  if (!n.shape) return below([&](Thing t) { t.set(s); });
  if (!n.dress) n.dress = std::make_unique<Scene::Dress>();
  Scene::Dress& d = *n.dress;
  const auto given = [&](const Material& m) {  // true when it is a value of the thing's own
    const auto [first, parts] = looks.own(looks.wear(m), s.name);
    for (int i = 0; i < parts && !s.values.empty(); ++i) n.own[first + i] = s.values[0][i];
    return parts > 0;
  };
  if (d.instead) {
    if (given(d.instead)) return home->touch(number);
    if (!looks.knows(looks.wear(d.instead), s.name)) return;
    if (!d.own) {
      d.instead = d.instead.twin();
      d.own = true;
      home->undress(number);
    }
    d.instead.set(s);
    return;
  }
  for (size_t i = 0; i < n.shape->levels[0].surfaces.size(); ++i) {
    const Material& m = n.shape->levels[0].surfaces[i].material;
    if (given(m)) { home->touch(number); continue; }
    if (!looks.knows(looks.wear(m), s.name)) continue;
    auto own = std::find_if(d.surfaces.begin(), d.surfaces.end(), [&](const auto& o) { return o.first == int(i); });
    if (own == d.surfaces.end()) {
      own = d.surfaces.insert(own, {int(i), m.twin()});
      home->undress(number);
    }
    own->second.set(s);
  }
}

void Thing::wear(const Material& m, int surface) {
  if (!*this) return;
  auto& dress = NODE(*this).dress;
  if (!dress) dress = std::make_unique<Scene::Dress>();
  if (surface < 0) {
    if (dress->instead == m) return;
    dress->instead = m, dress->own = false;
  } else {
    std::erase_if(dress->surfaces, [&](const auto& o) { return o.first == surface; });
    if (m) dress->surfaces.push_back({surface, m});
  }
  home->undress(number);
}
void Thing::overlay(int layer, const Material& m) {
  if (!*this) return;
  auto& dress = NODE(*this).dress;
  if (!dress) { if (!m) return; dress = std::make_unique<Scene::Dress>(); }
  auto& all = dress->overlays;
  const auto old = std::find_if(all.begin(), all.end(), [&](const auto& o) { return o.first == layer; });
  if (old == all.end() ? !m : old->second == m) return;
  if (old != all.end()) all.erase(old);
  if (m) all.push_back({layer, m});
  home->undress(number);
}
void Thing::range(double from, double until, double soft) {
  if (!*this) return;
  NODE(*this).from = float(from);
  NODE(*this).soft = float(soft);
  home->until[number] = float(until);
  home->touch(number);
}
void Thing::whole_until(double metres) { if (*this) NODE(*this).fine = float(metres); }
void Thing::shadow(Shadow s) {
  if (!*this) return;
  NODE(*this).shadow = s;
  home->touch(number);
}
void Thing::keep_shut() { if (*this) NODE(*this).shut = true; }
void Thing::shape(const ShapePtr& s) {
  if (!*this || NODE(*this).shape == s) return;
  NODE(*this).shape = s;
  if (NODE(*this).dress) NODE(*this).dress->surfaces.clear();
  home->undress(number);
}
ShapePtr Thing::shape() const { return *this ? NODE(*this).shape : nullptr; }
void Thing::bones(int first_cell) { if (*this) NODE(*this).bones = u32(first_cell); }

Thing Thing::add(const ShapePtr& shape, const Material& m, vec3 at) {
  if (!*this) return {};
  Thing t = home->make(number, shape, m);
  t.place(at);
  return t;
}
Thing Thing::lamp(vec3 at, Color light, double reach) {
  Thing t = add(at);
  t.light(light, reach);
  return t;
}
void Thing::light(Color light, double reach) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  if (!n.lamp) {
    n.lamp = true;
    home->lamp_nodes.push_back(number);
  }
  n.light = light;
  n.light_reach = float(reach);
}
void Thing::copies(const std::vector<Copy>& all) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  if (!n.crowd || !n.crowd->lasting || n.crowd->count != all.size() || n.crowd.use_count() > 1) {
    home->clear_crowd(n);
    n.crowd = std::make_shared<Scene::Crowd>();
    n.crowd->lasting = !all.empty();
    n.crowd->count = n.crowd->shown = all.size();
    if (!all.empty()) n.crowd->first = home->art.table.keep(int(all.size()) * RECORD);
  }
  n.crowd->all = all;
  n.crowd->written = false;
  home->touch(number);
}
void Thing::copies_of(Thing other) {
  if (!*this || !other) return;
  home->clear_crowd(NODE(*this));
  NODE(*this).crowd = NODE(other).crowd;
  home->touch(number);
}
size_t Thing::copies() const { return *this && NODE(*this).crowd ? NODE(*this).crowd->count : 0; }
void Thing::copies_shown(size_t count) {
  if (*this && NODE(*this).crowd) NODE(*this).crowd->shown = std::min(count, NODE(*this).crowd->count);
}
void Thing::lent(int first_cell, size_t count, vec3 middle, double reach) {
  if (!*this) return;
  Scene::Node& n = NODE(*this);
  if (!n.crowd) n.crowd = std::make_shared<Scene::Crowd>();
  *n.crowd = {{}, first_cell, count, first_cell ? count : 0, false, middle, float(reach)};
  home->touch(number);
}
void Thing::strip(std::span<const StripPoint> points) {
  const int all = int(points.size());
  strips(points, {&all, 1});
}
void Thing::strips(std::span<const StripPoint> points, std::span<const int> lengths) {
  if (!*this) return;
  Table& table = home->art.table;
  const int records = points.size() > 1 ? table.lend(int(lengths.size()) * RECORD) : 0, first = records ? table.lend(int(points.size()) * 3) : 0;
  if (!first) return lent(0, 0, vec3(0), 0);
  Box b;
  vec4* to = table.lent(first);
  for (const StripPoint& p : points) {
    *to++ = vec4(p.at, p.half);
    *to++ = p.color;
    *to++ = vec4(p.side, 0);
    b.add(p.at - vec3(float(p.half)));
    b.add(p.at + vec3(float(p.half)));
  }
  Copy* c = reinterpret_cast<Copy*>(table.lent(records));
  int from = first;
  for (const int length : lengths) {
    *c = Copy(mat4(1), NODE(*this).tint, NODE(*this).own);
    c->x.w = float(from);
    c->y.w = float(length);  // a strip has no place of its own
    from += length * 3;
    ++c;
  }
  lent(records, lengths.size(), b.middle(), glm::length(b.size()) / 2);
}
void Thing::hang_on(Thing other) {
  if (!*this || (other && other.home != home)) return;
  for (i64 p = other ? i64(other.number) : -1; p >= 0; p = home->nodes[size_t(p)].parent) if (p == number) return;  // not on itself
  home->unlink(NODE(*this), number);
  home->link(number, other ? i64(other.number) : -1);
  home->undress(number);
}

void Scene::step(double dt) {
  time += dt;
  ++frames;
  for (size_t i = 0; i < emitters.size(); ++i) emitters[i]->step(dt);
  std::erase_if(emitters, [this](auto& e) {
    if (!e->over()) return false;
    e->rest();
    if (spare_emitters.size() < 256) spare_emitters.push_back(std::move(e));
    return true;
  });
}

const std::vector<Scene::Lamp>& Scene::lamps() {
  settle();
  lit.clear();
  for (const u32 number : lamp_nodes) {
    const Node& n = nodes[number];
    if (n.shown && n.light_reach > 0) lit.push_back({vec3(n.world[3]), n.light * (1 - n.faded), n.light_reach});
  }
  return lit;
}

}  // namespace draw
