#include "game/company/tables/screen/tables_look.h"
#include "engine/draw/model.h"
#include "game/land/places/inn/tables.h"
#include "game/land/scenery/screen/forms.h"

namespace {
constexpr double SEEN = 70, TOP = 0.64, RACK = 0.52;  // metres; of a table; from its middle to a rack
double toward(dvec2 way) { return std::atan2(way.x, way.y); }
}  // namespace

TablesLook::TablesLook(Screen& s)
    : screen(s), model(s.art.model("assets/village/tables.glb")), place(s.scene.add()), games(s.scene.add()), seats(s, [this](const s_tg_seats*) { lay(); }) {
  const Ground& ground = s.main.world.ground;
  std::vector<draw::Copy> tables, chairs;
  for (size_t i = 0; i < std::size(inn::TABLES); ++i) {
    tables.emplace_back(forms::at(vec3(inn::tables(ground)[i].foot)));
    for (size_t seat = 0; seat < inn::SEATS; ++seat) {
      const dvec2 at = inn::chair(i, seat);
      chairs.emplace_back(forms::at(ground.on_ground({at.x, 0, at.y}, 0), toward(-inn::WAYS[seat])));
    }
  }
  for (const auto& [form, copies] : {std::pair("table", tables), std::pair("chair", chairs)}) {
    draw::Thing t = place.add(model->shape(form));
    t.copies(copies);
    t.range(0, SEEN, 6);
  }
}

void TablesLook::lay() {
  games = draw::Piece(screen.scene.add());
  for (size_t i = 0; seats && i < std::min(seats->tables.size(), std::size(inn::TABLES)); ++i) {
    const s_tg_seats::Table& t = seats->tables[i];
    if (t.game.empty()) continue;
    const vec3 top = vec3(inn::tables(screen.main.world.ground)[i].foot) + vec3(0, float(TOP), 0);
    games.add(model->shape(t.game == "table" ? "board" : "remi"), {}, top).range(0, SEEN, 6);
    for (size_t seat = 0; t.game != "table" && seat < std::min<size_t>(t.names.size(), inn::SEATS); ++seat) {
      const dvec2 way = inn::WAYS[seat] * RACK;
      draw::Thing rack = games.add(model->shape("rack"), {}, top + vec3(way.x, 0, way.y));
      rack.turn(toward(-way));
      rack.range(0, SEEN, 6);
    }
  }
}
