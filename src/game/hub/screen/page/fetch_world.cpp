// How the world comes to a browser: its files, then one model after the other, so that the door's window never stands still for long.
#include "engine/page/page.h"
#include "game/door/screen/entry.h"
#include "game/door/screen/load_screen.h"
#include "game/fight/effects/screen/floats.h"
#include "game/hub/regions/screen/crossing.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/scenery.h"

Task<> Screen::fetch_world() {
  loading.reset();
  for (Later<bool> valley = main.files.bring("valley.tar"); !valley.here(); co_await next_step()) connection.status = fill("Aduc lumea... %d%%", page::percent());
  connection.status = "Pregătesc lumea...";
  ui.read_letters();
  dress(art);
  for (const char* folder : {"assets/village", "assets/world"})
    for (const auto& file : std::filesystem::directory_iterator(main.files.folder() / folder))
      if (file.path().extension() == ".glb") art.soon(folder + ("/" + file.path().filename().string()));
  for (; art.busy(); co_await next_step()) art.step(4);
  Work work;
  main.build(work);
  for (; work.step(30); co_await next_step()) {}
  auto land = std::make_unique<Scenery>(work, scene, main.world);
  for (; work.step(30); co_await next_step()) {}
  scenery = std::move(land);
  co_await next_step();
  scene.lamps();  // who asks for them has everything put in its place
  co_await next_step();
  art.send();
  Floats::warm(*this);
  std::vector<draw::PicturePtr> worn;  // large ones, which `make_world` wants all at once
  for (const char* name : {"trim", "glow"}) {
    co_await next_step();
    worn.push_back(art.picture(std::string("assets/people/") + name + ".png"));
  }
  co_await next_step();
  make_world();
  art.lighten();
  for (int ready = 0; ready < 2; ready = art.looks.made > 0 ? 0 : ready + 1) co_await next_step();  // closed and open
  entry->crossing->begin();
  connection.begin();
  co_await main.files.bring("rest.tar");
  ui.read_letters();
}
