// How the world comes to a browser: bit by bit, so that the door's window never stands still for long, and each bit as soon as what it
// needs is here.
#include "engine/page/page.h"
#include "game/door/screen/entry.h"
#include "game/door/screen/load_screen.h"
#include "game/fight/effects/screen/floats.h"
#include "game/hub/regions/screen/crossing.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/classes.h"
#include "game/things/items/screen/item_prop.h"

static Task<> tell_coming(Screen& screen, Later<bool> valley) {
  for (; !valley.here(); co_await next_step()) screen.connection.status = phrase("Aduc lumea... %d%%", page::percent());
  screen.connection.status = "Pregătesc lumea...";
}

Task<> Screen::fetch_world() {
  const Later<bool> program = main.files.bring("world.wasm"), first = main.files.bring("ground.tar"), valley = main.files.bring("valley.tar");
  tasks.run(tell_coming(*this, valley));
  const auto share = [this] { return clamp(500 * tasks.dt(), 20, 250); };  // milliseconds of a turn; where pictures take long anyway, as much
  for (; !program.here(); co_await next_step()) {}
  Work land, ground, rest;
  main.build(land);
  for (; land.step(share()); co_await next_step()) {}
  for (; !first.here(); co_await next_step()) {}
  auto made = std::make_unique<Scenery>(ground, rest, scene, main.world);
  for (; ground.step(share()); co_await next_step()) {}
  choose_quality();
  for (; !valley.here(); co_await next_step()) {}
  for (const char* folder : {"assets/village", "assets/world"})
    for (const auto& file : std::filesystem::directory_iterator(main.files.folder() / folder))
      if (file.path().extension() == ".glb") art.soon(folder + ("/" + file.path().filename().string()));
  for (; art.busy(); co_await next_step()) art.step(share());
  for (; rest.step(share()); co_await next_step()) warming = 2;
  main.files.bring("assets/outfits/set_red.glb");  // a newcomer is seen at once, however much is still to come
  for (const ClassRow& c : CLASSES) main.files.bring(items::model_file(c.start_weapon));
  const Later<bool> others = main.files.bring("rest.tar");  // before all that comes by itself once somebody looks round
  scenery = std::move(made);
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
  for (; !others.here(); co_await next_step()) {}
  ui.read_letters();
  // What is large there was only needed to build with.
  std::vector<std::string> built_with;
  for (const char* folder : {"assets/village", "assets/world", "ui/fonts"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(main.files.folder() / folder))
      if (file.is_regular_file() && file.file_size() > 50'000) built_with.push_back(file.path().lexically_relative(main.files.folder()).string());
  for (const std::string& name : built_with) main.files.let_go(name);
}
