// The choice of what each view draws. Solid things are counted by part and dealt to their part's run: no comparing, no sorting,
// and equal parts become one call. Only clear things are sorted.
#include <algorithm>
#include "engine/draw/scene_parts.h"
#include "engine/draw/view.h"

namespace draw {

static constexpr double THIN = 4;     // pixels: a simpler form lacks what is thinner than it strays; a fighter keeps arms and staff
static constexpr u32 SHADOWY = 180;  // of 255: what has faded further casts no shadow, whoever hides neither

Sight::Sight(const mat4& m, bool shadow, double texel) : to_clip(m), shadow(shadow), texel(float(texel)) {
  const mat4 t = glm::transpose(m);
  for (int i = 0; i < 6; i++) {
    planes[i] = t[3] + (i & 1 ? -1.f : 1.f) * t[i / 2];
    planes[i] /= glm::length(vec3(planes[i]));
  }
  rim = 0.08f / glm::length(vec3(t[0])) + 20 * this->texel;
}

/// Shadows go away from the sun: what stands outside a side that faces it stays outside with all that it shades.
void Sight::shades_only(const Sight& picture, vec3 to_sun) {
  const float soft = 8 * texel;  // edges of shadows are looked up a little beside
  for (const vec4& p : picture.planes) if (glm::dot(vec3(p), to_sun) >= 0) end[ends++] = p + vec4(0, 0, 0, soft);
}

/// The sky goes with the eye, whatever is worn as `air.sky`.
void Scene::hang_sky() {
  if (air.sky != sky_worn) {
    sky_worn = air.sky;
    if (!sky_record) {
      sky_record = art.table.keep(RECORD);
      *reinterpret_cast<Copy*>(art.table.change(sky_record, RECORD)) = Copy();
    }
    sky = sky_worn ? add(art.sky_shape(), sky_worn, vec3(0), "sky") : Piece();
  }
  sky.lent(sky_record, 1, eye, 1e6);
}

/// How far a thing with a range has faded at a distance, 0 to 1.
float Scene::faded_at(u32 number, float far) const {
  const Node& n = nodes[number];
  if (far < n.from - n.soft || far > until[number]) return 1;
  const float gone = n.soft > 0 ? std::clamp(std::max((n.from - far) / n.soft, (far - until[number] + n.soft) / n.soft), 0.f, 1.f) : 0;
  return 1 - (1 - gone) * (1 - n.faded);
}

/// Whether anything so near a place may stand between the eye and whom it follows.
bool Scene::before_followed(vec3 from_eye, float reach) const {
  if (followed_size <= 0) return false;
  for (const Whole& w : wholes) if (w.open > 0 && glm::distance(from_eye, vec3(w.cube[3]) - eye) < reach + w.reach()) return true;
  const vec3 way = followed - eye;
  const float along = std::clamp(glm::dot(from_eye, way) / std::max(glm::dot(way, way), 1e-6f), 0.f, 1.f);
  return glm::distance(from_eye, way * along) < reach + 3.4f * followed_size;  // boughs part so far
}

void Scene::begin(vec3 from, const Quality& q) {
  eye = from;
  joined = q.joined;
  light_shadows = q.light_shadows;
  wished = (q.samples > 1 ? FINE : 0) | (q.mirrors ? MIRRORS : 0);
  hang_sky();
  settle();
  counted = {};
  visitors.clear();
  near.clear();
  near_x.clear();
  near_y.clear();
  near_z.clear();
  near_reach.clear();
  const float stray = q.levels ? float(q.error * PIXEL) : 0;  // metres, for each metre of distance
  const float simple = std::min(stray / SIMPLE, float(THIN * PIXEL));
  for (u32 i = 0; i < nodes.size(); ++i) {
    if (!(flags[i] & SEEN) || forms_of[i] < 0) continue;
    const float dx = x[i] - eye.x, dy = y[i] - eye.y, dz = z[i] - eye.z;
    const float far = std::sqrt(dx * dx + dy * dy + dz * dz);
    if (far - reach[i] > until[i]) continue;
    const auto& levels = forms[size_t(forms_of[i])].levels;
    Near n{i, 0, far, 0, false, false, false};
    float gone = 0;
    if (flags[i] & RANGED) {  // fades at the ends of its range, and as its owner wishes
      const Node& node = nodes[i];
      if (far + reach[i] < node.from - node.soft) continue;
      n.single = node.crowd && node.crowd->lasting && (far - reach[i] < node.from || far + reach[i] > until[i] - node.soft);
      gone = n.single ? node.faded : faded_at(i, far);
      if (gone >= 1) continue;
    }
    if (levels.size() > 1 && far > nodes[i].fine) {
      const float nearest = nodes[i].crowd ? std::max(0.f, far - reach[i]) : far;
      const float unseen = nearest * (nodes[i].simple ? simple : stray) / grown[i];
      while (n.level + 1 < int(levels.size()) && unseen > levels[size_t(n.level) + 1].error) n.level++;
      if (levels[size_t(n.level)].parts.empty()) continue;
      if (n.level + 1 < int(levels.size()) && gone == 0) {  // over the last tenth of its distance the next stands behind it
        const float end = levels[size_t(n.level) + 1].error, left = (end - unseen) / (end * 0.1f);
        if (left < 1) gone = 1 - left, n.both = true;
      }
    }
    n.fade = u8(gone * 255);
    near.push_back(n);
    near_x.push_back(dx);
    near_y.push_back(dy);
    near_z.push_back(dz);
    near_reach.push_back(reach[i]);
  }
  inside.resize(near.size());
  counted.things = i64(near.size());
}

void Scene::pick(const Sight& sight, Seen& out) {
  const size_t all = near.size();
  const float *px = near_x.data(), *py = near_y.data(), *pz = near_z.data(), *pr = near_reach.data();
  float* in = inside.data();  // plain arrays: the compiler tests several at a time
  for (size_t i = 0; i < all; i++) in[i] = 1e9f;
  for (const vec4& p : sight.planes)
    for (size_t i = 0; i < all; i++) in[i] = std::min(in[i], p.x * px[i] + p.y * py[i] + p.z * pz[i] + p.w + pr[i]);

  visits.clear();
  clear.clear();
  out.solid.clear();
  out.clear.clear();
  std::fill(count.begin(), count.end(), 0);
  constexpr size_t KINDS = size_t(Gaps::KINDS);
  const auto add = [&](const Visit& v) {
    if (parts[size_t(v.part)].traits & (ADDED | BLENDED)) return clear.push_back(v);
    visits.push_back(v);
    count[size_t(v.part) * KINDS + size_t(v.gaps)] += v.count;
  };
  bool before = false;  // whom the eye follows
  const auto carried = [&](i64 number) {  // by a living figure: these never open
    while (number >= 0 && !nodes[size_t(number)].alive) number = nodes[size_t(number)].parent;
    return number >= 0;
  };
  const auto visit = [&](int number, const Near& c, u32 fade) {
    const Part& part = parts[size_t(number)];
    const Gaps whole = before && !part.surface.skinned && !(part.traits & (ADDED | BLENDED | SHADOWLESS | LAST)) ? Gaps::OPENING : Gaps::NONE;
    const Node& n = nodes[c.node];
    const u32 record = u32(n.crowd ? n.crowd->first : n.record), copies = n.crowd ? u32(n.crowd->shown) : 1;
    if (!c.single) {
      if (copies) add({number, record, n.bones | fade << 24, copies, c.far, fade ? Gaps::FADING : whole});
      return;
    }
    for (u32 i = 0; i < copies; i++) {  // an end of its range runs through the crowd
      const float far = glm::distance(reinterpret_cast<const Copy*>(art.table.at(int(record)))[i].at(), eye);
      const u32 gone = u32(faded_at(c.node, far) * 255);
      if (gone < (sight.shadow ? SHADOWY : 255))
        add({number, record + RECORD * i, n.bones | (sight.shadow ? 0 : gone << 24), 1, far, !sight.shadow && gone ? Gaps::FADING : whole});
    }
  };
  for (size_t i = 0; i < all; i++) {
    if (in[i] <= 0 || pr[i] < sight.texel * 5) continue;
    Near& c = near[i];
    const u8 flag = flags[c.node];
    if (flag & (sight.shadow ? NO_SHADOW : ONLY_SHADOW)) continue;
    const auto& [levels, shades, shape, users] = forms[size_t(forms_of[c.node])];
    if (sight.shadow) {  // a coarser step needs less: fewer draws
      if (c.shaded || (c.fade > SHADOWY && !c.both)) continue;
      if (std::any_of(sight.end, sight.end + sight.ends, [&](const vec4& p) { return p.x * px[i] + p.y * py[i] + p.z * pz[i] + p.w + pr[i] <= 0; })) continue;
      c.shaded = in[i] > 2 * pr[i] + sight.rim;  // whatever its shadow falls on looks it up here, or in a still finer step
      if (!light_shadows) {
        for (const int part : levels[size_t(c.level)].parts) if (!(parts[size_t(part)].traits & SHADOWLESS)) visit(part, c, 0);
        continue;
      }
      const float unseen = std::max(1.3f * sight.texel / grown[c.node], levels[size_t(c.level)].error);  // edges are softened over more than that
      size_t shade = 0;
      while (shade + 1 < shades.size() && shades[shade + 1].error <= unseen && !shades[shade + 1].parts.empty()) ++shade;
      for (const int part : shades[shade].parts) visit(part, c, 0);
      continue;
    }
    before = !nodes[c.node].shut && before_followed({px[i], py[i], pz[i]}, pr[i]) && !carried(c.node);
    for (const int part : levels[size_t(c.level)].parts) visit(part, c, c.fade);
    if (c.both) for (const int part : levels[size_t(c.level) + 1].parts) visit(part, c, 0);
  }

  u32 next = u32(visitors.size());
  for (const Gaps gaps : {Gaps::NONE, Gaps::FADING, Gaps::OPENING})  // each has programs of its own
    for (const int part : rank) {
      u32& here = count[size_t(part) * KINDS + size_t(gaps)];
      if (here) out.solid.push_back({part, next, here, gaps});
      next += std::exchange(here, next);
    }
  visitors.resize(next);
  for (const Visit& v : visits) {
    u32& to = count[size_t(v.part) * KINDS + size_t(v.gaps)];
    for (u32 i = 0; i < v.count; i++) visitors[to++] = {v.record + RECORD * i, v.bones};
  }

  // Clear things: far to near, unless their material says otherwise; neighbours of the same part still become one call.
  std::sort(clear.begin(), clear.end(), [this](const Visit& a, const Visit& b) {
    const int first = parts[size_t(a.part)].surface.material.order(), second = parts[size_t(b.part)].surface.material.order();
    if (first == second && first >= Material::LIGHTS) return std::tie(a.part, a.record) < std::tie(b.part, b.record);
    return std::tie(first, b.far, a.record, a.part) < std::tie(second, a.far, b.record, b.part);
  });
  for (const Visit& v : clear) {
    if (out.clear.empty() || out.clear.back().part != v.part || out.clear.back().gaps != v.gaps)
      out.clear.push_back({v.part, u32(visitors.size()), 0, v.gaps});
    out.clear.back().count += v.count;
    for (u32 i = 0; i < v.count; i++) visitors.push_back({v.record + RECORD * i, v.bones});
  }
}

bool Scene::looks_behind(const Seen& s) const {
  return std::any_of(s.clear.begin(), s.clear.end(), [this](const Draw& d) { return parts[size_t(d.part)].traits & BEHIND; });
}

void Scene::sent() { put_into(art.visitors, GL_ARRAY_BUFFER, visitors.data(), visitors.size() * sizeof(visitors[0])); }

void Scene::draw(const std::vector<Draw>& draws, u32 variant) {
  if (!(variant & DEPTH)) variant |= wished;
  glBindVertexArray(art.array);
  glBindBuffer(GL_ARRAY_BUFFER, art.visitors);
  u32 program = 0, faces = ~0u;
  const Looks::Worn* worn = nullptr;
  bool covering = false;
  for (const Draw& d : draws) {
    const Part& part = parts[size_t(d.part)];
    const u32 gaps = d.gaps == Gaps::FADING ? FADING : d.gaps == Gaps::OPENING ? OPENING : 0;
    const u32 wanted = art.looks.program(*part.worn, variant | gaps | (part.surface.skinned ? SKINNED : 0));
    if (!wanted) continue;
    if (wanted != program) glUseProgram(program = wanted);
    if (part.worn != worn) art.looks.use(*(worn = part.worn));
    if (const u32 shown = part.traits & (TWO_SIDED | INSIDE); shown != faces) {
      faces = shown;
      faces & TWO_SIDED ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
      glCullFace(faces & INSIDE ? GL_FRONT : GL_BACK);
    }
    const u32 together = joined ? d.count : 1;
    counted.draws += d.count / together;
    counted.triangles += i64(part.surface.count) / 3 * d.count;
    if (dry) continue;
    const bool partly = d.gaps == Gaps::FADING || (soft_holes && part.traits & CUT);
    if (partly != covering && !(variant & DEPTH)) (covering = partly) ? glEnable(GL_SAMPLE_ALPHA_TO_COVERAGE) : glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    const auto call = [&] {
      for (u32 i = 0; i < (sparing ? 1 : d.count); i += together) {
        glVertexAttribIPointer(6, 2, GL_UNSIGNED_INT, sizeof(visitors[0]), reinterpret_cast<void*>(size_t(d.first + i) * sizeof(visitors[0])));
        glDrawElementsInstanced(GL_TRIANGLES, sparing ? 3 : GLsizei(part.surface.count), GL_UNSIGNED_INT,
                                reinterpret_cast<void*>(size_t(part.surface.first) * 4), sparing ? 1 : GLsizei(together));
      }
    };
    if (part.traits & DEEP && !(variant & DEPTH)) {  // first only how near it is: then its inner faces stay hidden
      glColorMask(false, false, false, false);
      glDepthMask(true);
      call();
      glColorMask(true, true, true, true);
      glDepthMask(false);
    }
    call();
  }
  glCullFace(GL_BACK);
  glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
}

}  // namespace draw
