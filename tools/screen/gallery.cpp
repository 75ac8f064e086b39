// Every widget, painter, material, light and particle form, to be looked at.
//   gallery                      in a window: ← → turn the page
//   gallery --shots=folder       saves each page as a picture; SDL_VIDEODRIVER=offscreen needs no display
//   gallery --sheet=file.jpg     saves them together, half as large, two in a row; with --columns=3 a quarter as large
//   gallery --page=name          only the pages whose name begins so
#include "gallery/pages.h"
#include "pictures.h"
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "engine/window/pixels.h"
#include "gallery/widgets.h"
#include "gallery/world.h"

int main(int argc, char** argv) {
  const auto given = [&](std::string_view name) -> std::string {
    for (int i = 1; i < argc; ++i)
      if (std::string_view(argv[i]).starts_with(name)) return argv[i] + name.size();
    return {};
  };
  const std::string shots = given("--shots="), sheet = given("--sheet="), only = given("--page=");
  const bool saves = !shots.empty() || !sheet.empty();
  // Without a display a window never grows beyond its first size.
  const auto window = Window::open({.title = "Gallery", .width = saves ? 1920 : 1280, .height = saves ? 1080 : 720, .hidden = saves});
  if (!window) return 1;
  window->resize(1280, 720);
  const ProgramFiles files;
  Gallery gallery{*window, files, {}};
  std::vector<world_pages::Spot> looks;
  const std::string wanted = given("--look=");
  for (const std::string_view look : split(wanted, ';')) {
    std::vector<float> n;
    for (const std::string_view part : split(look, ',')) n.push_back(float(to_real(part)));
    if (n.size() == 7) looks.push_back({phrase("look%d", looks.size() + 1), n[0], {n[1], n[2], n[3]}, {n[4], n[5], n[6]}});
  }
  add_world(gallery, looks);
  add_widgets(gallery);
  if (!only.empty()) std::erase_if(gallery.pages, [&](const Page& p) { return !p.name.starts_with(only); });
  if (gallery.pages.empty()) return say_error("no such page"), 1;

  const int columns = std::clamp(int(to_real(given("--columns="))), std::min(2, int(gallery.pages.size())), 8);
  size_t at = 0;
  std::vector<Pixels> small;
  for (double time = 0;; time += 1.0 / 60) {
    while (auto e = window->next()) {
      if (e->kind == Event::CLOSE || (e->kind == Event::KEY && e->key == KEY_ESCAPE)) return 0;
      if (e->kind == Event::KEY && e->down && e->key == KEY_RIGHT) {
        at = (at + 1) % gallery.pages.size();
        time = 0;
      } else if (e->kind == Event::KEY && e->down && e->key == KEY_LEFT) {
        at = (at + gallery.pages.size() - 1) % gallery.pages.size();
        time = 0;
      } else if (gallery.pages[at].hear)
        gallery.pages[at].hear(*e);
    }
    const Page& page = gallery.pages[at];
    page.draw(time);
    if (!saves) {
      window->show_picture();
      continue;
    }
    if (time < page.settled) continue;
    const vec2 size = window->size();
    const Pixels picture = drawn_pixels(int(size.x), int(size.y));
    const std::string name = shots + "/" + page.name + ".png";
    if (!shots.empty() && !write_whole(name, write_png(picture))) return say_error("can't write %s", name), 1;
    say("%s", page.name);
    if (!sheet.empty()) small.push_back(columns > 2 ? halved(halved(picture)) : halved(picture));
    if (++at == gallery.pages.size()) return sheet.empty() || write_whole(sheet, write_jpeg(side_by_side(small, columns), columns > 2 ? 75 : 60)) ? 0 : 1;
    time = 0;
  }
}
