#include "game/fight/effects/screen/floats.h"

namespace {
constexpr size_t MOST = 96;
constexpr double SEEN = 45;        // metres from the eye
constexpr double FADES = 0.35;     // the last seconds of its life
constexpr double WIDEST = 300;     // pixels
}  // namespace

Floats::Channel Floats::channel_of(const FloatText& t) {
  if (t.channel == "reward") return REWARD;
  const size_t sign = t.text.starts_with('+') || t.text.starts_with('-');
  return t.text.size() > sign && t.text.find_first_not_of("0123456789", sign) == std::string::npos ? DAMAGE : STATUS;
}

void Floats::add(const FloatText& t) {
  const Channel c = channel_of(t);
  all.push_back({t.at, t.text, t.color, c, c == REWARD ? 1.8 : 1.2});
  if (all.size() > MOST) all.pop_front();
}

void Floats::step(double dt) {
  for (Float& f : all) f.age += dt;
  std::erase_if(all, [](const Float& f) { return f.age >= f.life; });
}

void Floats::draw(UI& ui, const draw::View& view, std::vector<Rect> taken) {
  taken.insert(taken.end(), names.begin(), names.end());
  const vec2 screen = ui.size(), scale = screen / view.size();
  const Rect area(12, 154, screen.x - 24, screen.y - 300);
  const auto fits = [&](const Rect& r) {
    if (r.x < area.x || r.y < area.y || r.right() > area.right() || r.bottom() > area.bottom()) return false;
    const Rect wide = r.in(-3);
    return std::none_of(taken.begin(), taken.end(), [&](const Rect& t) { return wide.x < t.right() && t.x < wide.right() && wide.y < t.bottom() && t.y < wide.bottom(); });
  };

  for (Float& f : all) {  // older ones keep their places
    const auto pixel = view.project(f.at);
    if (!pixel || distance(f.at, view.camera.at) > SEEN) continue;
    const vec2 anchor = *pixel * scale;
    if (anchor.x < 0 || anchor.y < 0 || anchor.x > screen.x || anchor.y > screen.y) continue;

    const bool number = f.channel == DAMAGE;
    const std::string text(ui.t(f.text));
    Pen pen{.size = number ? 22 + std::floor(4 * std::max(0.0, 1 - 7 * f.age)) : 17, .color = f.color, .shadow = 0, .rim = 3};
    pen.width = std::min(WIDEST, ui.canvas.width(text, pen) + 1);
    const double step = pen.size * 1.25;
    const vec2 size(float(pen.width) + 8, float(ui.canvas.lines_height(text, pen, step)) + 4);
    const float age = float(f.age);
    const vec2 drift = number ? vec2(f.text.starts_with('-') ? -42 : 38, -36 * age) : f.channel == REWARD ? vec2(115, -48 - 28 * age) : vec2(0, -58 - 30 * age);
    const vec2 wish = anchor + drift - size / 2.f;

    std::optional<Rect> place;
    const auto try_at = [&](vec2 offset) {
      const Rect r(wish.x + offset.x, wish.y + offset.y, size.x, size.y);
      if (place || !fits(r)) return;
      place = r;
      f.offset = offset;
    };
    try_at(f.offset);
    for (const int row : {0, -1, -2, -3, -4, -5, -6, -7, -8, 1, 2, 3, 4}) {
      if (place) break;
      for (const int side : {0, -1, 1, -2, 2}) try_at({float(side) * (size.x + 12), float(row) * (size.y + 6)});
    }
    if (!place) continue;
    taken.push_back(*place);
    const auto faded = ui.canvas.faded(std::min(1.0, (f.life - f.age) / FADES));
    ui.canvas.lines({place->x + 4, place->y + 2 + float(pen.size)}, text, pen, step);
  }
}
