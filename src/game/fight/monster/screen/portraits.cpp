#include "game/fight/monster/screen/portraits.h"
#include <cstdlib>
#include <filesystem>
#include "engine/base/log.h"
#include "engine/window/pixels.h"

namespace {
constexpr double TURNED = 28 * PI / 180, BEASTS_TURNED = 48 * PI / 180;
const draw::Quality FINE{.samples = 4, .shadow_steps = 1, .glow = false};
const std::string FOLDER = "assets/ui/mobs/";
}  // namespace

draw::Air portraits::studio() {
  draw::Air air = draw::noon();
  air.sky = {};
  air.sun_way = {-0.35f, 0.6f, 0.75f};
  air.sun_light = vec3(1, 0.93f, 0.82f) * 3.2f;
  air.sky_top = vec3(0.5f, 0.55f, 0.68f), air.sky_rim = vec3(0.62f, 0.64f, 0.7f), air.ground_light = vec3(0.3f, 0.28f, 0.27f);
  air.fog_thick = 0, air.corners = 0;
  return air;
}
void portraits::draw(UI& ui, const ProgramFiles& files, const Rect& r, std::string_view kind, Color edge, Way way) {
  constexpr Color GROUND{0.07, 0.06, 0.05, 0.95};
  const std::string file = FOLDER + std::string(kind) + ".png";
  const Picture picture = files.exists(file) ? ui.canvas.load(files, file) : Picture();
  const Tint tint{.color = way.dim ? Color(0.45, 0.45, 0.45, 0.8) : WHITE, .radius = way.round ? 1e4 : 0};
  if (way.round) {
    const double size = std::min(r.w, r.h);
    const Rect token{r.middle().x - size / 2, r.middle().y - size / 2, size, size};
    ui.canvas.box(token, {.fill = GROUND, .radius = size / 2});
    if (picture) ui.canvas.picture(picture.cut({0.08 * SIZE, 0, 0.84 * SIZE, 0.84 * SIZE}), token, tint);
    ui.canvas.box(token, {.edge = edge, .line = 2, .radius = size / 2});
    return;
  }
  ui.canvas.box(r, {.fill = GROUND, .radius = 6});
  ui.canvas.fill({r.x + 2, r.y + 0.55 * r.h, r.w - 4, 0.45 * r.h - 2}, edge.faded(0.08));
  if (picture) ui.canvas.picture(picture, r.in(2), tint);
  ui.canvas.box(r, {.edge = edge.faded(0.75), .line = 1, .radius = 6});
}

PortraitPainter::PortraitPainter(draw::Art& all, std::string folder)
    : folder(std::move(folder)), scene(all), view(all, 2 * portraits::SIZE, 2 * portraits::SIZE, FINE, true), art(scene) {
  std::filesystem::create_directories(this->folder);
  if (const char* only = std::getenv("PORTRAITS_ONLY")) {
    for (const auto key : split(std::string_view(only), ',')) kinds.push_back(&kind_of(key));
  } else
    for (const Kind& k : KINDS) if (k.look.shape != Kind::METEOR) kinds.push_back(&k);
  scene.air = portraits::studio();
  view.camera.angle = 30;
}

void PortraitPainter::frame() {
  if (done()) return;
  if (at == 0 && frames < 0 && !figure) say("PORTRAITS %d to %s", kinds.size(), folder);
  if (at == kinds.size()) {
    say("PORTRAITS DONE %d", at);
    ++at;
    return;
  }
  const Kind& kind = *kinds[at];
  if (!figure) {
    frames = 0;
    const bool ready = art.ready({kind, 30});
    if (ready) figure = art.make({kind, 30});
    if (!figure && (ready || art.missing({kind, 30}))) ++at;  // nobody has drawn it yet
    return;
  }
  ++frames;
  figure->thing().turn(kind.look.shape == Kind::QUAD ? BEASTS_TURNED : TURNED);
  figure->pose({name_of(kind.gait.idle)}, 1 / 30.0);
  scene.step(1 / 30.0);
  if (frames == 4) aim();
  if (frames < 8) return;
  view.draw(scene);
  view.draw(scene);  // again, with what only now is known of the picture
  keep(kind);
  figure.reset();
  ++at;
}

/// Head and chest of who stands upright, a beast from its shoulders on, all of what has neither.
void PortraitPainter::aim() {
  const auto look = [&](vec3 to, float high) {
    view.camera.to = to;
    view.camera.at = to + vec3(0, 0.12f * high, float(high / 2 / std::tan(view.camera.angle * PI / 360) * 1.08));
    scene.watched = view.camera.at;
  };
  const auto place = [&](const char* bone) { return vec3(figure->thing().whole() * figure->figure()->bone(bone)[3]); };
  if (kinds[at]->look.shape == Kind::QUAD && !kinds[at]->look.accent) {
    const vec3 head = place("head"), chest = place("chest"), nose = head + (place("jaw") - head) * 2.2f;
    return look(glm::mix(nose, chest, 0.36f), 1.3f * distance(nose, chest));
  }
  const draw::Box box = figure->thing().box();
  const vec3 size = box.size();
  const float wide = std::max(size.x, size.z);
  const bool upright = kinds[at]->look.shape == Kind::HUMAN || size.y > 1.25f * wide;
  const float high = upright ? 0.6f * size.y : std::max(size.y, 0.8f * wide) * 1.15f;
  const float aside = kinds[at]->look.shape == Kind::HUMAN ? 0.6f * place("head").x : 0;  // who is bowed holds his head before him
  const vec3 to(box.middle().x + aside, upright ? box.low.y + 0.7f * size.y : box.middle().y, box.middle().z);
  look(to, high);
}

void PortraitPainter::keep(const Kind& kind) {
  Pixels p = halved(view.pixels());
  for (size_t i = 0; i < p.rgba.size(); i += 4)  // files keep colours as they are, not as they cover
    for (size_t k = 0; k < 3 && p.rgba[i + 3]; ++k) p.rgba[i + k] = u8(std::min(255, p.rgba[i + k] * 255 / p.rgba[i + 3]));
  const std::string file = folder + "/" + kind.key + ".png";
  if (!write_whole(file, write_png(p))) say_error("%s can't be written", file);
}
