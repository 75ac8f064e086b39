#include "game/things/items/screen/item_prop.h"
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/things/items/stats.h"

namespace {
/// The longest side comes to x, the shortest stands up; never a mirror image.
mat3 lying(vec3 size) {
  int order[] = {0, 1, 2};
  std::sort(std::begin(order), std::end(order), [&](int a, int b) { return size[a] > size[b]; });
  mat3 turn(0);
  turn[order[0]] = {1, 0, 0};
  turn[order[1]] = {0, 0, 1};
  turn[order[2]] = {0, 1, 0};
  if (glm::determinant(turn) < 0) turn[order[1]] = {0, 0, -1};
  return turn;
}
}  // namespace

std::string items::model_file(const std::string& model) { return "assets/items/" + model + ".glb"; }
std::string items::model_of(const ProgramFiles& files, std::string_view id) {
  const ItemView item = items::get_item(id);
  if (!item) return {};
  const auto exists = [&](const std::string& model) { return !model.empty() && files.exists(model_file(model)); };
  for (const std::string& own : {item.form_model, item.form_helm, item.model, std::string(items::base(id))}) if (exists(own)) return own;
  const auto for_whom = [](const ItemRow& row) { return row.klass.empty() ? "razboinic" : row.klass; };
  const auto model = [](const ItemRow& row) { return row.model.empty() ? row.id : row.model; };
  const ItemRow* like = nullptr;  // the best that isn't better than it
  for (const ItemRow& row : items::list()) {
    if (row.slot != item.slot || row.level > item.level || for_whom(row) != for_whom(item)) continue;
    const bool nearer = !like || row.level > like->level || (row.level == like->level && row.style == item.style);
    if (nearer && exists(model(row))) like = &row;
  }
  return like ? model(*like) : "";
}

ItemProp item_prop(draw::Scene& scene, std::string_view id, double size, bool flat) {
  const std::string name = items::model_of(scene.art.files, id);
  const draw::ModelPtr model = name.empty() ? nullptr : scene.art.soon(items::model_file(name));
  if (!name.empty() && !model) return {};
  ItemProp prop{scene.add()};
  draw::Box box;
  draw::Thing thing;
  if (model) {
    box = model->box();
    thing = prop.piece.add(model);
  } else {
    constexpr vec3 BAR{0.05f, 0.03f, 0.3f};
    box.add(-BAR / 2.0);
    box.add(BAR / 2.0);
    thing = prop.piece.add(scene.art.shape(draw::box(BAR)), draw::Material("plain", {{"tint", Color(0.04, 0.034, 0.03)}, {"matter", vec4(0.45f, 0.9f, 0, 0)}}));
  }
  const vec3 sides = box.size();
  const float longest = std::max({sides.x, sides.y, sides.z, 0.01f}), least = std::min({sides.x, sides.y, sides.z});
  const float middle = std::max(0.01f, sides.x + sides.y + sides.z - longest - least);
  const double compact = flat ? clamp(0.42 + 0.25 * (longest / middle - 1), 0, 1) : 1;  // a helmet as long as a sword would be a barrel
  const double k = size * compact / longest;
  const mat3 turn = flat ? lying(sides) : mat3(1);
  mat4 m = glm::scale(mat4(turn), vec3(float(k)));
  m[3] = vec4(turn * box.middle() * -k, 1);
  thing.place(m);
  prop.thick = least * k;
  return prop;
}
