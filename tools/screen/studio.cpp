// Draws people as the game dresses them, side by side; `who` may also be a villager's id, or an outfit and the kind that wears it:
//
//   studio out.jpg COLUMNS who ...      who: species/class/slot=item,cosmetic,neon.cap.3/clip@seconds/facing/height/metres/aside/above
//   studio out.jpg 3 floarea/-/-/idle/0.2/1.6/1.4 m_bandit/-/-/run m_monkey/monkey_spit
//   studio out.jpg 4 om/vanator/weapon=w_bow+9/h_shot@0.5/0.8 orc/mag/weapon=w_staff,armour=s85_straja_mag_armour+9*3/idle/3.1
#include "engine/canvas/canvas.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/people/player/screen/figure.h"
#include "game/people/villagers/roster.h"
#include "game/things/wardrobe/cosmetics.h"
#include "pictures.h"

static constexpr int WIDTH = 300, HEIGHT = 400;

/// A villager, or who wears an outfit; null for players.
static std::unique_ptr<draw::Figure> other(draw::Scene& scene, std::string_view who, std::string_view kind) {
  draw::Art& art = scene.art;
  const auto villager = std::find_if(PEOPLE.begin(), PEOPLE.end(), [&](const Person& p) { return who == p.id; });
  const std::string outfit = phrase("assets/outfits/set_%s.glb", villager == PEOPLE.end() ? std::string(who) : std::string(villager->look));
  const std::string own = phrase("assets/outfits/own_%s.glb", std::string(villager == PEOPLE.end() ? kind : who));
  if (find_race(who) || !art.files.exists(outfit)) return nullptr;
  auto figure = std::make_unique<draw::Figure>(scene, art.model("assets/warrior.glb"), false);
  if (!wear_outfit(*figure, art.model(outfit), art.files.exists(own) ? art.model(own) : nullptr)) wear_piece(*figure, art.model("assets/outfits/set_red.glb"), "p_head");
  return figure;
}

int main(int count, char** words) {
  if (count < 4) return 1;
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const int columns = std::atoi(words[2]), all = count - 3;
  const auto window = Window::open({.title = "studio", .width = WIDTH * 2, .height = HEIGHT * 2, .hidden = true});
  if (!window) return 1;
  const ProgramFiles files;
  draw::Art art(files);
  draw::View view(art, WIDTH * 2, HEIGHT * 2, {}, false);
  std::vector<Pixels> pictures;
  for (int k = 0; k < all; ++k) {
    const auto part = split(std::string_view(words[k + 3]), '/');
    BodyLook look{std::string(part[0]), std::string(part[1])};
    std::map<std::string, std::string> cosmetics;
    for (const auto& item : split(part[2], ',')) {
      if (const size_t at = item.find('='); at != item.npos) look.equip[std::string(item.substr(0, at))] = item.substr(at + 1);
      else if (const Cosmetic* c = cosmetics::find(item)) cosmetics[std::string(c->kind)] = item;
      const auto graft = split(item, '.');
      for (size_t f = 0; f < std::size(mutations::FAMILIES); ++f)
        for (size_t at = 0; at < std::size(mutations::PLACES) && graft.size() == 3; ++at)
          if (graft[0] == mutations::FAMILIES[f].key && graft[1] == mutations::PLACES[at].key) look.mutations.at[at] = {int(f), to_whole(graft[2])};
    }
    look.cosmetics = cosmetics::bits(cosmetics, false);
    const auto clip = split(part.size() > 3 ? part[3] : std::string_view("idle"), '@');
    const double facing = part.size() > 4 ? to_real(part[4]) : 0.4, until = clip.size() > 1 ? to_real(clip[1]) : 0.5;

    Podium podium(art);
    draw::Scene& scene = podium.scene;
    PlayerFigure figure(scene, art.model("assets/warrior.glb"));
    const auto someone = other(scene, part[0], part[1]);
    if (someone) someone->play(std::string(clip[0])), someone->thing.turn(facing);
    else do art.begin_frame(), art.step(50), figure.dress(look);
    while (!figure.figure.thing.shown());
    view.camera.angle = 24;
    const auto given = [&](size_t i, double otherwise) { return part.size() > i ? float(to_real(part[i])) : float(otherwise); };
    view.camera.to = {given(7, 0), given(5, 0.98), 0};
    view.camera.at = {given(7, 0), given(5, 0.98) + given(8, 0.3), given(6, 5.6)};
    const vec3 speed = clip[0] == "run" ? facing_of(facing) * 5.5f : vec3(0);  // he arrives where he is drawn
    figure.pose(speed * float(-until), facing, std::string(clip[0]), 1, 0, 0);
    for (double t = 0; t < until; t += 0.01) {
      art.begin_frame();
      if (someone) someone->advance(0.01);
      else figure.pose(speed * float(t + 0.01 - until), facing, std::string(clip[0]), 1, 0, 0.01);
      scene.step(0.01);
    }
    pictures.push_back(podium.picture(view));
  }
  return write_whole(words[1], write_jpeg(side_by_side(pictures, columns), 90)) ? 0 : 1;
}
