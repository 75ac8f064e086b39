#include "game/door/screen/chooser.h"
#include "game/door/messages.h"
#include "game/people/player/classes.h"
#include "game/ui/lang/amounts.h"

using Front = FrontStyle;
static constexpr double DOUBLE_CLICK = 0.45, PATIENCE = 8;  // seconds
static constexpr double NEWS_X = 42;                           // where the card with the news begins

static std::string_view class_name(std::string_view key) { const ClassRow* c = find_class(key); return c ? c->name : key; }
static std::string_view race_name(std::string_view key) { const SpeciesRow* r = find_race(key); return r ? r->name : key; }

bool Chooser::locked(size_t i) const { return !hacker && CLASSES[i].key == std::string_view("hacker"); }

void Chooser::show_list(const std::string& name, const List& list, bool has_hacker) {
  hacker = has_hacker;
  const bool first = places.empty();
  account = name, places = list;
  const auto later = [this](size_t i) { return free(chosen) || places[i]["saved"].text() > places[chosen]["saved"].text(); };
  if (first)  // whom he played last
    for (size_t i = 0; i < places.size(); ++i) if (!free(i) && later(i)) chosen = i;
  if (free(chosen))
    for (size_t i = places.size(); i-- > 0;) if (!free(i)) chosen = i;
  if (chosen >= places.size()) chosen = 0;
  waiting = deleting = false;
  refresh();
}

void Chooser::plan(std::string_view key) {
  for (size_t i = places.size(); i-- > 0;) if (free(i)) chosen = i;
  for (size_t i = 0; i < CLASSES.size(); ++i) if (key == CLASSES[i].key) klass = int(i);
  refresh();
}

void Chooser::refresh() {
  BodyLook look{RACES[size_t(race)].key, CLASSES[size_t(klass)].key};
  if (free(chosen)) look.equip["weapon"] = CLASSES[size_t(klass)].start_weapon;
  else if (!damaged(chosen)) {
    const Value& place = places[chosen];
    look.race = place["race"].text();
    look.klass = place["class"].text();
    for (const auto& [slot, item] : place["equip"].map()) if (!item.text().empty()) look.equip[slot] = item.text();
    for (const Value& slot : place["hidden"].list()) look.hidden.push_back(slot.text());
  }
  if (preview) preview(look);
  scrolls = free(chosen) ? 2 : 0;
}

void Chooser::enter() {
  if (waiting || (free(chosen) && locked(size_t(klass)))) return;
  busy(true);
  say("Un moment...");
  if (free(chosen)) { if (make) make(i64(chosen), RACES[size_t(race)].key, CLASSES[size_t(klass)].key); }
  else if (pick) pick(i64(chosen));
}

void Chooser::card(const Rect& r, size_t i) {
  Canvas& c = ui.canvas;
  const bool lit = i == chosen;
  if (ui.button(r, {}, {.off = waiting, .down = lit, .name = phrase("place %d", i + 1)})) {
    if (lit && ui.seconds - clicked < DOUBLE_CLICK) return enter();
    clicked = ui.seconds;
    chosen = i;
    deleting = false;
    message.clear();
    refresh();
  }
  if (lit) c.box({r.x + 5, r.y + 12, 3, r.h - 24}, {.fill = Front::GOLD_HI, .lower = Front::GOLD, .radius = 2, .halo = 6, .shine = Front::GOLD.faded(0.25)});
  const double x = r.x + 20, y = r.y + r.h / 2;
  if (free(i)) {
    c.box({x, y - 17, 34, 34}, {.edge = Front::GOLD.faded(0.4), .line = 1, .radius = 8});
    c.line({x + 11, y}, {x + 23, y}, 1.5, Front::GOLD);
    c.line({x + 17, y - 6}, {x + 17, y + 6}, 1.5, Front::GOLD);
    style.text({x + 48, y - 3}, "Loc liber", 15, Front::TEXT, LEFT, -1, true);
    style.text({x + 48, y + 15}, "creează un personaj nou", 12, Front::MUTED);
    return;
  }
  if (damaged(i)) {
    style.text({x, y - 3}, "Personaj care nu poate fi citit acum", 15, Front::RED, LEFT, -1, true);
    style.text({x, y + 15}, "nu e pierdut: scrie-ne și îl recuperăm", 12, Front::MUTED);
    return;
  }
  const Value& place = places[i];
  const std::string& key = place["class"].text();
  const std::string icon = key == "razboinic" ? "assets/items/icons/sk_0.png" : "assets/items/icons/sk_" + key + "_0.png";
  double left = x;
  if (ui.files.exists(icon)) {
    c.picture(c.load(ui.files, icon), {x, y - 20, 40, 40}, {.radius = 8});
    left += 54;
  }
  const std::string saved = replaced(cut(place["saved"].text(), 16), "T", " "), race = ui.t(race_name(place["race"].text()));
  const std::string both = race + (saved.empty() ? "" : "  ·  " + saved);
  const Pen small{.size = 12, .color = Front::MUTED, .shadow = 0};
  const bool fits = left + c.width(both, small) < r.right() - 62;  // where his level stands
  style.text({left, fits ? y - 3 : y - 10}, class_name(key), 16, lit ? Front::GOLD_HI : Front::TEXT, LEFT, -1, true);
  c.text({left, fits ? y + 15 : y + 7}, fits ? both : race, small);
  if (!fits) c.text({left, y + 23}, saved, small);
  const Pen level{.face = TITLE, .size = 24, .color = lit ? Front::GOLD_HI : Front::GOLD, .shadow = 0, .align = RIGHT, .width = r.w - 16};
  c.text({r.x, y + 4}, std::to_string(place["level"].whole()), level);
  style.capitals({r.x, y + 19}, "NIVEL", Front::MUTED, 9, RIGHT, r.w - 16);
}

void Chooser::choices(Room& r) {
  std::vector<std::string_view> races, classes;
  for (const SpeciesRow& row : RACES) races.push_back(row.name);
  for (size_t i = 0; i < CLASSES.size(); ++i) classes.push_back(locked(i) ? "🔒  Hacker" : CLASSES[i].name);
  Room two(r.top(40), 10);
  const double half = (two.w - 10) / 2;
  bool changed = ui.choice(two.left(half), race, races, {.off = waiting, .name = "species"});
  changed |= ui.choice(two.left(half), klass, classes, {.off = waiting, .name = "class"});
  if (changed) refresh();
  ui.paragraph(r, locked(size_t(klass)) ? HACKER_LOCKED : CLASSES[size_t(klass)].about, {.size = 13, .color = Front::MUTED, .shadow = 0}, 19);
}

void Chooser::foot(Room& r) {
  const bool none = free(chosen), closed = none && locked(size_t(klass));
  if (deleting && !none) {
    const Rect box = r.top(42);
    const Written written = ui.line({box.x, box.y, box.w - 108, box.h}, password, {.hint = "parola contului, ca să-l ștergi", .most = 64, .hidden = true});
    if ((ui.button({box.right() - 100, box.y, 100, box.h}, "Șterge-l", {.style = &Theme::danger, .off = waiting}) || written.entered) && !waiting) {
      if (password.empty()) say("Scrie parola contului.");
      else {
        busy(true);
        message.clear();
        if (remove) remove(i64(chosen), password);
        password.clear();
        deleting = false;
      }
    }
  }
  if (!message.empty()) ui.paragraph(r, message, {.size = 14, .color = waiting || is_good ? Front::MUTED : Front::RED, .shadow = 0, .align = CENTRE}, 20);
  const char* goes_in = none ? "Creează și intră" : "Intră în joc";
  const bool pressed = ui.button(r.top(48), goes_in, {.style = &Theme::main, .off = waiting || closed, .tip = closed ? HACKER_LOCKED : ""});
  if (pressed || (!deleting && (ui.key(KEY_ENTER, true) || ui.key(KEY_PAD_ENTER, true)))) enter();
  const Rect row = r.top(34);
  if (ui.button({row.x, row.y, row.w / 2, row.h}, "Șterge", {.style = &Theme::link, .off = waiting || none})) {
    deleting = !deleting;
    password.clear();
    if (deleting) ui.focus_line(password);
  }
  if (ui.button({row.x + row.w / 2, row.y, row.w / 2, row.h}, "Alt cont", {.style = &Theme::link, .off = waiting}) && leave) leave();
}

Chooser::News Chooser::news() const {
  const i64 now = folk.now();
  const auto on = feast_on(now);
  const FeastTime f = on ? *on : next_feasts(now, 1).at(0);
  const i64 days = (f.start - now + 86399) / 86400;
  const std::string about = ui.t(f.feast.about), ends = ui.t(amounts::span(tournament_ends(tournament_week(now)) - now));
  std::string when;
  if (on) {
    when = about + "  ·  " + ui.t(phrase("încă %s", ui.t(amounts::span(f.end - now))));
  } else {
    const std::string day = romanian_day(f.start) == romanian_day(now) ? "azi" : days <= 1 ? "mâine" : phrase("peste %d zile", days);
    when = ui.t(day) + "  ·  " + about;
  }
  return {f.feast, ui.t(on ? "Acum în joc" : "Următoarea sărbătoare"), when,
          ui.t("Turneul hanului (table și remi)"), ui.t(phrase("se încheie în %s", ends))};
}

void Chooser::news_card(const Rect& at) {
  constexpr size_t MOST = 4;                         // lines about the feast
  const News n = news();
  const Pen small{.size = 14, .color = Front::TEXT, .shadow = 0};
  const auto wrapped = [&](const std::string& text) {
    std::vector<std::string> lines;
    ui.canvas.wrap(text, {.size = 14, .width = at.w - 36}, [&](std::string_view line) { if (lines.size() < MOST) lines.emplace_back(line); });
    return lines;
  };
  const std::vector<std::string> lines = wrapped(n.about), inn = wrapped("🏆  " + n.inn);
  const Rect box{at.x, at.y, at.w, 111.0 + 19 * double(lines.size() + inn.size())};
  const double x = box.x + 20, w = box.w - 36;
  ui.canvas.box(box, {.fill = Front::PANEL, .edge = n.feast.color.faded(0.45), .line = 1, .radius = 12});
  ui.canvas.box({box.x + 5, box.y + 12, 3, box.h - 24}, {.fill = n.feast.color, .radius = 2});
  style.capitals({x, box.y + 26}, upper(n.when), n.feast.color, 11);
  ui.canvas.text({x, box.y + 52}, n.feast.icon, {.size = 19, .color = n.feast.color, .shadow = 0});
  style.title({x + 30, box.y + 52}, n.feast.name, 20, LEFT, w - 30);
  double y = box.y + 74;
  for (const std::string& line : lines) ui.canvas.text({x, y}, line, small), y += 19;
  style.rule({x, y - 4}, w);
  for (const std::string& line : inn) ui.canvas.text({x, y + 18}, line, {.size = 14, .color = Front::GOLD_HI, .shadow = 0}), y += 19;
  ui.canvas.text({x, y + 17}, n.ends, {.size = 12, .color = Front::MUTED, .shadow = 0});
}

void Chooser::news_lines(Room& r) {
  const News n = news();
  ui.paragraph(r, std::string(n.feast.icon) + " " + n.when + ": " + ui.t(n.feast.name), {.size = 12, .color = n.feast.color, .shadow = 0}, 15);
  ui.paragraph(r, n.inn + ": " + n.ends, {.size = 12, .color = Front::MUTED, .shadow = 0}, 15);
}

/// What stands left of the panel: whose places these are, and whom the player looks at.
void Chooser::beside(double width) {
  const vec2 s = ui.size();
  ui.canvas.box({-60, 96, 420, 112}, {.radius = 56, .shadow = 60, .drop = 0, .shade = black(0.45)});  // a shade without edges
  style.capitals({42, 128}, "ALEGE-ȚI EROUL", Front::CYAN, 12);
  style.title({42, 164}, "O nouă zi. Povestea ta.", 26);
  if (!account.empty()) style.text({42, 190}, phrase("contul %s", account), 14, Front::TEXT);
  news_card({NEWS_X, 214, news_width(), 0});
  const bool none = free(chosen);
  if (damaged(chosen)) return;
  const std::string_view name = none ? CLASSES[size_t(klass)].name : class_name(places[chosen]["class"].text());
  const std::string_view kind = none ? RACES[size_t(race)].name : race_name(places[chosen]["race"].text());
  const double x = hero() - width / 2;
  style.title({x, s.y - 84}, upper(ui.t(name)), 40, CENTRE, width);
  style.text({x, s.y - 56}, none ? ui.t(kind) : phrase("%s · nivel %d", ui.t(kind), places[chosen]["level"].whole()), 15, Front::TEXT, CENTRE, width);
}

double Chooser::news_width() const { return std::clamp(0.45 * (panel().x - NEWS_X), 250.0, 360.0); }
double Chooser::hero() const {
  const double left = ui.size().x >= 1000 ? NEWS_X + news_width() : 0;
  return (left + panel().x) / 2;
}

Rect Chooser::panel() const {
  const vec2 s = ui.size();
  if (s.y < 500 && s.x > 640) return {s.x * 0.48, 8, s.x * 0.52 - 8, s.y - 16.0};  // a phone on its side: all of its height
  if (s.x < 640 && s.y > 760) return {20, s.y - 564, s.x - 40, 540};  // one held upright: his hero stands over it
  const double w = std::min(440.0, s.x - 40.0), top = s.y < 500 ? 80 : 88;
  return {s.x >= 1000 ? s.x - 40 - w : (s.x - w) / 2, top, w, s.y - top - (s.y < 500 ? 12 : 24)};
}

void Chooser::draw() {
  if (waiting && ui.seconds - since > PATIENCE) {
    busy(false);
    say("Serverul nu a răspuns. Mai încearcă o dată.");
  }
  const auto worn = ui.wearing(ENTRY);
  ui.veil(CLEAR);
  style.backdrop();
  style.logo({18, 8, 72, 72});
  style.name({92, 46}, 22);
  style.text({94, 66}, "by Vostrel", 12, Front::GOLD);
  const Rect place = panel();
  if (ui.size().x >= 1000) beside(place.x);
  style.glass(place);
  Room room(place.in(20), 8);
  const double low = ui.height_of(room.w, [&](Room& r) {
    r.gap = 8;
    foot(r);
  });
  Room bottom(room.bottom(low - 8), 8);
  if (scrolls > 0 && --scrolls == 0) ui.scroll_to("places", 1e4);
  ui.scroll(room, "places", [&](Room& r) {
    r.gap = 8;
    style.capitals({r.x, r.y + 12}, "02 / PERSONAJE", Front::CYAN, 11);
    style.title({r.x, r.y + 42}, "Personajele tale", 24);
    style.rule({r.x, r.y + 56}, r.w);
    r.skip(68);
    if (ui.size().x < 1000) news_lines(r);
    for (size_t i = 0; i < 4; ++i) card(r.top(64), i);
    style.text({r.x, r.y + 14}, free(chosen) ? "Alege specia și clasa noului personaj." : "Dublu click sau Enter: intri cu el.", 13, Front::MUTED);
    r.skip(26);
    if (free(chosen)) choices(r);
  });
  foot(bottom);
}
