// What holds many things of one kind: tabs, pages of rows, cards.
#include "engine/canvas/controls.h"

namespace {
constexpr double SHRINKS = 0.85;       // part of its width that a tab can do with
constexpr double TURNS = 40;           // how far a finger pulls a page before the next one comes
constexpr double FAR = 1e6, CALM = FAR / 2;  // a page is a scroll area that always returns to its middle
}  // namespace

bool Controls::tabs(Room& room, int& chosen, std::span<const Tab> all) {
  const Style& style = theme->tab;
  const double high = for_fingers ? 44 : 34, gap = 4, count = double(all.size());
  const int before = chosen, half = (int(all.size()) + 1) / 2;
  const auto words = [&](const Tab& tab, bool counts) { return tab.more.empty() || !counts ? t(tab.words) : t(tab.words) + "  " + tab.more; };
  for (const bool counts : {true, false}) {  // rather without them than as a list
    double sum = gap * (count - 1), widest = 0;
    for (const Tab& tab : all) {
      const double wide = canvas.width(words(tab, counts), style.pen) + 2 * style.room.x;
      sum += wide, widest = std::max(widest, wide);
    }
    const bool one = sum <= room.w;
    if (!one && SHRINKS * widest > (room.w + gap) / half - gap) continue;
    const Rect place = room.top(one ? high : 2 * high + gap);
    double x = place.x;
    for (int i = 0; i < int(all.size()); ++i) {
      const Tab& tab = all[size_t(i)];
      const std::string shown = words(tab, counts);
      Rect r = cell(place, half, high, i, gap);
      if (one) r = {x, place.y, canvas.width(shown, style.pen) + 2 * style.room.x + (place.w - sum) / count, high};
      x = r.right() + gap;
      if (button(r, shown, {.style = &Theme::tab, .raw = true, .down = i == chosen, .name = tab.words})) chosen = i;
      if (tab.mark.a > 0) canvas.box({r.x + 6, r.bottom() - 4, r.w - 12, 2}, {.fill = tab.mark.faded(i == chosen ? 1 : 0.5), .radius = 1});
    }
    return chosen != before;
  }
  std::vector<std::string> shown;
  for (const Tab& tab : all) shown.push_back(words(tab, true));
  return choice(room.top(high), chosen, std::vector<std::string_view>(shown.begin(), shown.end()), {.raw = true, .name = "tabs"});
}

void Controls::pages(const Rect& r, std::string_view name, i64& page, i64 count, double high, const std::function<void(const Rect&, i64)>& row) {
  if (measuring) return;
  const double gap = 4, foot = for_fingers ? 44 : 28;
  const auto fit = [&](double free) { return std::max<i64>(1, i64((free + gap) / (high + gap))); };
  const bool one = count <= fit(r.h);
  const i64 rows = fit(one ? r.h : r.h - foot - gap), last = one ? 0 : (count - 1) / rows;
  const Id id = mixed(scope, name), outer = in_scroll;
  touch(id, mixed(0, name), r, PASSES);
  Scrolled& s = scrolled[id];
  if (dragged != id) {
    const double went = s.height > 0 ? s.at - CALM : 0;
    const bool turns = std::abs(went) > TURNS;
    if (turns) page += went > 0 ? 1 : -1;
    s.at = CALM + (turns ? 0 : went * std::exp(-4 * step_time)), s.speed = 0;  // a touchpad's small steps add up
  }
  s.seen = true, s.height = one ? 0 : FAR, s.room = 1;
  page = std::clamp<i64>(page, 0, last);
  in_scroll = id;
  {
    const auto held = in(name);
    for (i64 i = 0; i < rows && page * rows + i < count; ++i) {
      const auto own = in(page * rows + i);
      row({r.x, r.y + double(i) * (high + gap), r.w, high}, page * rows + i);
    }
    if (!one) {
      const Rect bar(r.x, r.bottom() - foot, r.w, foot);
      const double side = std::max(foot, 44.0);
      if (button({bar.x, bar.y, side, foot}, "‹", {.off = page == 0, .name = "back"})) --page;
      if (button({bar.right() - side, bar.y, side, foot}, "›", {.off = page == last, .name = "on"})) ++page;
      Pen pen = theme->text;
      pen.color = theme->hint, pen.align = CENTRE, pen.width = bar.w;
      canvas.text({bar.x, bar.y + foot / 2 + 5}, std::to_string(page + 1) + " / " + std::to_string(last + 1), pen);
    }
  }
  in_scroll = outer;
}

void Controls::cards(Room& room, i64 count, double narrowest, double high, const std::function<void(const Rect&, i64)>& card) {
  const i64 columns = std::max<i64>(1, i64((room.w + room.gap) / (narrowest + room.gap))), rows = (count + columns - 1) / columns;
  const Rect place = room.top(std::max(0.0, double(rows) * (high + room.gap) - room.gap));
  for (i64 i = 0; i < count; ++i) {
    const auto own = in(i);
    card(cell(place, int(columns), high, int(i), room.gap), i);
  }
}
