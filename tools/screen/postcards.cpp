// Takes the pictures that stand behind the screens before the game, from the game's own world, into ui/frontend/bg/, and the strip over
// the question whether one leaves, ui/frontend/quit_banner.jpg:
//   postcards [number ... | quit]
#include <thread>
#include "engine/base/log.h"
#include "engine/draw/view.h"
#include "engine/window/window.h"
#include "game/hub/main.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/figure.h"
#include "game/land/scenery/screen/scenery.h"

struct Somebody { vec3 at; double facing; const char *klass, *race, *anim; };
struct Card {
  double hour;
  vec3 eye, to;  // over the ground below them
  std::vector<Somebody> people;
  double angle = 48;
};
static const Card CARDS[] = {
    {22.2, {9.5, 2.2, 7.5}, {-8, 2.2, -4}, {{{4.4, 0, 2.2}, 2.4, "razboinic", "om", "idle"}}},
    {7.4, {-9, 2.6, 13}, {3, 2.4, -6}, {{{-4.6, 0, 8.2}, 2.9, "vanator", "om", "idle"}, {{-1.8, 0, 9.6}, -2.1, "mag", "om", "idle"}}},
    {6.6, {34, 9, 38}, {-6, 2, -8}, {}},
    {0.5, {-3, 2.1, 17}, {7, 3.2, -6}, {{{0.8, 0, 10.4}, 2.7, "asasin", "noapte", "idle"}}},
    {17.8, {-30, 3.2, -20}, {4, 3, 6}, {{{-24.6, 0, -16.4}, 0.9, "ocrotitor", "om", "idle"}}},
    {12.5, {4, 1.8, 20}, {-3, 4, -10}, {{{1.2, 0, 13.6}, 3.0, "razboinic", "orc", "idle"}}},
    {19.4, {-58, 16, 44}, {0, 3, -4}, {}},
    {20.4, {9, 2.4, 12}, {-4, 3.6, -9}, {{{6.9, 0, 6.6}, -2.6, "mag", "noapte", "idle"}}},
    {22.5, {-126.2, 1.7, -335}, {-139.5, 9.5, -372}, {{{-129.6, 0, -341.2}, 3.45, "razboinic", "om", "idle"}, {{-135.2, 0, -346.5}, 0.6, "mag", "noapte", "idle"}}, 62},
};
/// Night has come, and the inn is lit: who asks to leave sees where he could stay.
static const Card QUIT = {20.6, {5.6, 1.75, 6.6}, {-0.6, 2.5, -9}, {{{3.0, 0, 4.0}, -2.75, "razboinic", "om", "idle"}}, 32};

static bool save(const draw::View& view, const std::string& name) {
  const Pixels p = view.pixels();
  if (!write_whole(name, write_jpeg(p, 84))) return say_error("can't write %s", name), false;
  say("%s", name);
  return true;
}

/// Goes on until everything has been read, and then for so many seconds.
static void settle(draw::Scene& scene, draw::View& view, double seconds, const std::function<void(double)>& step) {
  const auto turn = [&](double dt) {
    scene.art.begin_frame();
    scene.art.step(1000);
    step(dt);
    scene.watched = view.camera.at;
    scene.step(dt);
  };
  for (int i = 0; i < 10 || scene.art.busy(); ++i) {
    turn(0);
    std::this_thread::sleep_for(std::chrono::milliseconds(4));
  }
  for (double t = 0; t < seconds; t += 1 / 60.0) turn(1 / 60.0);
  for (int i = 0; i < 3; ++i) {
    turn(0);
    view.draw(scene);
  }
}

static BodyLook look_of(const char* klass, const char* race) {
  BodyLook look{race, klass};
  look.equip["weapon"] = find_class(klass)->start_weapon;
  return look;
}

int main(int count, char** all) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const Arguments args(count, all);
  const auto window = Window::open({.title = "postcards", .width = 64, .height = 64, .hidden = true});
  if (!window) return 1;
  Main main(Arguments{}, std::filesystem::temp_directory_path() / "ulmaro-postcards");
  main.build();
  draw::Art art(main.files);
  const std::string to = (main.files.folder() / "ui/frontend").string();
  const draw::ModelPtr body = art.model("assets/warrior.glb");

  draw::Scene scene(art);
  draw::View picture(art, 1600, 900, Preset::of(2).drawn()), strip(art, 1200, 420, Preset::of(2).drawn());
  Scenery scenery(scene, main.world);
  scenery.set(Preset::of(2));
  const auto take = [&](const Card& card, draw::View& view, const std::string& name) {
    const auto standing = [&](vec3 p) { return main.world.ground.on_ground(p, p.y); };
    view.camera.at = standing(card.eye);
    view.camera.to = standing(card.to);
    view.camera.angle = card.angle;
    scenery.light->hour(card.hour, view.camera.at, view.camera.at);
    scenery.grass->finish(view.camera.at);
    std::vector<std::unique_ptr<PlayerFigure>> people;
    for (size_t n = 0; n < card.people.size(); ++n) people.push_back(std::make_unique<PlayerFigure>(scene, body));
    settle(scene, view, 1, [&](double dt) {
      scenery.step(view.camera.at);
      for (size_t n = 0; n < people.size(); ++n) {
        const Somebody& who = card.people[n];
        people[n]->dress(look_of(who.klass, who.race));
        people[n]->pose(standing(who.at), who.facing, who.anim, 1, 0, dt);
      }
    });
    return save(view, to + name);
  };
  for (size_t i = 0; i < std::size(CARDS); ++i)
    if ((count < 2 || args.has(std::to_string(i))) && !take(CARDS[i], picture, phrase("/bg/bg%d.jpg", i))) return 1;
  if ((count < 2 || args.has("quit")) && !take(QUIT, strip, "/quit_banner.jpg")) return 1;
}
