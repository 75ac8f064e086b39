#include "engine/draw/tiers.h"
#include <meshoptimizer.h>
#include <algorithm>
#include "engine/base/pack.h"
#include "engine/draw/thinner.h"
#include "engine/files/program.h"

namespace draw {

constexpr double ERRORS[] = {0.015, 0.045, 0.13, 0.4};        // seen as a pixel from 12, 35, 100 and 310 m
constexpr double SHADOW_ERRORS[] = {0.01, 0.035, 0.1, 0.28};  // the grain of the sun's pictures, step by step
constexpr size_t HEAVY = 2500 * 3, LEAST = 24;                // indices
constexpr double WORTH = 0.8;                                 // of its indices a form may keep

std::vector<Tiers> thinned(const std::vector<const Mesh*>& surfaces) {
  std::vector<Tiers> tiers(surfaces.size());
  size_t last = 0;
  for (const Mesh* m : surfaces) if (m) last += m->triangles.size();
  if (last < 100 * 3) return tiers;
  Thinner thinner(surfaces, false);
  for (const double error : ERRORS) {
    thinner.go(error * 0.7);  // what is a little thinner than a pixel is still seen
    const size_t left = thinner.triangles().size();
    if (double(left) > WORTH * double(last)) continue;
    last = left;
    for (size_t s = 0; s < surfaces.size(); ++s) {
      if (!surfaces[s]) continue;
      std::vector<u32> own = thinner.triangles(int(s));
      const size_t finer = tiers[s].empty() ? surfaces[s]->triangles.size() : tiers[s].back().triangles.size();
      if (own.size() >= LEAST && own.size() < finer) tiers[s].push_back({error, std::move(own)});
    }
  }
  return tiers;
}

Tiers shadow_forms(const std::vector<const Mesh*>& surfaces) {
  Tiers forms;
  size_t last = 0;
  Box box;
  for (const Mesh* m : surfaces)
    if (m) {
      last += m->triangles.size();
      box.add(m->box());
    }
  if (last < HEAVY) return forms;
  const vec3 size = box.size();
  const double most = std::max(0.05, 0.04 * std::max({size.x, size.y, size.z}));
  Thinner thinner(surfaces, true);
  for (const double error : SHADOW_ERRORS) {
    if (error > most) break;
    thinner.go(error);
    std::vector<u32> left = thinner.triangles();
    if (double(left.size()) > WORTH * double(last) || left.size() < LEAST) continue;
    last = left.size();
    forms.push_back({error, std::move(left)});
  }
  return forms;
}

Tiers fitted(size_t full, Tiers own, const Tiers& made) {
  size_t kept = 0;
  while (kept < own.size() && double(own[kept].triangles.size()) >= 0.4 * double(full) && own[kept].error <= 0.05) ++kept;
  Tiers all(own.begin(), own.begin() + std::ptrdiff_t(kept));
  for (const Tier& t : made) {
    if (t.triangles.size() >= (all.empty() ? full : all.back().triangles.size()) || t.triangles.size() < LEAST) continue;
    all.push_back({std::max(t.error, (all.empty() ? 0 : all.back().error) * 1.05 + 0.0005), t.triangles});
  }
  return all.size() > kept ? all : own;
}

Mesh simpler(const Mesh& mesh, double error) {
  Thinner thinner({&mesh}, false);
  thinner.go(error);
  return picked({&mesh}, thinner.triangles());
}

Mesh picked(const std::vector<const Mesh*>& surfaces, const std::vector<u32>& triangles) {
  std::vector<u32> starts{0};
  for (const Mesh* m : surfaces) starts.push_back(starts.back() + u32(m ? m->corners.size() : 0));
  Mesh to;
  to.triangles.reserve(triangles.size());
  to.corners.reserve(triangles.size() / 2);
  std::vector<u32> moved(starts.back(), ~0u);
  for (const u32 t : triangles) {
    if (moved[t] == ~0u) {
      const size_t s = size_t(std::upper_bound(starts.begin(), starts.end(), t) - starts.begin()) - 1;
      moved[t] = u32(to.corners.size());
      to.corners.push_back(surfaces[s]->corners[t - starts[s]]);
      to.skinned |= surfaces[s]->skinned;
    }
    to.triangles.push_back(moved[t]);
  }
  return to;
}

// ------------------------------------------------------------------------------------------------- files

Bytes pack_tiers(const std::vector<Tiers>& surfaces) {
  Packer file;
  file.open_list(surfaces.size());
  for (const Tiers& tiers : surfaces) {
    file.open_list(tiers.size() * 3);
    for (const Tier& t : tiers) {
      const size_t corners = t.triangles.empty() ? 1 : *std::max_element(t.triangles.begin(), t.triangles.end()) + 1;
      std::vector<u32> order(t.triangles.size());
      meshopt_optimizeVertexCache(order.data(), t.triangles.data(), order.size(), corners);
      Bytes pressed(meshopt_encodeIndexBufferBound(order.size(), corners));
      pressed.resize(meshopt_encodeIndexBuffer(pressed.data(), pressed.size(), order.data(), order.size()));
      file.put(t.error);
      file.put(i64(order.size()));
      file.put(pressed);
    }
  }
  return std::move(file.bytes);
}

std::optional<std::vector<Tiers>> read_tiers(std::string_view text, const std::vector<size_t>& corners) {
  Unpacker file(reinterpret_cast<const u8*>(text.data()), text.size());
  size_t surfaces = 0;
  if (!file.open_list(surfaces) || surfaces != corners.size()) return {};
  std::vector<Tiers> all(surfaces);
  for (size_t s = 0; s < surfaces; ++s) {
    size_t parts = 0;
    if (!file.open_list(parts)) return {};
    for (size_t i = 0; i + 2 < parts; i += 3) {
      Tier t;
      i64 count = 0;
      Bytes pressed;
      if (!file.take(t.error) || !file.take(count) || !file.take(pressed, text.size())) return {};
      if (t.error < 0 || count < 0 || count % 3 || size_t(count) / 3 > pressed.size()) return {};  // a triangle takes a byte at least
      t.triangles.resize(size_t(count));
      if (count && meshopt_decodeIndexBuffer(t.triangles.data(), t.triangles.size(), 4, pressed.data(), pressed.size())) return {};
      for (const u32 c : t.triangles) if (c >= corners[s]) return {};
      all[s].push_back(std::move(t));
    }
  }
  return all;
}

ShippedTiers::ShippedTiers(const ProgramFiles& files, std::string folder)
    : files(&files), folder(std::move(folder)), index(files.read_json(this->folder + "/index.json")) {}

std::optional<std::vector<Tiers>> ShippedTiers::of(const std::string& mesh, const std::vector<size_t>& corners) const {
  const List& entry = index[mesh].list();
  i64 all = 0;
  for (const size_t n : corners) all += i64(n);
  if (entry.size() < 2 || entry[1].whole(-1) != all) return {};
  return read_tiers(files->read(folder + "/" + entry[0].text()).text, corners);
}

}  // namespace draw
