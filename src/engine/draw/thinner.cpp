#include "engine/draw/thinner.h"
#include <algorithm>
#include <map>
#include <utility>

namespace draw {

constexpr float HELD = 0.035f;  // metres: simpler forms below this error keep badges whole

/// Whether a point lies on a triangle, or no farther over it, under it or beside it than `far`.
static bool lies_on(vec3 p, vec3 a, vec3 b, vec3 c, float far) {
  const vec3 n = normal(glm::cross(b - a, c - a));
  const auto inside = [&](vec3 from, vec3 to) {
    return glm::dot(glm::cross(to - from, p - from), n) >= -far * glm::distance(from, to);
  };
  return std::abs(glm::dot(n, p - a)) <= far && inside(a, b) && inside(b, c) && inside(c, a);
}

static int corner_on(const std::array<u32, 3>& spots, u32 spot) {
  for (int i = 0; i < 3; ++i) if (spots[size_t(i)] == spot) return i;
  return -1;
}

Thinner::Thinner(const std::vector<const Mesh*>& surfaces, bool outline) : outline(outline) {
  for (const Mesh* m : surfaces) {
    starts.push_back(u32(places.size()));
    if (m && m->skinned) slit = 0.3f;  // cloth must not tear
    if (m) for (const Corner& c : m->corners) places.push_back(c.place);
  }
  // Corners at the same place are one spot.
  std::vector<u32> order(places.size()), spot_of(places.size());
  for (u32 i = 0; i < order.size(); ++i) order[i] = i;
  const auto key = [this](u32 i) { return std::tuple(places[i].x, places[i].y, places[i].z, i); };
  std::sort(order.begin(), order.end(), [&](u32 a, u32 b) { return key(a) < key(b); });
  for (const u32 i : order) {
    if (spots.empty() || spots.back().at != places[i]) spots.push_back({places[i], i});
    spot_of[i] = u32(spots.size()) - 1;
  }

  struct Edge { int users = 0; bool open = true; vec3 normal{0}; };
  std::map<std::pair<u32, u32>, Edge> edges;
  for (size_t s = 0; s < surfaces.size(); ++s) {
    if (!surfaces[s]) continue;
    const std::vector<u32>& from = surfaces[s]->triangles;
    for (size_t i = 0; i + 2 < from.size(); i += 3) {
      Triangle t{int(s), {}, {}};
      for (size_t k = 0; k < 3; ++k) t.corners[k] = starts[s] + from[i + k], t.spots[k] = spot_of[t.corners[k]];
      const auto [a, b, c] = t.spots;
      const vec3 across = glm::cross(spots[b].at - spots[a].at, spots[c].at - spots[a].at);
      const float size = glm::length(across);
      if (!(size > 1e-12f && size < 1e12f)) continue;
      const vec3 n = across / size;
      const u32 plane = plane_of(n, spots[a].at);
      for (const u32 spot : t.spots) {
        spots[spot].around.push_back(u32(all.size()));
        spots[spot].planes.push_back(plane);
      }
      for (size_t k = 0; k < 3; ++k) {
        Edge& e = edges[std::minmax(t.spots[k], t.spots[(k + 1) % 3])];
        if (e.users++ && glm::dot(e.normal, n) > -0.7f) e.open = false;
        e.normal = n;
      }
      all.push_back(t);
    }
  }
  for (const auto& [ends, e] : edges) {  // where a sheet ends, or folds back, its rim counts too
    if (!e.open) continue;
    const vec3 out = glm::cross(spots[ends.second].at - spots[ends.first].at, e.normal);
    const u32 plane = plane_of(normal(out), spots[ends.first].at);
    for (const u32 spot : {ends.first, ends.second}) spots[spot].planes.push_back(plane);
  }
  known.clear();
  for (Spot& s : spots) {
    std::sort(s.planes.begin(), s.planes.end());
    s.planes.erase(std::unique(s.planes.begin(), s.planes.end()), s.planes.end());
  }
  if (slit < 1 && !outline) hold_badges();
  for (const auto& [ends, e] : edges) {
    offer(ends.first, ends.second);
    offer(ends.second, ends.first);
  }
}

/// What is laid on cloth, a centimetre over it, would sink into it if both were thinned, each in its own way.
void Thinner::hold_badges() {
  constexpr size_t LARGEST = 200;                // triangles
  constexpr float LEAST = 0.09f, OVER = 0.015f;  // metres
  std::vector<int> part(all.size(), -1);
  std::vector<std::vector<u32>> parts;
  for (u32 first = 0; first < all.size(); ++first) {
    if (part[first] >= 0) continue;
    std::vector<u32> own{first};
    part[first] = int(parts.size());
    for (size_t i = 0; i < own.size(); ++i)
      for (const u32 spot : all[own[i]].spots)
        for (const u32 next : spots[spot].around)
          if (std::exchange(part[next], part[first]) < 0) own.push_back(next);
    parts.push_back(std::move(own));
  }
  const auto on = [this](u32 spot, u32 t) {
    const auto& [a, b, c] = all[t].spots;
    return lies_on(spots[spot].at, spots[a].at, spots[b].at, spots[c].at, OVER);
  };
  for (const std::vector<u32>& badge : parts) {
    if (badge.size() > LARGEST) continue;
    const int own = part[badge[0]];
    Box box;
    vec3 way{0};
    float area = 0;
    for (const u32 t : badge) {
      const vec3 a = spots[all[t].spots[0]].at, b = spots[all[t].spots[1]].at, c = spots[all[t].spots[2]].at,
                 across = glm::cross(b - a, c - a);
      for (const vec3 p : {a, b, c}) box.add(p);
      way += across;
      area += glm::length(across);
    }
    if (glm::length(box.size()) < LEAST || glm::length(way) < 0.8f * area) continue;  // too small, or no sheet that looks one way
    std::vector<u32> under;  // triangles of others that reach into its box
    for (u32 t = 0; t < all.size(); ++t) {
      Box its;
      for (const u32 spot : all[t].spots) its.add(spots[spot].at);
      if (part[t] != own && glm::all(glm::lessThan(its.low, box.high + OVER)) &&
          glm::all(glm::greaterThan(its.high, box.low - OVER)))
        under.push_back(t);
    }
    const auto laid = [&](u32 t) {
      return std::all_of(all[t].spots.begin(), all[t].spots.end(),
                         [&](u32 spot) { return std::any_of(under.begin(), under.end(), [&](u32 u) { return on(spot, u); }); });
    };
    if (double(std::count_if(badge.begin(), badge.end(), laid)) < 0.65 * double(badge.size())) continue;
    for (const u32 t : badge)
      for (const u32 spot : all[t].spots) spots[spot].held = true;
    for (const u32 u : under) {
      const bool covered = std::any_of(badge.begin(), badge.end(), [&](u32 t) {
        return std::any_of(all[u].spots.begin(), all[u].spots.end(), [&](u32 spot) { return on(spot, t); }) ||
               std::any_of(all[t].spots.begin(), all[t].spots.end(), [&](u32 spot) { return on(spot, u); });
      });
      if (covered)
        for (const u32 spot : all[u].spots) spots[spot].held = true;
    }
  }
}

/// One for all triangles that lie in it.
u32 Thinner::plane_of(vec3 n, vec3 at) {
  const vec4 p(n, -glm::dot(n, at));
  auto& near = known[u64(i64(std::clamp(p.w, -1e6f, 1e6f) * 500)) << 16 ^ u64(i64(n.x * 60)) << 8 ^ u64(i64(n.y * 60))];
  for (const u32 i : near) if (glm::distance(planes[i], p) < 2e-4f) return i;
  near.push_back(u32(planes.size()));
  planes.push_back(p);
  return near.back();
}

void Thinner::offer(u32 from, u32 to) {
  float error = spots[from].held ? HELD : 0;
  for (const u32 p : spots[from].planes) error = std::max(error, std::abs(glm::dot(vec3(planes[p]), spots[to].at) + planes[p].w));
  if (error < 1e6f) steps.push({error, from, to, spots[from].life});
}

void Thinner::go(double error) {
  while (!steps.empty() && steps.top().error <= error) {
    const Step s = steps.top();
    steps.pop();
    if (spots[s.from].life == s.life && spots[s.to].life) join(s.from, s.to, error);
  }
}

void Thinner::join(u32 from, u32 to, double error) {
  Spot &a = spots[from], &b = spots[to];
  std::erase_if(a.around, [this](u32 t) { return all[t].gone; });
  std::vector<std::pair<u32, u32>> links;  // corners of triangles that vanish between the two: paint goes on along these
  for (const u32 number : a.around) {
    const Triangle& t = all[number];
    if (const int k = corner_on(t.spots, to); k >= 0) links.push_back({t.corners[size_t(corner_on(t.spots, from))], t.corners[size_t(k)]});
  }
  if (links.empty()) return;
  std::vector<std::pair<u32, u32>> moved;  // triangle, its new corner
  for (const u32 number : a.around) {
    const Triangle& t = all[number];
    if (corner_on(t.spots, to) >= 0) continue;
    const size_t k = size_t(corner_on(t.spots, from));
    u32 corner = b.corner;
    if (!outline) {
      const auto link = std::find_if(links.begin(), links.end(), [&](const auto& l) { return l.first == t.corners[k]; });
      if (link != links.end()) corner = link->second;
      else if (glm::distance(places[t.corners[k]], b.at) <= error * slit) corner = t.corners[k];  // it stays: a gap that nobody sees
      else return;
    }
    const vec3 p = places[t.corners[(k + 1) % 3]], q = places[t.corners[(k + 2) % 3]], old = places[t.corners[k]], now = places[corner];
    const vec3 before = glm::cross(p - old, q - old), after = glm::cross(p - now, q - now);
    if (glm::dot(before, after) < 0.2f * glm::length(before) * glm::length(after)) return;  // it would turn over
    moved.push_back({number, corner});
  }
  for (const u32 number : a.around) all[number].gone = corner_on(all[number].spots, to) >= 0;
  for (const auto& [number, corner] : moved) {
    Triangle& t = all[number];
    const size_t k = size_t(corner_on(t.spots, from));
    t.corners[k] = corner, t.spots[k] = to;
    b.around.push_back(number);
  }
  std::vector<u32> both;
  std::set_union(a.planes.begin(), a.planes.end(), b.planes.begin(), b.planes.end(), std::back_inserter(both));
  b.planes.swap(both);
  a.planes = {};
  a.around = {};
  a.life = 0;
  ++b.life;
  std::erase_if(b.around, [this](u32 t) { return all[t].gone; });
  std::vector<u32> near;
  for (const u32 t : b.around) for (const u32 spot : all[t].spots) if (spot != to) near.push_back(spot);
  std::sort(near.begin(), near.end());
  near.erase(std::unique(near.begin(), near.end()), near.end());
  for (const u32 n : near) {
    offer(to, n);
    offer(n, to);
  }
}

std::vector<u32> Thinner::triangles(int surface) const {
  std::vector<u32> left;
  for (const Triangle& t : all) {
    if (t.gone || t.surface != surface) continue;
    for (const u32 c : t.corners) left.push_back(c - starts[size_t(surface)]);
  }
  return left;
}
std::vector<u32> Thinner::triangles() const {
  std::vector<u32> left;
  for (const Triangle& t : all) if (!t.gone) left.insert(left.end(), t.corners.begin(), t.corners.end());
  return left;
}

}  // namespace draw
