// Draws the pictures on the cards of the classes, one for each class and species, into ui/frontend/classes/.
#include <GLES3/gl3.h>
#include <filesystem>
#include "engine/canvas/canvas.h"
#include "engine/draw/view.h"
#include "engine/window/window.h"
#include "engine/files/program.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/figure.h"

static constexpr int WIDTH = 320, HEIGHT = 400;
static constexpr struct { const char* klass; const char* clip; double at, facing; Color light; } POSES[] = {
    {"razboinic", "cast", 0.2, 0.45, {1.0, 0.50, 0.26}}, {"vanator", "guard", 0.3, 0.3, {0.52, 0.95, 0.40}},
    {"mag", "idle", 0.5, 0.7, {0.36, 0.56, 1.0}},            {"ocrotitor", "cast_idle", 0.3, 0.55, {1.0, 0.84, 0.42}},
    {"asasin", "a_jab", 0.1, 0.3, {0.74, 0.40, 1.0}},        {"hacker", "guard", 0.3, 0.25, {0.25, 0.95, 0.95}},
};

int main(int argc, char** argv) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const int w = 2 * WIDTH, h = 2 * HEIGHT;  // drawn finer than kept
  const auto window = Window::open({.title = "portraits", .width = w, .height = h, .hidden = true});
  if (!window) return 1;
  const ProgramFiles files;
  Letters letters(files, {});
  Canvas c(letters);
  draw::Art art(files);
  draw::View view(art, w, h, {}, true);
  for (const auto& pose : POSES)
    for (const SpeciesRow& race : RACES) {
      draw::Scene scene(art);
      scene.air = draw::evening();
      scene.air.sky = {};
      scene.air.sun_way = {0.55f, 0.6f, 0.75f};
      scene.air.sun_light = vec3(1.0f, 0.86f, 0.70f) * 5.f;
      scene.air.fog_thick = 0, scene.air.corners = 0;
      const auto behind = scene.lamp({-0.9f, 1.9f, -0.8f}, pose.light * 9, 4), beside = scene.lamp({1.1f, 1.3f, -0.7f}, pose.light * 6, 4);
      PlayerFigure figure(scene, art.model("assets/warrior.glb"));
      const BodyLook look{race.key, pose.klass, "", {{"weapon", find_class(pose.klass)->start_weapon}}, {}};
      do art.begin_frame(), art.step(50), figure.dress(look);
      while (!figure.figure.thing.shown());
      figure.pose(vec3(0), pose.facing, pose.clip, 1, 0, 0);
      for (double t = 0; t < pose.at; t += 0.01) figure.move(pose.clip, 1, 0, 0.01);
      const vec3 head = figure.figure.at("head");
      view.camera.angle = 16.5;
      view.camera.to = {head.x * 0.8f, head.y - 0.18f, head.z};
      view.camera.at = view.camera.to + vec3(0, 0.05f, 3.3f);
      scene.step(0.1);
      view.draw(scene);

      glClear(GL_COLOR_BUFFER_BIT);
      c.begin(vec2(w, h));
      c.fade({0, 0, double(w), double(h)}, pose.light * 0.16, pose.light * 0.04);
      c.glow({w * 0.5, h * 0.3}, w * 0.75, pose.light.faded(0.5));
      c.picture({view.picture(), {0, double(h), double(w), -double(h)}}, {0, 0, double(w), double(h)});
      c.end();
      const std::string name = phrase("ui/frontend/classes/%s_%s.jpg", pose.klass, race.key);
      if (!write_whole(files.folder() / name, write_jpeg(halved(drawn_pixels(w, h)), 88))) return 1;
    }
  return 0;
}
