// The text line: caret, selection, clipboard.
#include "engine/base/plain.h"
#include "engine/base/text.h"
#include "engine/canvas/controls.h"

namespace {
size_t right_of(std::string_view text, size_t at) {
  std::string_view rest = text.substr(std::min(at, text.size()));
  if (!rest.empty()) take_character(rest);
  return text.size() - rest.size();
}
size_t left_of(std::string_view text, size_t at) {
  if (at > 0) do --at; while (at > 0 && (u8(text[at]) & 0xC0) == 0x80);
  return at;
}
bool blank(char c) { return c == ' '; }
/// The other side of the word that begins or ends there.
size_t word(std::string_view text, size_t at, int way) {
  if (way < 0) {
    while (at > 0 && blank(text[at - 1])) --at;
    while (at > 0 && !blank(text[at - 1])) --at;
  } else {
    while (at < text.size() && !blank(text[at])) ++at;
    while (at < text.size() && blank(text[at])) ++at;
  }
  return at;
}
/// What of written words a line takes.
std::string taken(std::string_view words, const LineOptions& o) {
  while (words.ends_with('\n') || words.ends_with('\r')) words.remove_suffix(1);  // copied with its line's end: no blank of a password
  const bool secret = o.hidden || o.kind.ends_with("password");
  std::string good = clean(secret ? std::string(words) : composed(words));  // a password stays as it was typed, also while one sees it
  if (o.digits) std::erase_if(good, [](char c) { return c < '0' || c > '9'; });
  return good;
}
}  // namespace

void Controls::edit(std::string& text, const LineOptions& o, const Heard& h, const std::function<size_t(double)>& place, Written& written) {
  const Event& e = h.event;
  caret.since = seconds;
  const size_t low = std::min(caret.at, caret.from), high = std::max(caret.at, caret.from);
  const auto put = [&](std::string_view with) {
    const size_t most = size_t(std::max(0, o.most)), stays = length(text) - length(std::string_view(text).substr(low, high - low));
    const std::string fits = cut(with, most - std::min(most, stays));
    if (low == high && fits.empty()) return;
    text.replace(low, high - low, fits);
    caret.at = caret.from = low + fits.size();
    written.changed = true;
  };
  if (e.kind == Event::TEXT) return caret.composed.clear(), put(taken(e.text, o));
  if (e.kind == Event::WRITING) return void(caret.composed = clean(e.text));
  if (e.kind == Event::MOVE) return void(caret.at = place(e.at.x));
  if (e.kind == Event::BUTTON) {
    if (!e.down || e.button != LEFT_BUTTON) return;
    caret.at = place(e.at.x);
    if (!h.shift) caret.from = caret.at;
    if (e.clicks == 2 && !o.hidden) {
      caret.from = word(text, right_of(text, caret.at), -1);
      caret.at = word(text, caret.at, 1);
      while (caret.at > caret.from && blank(text[caret.at - 1])) --caret.at;
    }
    if (e.clicks > 2 || (e.clicks == 2 && o.hidden)) {
      caret.from = 0;
      caret.at = text.size();
    }
    return;
  }
  if (e.kind != Event::KEY) return;
  const bool words = h.ctrl && !o.hidden;
  const auto go = [&](size_t to) {
    caret.at = to;
    if (!h.shift) caret.from = to;
  };
  const auto remove = [&](size_t to) {
    if (low == high) caret.from = to;
    if (caret.at == caret.from) return;
    const size_t first = std::min(caret.at, caret.from);
    text.erase(first, std::max(caret.at, caret.from) - first);
    caret.at = caret.from = first;
    written.changed = true;
  };
  const bool older = e.key == KEY_INSERT ? h.ctrl != h.shift : e.key == KEY_DELETE && h.shift && !h.ctrl && low != high && !o.hidden;
  const bool ctrl = h.ctrl || older;
  const int key = !older ? int(e.key) : e.key == KEY_DELETE ? 'X' : h.shift ? 'V' : 'C';  // Shift+Del, Shift+Ins, Ctrl+Ins
  switch (key) {
    case KEY_LEFT: go(!h.shift && low != high ? low : words ? word(text, caret.at, -1) : left_of(text, caret.at)); break;
    case KEY_RIGHT: go(!h.shift && low != high ? high : words ? word(text, caret.at, 1) : right_of(text, caret.at)); break;
    case KEY_HOME: case KEY_UP: go(0); break;
    case KEY_END: case KEY_DOWN: go(text.size()); break;
    case KEY_BACKSPACE: remove(words ? word(text, caret.at, -1) : left_of(text, caret.at)); break;
    case KEY_DELETE: remove(words ? word(text, caret.at, 1) : right_of(text, caret.at)); break;
    case KEY_ENTER: case KEY_PAD_ENTER: written.entered = true; break;
    case KEY_ESCAPE: written.escaped = true; break;
    case 'A':
      if (h.ctrl) {
        caret.from = 0;
        caret.at = text.size();
      }
      break;
    case 'C': case 'X':
      if (!ctrl || low == high || o.hidden) break;  // a password is never copied
      window.clipboard(text.substr(low, high - low));
      if (key == 'X') put("");
      break;
    case 'V': if (ctrl) put(taken(window.clipboard(), o)); break;
    case 'Z':
      if (!h.ctrl || text == caret.before) break;
      text.swap(caret.before);
      caret.at = caret.from = text.size();
      written.changed = true;
      break;
    default: break;
  }
}

Written Controls::line(const Rect& r, std::string& text, const LineOptions& o) {
  Written written;
  if (measuring) return written;
  const Id id = of(text);
  const Touch touched = touch(id, id, r, o.off ? STOPS : FOCUS | WRITES | SIDEWAYS);
  const Style& style = theme->*o.style;
  const bool on = focus_id == id && !o.off;
  Pen pen = style.pen;
  const Rect inner(r.x + style.room.x, r.y, r.w - 2 * style.room.x - o.right, r.h);
  std::string dots;
  const auto shown = [&]() -> std::string_view {
    if (!o.hidden) return text;
    dots.clear();
    for (size_t i = length(text); i > 0; --i) dots += "•";
    return dots;
  };
  const auto x_of = [&](size_t at) {
    const std::string_view all = shown();
    return canvas.width(all.substr(0, o.hidden ? 3 * length(std::string_view(text).substr(0, at)) : at), pen);
  };
  const auto place = [&](double pixel) {  // the gap between two letters that lies nearest
    const double x = canvas.from_screen({pixel, 0}).x - inner.x + caret.shift;
    size_t best = 0;
    for (size_t at = 0;; at = right_of(text, at)) {
      if (std::abs(x_of(at) - x) < std::abs(x_of(best) - x)) best = at;
      if (at >= text.size()) return best;
    }
  };
  if (on) {
    if (caret.fresh) {
      caret.at = text.size();
      caret.from = by_keyboard ? 0 : text.size();
      caret.before = text;
      caret.fresh = false;
    }
    caret.at = std::min(caret.at, text.size());
    caret.from = std::min(caret.from, text.size());
    for (const Heard& h : heard) if (h.id == id) {
      const std::string was = text;
      const bool marked = caret.at != caret.from;
      edit(text, o, h, place, written);
      if (text == was) continue;
      if (marked || h.event.key != caret.changed_by) caret.before = was;  // letters typed one after the other are one step
      caret.changed_by = h.event.key;
    }
  }
  if (!o.off && (on || !o.kind.empty())) {
    const Rect there = canvas.on_screen(inner);
    size_t end = text.size(), &at = on ? caret.at : end, &from = on ? caret.from : end;
    if (window.written(o.kind.empty() && o.hidden ? "off password" : o.kind, {there.x, there.y}, {there.w, there.h}, text, at, from, on)) {
      at = from = taken(std::string_view(text).substr(0, at), o).size();
      text = cut(taken(text, o), size_t(std::max(0, o.most)));
      written.changed = true;
      caret.since = seconds;
    }
  }
  if (on) {
    caret.at = std::min(caret.at, text.size());
    caret.from = std::min(caret.from, text.size());
    const double x = x_of(caret.at);  // the caret stays in sight
    caret.shift = clamp(caret.shift, x - inner.w + 2, x);
    caret.shift = clamp(caret.shift, 0, std::max(0.0, x_of(text.size()) - inner.w + 2));
  }

  look(style, r, o.off ? OFF : !on && touched.over ? OVER : REST, false, {});
  if (on) canvas.box(r.in(-style.focus_gap), style.focus);
  const double y = std::round(r.y + r.h / 2 + pen.size * 0.36), middle = r.y + r.h / 2, shift = on ? std::round(caret.shift) : 0;
  pen.color = o.off ? style.off.ink : style.rest.ink;
  const auto clip = canvas.within(inner.in(-2, 0));
  if (on && caret.at != caret.from) {
    const double a = x_of(std::min(caret.at, caret.from)), b = x_of(std::max(caret.at, caret.from));
    canvas.box({inner.x + a - shift, middle - pen.size * 0.72, b - a, pen.size * 1.44}, {.fill = theme->selection, .radius = 2});
  }
  if (text.empty() && !(on && !caret.composed.empty())) {
    Pen faint = pen;
    faint.color = theme->hint;
    canvas.text({inner.x, y}, t(o.hint), faint);
  }
  canvas.text({inner.x - shift, y}, shown(), pen);
  if (on) {
    double x = inner.x + x_of(caret.at) - shift;
    if (!caret.composed.empty()) {  // letters that are still being put together, underlined
      const double end = canvas.text({x, y}, caret.composed, pen);
      canvas.fill({x, y + 2, end - x, 1}, pen.color);
      x = end;
    }
    const double blink = std::fmod(seconds - caret.since, 1.06);
    if (blink < 0.53) canvas.fill({std::round(x) - 1, middle - pen.size * 0.62, 1.5, pen.size * 1.24}, theme->caret);
  }
  if (touched.over && !o.off) looks = Pointer::TEXT;
  return written;
}
