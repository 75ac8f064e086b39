#include "game/land/scenery/screen/arrivals.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/land/scenery/screen/forms.h"

using namespace draw;

std::string Arrivals::file_of(const std::string& model) const {
  const bool named = model.find('/') != std::string::npos;
  const std::string file = "assets/" + std::string(named ? "" : model.starts_with("sn_") ? "subnet/" : "expeditions/") + model, low = file + "_low.glb";
  return light && art.files.exists(low) ? low : file + ".glb";
}

void Arrivals::put(const std::string& model, std::vector<Copy> copies, Shadow shadow, const char* part) {
  auto& all = crowds[{file_of(model), part, shadow}];
  all.insert(all.end(), copies.begin(), copies.end());
}

void Arrivals::put(const Prop& p, Shadow shadow) {
  if (!p.form) return;
  mat4 at = forms::at(vec3(p.at) + vec3(0, p.hangs ? p.block.y : 0, 0), p.turn);
  if (p.hangs) at = at * glm::mat4_cast(glm::angleAxis(float(PI), vec3(1, 0, 0)));
  put(p.form, {Copy(at * forms::at(vec3(0), 0, vec3(p.scale)), {}, vec4(float(p.turn), 0, 0, 0))}, shadow);
}

Thing Arrivals::one(const std::string& model, const mat4& at, const char* part) {
  singles.push_back({place.add(), file_of(model), part});
  singles.back().holder.place(at);
  return singles.back().holder;
}

bool Arrivals::step() {
  size_t came = std::erase_if(singles, [this](Single& one) {
    const ModelPtr model = art.soon(one.file);
    if (model) one.holder.add(model->shape(one.part));
    return bool(model);
  });
  came += std::erase_if(crowds, [this](const auto& crowd) {
    const auto& [file, part, shadow] = crowd.first;
    const ModelPtr model = art.soon(file);
    if (!model) return false;
    Thing t = place.add(model->shape(part));  // other pieces of a file move, or stand for it afar
    t.copies(crowd.second);
    t.shadow(shadow);
    t.range(0, seen, 6);
    return true;
  });
  return came > 0;
}
