// Monsters as the game draws them, each of its kind and of its size.
//   menagerie folder                        their small pictures: assets/ui/mobs/ holds these; PORTRAITS_ONLY=wolf,boar: of a few
//   menagerie out.jpg COLUMNS who ...       side by side. who: kind/move@seconds/facing/metres seen/height of the eye
//   menagerie out.jpg 6 slime/lunge@0.3/0.4 troll/sk_heavy@0.8
#include <GLES3/gl3.h>
#include <cstdlib>
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/fight/monster/screen/portraits.h"

static constexpr int WIDTH = 300, HEIGHT = 300;

static int portraits_of_all(draw::Art& art, const char* folder) {
  PortraitPainter painter(art, folder);
  while (!painter.done()) {
    art.begin_frame();
    art.step(50);
    painter.frame();
  }
  return 0;
}

int main(int count, char** words) {
  if (count < 2) return 1;
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const auto window = Window::open({.title = "menagerie", .width = WIDTH * 2, .height = HEIGHT * 2, .hidden = true});
  if (!window) return 1;
  const ProgramFiles files;
  draw::Art art(files);
  if (count == 2) return portraits_of_all(art, words[1]);

  const int columns = std::atoi(words[2]), all = count - 3, rows = (all + columns - 1) / columns;
  draw::View view(art, WIDTH * 2, HEIGHT * 2, {}, false);
  Pixels sheet{WIDTH * columns, HEIGHT * rows, std::vector<u8>(size_t(WIDTH * columns * HEIGHT * rows * 4), 255)};
  for (int i = 0; i < all; ++i) {
    const auto part = split(std::string_view(words[i + 3]), '/');
    const Kind& kind = kind_of(part[0]);
    const auto move = split(part.size() > 1 ? part[1] : name_of(kind.gait.idle), '@');
    const auto given = [&](size_t k, double otherwise) { return part.size() > k ? to_real(part[k]) : otherwise; };

    draw::Scene scene(art);
    scene.air = draw::evening();
    scene.air.sun_way = {0.45f, 0.6f, 0.75f};
    scene.air.sun_light = vec3(1.0f, 0.9f, 0.78f) * 3.5f;
    scene.air.fog_thick = 0;
    const draw::Piece ground = scene.add(art.shape(draw::plane(vec2(60)), draw::Material("plain", {{"tint", Color(0.16, 0.15, 0.13)}})));
    MobArt mobs(scene);
    std::unique_ptr<MobFigure> figure;
    while (!figure && !mobs.missing({kind, 30})) {
      art.begin_frame();
      art.step(50);
      figure = mobs.make({kind, 30});
    }
    if (!figure) continue;
    figure->thing().turn(given(2, 0.5));
    figure->thing().place(vec3(0, float(kind.look.floats), 0));
    const auto act = [&](std::string_view name, i64 seq, double seconds) {
      for (double t = 0; t < seconds; t += 0.01) {
        art.begin_frame();
        figure->pose({std::string(name), seq, 1, name != "death"}, 0.01);
        scene.step(0.01);
      }
    };
    act(name_of(kind.gait.idle), 0, 0.6);
    act(move[0], 1, move.size() > 1 ? to_real(move[1]) : 0.3);
    const draw::Box box = figure->thing().box();
    const float seen = float(given(3, 1.25 * std::max(box.size().y, 0.8f * std::max(box.size().x, box.size().z))));
    view.camera.angle = 24;
    view.camera.to = {0, seen * 0.42f, 0};
    view.camera.at = {0, seen * float(given(4, 0.62)), seen * 2.2f};
    scene.watched = view.camera.at;
    scene.followed_size = 0;
    for (int k = 0; k < 2; ++k) view.draw(scene);
    view.show();
    const Pixels one = halved(drawn_pixels(WIDTH * 2, HEIGHT * 2));
    for (int y = 0; y < HEIGHT; ++y) std::copy_n(&one.rgba[size_t(y * WIDTH * 4)], WIDTH * 4, sheet.at(i % columns * WIDTH, i / columns * HEIGHT + y));
  }
  return write_whole(words[1], write_jpeg(sheet, 90)) ? 0 : 1;
}
