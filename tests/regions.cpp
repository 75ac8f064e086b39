// The programs of a divided world: their names and ports, and whose a place is.
#include "game/hub/regions/programs.h"
#include <gtest/gtest.h>
#include <set>
#include "game/land/ground/ground.h"

TEST(Regions, EachProgramHasItsNameAndPort) {
  using namespace regions;
  EXPECT_EQ(Channels().text(), "vale:2,jungla:2,cyber:2,basm:2,terminal:1");
  EXPECT_EQ(Channels("vale:4,jungla:9,marte:3,basm:x").text(), "vale:4,jungla:8,cyber:2,basm:1,terminal:1");
  const Channels most("8");
  const std::vector<std::string> all = most.programs();
  std::set<i64> ports;
  for (const std::string& program : all) {
    EXPECT_EQ(prog(land_of(program), chan_of(program)), program);
    ports.insert(offset_of(program));
  }
  EXPECT_EQ(ports.size(), 40u) << "no two share a port";
  EXPECT_FALSE(ports.count(100)) << "where they talk to each other";
  const struct { const char* program; i64 offset; const char* name; } CASES[] = {
      {"vale", 0, "Vale CH1"}, {"cyber4", 25, "Cybercity CH4"}, {"jungla2", 7, "Jungla CH2"}, {"terminal2", 12, "Districtul 77 CH2"}, {"basm3", 63, "Nouă Hotare CH3"}};
  for (const auto& c : CASES) {
    EXPECT_EQ(offset_of(c.program), c.offset);
    EXPECT_EQ(name_of(c.program), c.name);
  }
}

TEST(Regions, ABorderKeepsWhoStandsOnIt) {
  Ground ground;
  Work work;
  ground.set_up(work);
  work.finish();
  const dvec2 gorge = mix(Lands::GORGE_A, Lands::GORGE_B, 0.5), tunnel = mix(Lands::TUNNEL_A, Lands::TUNNEL_B, 0.6);
  const struct { dvec2 at; const char *now, *whose; } CASES[] = {
      {{2, 16}, "", "vale"},          {Lands::JUNGLE, "vale", "jungla"}, {Lands::CYBER, "", "cyber"},
      {gorge, "vale", "vale"},        {gorge, "jungla", "jungla"},       {tunnel, "vale", "cyber"},
      {{-406, -372}, "terminal", "terminal"}, {{-406, -372}, "cyber", "cyber"}, {{-760, -372}, "", "terminal"},
      {{864, -288}, "vale", "basm"},  {{308, 5}, "basm", "basm"},        {{308, 5}, "vale", "vale"},
      {{0, 264}, "vale", "vale"},     {{0, 264}, "jungla", "jungla"},    {{8000, -500}, "", "cyber"},
      {{12000, 0}, "cyber", "vale"},
  };
  for (const auto& c : CASES) EXPECT_EQ(regions::region_of(ground, {float(c.at.x), 0, float(c.at.y)}, c.now), c.whose) << c.at.x << ", " << c.at.y << " from " << c.now;
}
