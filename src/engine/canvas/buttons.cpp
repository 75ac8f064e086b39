// Buttons, boxes to tick, lists to choose from, sliders, areas that scroll.
#include "engine/base/text.h"
#include "engine/canvas/controls.h"

static constexpr double SMALLEST = 0.8;  // part of its size, of a caption that needs more room; what is longer still is cut

static double baseline(const Rect& r, double size) { return std::round(r.y + r.h / 2 + size * 0.36); }

bool Controls::pressed_by_key(Id id) const {
  return focus_id == id && std::any_of(heard.begin(), heard.end(), [&](const Heard& h) {
    return h.id == id && h.event.kind == Event::KEY && (h.event.key == KEY_ENTER || h.event.key == KEY_PAD_ENTER || h.event.key == KEY_SPACE);
  });
}

void Controls::look(const Style& style, const Rect& r, State state, bool focus, std::string_view words, Align align, bool raw) {
  const Look& look = style.in(state);
  canvas.box(r, look.box);
  if (look.gleam.a > 0) canvas.fill({r.x + look.box.radius, r.y + look.box.line, r.w - 2 * look.box.radius, 1}, look.gleam);
  if (focus) canvas.box(r.in(-style.focus_gap), style.focus);
  if (words.empty()) return;
  Pen pen = style.pen;
  pen.color = look.ink, pen.align = align, pen.width = r.w - 2 * style.room.x;
  if (state == OFF) pen.shadow = 0;
  std::string shown = raw ? std::string(words) : t(words);
  const double room = pen.width + style.room.x, wide = canvas.width(shown, pen);
  if (wide > room) {
    pen.size *= std::max(SMALLEST, room / wide);
    shown = canvas.shortened(shown, pen, room);
  }
  canvas.text({r.x + style.room.x, baseline(r, pen.size) + look.sink}, shown, pen);
}

bool Controls::button(const Rect& r, std::string_view words, const ButtonOptions& o) {
  if (measuring) return false;
  const std::string_view name = o.name.empty() ? words : o.name;
  const Id id = next_id(name);
  const Touch touched = touch(id, mixed(0, name), r, o.off ? STOPS : FOCUS);
  const Style& style = theme->*o.style;
  look(style, r, o.down && !o.off ? DOWN : state_of(touched, o.off), shows_focus(id), words, o.align, o.raw);
  if (touched.over && !o.off) looks = Pointer::HAND;
  if (!o.tip.empty()) tip(o.tip);
  return !o.off && (touched.clicked || pressed_by_key(id));
}

bool Controls::toggle(const Rect& r, std::string_view words, bool& on, ButtonOptions o) {
  o.down = on;
  if (!button(r, words, o)) return false;
  on = !on;
  return true;
}

bool Controls::hasty() const {
  return std::any_of(heard.begin(), heard.end(), [](const Heard& h) { return h.event.kind == Event::BUTTON && h.event.clicks == 2; });
}
bool Controls::twice(std::string_view name, bool pressed) {
  if (!pressed || (armed(name) && hasty())) return false;  // a double click hasn't read what is asked
  const bool again = armed(name);
  waiting = again ? 0 : mixed(scope, name);
  waits_since = seconds;
  return again;
}
bool Controls::sure(const Rect& r, std::string_view words, std::string_view again, ButtonOptions o) {
  if (o.name.empty()) o.name = words;
  const bool asks = armed(o.name);
  if (asks) o.style = &Theme::danger;
  return twice(o.name, button(r, asks ? again : words, o));
}

bool Controls::check(const Rect& r, std::string_view words, bool& on, const ButtonOptions& o) {
  if (measuring) return false;
  const std::string_view name = o.name.empty() ? words : o.name;
  const Id id = next_id(name);
  const Touch touched = touch(id, mixed(0, name), r, o.off ? STOPS : FOCUS);
  const Style& style = theme->check;
  const State state = state_of(touched, o.off);
  const Rect box(r.x, std::round(r.y + (r.h - 20) / 2), 20, 20);
  const Look& look = style.in(state);
  {
    const auto held = canvas.faded(o.off ? 0.5 : 1);
    canvas.box(box, on ? theme->ticked : look.box);
    const vec2 tick[] = {{box.x + 5, box.y + 10}, {box.x + 8.5, box.y + 13.8}, {box.x + 15, box.y + 6.5}};
    if (on) canvas.path(tick, 2.2, theme->tick);
  }
  if (shows_focus(id)) canvas.box(box.in(-style.focus_gap), style.focus);
  Pen pen = style.pen;
  pen.color = look.ink, pen.width = r.w - 30;
  const std::string shown = o.raw ? std::string(words) : t(words);
  const double step = std::round(pen.size * 1.25), more = canvas.width(shown, pen) > pen.width ? step / 2 : 0;  // two lines
  canvas.lines({r.x + 30, baseline(r, pen.size) - more}, shown, pen, step, 2);
  if (touched.over && !o.off) looks = Pointer::HAND;
  if (!o.tip.empty()) tip(o.tip);
  if (o.off || !(touched.clicked || pressed_by_key(id))) return false;
  on = !on;
  return true;
}

bool Controls::slider(const Rect& r, double& value, double low, double high, double step, bool off) {
  if (measuring) return false;
  const Id id = next_id("slider");
  const Touch touched = touch(id, mixed(0, "slider"), r, off ? STOPS : FOCUS | SIDEWAYS);
  const double grip = 16, room = std::max(r.w - grip, 1.0), before = value;
  if (!off && ((touched.down && !touched.unsure) || touched.released)) value = mix(low, high, clamp((touched.at.x - r.x - grip / 2) / room, 0, 1));
  if (!off && focus_id == id)
    for (const Heard& h : heard) {
      if (h.id != id || h.event.kind != Event::KEY) continue;
      const double by = step > 0 ? step : (high - low) / 20;
      if (h.event.key == KEY_LEFT || h.event.key == KEY_DOWN) value -= by;
      if (h.event.key == KEY_RIGHT || h.event.key == KEY_UP) value += by;
    }
  if (step > 0) value = low + std::round((value - low) / step) * step;
  value = clamp(value, low, high);
  const double part = high > low ? (value - low) / (high - low) : 0, y = std::round(r.y + r.h / 2);
  const auto held = canvas.faded(off ? 0.45 : 1);
  canvas.box({r.x, y - 3, r.w, 6}, theme->track);
  canvas.box({r.x, y - 3, grip / 2 + part * room, 6}, theme->fill);
  const Rect knob(r.x + part * room, y - grip / 2, grip, grip);
  canvas.box(knob, touched.down ? theme->grip_down : touched.over ? theme->grip_over : theme->grip);
  if (shows_focus(id)) canvas.box(knob.in(-3), theme->button.focus);
  if (touched.over && !off) looks = Pointer::HAND;
  return value != before;
}

// ---- a list to choose from

bool Controls::choice(const Rect& r, int& chosen, std::span<const std::string_view> among, const ButtonOptions& o) {
  if (measuring || among.empty()) return false;
  const std::string_view shown = among[size_t(std::clamp(chosen, 0, int(among.size()) - 1))];
  const Id id = next_id("choice");
  const Touch touched = touch(id, mixed(0, o.name.empty() ? shown : o.name), r, o.off ? STOPS : FOCUS);
  const bool open = menu.owner == id;
  look(theme->choice, r, open ? DOWN : state_of(touched, o.off), shows_focus(id), shown, LEFT, o.raw);
  const Look& look = o.off ? theme->choice.off : theme->choice.rest;
  const vec2 m(r.right() - 16, std::round(r.y + r.h / 2)), arrow[] = {m + vec2(-4, -2), m + vec2(0, 2), m + vec2(4, -2)};
  canvas.path(arrow, 1.6, look.ink);
  if (touched.over && !o.off) looks = Pointer::HAND;
  if (!o.tip.empty()) tip(o.tip);
  if (open && menu.picked >= 0) {
    const bool other = menu.picked != chosen;
    chosen = menu.picked;
    menu = {};
    return other;
  }
  if (!o.off && !open && (touched.clicked || pressed_by_key(id))) {
    menu = {id, canvas.on_screen(r), canvas.unit(), {}, chosen, -1, theme};
    for (const std::string_view row : among) menu.rows.push_back(o.raw ? std::string(row) : t(row));
  }
  return false;
}

void Controls::draw_menu() {
  if (!menu.owner) return;
  if (std::none_of(drawn.begin(), drawn.end(), [&](const Area& a) { return a.id == menu.owner; })) return void(menu = {});  // its window is gone
  const double k = menu.scale, row = for_fingers ? 42 : 28;
  const auto held = canvas.scaled(vec2(0), k / canvas.unit());
  const vec2 all = canvas.size();
  const Theme& worn = *menu.theme;
  double wide = menu.place.w / k;
  for (const std::string& words : menu.rows) wide = std::max(wide, canvas.width(words, worn.menu_pen) + 36);
  const double full = row * double(menu.rows.size()) + 12, high = std::min(full, all.y - 16.0);
  const double below = menu.place.bottom() / k + 4, above = menu.place.y / k - 4 - high;
  const double y = below + high < all.y - 8 ? below : std::max(8.0, std::min(above, all.y - 8 - high));
  const Rect r(clamp(menu.place.x / k, 8, std::max(8.0, all.x - wide - 8)), y, wide, high);

  const Touch outside = area({0, 0, all.x, all.y}, "around the menu");
  bool close = outside.pressed || outside.clicked || key(KEY_ESCAPE);
  area(r, "menu");
  if (key(KEY_DOWN)) menu.over = std::min(menu.over + 1, int(menu.rows.size()) - 1);
  if (key(KEY_UP)) menu.over = std::max(menu.over - 1, 0);
  if (key(KEY_ENTER) || key(KEY_SPACE)) menu.picked = menu.over;
  canvas.box(r, worn.menu);
  scroll(r.in(0, 6), "menu", [&](Room& room) {
    room.gap = 0;
    for (size_t i = 0; i < menu.rows.size(); ++i) {
      const Rect at = Rect(room.top(row)).in(6, 0);
      const Touch touched = area(at, menu.rows[i]);
      if (touched.over && outside.at != menu_at) menu.over = int(i);
      if (touched.clicked) menu.picked = int(i);
      if (menu.over == int(i)) canvas.box(at, worn.menu_over);
      Pen pen = worn.menu_pen;
      if (menu.over == int(i)) pen.color = pen.color.toward(WHITE, 0.35);
      canvas.text({at.x + 10, baseline(at, pen.size)}, menu.rows[i], pen);
    }
  });
  menu_at = outside.at;
  if (close && menu.picked < 0) menu = {};
}

// ---- areas that scroll

void Controls::scroll_to(std::string_view name, double place) { scrolled[mixed(scope, name)].at = place; }

void Controls::scroll(const Rect& r, std::string_view name, const std::function<void(Room&)>& what) {
  if (measuring) {
    Room room(r);
    return what(room);
  }
  const Id id = mixed(scope, name), outer = in_scroll;
  touch(id, mixed(0, name), r, PASSES);
  Scrolled& s = scrolled[id];
  s.seen = true, s.room = r.h;
  if (dragged != id) {  // let go in motion, it runs on for a while
    s.at += s.speed * step_time;
    s.speed *= std::exp(-5 * step_time);
    if (std::abs(s.speed) < 5) s.speed = 0;
  }
  s.at = clamp(s.at, 0, std::max(0.0, s.height - s.room));
  const bool bar = s.height > s.room + 0.5;
  double height;
  {
    const auto clip = canvas.within(r);
    in_scroll = id;
    Room room(Rect(r.x, r.y - std::round(s.at), r.w - (bar ? 14 : 0), 1e6));
    const double from = room.y;
    what(room);
    height = room.y - from - room.gap;
    in_scroll = outer;
  }
  Scrolled& now = scrolled[id];  // what was drawn may have scroll areas of its own
  now.height = std::max(height, 0.0);
  if (!bar) return;
  const double size = std::max(28.0, r.h * now.room / now.height), way = r.h - size, most = now.height - now.room;
  const double thick = for_fingers ? 4 : 8;  // they drag the list itself
  const Rect track(r.right() - thick, r.y, thick, r.h);
  const Touch touched = area(track.in(-4, 0), "scroll bar", HOLDS);
  if (touched.down || touched.pressed) {
    now.at = clamp((touched.at.y - r.y - size / 2) / std::max(way, 1.0), 0, 1) * most;
    now.speed = 0;
  }
  canvas.box(track, theme->track);
  const Rect grip(track.x, r.y + way * clamp(now.at / std::max(most, 1.0), 0, 1), thick, size);
  canvas.box(grip, touched.down ? theme->grip_down : touched.over ? theme->grip_over : theme->grip);
}

// ---- texts

void Controls::paragraph(Room& room, std::string_view text, const Pen& pen, double step) {
  Pen wrapped = pen;
  wrapped.width = room.w;
  if (step <= 0) step = std::round(pen.size * 1.45);
  const double height = canvas.lines({room.x, room.y + std::round(pen.size * 1.05)}, t(text), wrapped, step);
  room.skip(height + room.gap);
}
