#include "game/hub/screen/notices.h"
#include "engine/base/log.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/ui/screen/ui.h"

constexpr size_t MOST_NEWS = 40;  // that wait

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
  left = std::max(0.0, left - dt);
  if (left > 0 || news.empty()) return;
  show(std::move(news.front()));
  news.pop_front();
}
void Notices::draw(UI& ui) const {
  if (left <= 0) return;
  const double width = std::min(720.0, double(ui.size().x) - 32);
  Pen pen{.size = 17, .color = UI::TEXT, .rim = 2, .align = CENTRE, .width = width};
  const auto faded = ui.canvas.faded(std::min(1.0, left / 0.5));
  ui.canvas.lines({(ui.size().x - float(width)) / 2, ui.size().y * 0.24f}, ui.t(notice), pen, 23);
}
