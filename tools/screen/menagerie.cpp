// Monsters as the game draws them, each of its kind and of its size.
//   menagerie folder                        their small pictures: assets/ui/mobs/ holds these; PORTRAITS_ONLY=wolf,boar: of a few
//   menagerie out.jpg COLUMNS who ...       side by side. who: kind/move@seconds/facing/metres seen/height of the eye
//   menagerie out.jpg 6 slime/lunge@0.3/0.4 troll/sk_heavy@0.8
#include <cstdlib>
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/fight/monster/screen/portraits.h"
#include "pictures.h"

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

  const int columns = std::atoi(words[2]), all = count - 3;
  draw::View view(art, WIDTH * 2, HEIGHT * 2, {}, false);
  std::vector<Pixels> pictures;
  for (int i = 0; i < all; ++i) {
    const auto part = split(std::string_view(words[i + 3]), '/');
    const Kind& kind = kind_of(part[0]);
    const auto move = split(part.size() > 1 ? part[1] : name_of(kind.gait.idle), '@');
    const auto given = [&](size_t k, double otherwise) { return part.size() > k ? to_real(part[k]) : otherwise; };

    Podium podium(art);
    draw::Scene& scene = podium.scene;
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
    pictures.push_back(podium.picture(view));
  }
  return write_whole(words[1], write_jpeg(side_by_side(pictures, columns), 90)) ? 0 : 1;
}
