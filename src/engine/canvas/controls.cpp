// The road of events, and what lies where.
#include "engine/canvas/controls.h"
#include "engine/base/contains.h"

static constexpr double SLOP = 8, WHEEL_STEP = 56;  // how far a finger may slip and still press; what a notch of the wheel moves
static constexpr double MISSES = 10, THUMB = 48;    // how far it may miss what is smaller than a thumb
static constexpr double SEEN_LYING = 0.3, SEEN_UPRIGHT = 0.4;  // where a line may stand over a phone's keyboard: parts of the height
static constexpr double RESTS = 0.25;               // seconds after which it drags what it holds, and scrolls no more
static constexpr size_t MOST_MET = 4096;            // names

Rect cell(const Rect& r, int columns, double height, int number, double gap) {
  const double w = (r.w + gap) / columns;
  return {r.x + number % columns * w, r.y + number / columns * (height + gap), w - gap, height};
}

Controls::Controls(Window& window, const ProgramFiles& files, const Letters::Faces& faces, const Theme& theme)
    : letters(files, faces), canvas(letters), window(window), files(files), theme(&theme) {}

Id Controls::mixed(Id scope, std::string_view name) {
  u64 h = scope ^ 0xcbf29ce484222325;
  for (const char c : name) h = (h ^ u8(c)) * 0x100000001b3;
  return h ^ h >> 29;
}
Id Controls::next_id(std::string_view name) {
  const Id id = mixed(scope, name);
  const int before = met[id]++;
  return before ? id + u64(before) * 0x9E3779B97F4A7C15 : id;
}

// ---- events

void Controls::listen(const std::function<void(const Event&)>& game) {
  while (!answer_due) {
    std::optional<Event> e = postponed ? std::exchange(postponed, {}) : window.next();
    if (!e) return;
    const bool moves_focus = (e->kind == Event::BUTTON && e->down) || (e->kind == Event::KEY && e->down && e->key == KEY_TAB);
    if (moves_focus && focus_writes && !heard.empty()) {  // first the line takes what was written in it
      postponed = std::move(e);
      return;
    }
    if (!take(*e)) game(*e);
  }
}

bool Controls::take(const Event& e) {
  if (early.first(e)) return true;
  switch (e.kind) {
    case Event::KEY: case Event::TEXT: case Event::WRITING: return take_key(e);
    case Event::MOVE: case Event::BUTTON: case Event::WHEEL: case Event::FINGER: case Event::PINCH: return take_pointer(e);
    case Event::FOCUS:
      if (!e.down) {
        held.clear();
        turning.clear();
        dragged = 0;
        world_buttons = 0;
      }
      return false;
    case Event::SIZE: focus_moved = focus_id != 0; return false;  // what one writes in stays in sight
    default: return false;
  }
}

void Controls::look_under(vec2 pixel) {
  over.clear();
  for (size_t i = areas.size(); i-- > 0;) {
    if (!areas[i].place.holds(pixel)) continue;
    over.push_back(areas[i].id);
    if (!(areas[i].takes & PASSES)) return;
  }
}
const Controls::Area* Controls::top() const {
  for (const Id id : over)
    for (const Area& a : areas) if (a.id == id && !(a.takes & PASSES)) return &a;
  return nullptr;
}
vec2 Controls::meant(vec2 pixel) const {
  const Area* ground = nullptr;
  vec2 best = pixel;
  double nearest = MISSES * zoom;
  for (const Area& a : areas) {  // the last ones lie on top
    if (a.takes & PASSES || a.place.w <= 0) continue;
    if (a.place.holds(pixel)) {
      ground = &a;
      best = pixel;
      nearest = MISSES * zoom;
      continue;
    }
    if (!ground || std::min(a.place.w, a.place.h) > THUMB * zoom || !ground->place.holds(a.place.middle())) continue;
    const vec2 in = glm::clamp(pixel, vec2(a.place.x, a.place.y) + 1.f, vec2(a.place.right(), a.place.bottom()) - 1.f);
    if (const double away = glm::distance(in, pixel); away < nearest) best = in, nearest = away;
  }
  return best;
}
bool Controls::on_window(vec2 pixel) const {
  return std::any_of(areas.begin(), areas.end(), [&](const Area& a) { return !(a.takes & PASSES) && a.place.holds(pixel); });
}

void Controls::scroll_or_hold(vec2 to) {
  const vec2 way = glm::abs(to - pressed_at);
  if (settled || length(way) <= SLOP * zoom) return;
  settled = true;
  const auto on = std::find_if(areas.begin(), areas.end(), [&](const Area& a) { return a.id == held.back(); });  // the others pass it on
  if (on != areas.end() && (on->takes & HOLDS || (on->takes & SIDEWAYS && way.x > way.y))) return;
  for (const Area& a : areas) {
    if (!contains(held, a.id)) continue;
    const Id moves = scrolled.contains(a.id) ? a.id : a.scroll;
    if (moves && scrolled[moves].height > scrolled[moves].room) dragged = moves;
  }
}

bool Controls::take_pointer(const Event& event) {
  Event e = event;
  const bool finger_presses = e.from_finger && e.kind == Event::BUTTON;
  if (finger_presses) e.at = meant(e.at);
  const bool gives_way = finger_presses && e.at.x < -1e5;  // to another finger, and has done nothing: neither pressed, nor flung what it lay on
  const vec2 went = e.at - last_at;
  if (e.kind == Event::FINGER) {
    const u32 finger = 1u << (e.finger & 31);
    if (e.down && !e.repeat) own_fingers = on_window(e.at) ? own_fingers | finger : own_fingers & ~finger;
    return own_fingers & finger;
  }
  pointer_here = !e.from_finger || e.kind != Event::BUTTON || e.down;
  last_at = e.at;
  if (world_buttons) {  // begun in the world, it stays there
    if (e.kind == Event::BUTTON) world_buttons = e.down ? world_buttons | 1u << e.button : world_buttons & ~(1u << e.button);
    return false;
  }
  if (e.kind == Event::MOVE && !held.empty()) {
    if (e.from_finger) scroll_or_hold(e.at);
    if (dragged) {
      held.assign(1, dragged);
      scrolled[dragged].at -= went.y / zoom;
      scrolled[dragged].speed = scrolled[dragged].speed * 0.4 - went.y / zoom * 60 * 0.6;
    } else for (const Id id : held) hear(id, e);
    return true;
  }
  if (e.kind == Event::MOVE && !turning.empty()) {
    e.button = RIGHT_BUTTON;
    for (const Id id : turning) hear(id, e);
    return true;
  }
  look_under(e.at);
  const Area* on = top();
  if (e.kind == Event::MOVE) return on;
  if (e.kind == Event::WHEEL) {
    for (const Id id : over) {
      for (const Area& a : areas) {
        if (a.id != id) continue;
        const auto s = scrolled.find(scrolled.contains(id) ? id : a.scroll);
        if (s == scrolled.end() || s->second.height <= s->second.room) continue;
        s->second.at -= e.by.y * WHEEL_STEP;
        return true;
      }
      hear(id, e);
    }
    return on;
  }
  if (e.kind == Event::BUTTON && e.button == LEFT_BUTTON) {
    if (e.down) {
      held = over, pressed_at = event.at, pressed_since = seconds, dragged = 0;
      finger_holds = e.from_finger, settled = false;
      if (on && on->takes & WRITES) focus_on(on->id);
      else if (!on || !(on->takes & FOCUS)) focus_on(0);
    } else if (dragged || gives_way) {
      held.clear();
      dragged = 0;
      return true;
    } else if (!held.empty()) {
      for (const Id id : held) hear(id, e);
      held.clear();
      return answer_due = true;
    }
  }
  if (e.kind == Event::BUTTON && e.button == RIGHT_BUTTON && (e.down ? on != nullptr : !turning.empty())) {
    if (e.down) turning = over;
    for (const Id id : turning) hear(id, e);
    if (e.down) return true;
    turning.clear();
    return answer_due = true;
  }
  for (const Id id : over) hear(id, e);
  if (!on && e.kind == Event::BUTTON && e.down) {
    world_buttons |= 1u << e.button;
    held.clear();
  }
  answer_due |= on && e.kind == Event::BUTTON && !e.down;
  return on;
}

bool Controls::grant(const Event& e, bool last) {
  if (e.kind != Event::KEY || !e.down || e.repeat) return false;
  for (size_t i = wishes.size(); i-- > 0;) {
    if (wishes[i].key != e.key || wishes[i].last != last) continue;
    hear(wishes[i].id, e);
    return answer_due = true;
  }
  return false;
}

bool Controls::take_key(const Event& e) {
  if (grant(e, false)) return true;
  if (e.kind == Event::KEY) {
    stale = e.down && e.repeat && !contains(pressed_here, e.key);
    if (!e.repeat) std::erase(pressed_here, e.key);
    if (e.down && !e.repeat) pressed_here.push_back(e.key);
  }
  if (focus_writes && stale) return true;
  if (e.kind != Event::KEY) {
    if (focus_writes) hear(focus_id, e);
    return focus_writes;
  }
  const bool keyboard = focus_id || veiled;  // without either, the keys are the game's
  if (e.key == KEY_TAB && keyboard) {
    if (e.down) next_focus(window.held(KEY_SHIFT) ? -1 : 1);
    return true;
  }
  if (!focus_id) return grant(e, true);
  const bool enter = e.key == KEY_ENTER || e.key == KEY_PAD_ENTER;
  if (focus_writes) {
    if ((e.key >= KEY_F1 && e.key <= KEY_F12) || e.key == KEY_SHIFT || e.key == KEY_CTRL || e.key == KEY_ALT) return false;
    if (e.down) hear(focus_id, e);
    answer_due |= e.down && (enter || e.key == KEY_ESCAPE);
    return true;
  }
  if (!by_keyboard || !(enter || e.key == KEY_SPACE || (e.key >= KEY_LEFT && e.key <= KEY_PAGE_DOWN))) return grant(e, true);
  if (e.down) {
    hear(focus_id, e);
    answer_due = true;
  }
  return true;
}

bool Controls::key(Key key, bool last) {
  if (measuring) return false;
  const Id id = next_id("key") + Id(key) * 0x100000001b3;
  wished.push_back({id, key, last});
  return std::any_of(heard.begin(), heard.end(), [&](const Heard& h) { return h.id == id; });
}

void Controls::focus_on(Id id, bool keyboard) {
  if (focus_id != id) {
    caret = {.since = seconds};
    pressed_here.clear();
  }
  focus_id = id;
  by_keyboard = keyboard;
  focus_moved = id != 0;
  focus_fresh = true;
  wanted_focus.clear();
  focus_writes = false;
  for (const Area& a : areas) if (a.id == id) focus_writes = a.takes & WRITES;
}

void Controls::next_focus(int way) {
  std::vector<Id> ring;
  for (size_t i = veiled; i < areas.size(); ++i) if (areas[i].takes & FOCUS) ring.push_back(areas[i].id);
  if (ring.empty()) return;
  const auto now = std::find(ring.begin(), ring.end(), focus_id);
  const i64 at = now == ring.end() ? (way > 0 ? 0 : -1) : now - ring.begin() + way;
  focus_on(ring[size_t(modulo(at, i64(ring.size())))], true);
}

// ---- the frame

void Controls::frame(double dt) {
  seconds += dt, step_time = dt;
  if (held.empty() && turning.empty()) look_under(pointer_here ? window.pointer() : vec2(-1e6f));
  canvas.begin(window.size(), zoom);
  if (finger_holds && !held.empty() && !settled && seconds - pressed_since > RESTS)  // it has rested
    settled = std::any_of(areas.begin(), areas.end(), [&](const Area& a) { return a.id == held.back() && a.takes & SIDEWAYS; });
  drawn.clear();
  wished.clear();
  if (met.size() > MOST_MET) met.clear();
  for (auto& [id, times] : met) times = 0;  // mostly the same ones come again
  veil_drawn = 0, scope = in_scroll = last = 0, tip_draw = nullptr;
  looks = Pointer::ARROW;
  for (auto& [id, s] : scrolled) s.seen = false;
  {
    const auto moved = canvas.moved({0, -risen});
    layers();
  }
  if (risen > 0) canvas.fill({0, canvas.size().y - risen, canvas.size().x, risen}, black(1));  // under the keyboard
  draw_menu();
  draw_tip();
  canvas.end();
  areas.swap(drawn);
  wishes.swap(wished);
  veiled = veil_drawn;
  heard.clear();
  answer_due = focus_moved = false;
  std::erase_if(scrolled, [](const auto& s) { return !s.second.seen; });
  const auto focused = std::find_if(areas.begin(), areas.end(), [&](const Area& a) { return a.id == focus_id && a.takes & FOCUS; });
  if (focus_id && (focused == areas.end() || focused - areas.begin() < long(veiled))) {
    if (!focus_fresh) focus_on(0);  // a line that appears by the same press is drawn from the next frame on
  } else if (focus_id) focus_writes = focused->takes & WRITES;
  focus_fresh = false;
  const double middle = focus_writes && keyboard_covers && focused != areas.end() ? focused->place.middle().y / zoom + risen : 0;
  risen = std::round(std::max(0.0, middle - canvas.size().y * (canvas.size().x > canvas.size().y ? SEEN_LYING : SEEN_UPRIGHT)));
  if (focus_writes && focused != areas.end()) window.write_at({focused->place.x, focused->place.y}, {focused->place.w, focused->place.h});
  else if (window.writing()) window.stop_writing();
  if (world_buttons == 0) window.pointer(looks);
}

Touch Controls::touch(Id id, Id name, const Rect& r, u8 takes) {
  Touch t;
  if (measuring) return t;
  const Rect place = canvas.on_screen(r), seen = common(place, canvas.clipped());
  last = id, last_place = place;
  if (!wanted_focus.empty() && takes & FOCUS && name == mixed(0, wanted_focus)) focus_on(id, true);
  if (id == focus_id && focus_moved && in_scroll) {  // the keyboard went to it: it comes into view
    Scrolled& s = scrolled[in_scroll];
    const Rect& clip = canvas.clipped();
    const double unit = canvas.unit(), above = (clip.y + 12 * unit - place.y) / unit, below = (place.bottom() + 12 * unit - clip.bottom()) / unit;
    if (above > 0) s.at -= above;
    else if (below > 0) s.at += below;
  }
  if (seen.w <= 0 || seen.h <= 0) {  // out of sight, only the keyboard finds it
    drawn.push_back({id, name, in_scroll, {}, takes});
    if (!(takes & FOCUS)) return t;
  } else drawn.push_back({id, name, in_scroll, seen, takes});
  t.over = contains(over, id) && (held.empty() || !dragged);
  t.down = contains(held, id) && !dragged;
  t.turns = contains(turning, id);
  t.unsure = t.down && finger_holds && !settled;
  t.at = canvas.from_screen(last_at);
  for (const Heard& h : heard) {
    if (h.id != id) continue;
    const Event& e = h.event;
    t.at = canvas.from_screen(e.at);
    t.from_finger = e.from_finger;
    if (e.kind == Event::MOVE) (e.button == RIGHT_BUTTON ? t.turned : t.by) += e.by / float(canvas.unit());
    if (e.kind == Event::WHEEL) t.wheel += e.by.y;
    if (e.kind == Event::PINCH) t.spread *= e.by.x;
    if (e.kind != Event::BUTTON) continue;
    t.clicks = e.clicks;
    if (e.button == LEFT_BUTTON) (e.down ? t.pressed : t.released) = true;
    if (!e.down && seen.holds(e.at)) (e.button == RIGHT_BUTTON ? t.second : t.clicked) |= e.button != MIDDLE_BUTTON;
  }
  return t;
}

Touch Controls::area(const Rect& r, std::string_view name, u8 takes) {
  if (measuring) return {};
  return touch(next_id(name), mixed(0, name), r, takes);
}

void Controls::veil(Color color) {
  if (measuring) return;
  const vec2 all = canvas.size();
  area({0, 0, all.x, all.y}, "veil");
  veil_drawn = drawn.size();
  if (color.a > 0) canvas.fill({0, 0, all.x, all.y}, color);
}

double Controls::height_of(double width, const std::function<void(Room&)>& what) {
  const bool before = measuring, silent = canvas.silent;
  measuring = canvas.silent = true;
  Room room(Rect(0, 0, width, 1e6), 0);
  what(room);
  measuring = before;
  canvas.silent = silent;
  return room.y;
}

std::optional<Rect> Controls::find_name(Id name) const {
  for (size_t i = areas.size(); i-- > 0;) if (areas[i].name == name && areas[i].place.w > 0) return areas[i].place;
  return {};
}

// ---- hints beside the pointer

void Controls::tip(std::string_view words) {
  if (measuring || words.empty() || !contains(over, last)) return;
  const Pen pen = theme->tip_pen;
  const std::string shown = t(words);
  double wide = 0;
  Pen wrapped = pen;
  wrapped.width = std::min(440.0, canvas.size().x - 40.0);
  canvas.wrap(shown, wrapped, [&](std::string_view line) { wide = std::max(wide, canvas.width(line, pen)); });
  const double step = std::round(pen.size * 1.45), high = canvas.lines_height(shown, wrapped, step);
  tip(vec2(std::ceil(wide) + 20, high + 12), [this, shown, wrapped, step](const Rect& r) {
    canvas.lines({r.x + 10, r.y + 6 + wrapped.size + 1}, shown, wrapped, step);
  });
}
void Controls::tip(vec2 size, std::function<void(const Rect&)> draw) {
  if (measuring || !contains(over, last)) return;
  if (tip_for != last) tip_for = last, tip_since = seconds;
  tip_size = size;
  tip_draw = std::move(draw);
  tip_place = last_place;
}
void Controls::draw_tip() {
  if (!tip_draw) tip_for = 0;
  if (!tip_draw || seconds - tip_since < 0.4 || menu.owner) return;
  // Below what it explains, above it when there is no room, never outside the picture.
  const vec2 all = canvas.size();
  const Rect of(tip_place.x / zoom, tip_place.y / zoom, tip_place.w / zoom, tip_place.h / zoom);
  const double x = clamp(of.x + of.w / 2 - tip_size.x / 2, 8, std::max(8.0, all.x - tip_size.x - 8.0));
  const double y = of.bottom() + 8 + tip_size.y < all.y - 8 ? of.bottom() + 8 : std::max(8.0, of.y - 8.0 - tip_size.y);
  const Rect r(x, y, tip_size.x, tip_size.y);
  const auto held = canvas.faded(clamp((seconds - tip_since - 0.4) / 0.12, 0, 1));
  canvas.box(r, theme->tip);
  tip_draw(r);
}
