#include "game/hub/screen/notices.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/screen/screen.h"
#include "game/things/screen/things_view.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

constexpr size_t MOST_NEWS = 2;            // that wait: older ones are none any more
constexpr double SILENCE = 2;              // seconds after which a silent server is told of
constexpr double NEAR = 12;                // metres: a foe there is not to be covered

Notices::Notices(Main& main) {
  const bool told = main.args.has("--autotest");
  main.calls.on<s_note>([this, told](Peer, const s_note& m) {
    if (told) say("NOTE " + clean(m.text));
    show(m.text);
  });
  main.calls.on<s_wnote>([this](Peer, const s_wnote& m) { add(m.text); });
}
void Notices::show(std::string text) {
  if (waits && left > 0) return news.push_back(std::move(text));
  notice = std::move(text);
  aside = false;
  left = 4 + 0.04 * double(length(notice));
}
void Notices::add(std::string text) {
  if (left <= 1) return show(std::move(text));
  news.push_back(std::move(text));
  if (news.size() > MOST_NEWS) news.pop_front();
}

void Notices::frame(bool hidden, double dt) {
  waits = hidden;
  if (waits) return;
  left = std::max(0.0, left - std::min(dt, 0.25));  // a long turn shows nothing that could be read
  if (left > 0 || news.empty()) return;
  show(std::move(news.front()));
  news.pop_front();
}

void Notices::Band::lay_out(UI& ui, std::string text, double free) {
  if (text == words && free == room) return;
  words = std::move(text);
  room = free;
  Pen pen{.size = letters, .width = std::min(720.0, free - 48)};
  height = ui.canvas.lines_height(words, pen, step());
  pen.width = std::min(pen.width, std::ceil(ui.canvas.width(words, pen)) + 1);
  while (pen.width > 120 && height > step() * 1.5) {  // lines of like length: no last word stands alone
    pen.width -= 12;
    if (ui.canvas.lines_height(words, pen, step()) <= height) continue;
    pen.width += 12;
    break;
  }
  width = pen.width;
}
Rect Notices::Band::ground(vec2 middle) const { return {middle.x - width / 2 - 16, middle.y - height / 2 - 8, width + 32, height + 16}; }
void Notices::Band::draw(UI& ui, const Rect& ground, Color ink, Color edge) const {
  ui.canvas.box(ground, {.fill = black(0.72), .edge = edge.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  ui.canvas.lines({ground.x + 16, ground.y + 8 + letters}, words, {.size = letters, .color = ink, .align = CENTRE, .width = width}, step());
}

void Notices::place(Screen& screen) {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  const HudPlaces places = screen.hud->places();
  aside |= left > 0 && !waits && (places.hands != HudPlaces::ROOMY || screen.fight->mobs.nearest(screen.drawn_at, NEAR) || screen.things->looks.shows_card(ui));
  const Rect &among = aside && places.wide && !ui.fingers() ? places.top : places.notices, &group = places.group;
  double right = among.right();
  if (group.x > among.x && !screen.hud->free(group)) right = std::clamp<double>(group.x - 4, among.x + 200, right);  // beside it
  if (const auto bag = screen.windows->place("bag")) right = std::max(among.x + 300.0, ui.canvas.from_screen(vec2(bag->x, 0) * float(ui.zoom)).x - 10.0);
  const double middle = (among.x + right) / 2, free = right - among.x, high = places.notices.h;
  if (const double silence = screen.connection.silence(); silence > SILENCE) quiet.lay_out(ui, ui.t(fill("Serverul nu răspunde de %d s. Mai aștept...", whole(silence))), free);
  if (left <= 0 || waits) return;
  band.letters = places.hands == HudPlaces::ROOMY ? 16 : 14;  // on a phone three lines have room over his head
  const std::string words = ui.t(notice);
  const auto stands = [&](const Rect& r) {
    ground = r;
    return screen.hud->free(ground) && !screen.windows->cover(ui.canvas.on_screen(ground));
  };
  const double slim = places.minimap.w + 16;
  const auto beside = [&] {  // a high window leaves room only at its sides
    band.lay_out(ui, words, slim);
    const double tall = band.ground({0, 0}).h;
    for (const Rect& side : {places.own, places.minimap})
      for (double y = side.bottom() + 8 + tall / 2; y + tall / 2 < places.skills.y; y += 24)
        if (stands(band.ground({side.x + places.minimap.w / 2, y}))) return true;
    return false;
  };
  const bool reads_there = band.words == words && band.room == slim;  // it doesn't leave him when the window is shut
  if (!reads_there || !beside()) {
    band.lay_out(ui, words, free);
    const double half = band.ground({0, 0}).h / 2, under_top = screen.hud->top_ends() + half + 8, lowest = high - half - 8;
    const double at_feet = places.hands == HudPlaces::UPRIGHT ? lowest : high * 0.22;  // where the hands leave room under him
    const double heights[] = {high * 0.74, high * 0.67, under_top, under_top + 36, at_feet, high * 0.3, high * 0.67, lowest};
    const bool over = std::any_of(heights + (aside ? 2 : 0), std::end(heights), [&](double y) {
      return stands(band.ground({middle, y}));
    });
    if (!over && (places.hands != HudPlaces::ROOMY || ui.fingers() || !beside())) {
      band.lay_out(ui, words, free);
      ground = band.ground({middle, lowest});  // whatever it covers
    }
  }
  screen.hud->take(ground.in(-6));
}

void Notices::draw(Screen& screen) const {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  if (screen.connection.silence() > SILENCE) quiet.draw(ui, quiet.ground(ui.size() * vec2(0.5, 0.14)), UI::RED.toward(WHITE, 0.6), UI::RED);
  if (left <= 0 || waits) return;
  const auto faded = ui.canvas.faded(std::min(1.0, left / 0.5));
  band.draw(ui, ground, UI::GOLD.toward(WHITE, 0.45), UI::GOLD);
}
