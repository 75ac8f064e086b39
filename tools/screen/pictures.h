// What the tools share that draw people and monsters side by side, or the game in successive pictures.
#pragma once
#include <filesystem>
#include "engine/base/arguments.h"
#include "engine/base/text.h"
#include "engine/draw/view.h"
#include "engine/files/store.h"
#include "engine/window/pixels.h"

/// Pictures of one size.
inline Pixels side_by_side(const std::vector<Pixels>& all, int columns) {
  const int w = all[0].width, h = all[0].height, rows = (int(all.size()) + columns - 1) / columns;
  Pixels sheet{w * columns, h * rows, std::vector<u8>(size_t(w * columns * h * rows) * 4, 255)};
  for (size_t i = 0; i < all.size(); ++i)
    for (int y = 0; y < h; ++y) std::copy_n(&all[i].rgba[size_t(y * w) * 4], w * 4, sheet.at(int(i) % columns * w, int(i) / columns * h + y));
  return sheet;
}

/// Evening light on a dark floor.
class Podium {
 public:
  explicit Podium(draw::Art& art) : scene(art), floor(scene.add(art.shape(draw::plane(vec2(60)), draw::Material("plain", {{"tint", Color(0.16, 0.15, 0.13)}})))) {
    scene.air = draw::evening();
    scene.air.sun_way = {0.45f, 0.6f, 0.75f};
    scene.air.sun_light = vec3(1.0f, 0.9f, 0.78f) * 3.5f;
    scene.air.fog_thick = 0;
  }
  /// As the camera sees it; the view is twice as large as the picture.
  Pixels picture(draw::View& view) {
    scene.watched = view.camera.at;
    scene.followed_size = 0;
    for (int i = 0; i < 2; ++i) view.draw(scene);
    view.show();
    return halved(drawn_pixels(int(view.size().x), int(view.size().y)));
  }
  draw::Scene scene;

 private:
  draw::Piece floor;
};

/// tool folder --switches: where the pictures go and how large they are.
struct Series {
  Series(int count, char** words) : folder(words[1]) {
    args.all.assign(words + 2, words + count);
    std::filesystem::create_directories(folder);
    const std::string text = args.text("--size=", "960x540");
    const auto sides = split(text, 'x');
    width = int(to_real(sides[0])), height = int(to_real(sides.back()));
  }
  void save(const draw::View& view, const std::string& name) const { write_whole((folder / (name + ".jpg")).string(), write_jpeg(view.pixels(), 90)); }

  Arguments args;
  std::filesystem::path folder;
  int width = 0, height = 0;
};
