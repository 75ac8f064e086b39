#include "game/ui/windows/screen/windows.h"
#include "engine/base/crumbs.h"
#include "game/ui/keys/screen/keys.h"

namespace {
constexpr double SIDE = 12, ABOVE = 24, BELOW = 56;  // kept free of windows
constexpr double PAD = 16, HEAD = 52;                // inside the frame; HEAD: down to what follows a title
constexpr double SMALLEST = 0.75;                    // of one that could scroll instead
constexpr double BEAM = 38;                           // under its title
constexpr double WAY_OUT = 154, SLIM_WAY_OUT = 60;    // at the upper right of one that covers the screen, held lying and upright
constexpr double EDGE = 6, READABLE = 0.95, LARGEST = 1.25;  // the same on a phone; a window's scale there: what doesn't fit scrolls
constexpr double WORDS = 26, TALL_WORDS = 42;        // over a phone's windows: a line, or two where it is narrow
constexpr double SLOP = 8, CARRIED = 52;             // how far a pressed thing may slip before it is dragged; its size then
}  // namespace

Windows::Pane& Windows::add(Pane pane) {
  panes.push_back(std::make_unique<Pane>(std::move(pane)));
  return *panes.back();
}

void Windows::open(std::string_view name) {
  for (const auto& p : panes) {
    if (p->name != name) continue;
    const bool fresh = !std::erase(shown, p.get());
    if (fresh) crumb(phrase("window %s", p->name));
    shown.push_back(p.get());
    if (fresh) p->fits = !ui.fingers();
    if (fresh && p->opened) p->opened();
  }
}

void Windows::ask_anew() {
  for (Pane* p : std::vector(shown)) if (p->opened) p->opened();
}

void Windows::shut(std::string_view name) {
  const auto at = std::find_if(shown.begin(), shown.end(), [&](const Pane* p) { return p->name == name; });
  if (at == shown.end()) return;
  Pane* p = *at;
  shown.erase(at);
  if (from == p) carried.reset();
  if (p->shut) p->shut();
}

std::optional<Rect> Windows::place(std::string_view name) const {
  double scale;
  for (const Pane* p : shown) if (p->name == name) return where(*p, scale);
  return {};
}

void Windows::each_place(const std::function<void(const Rect&)>& f) const {
  double scale;
  for (const Pane* p : shown) f(where(*p, scale));
}

std::optional<Rect> Windows::beam() const {
  if (shown.empty()) return {};
  double scale;
  const Pane& p = *shown.back();
  const Rect r = where(p, scale);
  const double out = p.size != WHOLE ? closing(p) : ui.upright() ? SLIM_WAY_OUT : WAY_OUT;
  return Rect(r.x + EDGE * scale, r.y + EDGE * scale, r.w - (EDGE + out) * scale, BEAM * scale);
}

Rect Windows::drawn() const {
  double scale;
  return drawing ? where(*drawing, scale) : Rect();
}

double Windows::fitting(double high) const {
  const double most = largest().y;
  return SMALLEST * high > most && !ui.fingers() ? most : high;
}

std::vector<const Windows::Pane*> Windows::with_keys() const {
  std::vector<const Pane*> all;
  for (const auto& p : panes) if (!p->action.empty()) all.push_back(p.get());
  return all;
}

bool Windows::press(const Event& e) {
  if (e.kind != Event::KEY || !e.down) return false;
  if (holds_keys()) return true;
  if (e.repeat) return false;
  for (const Pane* p : with_keys()) {
    if (keys.code(p->action) != e.key) continue;
    is_open(p->name) ? shut(p->name) : open(p->name);
    return true;
  }
  return false;
}

double Windows::above() const {
  const vec2 s = ui.window.size();
  return !ui.fingers() ? ABOVE : s.x > s.y ? WORDS : TALL_WORDS;
}
Rect Windows::over() const { return {EDGE, 1, ui.window.size().x / ui.zoom - 2 * EDGE, above() - 2}; }
vec2 Windows::largest() const { return ui.window.size() / ui.zoom - (ui.fingers() ? vec2(2 * EDGE, above() + EDGE) : vec2(2 * SIDE, ABOVE + BELOW)); }
double Windows::width(double wished) const { return ui.fingers() ? std::min(wished, double(largest().x)) : wished; }

Rect Windows::where(const Pane& p, double& scale) const {
  const vec2 s = ui.window.size() / ui.zoom;
  if (p.size == WHOLE) return scale = 1, Rect(0, 0, s.x, s.y);
  const bool touch = ui.fingers();
  const double side = touch ? EDGE : SIDE, top = above(), below = touch ? EDGE : BELOW;
  const vec2 size = size_of(p);
  const double across = (s.x - 2 * side) / size.x, high = s.y - top - below, whole = std::min(across, high / size.y);
  scale = touch ? clamp(whole, std::min(across, READABLE), LARGEST) : clamp(whole, 0.3, 1);
  const double w = size.x * scale, h = std::min(high, size.y * scale);
  double x = p.stands == LEFT ? side : p.stands == RIGHT ? s.x - w - side : (s.x - w) / 2;
  if (const auto next = p.beside.empty() ? std::nullopt : place(p.beside); next && next->x - w - side >= side) x = next->x - w - side;
  return {std::round(x), std::round(p.stands == CENTRE ? std::max(top, (s.y - h) / 2) : s.y - h - below), w, h};
}

// ---- each frame

void Windows::draw() {
  if (let_go) carried.reset();  // all have been asked since then, the world too
  let_go = carried && !ui.window.held(LEFT_BUTTON);
  if (!shown.empty() && ui.key(KEY_ESCAPE)) shut_all();
  for (Pane* p : std::vector(shown)) {  // each may close itself and others
    if (is_open(p->name) && p->stays && !p->stays()) shut(p->name);
    if (is_open(p->name)) draw(*p);
  }
  if (!carried || let_go) return;
  const vec2 at = ui.canvas.from_screen(ui.window.pointer());
  carried_look({at.x - CARRIED / 2, at.y - CARRIED / 2, CARRIED, CARRIED});
}

void Windows::draw(Pane& p) {
  if (p.alone && p.size != WHOLE) ui.veil(black(0.45));  // with it Tab and Enter are the window's
  double scale = 1;
  const Rect at = where(p, scale);
  const auto held = ui.canvas.scaled({at.x, at.y}, scale);
  const auto scope = ui.in(p.name);
  const Rect all(0, 0, at.w / scale, at.h / scale);
  drawing = &p;
  const vec2 size = p.size;
  const bool silent = std::exchange(ui.canvas.silent, ui.canvas.silent || !p.fits);
  draw_framed(p, all);
  ui.canvas.silent = silent;
  p.fits |= p.size == size;
  drawing = nullptr;
}

void Windows::fill_in(Pane& p, Room& room) {
  if (p.draw) p.draw(room);
  const auto found = pages.find(p.name);
  if (found == pages.end()) return;
  Pages& its = found->second;
  for (const auto& [place, page] : its.all) if (page.whole && page.whole()) return page.draw(room);
  std::vector<Tab> tabs;
  std::vector<int> places;
  int at = 0;
  for (const auto& [place, page] : its.all) {
    if (page.words.empty()) continue;
    if (place == its.chosen) at = int(places.size());
    tabs.push_back({page.words, page.more ? page.more() : ""});
    places.push_back(place);
  }
  if (tabs.size() > 1) ui.tabs(room, at, tabs);
  if (tabs.empty()) return;
  its.chosen = places[size_t(at)];
  const auto scope = ui.in(its.chosen);
  its.all[its.chosen].draw(room);
}

void Windows::draw_framed(Pane& p, const Rect& all) {
  if (p.size == WHOLE) {
    Room room(all);
    return fill_in(p, room);
  }
  const bool cross = p.head || ui.fingers();
  const double close = closing(p);
  const std::string hint = ui.fingers() ? "         " : cross ? "✕" : phrase("%s închide", p.action.empty() ? key_name(KEY_ESCAPE) : keys.name_of(p.action));
  const auto worn = ui.wearing(p.neon ? neon_theme(p.accent) : *ui.theme);
  if (p.neon) {
    const double free = ui.canvas.width(ui.t(hint), {.size = UI::SMALL}) + 16;
    ui.neon_panel(all, p.accent, p.title, p.head ? all.w : ui.fingers() ? close : free);
    if (!p.title.empty()) ui.text({18, 31}, hint, UI::SMALL, UI::NEON_MUTED, RIGHT, all.w - 36);
  } else ui.panel(all, p.accent, p.title, p.title.empty() ? "" : hint);
  if (ui.fingers() && !p.title.empty()) ui.text_raw({all.w - close, 33}, "✕", 22, UI::TEXT, CENTRE, close - 6);
  Room room(all.in(PAD));
  if (!p.title.empty()) room.skip(HEAD - PAD);
  if (p.head) p.head({6, 6, all.w - close - 6, 38});
  if (all.h < size_of(p).y - 1) draw_scrolled(p, all);
  else fill_in(p, room);
  if (!p.title.empty() && ui.area({all.w - close, 6, close - 6, 38}, "close").clicked) shut(p.name);  // the hint: for fingers, too
  if (ui.area(all, "raise", PASSES).pressed && is_open(p.name)) open(p.name);
}

/// What is higher than a phone moves under the title. The window draws as if all of it were there.
void Windows::draw_scrolled(Pane& p, const Rect& all) {
  const double head = p.title.empty() ? 8 : HEAD - 4;
  ui.scroll({6, head, all.w - 9, all.h - head - 8}, "window", [&](Room& r) {
    const auto moved = ui.canvas.moved({0, r.y - head});
    Room room(Rect(0, 0, all.w, p.size.y).in(PAD));
    if (!p.title.empty()) room.skip(HEAD - PAD);
    fill_in(p, room);
    r.top(p.size.y - head - 8);
  });
}

// ---- dragging

const Windows::Pane* Windows::under(vec2 pixel) const {
  double scale;
  for (size_t i = shown.size(); i-- > 0;) if (where(*shown[i], scale).holds(pixel / ui.zoom)) return shown[i];
  return nullptr;
}
bool Windows::on(const Rect& r) const {
  const vec2 pointer = ui.window.pointer();
  return ui.canvas.on_screen(r).holds(pointer) && under(pointer) == drawing;
}

bool Windows::carry(const Touch& t, const Thing& thing, std::function<void(const Rect&)> look) {
  if (t.pressed) pressed_at = ui.window.pointer() - t.by * float(ui.canvas.unit());  // it may have gone on within this frame
  const bool flung = t.released && !t.clicked;  // pulled away and let go within one frame
  if (!carried && (t.down || flung) && glm::distance(ui.window.pointer(), pressed_at) > SLOP * ui.zoom) {
    carried = thing;
    carried_look = std::move(look);
    from = drawing;
  }
  return carried && carried->kind == thing.kind && carried->place == thing.place;
}
