#include "game/hub/screen/notices.h"
#include "engine/base/log.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/ui/screen/ui.h"

constexpr size_t MOST_NEWS = 40;  // that wait
constexpr double STEP = 22;       // from line to line
constexpr double SILENCE = 2;     // seconds after which a silent server is told of

Notices::Notices(Main& main) {
  const bool told = main.args.has("--autotest");
  main.calls.on<s_note>([this, told](Peer, const s_note& m) {
    if (told) say("NOTE " + clean(m.text));
    show(m.text);
  });
  main.calls.on<s_wnote>([this](Peer, const s_wnote& m) { add(m.text); });
}
void Notices::show(std::string text) {
  notice = std::move(text);
  left = 4 + 0.04 * double(length(notice));
}
void Notices::add(std::string text) { if (news.size() < MOST_NEWS) news.push_back(std::move(text)); }

void Notices::frame(double dt) {
  left = std::max(0.0, left - std::min(dt, 0.25));  // a long turn shows nothing that could be read
  if (left > 0 || news.empty()) return;
  show(std::move(news.front()));
  news.pop_front();
}

/// Lines in the middle of the screen, on a ground of their own.
static void band(UI& ui, std::string_view words, double middle, Color ink, Color edge) {
  Pen pen{.size = 16, .color = ink, .align = CENTRE, .width = std::min(720.0, ui.size().x - 48.0)};
  const double high = ui.canvas.lines_height(words, pen, STEP);
  pen.width = std::min(pen.width, std::ceil(ui.canvas.width(words, pen)) + 1);
  while (pen.width > 120 && high > STEP * 1.5) {  // lines of like length: no last word stands alone
    pen.width -= 12;
    if (ui.canvas.lines_height(words, pen, STEP) <= high) continue;
    pen.width += 12;
    break;
  }
  const double left = (ui.size().x - pen.width) / 2;
  const Rect ground(left - 16, middle - high / 2 - 8, pen.width + 32, high + 16);
  ui.canvas.box(ground, {.fill = black(0.72), .edge = edge.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  ui.canvas.lines({left, ground.y + 8 + pen.size}, words, pen, STEP);
}

void Notices::draw(UI& ui, double silence) const {
  if (silence > SILENCE) band(ui, ui.t(fill("Serverul nu răspunde de %d s. Mai aștept...", whole(silence))), ui.size().y * 0.14, UI::RED.toward(WHITE, 0.6), UI::RED);
  if (left <= 0) return;
  const auto faded = ui.canvas.faded(std::min(1.0, left / 0.5));
  band(ui, ui.t(notice), ui.size().y * 0.74, UI::GOLD.toward(WHITE, 0.45), UI::GOLD);
}
