#include "game/door/screen/load_screen.h"
#include "engine/base/random.h"

using Front = FrontStyle;

namespace {
constexpr struct Tip { const char *heading, *text; } TIPS[] = {
    {"Rune și cipuri", "O rună veche și un cip neon pe aceeași armă se unesc într-un hibrid: 24 de combinații."},
    {"Nouă Hotare", "De la nivelul 40, drumul din estul Văii duce în ținutul poveștilor: iele, strigoi, solomonari."},
    {"Mutații", "Vânează fiarele lumii și preia-le genele. Fiecare mutație are un dar și un preț."},
    {"Titanul", "Când Titanul coboară în Vale, toți jucătorii luptă împreună. Calendarul e pe F6."},
    {"Cybercity", "Dincolo de tunelul din munți, orașul neon deblochează pentru tot contul clasa Hacker."},
    {"Expediții", "Opt dungeonuri independente, fiecare cu mecanicile, distincțiile și recompensele lui."},
    {"Liderii ★", "Grupurile conduse de un lider ★ sunt mai grele, dar dau mai multă experiență și pradă mai bună."},
    {"Turnul Demonilor", "20 de etaje, fiecare cu proba lui: un șef, o cameră de curățat sau obiecte de găsit."},
    {"Victoria", "Statuia din centrul Văii îți dă misiuni de la nivelul 2 la 90 și atributul Înțelepciune."},
};
constexpr double TIP_SECONDS = 7, MB = 1048576;
}  // namespace

LoadScreen::LoadScreen(UI& ui) : ui(ui), style(ui), backdrop(ui), from(ui.seconds), first_tip(Random(fresh_seed()).whole(0, std::ssize(TIPS) - 1)) {}

void LoadScreen::offer(std::function<void(bool retry)> chosen) {
  bar = !chosen;
  actions = nullptr;
  if (!chosen) return;
  actions = [this, chosen](Room& row) {
    row.left((row.w - 140 - 12 - 120) / 2 - 12);
    const bool retry = ui.button(row.left(140), "Reîncearcă", {.style = &Theme::main}), close = ui.button(row.left(120), "Închide");
    if (retry || close) chosen(retry);
  };
  ui.focus("Reîncearcă");
}

void LoadScreen::progress(double d, double t) {
  if (d < 0 || d < done || t != total) sample_bytes = -1, speed = 0;
  const double now = ui.seconds - from;
  if (d >= 0 && sample_bytes >= 0 && now - sample_at > 0.5) {
    const double rate = std::max(0.0, (d - sample_bytes) / (now - sample_at));
    speed = speed <= 0 ? rate : speed + 0.3 * (rate - speed);
    sample_bytes = d, sample_at = now;
  } else if (d >= 0 && sample_bytes < 0) sample_bytes = d, sample_at = now;
  done = d, total = t;
}

std::string LoadScreen::meter() const {
  if (done < 0 || total <= 0) {
    static constexpr const char* PULSE[] = {"●  ·  ·", "·  ●  ·", "·  ·  ●"};
    return PULSE[modulo(cell(2 * (ui.seconds - from)), i64(3))];
  }
  std::string text = phrase("%d%%   ·   %.1f / %.1f MB", clamp(100 * done / total, 0, 100), done / MB, total / MB);
  if (speed > 1000 && done < total) {
    const std::string rest = ui.t(phrase("%d s rămase", std::ceil((total - done) / speed)));
    text += phrase("%s%.1f MB/s   ·   %s", ui.size().x < 500 ? "\n" : "   ·   ", speed / MB, rest);
  }
  return text;
}

void LoadScreen::draw() {
  const auto worn = ui.wearing(ENTRY);
  ui.veil(CLEAR);
  const vec2 s = ui.size();
  const double wide = clamp(s.x - 48, 160, 620);
  const bool known = done >= 0 && total > 0;
  const Pen middle{.size = 14, .color = Front::MUTED, .shadow = 0, .align = CENTRE};
  const auto panel = [&](Room& r) {
    Pen title = middle;
    title.face = TITLE, title.size = 22, title.color = Front::GOLD_HI;
    ui.paragraph(r, line, title, 28);
    if (bar) {
      const Rect track = r.top(10);
      ui.canvas.box(track, {.fill = white(0.07), .radius = 999});
      const double part = known ? clamp(done / total, 0, 1) : 0.28, t = ui.seconds - from;
      const double at = known ? 0 : 0.5 - 0.5 * std::cos(t * 1.6);  // nobody knows how much is left: a light goes to and fro
      if (part > 0) {
        const Rect full(track.x + at * (1 - part) * track.w, track.y, std::max(part * track.w, 10.0), track.h);
        const auto clip = ui.canvas.within(full);
        ui.canvas.box(full, {.fill = Front::GOLD, .radius = 999});
        ui.canvas.fade(full.in(5, 0), Front::GOLD, Front::GOLD.toward(Front::CYAN, part), Front::GOLD.toward(Front::CYAN, part), Front::GOLD);
        ui.canvas.box({full.right() - 10, full.y, 10, 10}, {.fill = Front::GOLD.toward(Front::CYAN, part), .radius = 5});
      }
      Pen figures = middle;
      figures.face = STRONG, figures.color = Front::GOLD_HI;
      ui.paragraph(r, meter(), figures, 20);
    }
    if (!sub.empty()) ui.paragraph(r, sub, middle, 20);
    if (actions) {
      Room row(r.top(44), 12);
      actions(row);
    }
  };
  const Tip& tip = TIPS[modulo(first_tip + cell(ui.seconds - from, TIP_SECONDS), std::ssize(TIPS))];
  const auto tip_box = [&](Room& r) {
    r.gap = 4;
    const std::string heading = "✦  " + ui.t("ȘTIAI CĂ?") + "  ·  " + upper(ui.t(tip.heading));
    ui.canvas.text({r.x, r.y + 12}, heading, {.face = STRONG, .size = 12, .color = Front::CYAN, .shadow = 0, .align = CENTRE, .width = r.w});
    r.skip(20);
    ui.paragraph(r, tip.text, {.size = 15, .color = Front::TEXT, .shadow = 0, .align = CENTRE}, 21);
  };

  backdrop.draw();
  const bool low = s.y < 560;  // a phone that lies: all the words stay in sight
  const double margin = low ? 16 : 26, gap = low ? 8 : 16, under = low ? 10 : 26, panel_high = ui.height_of(wide - 2 * margin, [&](Room&r) {
    r.gap = 12;
    panel(r);
  }) - 12 + 2 * margin;
  const double tip_high = ui.height_of(wide - 52, tip_box) + 20, below = 14 + under + panel_high + 2 * gap + tip_high, high = s.y - (low ? 52 : 76);
  const double logo = clamp(high - below, 40, low ? 110 : s.y < 800 ? 190 : 240);
  ui.scroll({24, low ? 8.0 : 16.0, s.x - 48, high}, "load", [&](Room& column) {
    column.gap = gap;
    column.skip(std::max(0.0, std::round((high - logo - below) / 2)));
    const Rect sign = column.top(logo);
    backdrop.seal_at = sign.middle() / s;
    backdrop.seal_size = logo;  // whole on any screen, and over the maker's name
    style.logo(sign);
    style.text({column.x, column.y + 11}, "by Vostrel", 14, Front::GOLD, CENTRE, column.w);
    column.skip(14 + under);
    const double left = std::round(column.x + (column.w - wide) / 2);
    const Rect glass(left, column.y, wide, panel_high);
    style.glass(glass);
    Room inside(glass.in(margin), 12);
    panel(inside);
    column.skip(panel_high + gap);
    const Rect box(left, column.y, wide, tip_high);
    ui.canvas.box(box, {.fill = Front::VEIL.faded(0.72), .edge = Front::CYAN.faded(0.18), .line = 1, .radius = std::min(999.0, tip_high / 2)});
    const auto faded = ui.canvas.faded(clamp((ui.seconds - from - TIP_SECONDS * std::floor((ui.seconds - from) / TIP_SECONDS)) / 0.6, 0, 1));
    Room words(box.in(26, 12), 4);
    tip_box(words);
    column.skip(tip_high);
  });
}

// ---- the models' update

ModelUpdateScreen::ModelUpdateScreen(UI& ui) : LoadScreen(ui) { working(); }

void ModelUpdateScreen::working() {
  offer(nullptr);
  LoadScreen::progress(-1, 0);
  say("Verific actualizările lumii", "Descarc numai fișierele care lipsesc. Descărcările întrerupte se reiau.");
}
void ModelUpdateScreen::progress(double done, double total) {
  if (done >= 0) say("Actualizez lumea", "Descarc numai fișierele care lipsesc. Descărcările întrerupte se reiau.");
  LoadScreen::progress(done, total);
}
void ModelUpdateScreen::failed() {
  say("Actualizarea nu s-a putut termina", "Progresul descărcării este păstrat. Verifică legătura și încearcă din nou.");
  offer([this](bool retry) { if (choice) choice(retry); });
}
