#include "game/company/tables/screen/tables_look.h"
#include "engine/draw/model.h"
#include "game/land/places/inn/tables.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/place.h"
#include "game/people/player/player.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SEEN = 70, TOP = 0.64, RACK = 0.52;  // metres; of a table; from its middle to a rack
constexpr vec3 SILL{2.99f, 1.02f, 3.52f};            // as the inn looks
constexpr double CUP = 1.35, NEAR = 25, READ = 9;   // its size; metres from which it is seen, and its names are read
double toward(dvec2 way) { return std::atan2(way.x, way.y); }
}  // namespace

TablesLook::TablesLook(Screen& s)
    : screen(s),
      model(s.art.model("assets/village/tables.glb")),
      place(s.scene.add()),
      games(s.scene.add()),
      seats(s, [this](const s_tg_seats*) { lay(); }),
      cup(s) {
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
  s.steps[Screen::AFTER_BODIES].add(Screen::MOVERS, [this](double) { if (!sill && level_distance(screen.drawn_at, inn::TABLES[1]) < NEAR) show_cup(); });
  s.hud->words.add(Hud::PLACES, [this](const Player& me) { name_winners(me); });
}

/// It loads once somebody comes near.
void TablesLook::show_cup() {
  const auto& pieces = screen.main.world.village.pieces;
  const auto house = std::find_if(pieces.begin(), pieces.end(), [](const VillagePiece& v) { return v.model == std::string_view("v_inn"); });
  const draw::ModelPtr things = house == pieces.end() ? nullptr : screen.art.soon("assets/village/feasts.glb");
  if (!things) return;
  sill = screen.scene.add();
  sill.place(placed(house->foot, house->yaw, 1) * placed(SILL, 0, 1));
  const draw::Material wood("plain", {{"tint", forms::light(0x6b4a2e)}, {"matter", vec4(0.85f, 0, 0.5f, 0)}});
  sill.add(screen.art.shape(forms::block({1.16f, 0.05f, 0.36f}, 0.015), wood, "cup's sill")).range(0, NEAR + 10, 6);
  draw::Thing silver = sill.add(things->shape("cup"), {}, {0, 0.05f, 0});
  silver.scale(CUP);
  silver.range(0, NEAR + 10, 6);
  sill.lamp({0.1f, 0.75f, 0.8f}, Color(1, 0.75, 0.42) * 1.1, 1.8);  // or it would be black before the lit window
}
/// A die before who won at table, the joker before who won at remi: whoever stands there would hide longer words.
void TablesLook::name_winners(const Player& me) const {
  if (!sill || !cup || distance(sill.at(), me.position()) > READ) return;
  std::string names;
  for (const auto& [sign, name] : {std::pair("⚅", cup->table), {"★", cup->remi}})
    if (!name.empty()) names += phrase("%s%s %s", names.empty() ? "" : "   ", sign, name);
  screen.hud->say({.at = sill.at() - vec3(0, 0.25f, 0), .text = names.empty() ? "Cupa hanului" : names, .color = UI::GOLD});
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
