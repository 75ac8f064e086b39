#include "game/door/screen/legal.h"
#include "engine/base/machine.h"
#include "engine/page/page.h"
#include "game/door/messages.h"

std::string legal_text(const UI& ui, const std::string& kind) {
  if (kind == "notices") return ui.files.read("legal/notices.txt").text;  // as their authors wrote them
  std::string lang = ui.L.on ? "en" : "ro";
  Content content = ui.files.read("legal/" + kind + "_" + lang + ".txt");
  if (trim(content.text).empty()) {
    lang = ui.L.on ? "ro" : "en";
    content = ui.files.read("legal/" + kind + "_" + lang + ".txt");
  }
  const Value all = ui.files.read_json("legal/operator.json"), one = all[lang];
  const Value& who = one.as<Map>() ? one : all;
  std::string text = replaced(content.text, "{OPERATOR}", who["operator"].text());
  text = replaced(text, "{CONTACT}", who["contact"].text());
  return std::string(trim(replaced(text, "{VERSION}", std::to_string(TERMS_VERSION))));
}

void LegalReader::open(const std::string& which) {
  kind = which;
  before.clear();
  asking = false;
  ++opened;
  fill_in();
}
void LegalReader::ask(std::function<void(bool)> answer) {
  on_answer = std::move(answer);
  asking = true;
  ++opened;
  fill_in();
}

void LegalReader::fill_in() {
  english = ui.L.on;
  if (!asking) {
    text = legal_text(ui, kind);
    if (text.empty()) text = ui.t("Textul lipsește din această copie a jocului.");
    return;
  }
  const std::string terms = legal_text(ui, "terms"), privacy = legal_text(ui, "privacy");
  complete = !terms.empty() && !privacy.empty();  // nobody accepts what he can't read
  text = "[b]" + ui.t("Am actualizat Termenii și Politica de confidențialitate. Ca să joci mai departe, confirmă că ai cel puțin 16 ani și că le accepți.") +
         "[/b]\n\n" + terms + "\n\n──────────\n\n" + privacy;
}

void LegalReader::draw() {
  if (!shown()) return;
  if (english != ui.L.on) fill_in();
  const auto valley = ui.wearing(VALLEY);
  const auto scope = ui.in(opened);  // every page begins at its top
  ui.veil(black(0.6));
  const vec2 s = ui.size();
  const double margin = std::min(24.0, s.x * 0.05), wide = std::min(s.x - 80 + 2 * (24 - margin), 760.0), high = std::min(s.y - 200.0, 520.0);
  const bool narrow = asking && wide < 480;
  const double buttons = narrow ? 2 * 42 + 8 : 42;
  const Rect r(std::round((s.x - wide) / 2 - margin), std::round((s.y - high - buttons - 3 * margin) / 2), wide + 2 * margin, high + buttons + 3 * margin);
  ui.panel(r);
  Room room(r.in(margin), margin);
  ui.scroll(room.top(high), "text", [&](Room& page) { ui.rich(page, text, {.size = 14, .color = {0.93, 0.90, 0.83}}, 21, true); });
  room.gap = 12;
  if (!asking) {
    const bool notices = kind != "notices" && ui.button(room.left(120), "Licențe");
    if (ui.button(room.right(120), "Închide") || ui.key(KEY_ESCAPE)) return before.empty() ? text.clear() : open(std::string(before));
    if (!notices) return;
    if constexpr (IN_BROWSER) return page::open("notices.txt");  // its program holds more of others' work
    const std::string now = kind;
    open("notices");
    before = now;
    return;
  }
  const Rect yes = narrow ? room.top(42) : room.right(std::min(290.0, room.w * 0.55));
  const Rect no = narrow ? Rect(room.top(42)).moved(0, -4) : room.right(std::min<double>(200, room.w));
  const bool accepts = ui.button(yes, "Am cel puțin 16 ani și accept", {.style = &Theme::main, .off = !complete});
  const bool refuses = ui.button(no, "Refuz (ies din joc)");
  if (!accepts && !refuses) return;
  asking = false;
  text.clear();
  if (const auto answer = std::exchange(on_answer, {})) answer(accepts);
}
