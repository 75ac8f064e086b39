#include "game/hub/measure/screen/census.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/text.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr i64 PICTURES = 4;

Cost spent(const Screen& screen) { return {screen.view.spent.triangles, screen.view.spent.draws, screen.view.spent.shadow_triangles}; }
void add(Cost& sum, const Cost& c, i64 times) { sum = {sum.triangles + times * c.triangles, sum.draws + times * c.draws, sum.shadow + times * c.shadow}; }
Cost mean(const Cost& sum) { return {sum.triangles / PICTURES, sum.draws / PICTURES, sum.shadow / PICTURES}; }

std::string name_of(const draw::Shape& mesh) {
  if (mesh.name.empty() && !mesh.kept.empty()) return name_of(*mesh.kept[0]);
  const size_t file = mesh.name.find("::");
  return file == std::string::npos ? mesh.name : mesh.name.substr(file + 2);
}
std::string plain(std::string_view name, size_t most) {
  while (!name.empty() && std::string_view("0123456789@_ ").find(name.back()) != std::string_view::npos) name.remove_suffix(1);
  return cut(name, most);
}
}  // namespace

Groups groups_of(draw::Scene& scene, const std::function<std::string(const draw::Standing&)>& name) {
  Groups all;
  for (const draw::Standing& s : scene.standing())
    if (const std::string n = s.shown ? name(s) : ""; !n.empty()) all[n].push_back(s.thing);
  return all;
}

bool belongs(std::string_view maker, std::string_view part) {
  const std::vector<std::string_view> names = split(maker, '/');
  return maker == part || contains(names, part);
}

void leave_out(const Group& group, draw::LeftOut what) {
  for (draw::Thing t : group) t.leave_out(what);
}

Task<Cost> measured(Screen& screen) {
  Cost sum;
  for (i64 i = 0; i < PICTURES; ++i) {
    co_await next_step();
    add(sum, spent(screen), 1);
  }
  co_return mean(sum);
}

Task<Cost> cost_of(Screen& screen, Group group, draw::LeftOut what) {
  Cost sum;
  for (i64 i = 0; i < PICTURES; ++i) {
    co_await next_step();
    add(sum, spent(screen), 1);
    leave_out(group, what);
    co_await next_step();
    add(sum, spent(screen), -1);
    leave_out(group, draw::LeftOut::NOTHING);
  }
  co_return mean(sum);
}

const char* kind_of(const draw::Standing& s) { return s.copies ? "Copies" : "Thing"; }
std::string mesh_file(const draw::Shape& mesh) {
  const std::string path = draw::lodtiers_path(mesh);
  return path.substr(path.rfind('/') + 1);
}
std::string name_of(const draw::Standing& s, size_t most) {
  const std::string own = name_of(*s.shape);
  return plain(!own.empty() ? own : s.worn.empty() ? "" : s.worn[0].look(), most);
}
std::string holder_of(const draw::Standing& s, size_t most) {
  const draw::ShapePtr on = s.on.shape();
  return plain(on ? name_of(*on) : s.maker, most);
}

std::vector<Dear> dearest(std::vector<Dear> all, size_t most) {
  std::stable_sort(all.begin(), all.end(), [](const Dear& a, const Dear& b) { return a.cost > b.cost; });
  if (all.size() > most) all.resize(most);
  return all;
}
