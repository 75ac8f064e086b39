// Draws the game's sign into branding/logo.png: a carved rosette of which the neon world has taken one half.
#include <GLES3/gl3.h>
#include <filesystem>
#include "game/ui/screen/ui.h"

static constexpr Color GOLD = UI::GOLD, CYAN{0.302, 0.878, 1};

static void emblem(Canvas& c, vec2 m, double radius) {
  const double inner = radius * 0.84, thin = radius * 0.022;
  const auto on = [&](double angle, double far) { return m + vec2(far * std::cos(angle), far * std::sin(angle)); };
  // The carved half: petals cut into gold, one side of each in the light.
  c.arc(m, radius * 0.985, radius * 0.055, PI / 2, PI, GOLD * 0.72, GOLD.toward(WHITE, 0.35));
  c.arc(m, radius * 0.92, radius * 0.008, PI / 2, PI, GOLD.faded(0.5));
  for (int i = 2; i <= 3; ++i) c.arc(on((i + 0.5) * PI / 3, inner * 1.732), inner, radius * 0.01, (i + 0.5) * PI / 3 + PI * 5 / 6, PI / 3, GOLD.faded(0.6));
  for (int i = 2; i <= 4; ++i)
    for (const int side : {-1, 1}) {
      const double hub = (i + side) * PI / 3;
      std::vector<vec2> points;
      std::vector<Color> colors;
      for (int k = 0; k <= 24; ++k) {  // half of a petal: an arc from the middle to the rim, closed by its axis
        const double a = hub + PI + side * k / 24.0 * PI / 3;
        points.push_back(on(hub, inner) + vec2(inner * std::cos(a), inner * std::sin(a)));
        colors.push_back((side > 0 ? GOLD.toward(WHITE, 0.30) : GOLD * 0.50) * (0.75 + 0.25 * k / 24));
      }
      c.polygon(points, colors);
    }
  // The other half: the same sign, drawn in light.
  const auto lit = c.lit();
  for (const auto& [width, soft, alpha] : {std::tuple{thin, 0.0, 1.0}, {thin, radius * 0.09, 0.55}}) {
    c.arc(m, radius, width * 1.3, -PI / 2, PI, CYAN.faded(alpha), Color(0.62, 0.45, 1, alpha), soft);
    for (int i = -1; i <= 0; ++i) c.arc(on((i + 0.5) * PI / 3, inner * 1.732), inner, width * 0.5, (i + 0.5) * PI / 3 + PI * 5 / 6, PI / 3, CYAN.faded(alpha * 0.6), SAME, soft);
    for (int i = -1; i <= 1; ++i)
      for (const int side : {-1, 1}) {
        const double hub = (i + side) * PI / 3;
        c.arc(on(hub, inner), inner + width / 2, width, side > 0 ? hub + PI : hub + PI - PI / 3, PI / 3, CYAN.toward(WHITE, 0.3).faded(alpha), SAME, soft);
        if (side > 0 && soft <= 0) c.disc(on(i * PI / 3, inner), width * 1.1, CYAN.toward(WHITE, 0.6));
      }
  }
}

int main(int argc, char** argv) {
  constexpr int SIDE = 768;
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const auto window = Window::open({.title = "emblem", .width = SIDE, .height = SIDE, .hidden = true});
  if (!window) return 1;
  const ProgramFiles files;
  Letters letters(files, {});
  Canvas c(letters);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  c.begin({SIDE, SIDE});
  emblem(c, vec2(SIDE / 2), SIDE * 0.33);
  c.end();
  Pixels p = drawn_pixels(SIDE, SIDE);
  for (size_t i = 0; i < p.rgba.size(); i += 4) {  // the black ground is clear, and light fades into it
    const double most = std::max({p.rgba[i], p.rgba[i + 1], p.rgba[i + 2]}) / 255.0, there = std::max(most, smoothstep(0, 0.3, most));
    for (size_t k = 0; k < 3 && there > 0; ++k) p.rgba[i + k] = u8(std::min(255.0, p.rgba[i + k] / there));
    p.rgba[i + 3] = u8(there * 255);
  }
  return write_whole(files.folder() / "branding/logo.png", write_png(p)) ? 0 : 1;
}
