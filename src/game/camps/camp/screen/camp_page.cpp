#include "game/camps/camp/screen/camp_page.h"
#include "engine/draw/model.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr const char* DECOR[] = {"village/v_lantern", "camps/cp_lamp", "camps/sg_brazier", "world/boulder_2", "world/stump", "camps/sn_crate", "camps/mi_hotarnic", "world/fern"};
}

CampPage::CampPage(Screen& s, const Known<s_hotar>& c) : screen(s), camp(c), plot(s.art), art(plot.scene) {
  plot.far = 40, plot.nearest = 20, plot.turn = PI, plot.tilt = 0.9;
  plot.scene.air = draw::noon();
  plot.scene.air.fog_thick = 0;
  s.windows->page("hotarnic", 20, {.words = "Tabăra ta", .draw = [this](Room& room) { draw(room); }});
}

void CampPage::draw(Room& room) {
  UI& ui = screen.ui;
  if (!camp) return ui.text({room.x, room.y + 20}, "Se încarcă…", 14, UI::MUTED);
  const s_hotar::Own& own = camp->camp;
  const Rect state = room.top(20);
  ui.text({state.x, state.y + 15}, own.published ? "Publicată: o pot ataca alții" : "Ciornă: încearc-o ca s-o publici", 13, own.published ? UI::GREEN : UI::MUTED);
  ui.text({state.x, state.y + 15}, phrase("%d monștri · nivel %d", own.count, own.level), 13, UI::TEXT, RIGHT, state.w);
  ui.bar(room.top(20), double(own.spent) / double(std::max<i64>(1, own.budget)), {0.85, 0.62, 0.25}, phrase("Buget %d / %d · putere %d", own.spent, own.budget, own.power), 12);
  const i64 waits = own.vault + own.held;
  if (ui.button(room.bottom(44), phrase("Ia %d kreds din vistierie", waits), {.style = &Theme::main, .off = !waits, .name = "vault"})) screen.main.calls.send(SERVER, c_item{"hotar", 1});
  if (own.layout != shown) build();
  people();
  plot.show(ui, room);
  ui.canvas.box(room, {.edge = UI::GOLD.faded(0.5), .line = 1, .radius = 3});
}

void CampPage::build() {
  shown = camp->camp.layout;
  pieces.clear();
  figures.clear();
  plot.changed();
  draw::Scene& scene = plot.scene;
  const auto ground = [&](const char* picture, double size, double repeats, Color tint, float up) {
    const std::string file = std::string("assets/world/textures/") + picture;
    const draw::Material m("plain", {{"color", scene.art.picture(file + "_diff.jpg")}, {"bumps", scene.art.picture(file + "_nor.jpg", draw::REPEATS)}, {"spread", vec4(0, 0, repeats, repeats)}, {"tint", tint}, {"matter", vec4(0.95f, 0, 0.5f, 0)}});
    pieces.push_back(scene.add(scene.art.shape(draw::plane(vec2(size))), m, {0, up, 0}));
  };
  ground("leafy_grass", 300, 55, {0.34, 0.42, 0.26}, 0);
  ground("forrest_ground_01", 40, 6, {0.62, 0.58, 0.5}, 0.03f);
  for (const Piece& p : shown) {
    if (p.what != "w" && p.what != "d") continue;
    const std::string file = "assets/" + std::string(p.what == "w" ? "village/v_fence" : DECOR[p.sort]) + ".glb";
    if (!scene.art.files.exists(file)) continue;
    draw::Piece piece = scene.add(scene.art.model(file), {float(p.x), 0.03f, float(p.z)});
    piece.turn(double(p.turn) * PI / 2);
    pieces.push_back(std::move(piece));
  }
}

void CampPage::people() {
  const Herd& herd = screen.player->pockets.of<Herd>();
  const auto stand = [&](i64 id, const Kind& kind, i64 level, vec3 at) {
    std::unique_ptr<MobFigure>& figure = figures[id];
    if (!figure && art.ready({kind, level, id})) {
      figure = art.make({kind, level, id});
      plot.changed();
    }
    if (!figure) return;
    figure->thing().place(at);
    figure->thing().turn(PI);
    figure->pose({}, screen.ui.step_time);
  };
  stand(0, kind_of("hot_heart"), 1, {0, 0.03f, 14});
  for (const Piece& p : shown) if (const Caught* c = p.what == "m" ? herd.find(p.id) : nullptr) stand(c->id, kind_of(c->kind), c->level, {float(p.x), 0.03f, float(p.z)});
}
