#include "game/ui/screen/ui.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/switches.h"
#include "engine/page/page.h"

namespace {
const Switch SWITCH{"--phone --touch", "as a phone would draw it; fingers"};
}  // namespace

Letters::Faces UI::faces() {
  // What a face lacks comes from the next one: signs, mathematics, one-coloured emoji.
  const auto with_signs = [](std::vector<std::string> names) {
    for (const char* sign : {"SymDejaVu", "SymNoto2", "SymMath", "SymEmoji"}) names.emplace_back(sign);
    for (std::string& name : names) name = "ui/fonts/" + name + ".ttf";
    return names;
  };
  return {with_signs({"Inter-Regular"}), with_signs({"Inter-SemiBold"}), with_signs({"Cinzel", "Inter-SemiBold"}),
          with_signs({"DejaVuSansMono"}), with_signs({"DejaVuSansMono-Bold"})};
}

// ---- materials, made when the game starts: the same chart is woven in the Valley and drawn in light in the neon world

static double scatter(int x, int y) {  // from 0 to 1, the same for the same cell
  u32 h = u32(x) * 0x27d4eb2du ^ u32(y) * 0x165667b1u;
  h = (h ^ h >> 15) * 0x85ebca6bu;
  return double((h ^ h >> 13) & 0xffff) / 65535;
}
static double cloud(double x, double y, int wrap) {  // smooth noise that repeats every `wrap` cells across
  const int i = int(std::floor(x)), j = int(std::floor(y));
  const auto at = [&](int a, int b) { return scatter(int(modulo(i64(i + a), i64(wrap))), j + b); };
  const double u = smoothstep(0, 1, x - i), v = smoothstep(0, 1, y - j);
  return mix(mix(at(0, 0), at(1, 0), u), mix(at(0, 1), at(1, 1), u), v);
}
template <class Paint> static Picture painted(Canvas& canvas, int w, int h, Paint paint) {
  Pixels p{w, h, {}};
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) {
      const Color c = paint(x, y);
      for (const float v : {c.r, c.g, c.b, c.a}) p.rgba.push_back(u8(std::clamp(v, 0.f, 1.f) * 255));
    }
  return canvas.add(p);
}
static Color oak_grain(int x, int y) {  // fine lines along the grain
  const double bend = cloud(x / 32.0, y / 16.0, 8) * 7;
  return Color(0.34, 0.225, 0.135) * (0.55 + 0.35 * cloud(x / 32.0, (y + bend) * 0.9, 8) + 0.35 * cloud(x / 64.0, (y + bend) * 0.22 + 40, 4));
}
static Color cord(int x, int y) {  // twisted as on the Valley's gates, lit from above
  const double down = (y + 0.5) / 4 - 1, along = (x + 0.5) / 16 + down * 0.42, u = (along - std::floor(along)) * 2 - 1;
  const double high = std::pow(std::max(0.0, 1 - u * u), 0.25) * std::sqrt(std::max(0.0, 1 - down * down));
  return Color(0.56, 0.39, 0.22) * (0.25 + 0.80 * high * (0.72 - 0.50 * down - 0.22 * u));
}
/// The band that hems shirts, awnings and windows: r red, k black, . linen. Its lower half mirrors the upper one; a stitch is two
/// pixels wide.
static char stitch(int x, int y) {
  static constexpr const char* CHART[] = {"kkk..rrr..kk", "kk..rr.rr..k", "k..rr.k.rr..", "..rr.k.k.rr.", ".rr.k.r.k.rr"};
  return CHART[std::min(y / 2, 8 - y / 2)][x / 2];
}

UI::UI(Window& window, const ProgramFiles& files, SettingsFile& settings, const Arguments& arguments)
    : Controls(window, files, faces(), VALLEY), L(files, settings, arguments), settings(settings) {
  L.setup();
  if (settings.get("screen", "full").whole() == 1 && arguments.text("--size=").empty()) window.full(true);
  fit();
  early.add([this](const Event& e) {
    if (e.kind != Event::KEY || !e.down || e.repeat) return false;
    if (e.key != KEY_F11 && !(e.key == KEY_ENTER && this->window.held(KEY_ALT))) return false;
    full_screen(!this->window.full());
    return true;
  });
  translate = [this](std::string_view s) { return L.t(s); };
  window.title(NAME);
#if defined(__ANDROID__)
  on_phone = true;
#else
  on_phone = arguments.has("--phone");
#endif
  if constexpr (IN_BROWSER) on_phone |= page::about().phone;
  drawn_light = on_phone || IN_BROWSER;
  for_fingers = on_phone || arguments.has("--touch");
  keyboard_covers = on_phone;
  if (for_fingers) L.load_fingers();
  oak = painted(canvas, 256, 64, oak_grain);
  rope = painted(canvas, 192, 8, cord);
  woven = painted(canvas, 24, 18, [](int x, int y) {
    const char s = stitch(x, y);
    const Color thread = s == 'r' ? Color(0.70, 0.13, 0.11) : s == 'k' ? Color(0.13, 0.10, 0.09) : Color(0.87, 0.80, 0.67);
    return thread * (x % 2 + y % 2 == 0 ? 1.08 : x % 2 + y % 2 == 2 ? 0.84 : 0.98);
  });
  woven_light = painted(canvas, 24, 18, [](int x, int y) { return stitch(x, y) == 'r' ? WHITE : stitch(x, y) == 'k' ? white(0.35) : CLEAR; });
}

void UI::fit() {
  const double density = window.density();
  const vec2 s = window.size() / density;
  zoom = density * clamp(std::min(s.x / 1440, s.y / 810), 1, 4);
}
void UI::full_screen(bool on) {
  window.full(on);
  settings.set("screen", "full", i64(on));
  settings.save();
}

double UI::prewarm_fonts() {
  static constexpr const char* COMMON = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyzĂÂÎȘȚăâîșț0123456789 .,:;!?'()[]{}+-*/=%#&<>_|~·…–—★⚔♥\"@";
  struct Size { Face face; double size, rim; };
  static constexpr Size SIZES[] = {
      {BODY, 12, 0}, {BODY, 13, 0}, {BODY, 14, 0}, {BODY, 11, 0}, {BODY, 15, 0}, {BODY, 10, 2}, {BODY, 14, 2.5}, {BODY, 15, 2.5},
      {STRONG, 11, 0}, {STRONG, 13, 0}, {STRONG, 14, 2},
      {TITLE, 17, 0}, {TITLE, 19, 0}, {TITLE, 12, 0}, {TITLE, 12, 2}, {TITLE, 16, 0}, {TITLE, 16, 2},
  };
  const double from = seconds_now();
  for (const Size& s : SIZES) letters.warm(s.face, s.size * zoom, s.rim * zoom, COMMON);
  return (seconds_now() - from) * 1000;
}
