// What a hundred monsters in view cost the processor in each frame, the drawing of pixels left out: their reports are taken in,
// they walk, strike and glide, and the view draws them on a bare ground; then forty players in different gear come into view within
// a second, and a hundred more stand among them.
// SDL_VIDEODRIVER=offscreen monsters [frames [folder]]    folder: for pictures of the whole crowd, from near to far
#include <cstdio>
#include <filesystem>
#include "../clocks.h"
#include "engine/draw/view.h"
#include "engine/files/store.h"
#include "engine/window/window.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/hub/main.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"

// Measures the processor time of one thread for frames of the view, in stages that build on one
// another: an empty view, a hundred monsters, forty players who arrive one after another, then
// crowds of a hundred and of forty figures, plain and adorned. The monsters are fed with made-up
// reports through act(), which every later measurement calls again, so their cost is part of those
// numbers too. The scene stays dry until all timing is over; only with a folder given is it drawn
// in earnest, for pictures from four distances.
int main(int count, char** words) {
  // Must be more than 10, because the averages divide by frames - 9 and frames - 10.
  const int frames = count > 1 ? std::atoi(words[1]) : 600;
  const auto window = Window::open({.title = "monsters", .width = 1280, .height = 720});
  if (!window) return 1;
  Main main(Arguments{}, std::filesystem::temp_directory_path() / "ulmaro-bench-monsters");
  if (!main.build()) return 1;
  const Ground& ground = main.world.ground;
  draw::Art art(main.files);
  draw::Scene scene(art);
  draw::View view(art, 1280, 720);
  Mobs mobs(main, scene, false);

  constexpr const char* WHO[] = {"wolf", "boar", "bandit", "slime", "orc", "skeleton", "goblin", "zombie", "bear", "cultist", "ghost", "c_drone", "ro_santoader", "ro_omul_padurii", "ex_c_overmind", "fa_worker"};
  constexpr const char* DO[] = {"idle", "walk", "run", "bite"};
  std::vector<MobEntry> list;
  // Ten rows of ten: x runs from 30 to 66 and z from 60 to 105.
  for (int i = 0; i < 100; ++i) list.push_back({WHO[size_t(i) % std::size(WHO)], ground.on_ground({float(i % 10 * 4 + 30), 0, float(i / 10 * 5 + 60)}), 10});
  mobs.take(list);
  view.camera.at = ground.on_ground({48, 0, 44}, 9);
  view.camera.to = ground.on_ground({48, 0, 76});
  const auto report = [&](int frame) {
    // The index in list serves as the monster's number, so reports must follow the order that
    // mobs.take was given.
    for (size_t i = 0; i < list.size(); ++i) {
      MobRecord r{i64(i), ground.on_ground(list[i].home + vec3(std::sin(frame * 0.02 + double(i)), 0, std::cos(frame * 0.02)))};
      // Changes every 60 frames, and neighbours are one step apart, so all four actions are in
      // view at once.
      r.anim = DO[(size_t(frame) / 60 + i) % std::size(DO)];
      r.seq = frame / 60;
      r.facing = frame * 0.01;
      r.hp = r.max_hp = 1000;
      r.hp -= frame % 40 == int(i) % 40;
      r.alive = true;
      r.level = 10;
      mobs.know(r);
    }
  };

  const auto act = [&](int frame) {
    art.begin_frame();
    art.step(1.5);
    // Reports come in every second frame only; in the frames between, the figures have to move on
    // without news.
    if (frame % 2 == 0) report(frame);
    main.clock += 1 / 60.0;
    mobs.frame(view, 1 / 60.0);
  };

  // The game's own start: room for the land, and programs made behind the door's window.
  art.expect(1'800'000, 2'400'000);
  finish::expect(art);
  scene.dry = true;
  std::vector<double> empty, coming;  // milliseconds of frames before they come into view, and until all of them are there
  // At least 60 frames, and on until nothing is left to be made ahead, so that this work doesn't
  // fall into the frames with monsters.
  for (int f = 0; f < 60 || art.looks.made_ahead > 0; ++f) {
    const double began = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    art.begin_frame();
    art.step(1.5);
    scene.step(1 / 60.0);
    view.draw(scene);
    empty.push_back(milliseconds(CLOCK_THREAD_CPUTIME_ID) - began);
  }
  std::sort(empty.begin(), empty.end());

  double moving = 0, drawing = 0;
  int made = 0;
  // Frames go into coming until all hundred are alive, and only then does counted rise. Of the
  // counted ones the first nine are dropped as well, so 600 leave 591 to average.
  for (int f = 0, counted = 0; counted < frames; ++f) {
    const double began = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    act(f);
    const double moved = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    scene.step(1 / 60.0);
    view.draw(scene);
    const double drawn = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    if (made < 100) {
      made = int(mobs.alive());
      coming.push_back(drawn - began);
      continue;
    }
    if (++counted < 10) continue;
    moving += moved - began;
    drawing += drawn - moved;
  }
  const double rest = (moving + drawing) / (frames - 9);
  // Sorting from the back puts the longest first.
  std::sort(coming.rbegin(), coming.rend());
  std::printf("100 monsters: %.2f ms for reports and figures, %.2f ms for the view; %lld draws, %lld thousand triangles. "
              "While they came into view, the longest frames took",
              moving / (frames - 9), drawing / (frames - 9), (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
  for (size_t i = 0; i < std::min<size_t>(5, coming.size()); ++i) std::printf(" %.1f", coming[i]);
  std::printf(" ms, %.1f with all of them, %.1f with none\n", rest, empty[empty.size() / 2]);

  std::vector<std::unique_ptr<PlayerBody>> comers;
  coming.clear();
  // Runs until all forty are shown, which may take longer than the second in which they are added.
  for (size_t f = 0, shown = 0; shown < 40; ++f) {
    const double began = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    act(int(f));
    // Adds 40 in 60 frames: one at f = 0, the second at f = 2, the fortieth at f = 59.
    while (comers.size() < std::min<size_t>(40, f * 40 / 60 + 1)) {
      const size_t i = comers.size();
      Player& p = main.players.join(std::make_unique<Player>(main, Role::PUPPET, Peer(100 + i)));
      p.klass = CLASSES[i % std::size(CLASSES)].key;
      // Halving the index moves the race on only with every second player, so race and class don't
      // change in step.
      p.race = RACES[i / 2 % std::size(RACES)].key;
      Reported& r = p.pockets.of<Reported>();
      constexpr const char* SETS[] = {"s40_straja", "s65_prapad", "s85_legamant", "s40_legamant", "s65_straja",
                                      "s85_prapad", "s40_prapad", "s65_legamant", "s85_straja"};
      for (const char* slot : {"weapon", "armour", "gloves", "boots"})
        r.equip[slot] = phrase("%s_%s_%s+9*%d", SETS[i % std::size(SETS)], p.klass, slot, i % 4);
      constexpr const char *HELMETS[] = {"h_leather", "h_iron", "h_horn", "h_knight", "h_great", "h_dragon"},
                           *SHIELDS[] = {"s_wood", "s_iron", "s_knight", "s_tower", "s_dragon"};
      r.equip["helmet"] = HELMETS[i % std::size(HELMETS)];
      r.equip["shield"] = SHIELDS[i % std::size(SHIELDS)];
      r.last.position = ground.on_ground({float(i % 8 * 4 + 34), 0, float(i / 8 * 5 + 60)});
      p.put(r.last.position);
      comers.push_back(std::make_unique<PlayerBody>(p, scene, Placing::EACH_FRAME));
    }
    // Counted afresh in each frame, or bodies already shown would be added again.
    shown = 0;
    for (const auto& body : comers) {
      // No server reports these players, so the time of their last report is renewed by hand
      // before each frame.
      body->who->player()->pockets.of<Reported>().arrived = main.clock;
      body->frame(1 / 60.0, 1);
      shown += body->thing() && body->thing().shown();
    }
    scene.step(1 / 60.0);
    view.draw(scene);
    coming.push_back(milliseconds(CLOCK_THREAD_CPUTIME_ID) - began);
  }
  const size_t until = coming.size();
  std::sort(coming.rbegin(), coming.rend());
  std::printf("40 players came into view in %zu frames; the longest took", until);
  // Needs no check of the size, unlike the line for monsters: the fortieth player comes at f = 59,
  // so there are at least 60 frames.
  for (size_t i = 0; i < 5; ++i) std::printf(" %.1f", coming[i]);
  std::printf(" ms, half of them less than %.1f\n", coming[until / 2]);

  std::vector<std::unique_ptr<PlayerFigure>> people;
  bool adorned = false;  // all that can be bought and grafted is worn
  // Dresses everybody and tells whether all are shown and lack nothing. It goes through the whole
  // crowd even after one isn't ready, so that everyone's things are asked for in the same round;
  // the callers repeat it until it is true.
  const auto dressed = [&] {
    bool all = true;
    for (size_t i = 0; i < people.size(); ++i) {
      const ClassRow& klass = CLASSES[i % std::size(CLASSES)];
      const char* set[] = {"s40_straja", "s65_prapad", "s85_legamant"};
      BodyLook look{RACES[i % std::size(RACES)].key, klass.key};
      for (const char* slot : {"weapon", "armour", "gloves", "boots"}) look.equip[slot] = phrase("%s_%s_%s", set[i % 3], klass.key, slot);
      if (adorned) {
        const u32 n = u32(i);
        // Packs five numbers into one word without overlap: the largest values 7, 2, 13, 6 and 6
        // fit into the bits from 9, 14, 16, 20 and 23 on. For n = 8 they are 2, 2, 9, 3 and 3.
        look.cosmetics = (n % 7 + 1) << 9 | (n % 3) << 14 | (n % 13 + 1) << 16 | (n % 6 + 1) << 20 | (n % 6 + 1) << 23;
        for (size_t at = 0; at < 3; ++at) look.mutations.at[at] = {int(i + at) % 4, i64(i % 3) + 1};
      }
      people[i]->dress(look);
      all &= people[i]->figure.thing.shown() && !people[i]->wants(look);
    }
    return all;
  };
  for (int i = 0; i < 100; ++i) people.push_back(std::make_unique<PlayerFigure>(scene, art.model("assets/warrior.glb")));
  // This waiting isn't timed, so art.step gets 50 here instead of the 1.5 of a measured frame.
  do art.begin_frame(), art.step(50); while (!dressed());
  scene.watched = view.camera.at;
  // The larger number must come first: resize then only drops figures, whereas growing would add
  // empty pointers.
  for (const int many : {100, 40}) {
    for (const bool with : {false, true}) {
      people.resize(size_t(many));
      adorned = with;
      do art.begin_frame(), art.step(50); while (!dressed());
      double both = 0;
      for (int f = 0; f < frames; ++f) {
        const double began = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        act(f);
        // Players stand 2 beside and 2 behind the monsters' grid, so the two crowds mix. Every
        // third one strikes, the others run.
        for (size_t i = 0; i < people.size(); ++i)
          people[i]->pose(ground.on_ground({float(i % 10 * 4 + 32), 0, float(i / 10 * 5 + 62)}), f * 0.01, i % 3 ? "run" : "slash", 1, f / 40, 1 / 60.0);
        scene.step(1 / 60.0);
        view.draw(scene);
        if (f >= 10) both += milliseconds(CLOCK_THREAD_CPUTIME_ID) - began;
      }
      std::printf("With %d players%s: %.2f ms, %lld draws, %lld thousand triangles\n", many, with ? " in all their finery and grafts" : "",
                  both / (frames - 10), (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
    }
  }

  if (count < 3) return 0;
  scene.dry = false;
  scene.air = draw::evening();
  draw::Mesh land = draw::plane(vec2(160), 80, 80);
  // Moves the plane's middle to x 48, z 80, under the crowd, and lifts each corner to the ground.
  // The normals are found only after that, as they depend on the new heights.
  for (draw::Corner& c : land.corners) c.place = ground.on_ground(c.place + vec3(48, 0, 80));
  land.find_normals();
  const draw::Piece floor = scene.add(art.shape(land, draw::Material("plain", {{"tint", Color(0.16, 0.15, 0.13)}})));
  for (const int far : {3, 8, 16, 40}) {
    // The camera rises as it goes back, from 2.25 above the ground at 3 m to 11.5 at 40 m.
    view.camera.at = ground.on_ground({48, 0, 60 - far}, 1.5 + far * 0.25);
    view.camera.to = ground.on_ground({48, 0, 66}, 1);
    scene.watched = view.camera.at;
    for (size_t i = 0; i < people.size(); ++i) people[i]->pose(people[i]->figure.thing.at(), 0, "idle", 1, 0, 0.01);
    for (int i = 0; i < 2; ++i) view.draw(scene);
    write_whole(phrase("%s/crowd_%d.jpg", words[2], far), write_jpeg(view.pixels(), 92));
    std::printf("From %d m: %lld draws, %lld thousand triangles\n", far, (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
  }
}
