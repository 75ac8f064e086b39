// Somebody goes into an expedition as players do: by the key "talk" and the window at its entrance.
#include <gtest/gtest.h>
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/land/places/expeditions/props.h"
#include "game/trials/expeditions/expeditions.h"
#include "game/trials/expeditions/screen/prompts.h"
#include "support/home.h"

TEST(ExpeditionView, LeadsInAndOpensTheGates) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.player(home.screen->main.me());
  ana.level = 60;
  const auto stand = [&](const dvec3& at) {
    ana.put(vec3(at + dvec3(0, 0.2, 0)));
    EXPECT_TRUE(home.until([&] { return distance(home.screen->player->position(), ana.position()) < 1; }, 5));
  };
  stand(EXPEDITIONS[0].entry + dvec3(0, 0, 2));
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.sees("Intră solo"));
  home.press("Intră solo");
  Expeditions& all = home.server.services.need<Expeditions>();
  ASSERT_TRUE(home.until([&] { return all.of(ana) != nullptr; }, 5));
  ExpeditionCopy& copy = *all.of(ana);
  const auto open = [&](int gate) { return home.screen->main.world.is_open("expedition", expeditions::gate(copy.slot, gate)); };
  home.frame(10);
  EXPECT_FALSE(open(0));
  stand(expeditions::console(copy.slot, 0) + dvec3(0, 0, 2));
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.until([&] { return copy.run.troop.up() > 0; }, 5));
  for (Monster* m : std::vector(copy.run.troop.all())) m->fall(ana);
  EXPECT_TRUE(home.until([&] { return open(0); }, 5));
  EXPECT_FALSE(open(1));
  stand(expeditions::way_out(copy.slot));
  ana.hurt_at = -100;
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.sees("Revino la intrare"));
  home.press("Revino la intrare");
  EXPECT_TRUE(home.until([&] { return expeditions::entrance(dvec3(home.screen->player->position())) == 0; }, 5));
  EXPECT_TRUE(copy.run.ready());
}

TEST(ExpeditionView, AsksOnlyForWhatIsStillToDo) {
  for (int slot = 0; slot < expeditions::COPIES; slot += expeditions::SLOTS) {
    const dvec3 device = expeditions::device(slot, 0);
    const auto line = [&](const s_expedition& run) { return prompt_line(device, slot, &run, false); };
    const s_expedition waits{.slot = slot}, dark{.slot = slot, .begun = true, .fights = true}, lit{.slot = slot, .begun = true, .fights = true, .device = true};
    EXPECT_TRUE(line(waits).starts_with("G la ")) << line(waits);
    EXPECT_TRUE(line(dark).starts_with("G ")) << line(dark);
    EXPECT_FALSE(line(lit).starts_with("G ")) << line(lit);
  }
}

TEST(ExpeditionRooms, ShowNothingSolidBesideWhatBarsTheWay) {
  const ProgramFiles files;
  std::map<std::string, draw::LoadedModel> models;
  for (int i = 0; i < int(std::size(EXPEDITIONS)); ++i) {
    std::vector<Prop> all = props(i);
    for (const Prop& p : entrance(i)) all.push_back(p);
    for (const Prop& p : all) {
      if (!p.form || p.hangs || p.block.x == 0) continue;
      const std::string name = p.form, file = "assets/" + std::string(name.starts_with("sn_") ? "subnet/" : "expeditions/") + name + ".glb";
      if (!models.contains(name)) models[name] = draw::read_model(files.read(file).text, file);
      ASSERT_FALSE(models[name].parts.empty()) << name;
      double reach_x = 0, reach_z = 0;  // how far from its middle it goes, from the knee to the head
      const mat4 turned = glm::mat4_cast(glm::angleAxis(float(p.turn), vec3(0, 1, 0)));
      for (const auto& part : models[name].parts)
        for (const auto& surface : part.levels[0].surfaces)
          for (size_t t = 0; t < surface.mesh.triangles.size(); ++t) {
            const auto corner = [&](size_t k) { return vec3(turned * vec4(vec3(part.at * vec4(surface.mesh.corners[surface.mesh.triangles[k]].place, 1)) * vec3(p.scale), 1)); };
            const vec3 from = corner(t), to = corner(t % 3 == 2 ? t - 2 : t + 1);
            for (int step = 0; step <= 12; ++step)
              if (const vec3 at = mix(from, to, step / 12.f); at.y > 0.5 && at.y < 1.9) {
                reach_x = std::max(reach_x, std::abs(double(at.x)));
                reach_z = std::max(reach_z, std::abs(double(at.z)));
              }
          }
      const double out = std::max(reach_x - p.block.x / 2, reach_z - p.block.z / 2);
      const double air = std::max(p.block.x / 2 - reach_x, p.block.z / 2 - reach_z);
      EXPECT_LT(out, 0.2) << EXPEDITIONS[i].id << ": " << name << " at " << p.at.x << ", " << p.at.z << " is walked into, reaches " << reach_x << " x " << reach_z;
      EXPECT_LT(air, 0.45) << EXPEDITIONS[i].id << ": " << name << " at " << p.at.x << ", " << p.at.z << " bars more than one sees, reaches " << reach_x << " x " << reach_z;
    }
  }
}
