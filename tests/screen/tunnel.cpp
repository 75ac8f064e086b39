// One sees of the tunnel to Cybercity what one runs into, and never the cuts in the mountains that hold it and the crypt.
#include "game/land/scenery/screen/tunnel.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/land/ground/world.h"
#include <gtest/gtest.h>

TEST(Tunnel, NothingSeenStandsWhereOneWalks) {
  constexpr double HAND = 0.16, CHIN = 2.5, SHOE = 0.2;
  const ProgramFiles files;
  int seen = 0;
  for (const char* name : {"assets/world/tunnel.glb", "assets/world/tunnel_valley.glb", "assets/world/tunnel_city.glb"})
    for (const draw::LoadedModel::Part& part : draw::read_model(files.read(name).text, name).parts) {
      const bool mouth = part.name == "mouth";
      if (!mouth && part.name != "a" && part.name != "b" && part.name != "rib") continue;
      for (const auto& surface : part.levels[0].surfaces)
        for (const draw::Corner& c : surface.mesh.corners)
          if (c.place.y > SHOE && c.place.y < CHIN) {
            ++seen;
            EXPECT_GT(std::abs(mouth ? c.place.x : c.place.z), Lands::TUNNEL_W - HAND) << name << " " << part.name << " at " << c.place.x << " " << c.place.y << " " << c.place.z;
          }
    }
  EXPECT_GT(seen, 500);
}

TEST(Tunnel, MountainsAreWholeOverCaves) {
  World world;
  build_world(world, ProgramFiles(), {.server = false});
  const Ground& ground = world.ground;
  const Mountain mountain = over_caves(ground);
  int cut = 0, crypt = 0;
  for (i64 j = 0; j < Ground::GRID; ++j)
    for (i64 i = 0; i < Ground::GRID; ++i) {
      const size_t n = size_t(j * Ground::GRID + i);
      const double x = double(i) * Ground::CELL - Ground::HALF, z = double(j) * Ground::CELL - Ground::HALF;
      if (mountain.heights[n] == ground.heights[n] || ground.crypt.local({x, 0, z}).z == CryptShape::MOUTH_Z) continue;  // before the crypt's door it is level
      ++cut;
      const bool over_crypt = ground.crypt.in_cave(x, z) || ground.crypt.cut_here(x, z);
      crypt += over_crypt;
      EXPECT_GT(mountain.heights[n], over_crypt ? ground.crypt.floor + CryptShape::H + 1 : ground.lands.tunnel_height(x, z) + Lands::TUNNEL_H + 1) << x << " " << z;
    }
  EXPECT_GT(cut - crypt, 300);
  EXPECT_GT(crypt, 500);
}
