// Simpler forms of meshes: which are kept, which fit, what throws the shadow.
#include "engine/draw/tiers.h"
#include "engine/base/text.h"
#include "engine/files/program.h"
#include "support/folder.h"
#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

using namespace draw;

/// Errors and numbers of indices of a surface of 10,000.
using Sizes = std::vector<std::pair<double, size_t>>;
static Tiers tiers(const Sizes& all) {
  Tiers t;
  for (const auto& [error, count] : all) t.push_back({error, std::vector<u32>(count)});
  return t;
}

TEST(Tiers, FineOnesOfItsOwnStayAndMadeOnesFollow) {
  const Sizes own{{0.01, 8000}, {0.04, 5000}, {0.08, 3000}};
  const struct { Sizes own, made, both; } CASES[] = {
      {own, {{0.03, 2000}}, {{0.01, 8000}, {0.04, 5000}, {0.0425, 2000}}},
      {own, {{0.05, 5000}, {0.1, 6000}, {0.2, 21}}, own},  // none has fewer triangles and is still worth a level
      {{}, {{0.02, 10000}, {0.02, 4000}, {0.02, 1000}}, {{0.02, 4000}, {0.0215, 1000}}},
  };
  for (const auto& c : CASES) {
    const Tiers t = fitted(10000, tiers(c.own), tiers(c.made));
    ASSERT_EQ(t.size(), c.both.size());
    for (size_t i = 0; i < t.size(); ++i) {
      EXPECT_NEAR(t[i].error, c.both[i].first, 1e-9);
      EXPECT_EQ(t[i].triangles.size(), c.both[i].second);
    }
  }
}

TEST(Tiers, ThinnedMeshesStayWithinTheirError) {
  const Mesh ball = sphere(1, 2, 60, 30);
  for (const auto& [error, share] : {std::pair(0.01, 0.6), {0.1, 0.1}}) {
    const Mesh m = simpler(ball, error);
    EXPECT_LT(double(m.triangles.size()), share * double(ball.triangles.size()));
    ASSERT_GT(m.triangles.size(), 30u);
    for (size_t i = 0; i < m.triangles.size(); i += 3) {
      const vec3 middle = (m.corners[m.triangles[i]].place + m.corners[m.triangles[i + 1]].place + m.corners[m.triangles[i + 2]].place) / 3.f;
      EXPECT_NEAR(glm::length(middle), 1, error * 2);
    }
  }
  Mesh shingles = box({4, 0.2f, 4});  // loose parts lie on a slab: those that nobody sees go too
  for (int i = 0; i < 100; ++i) shingles.join(box({0.3f, 0.02f, 0.3f}), glm::translate(mat4(1), vec3(i % 10 * 0.4f - 1.8f, 0.105f, i / 10 * 0.4f - 1.8f)));
  EXPECT_LE(simpler(shingles, 0.05).triangles.size(), shingles.triangles.size() / 2);
}

TEST(Tiers, HeavyMeshesThrowTheShadowOfALighterForm) {
  const Mesh light = sphere(0.5, 1, 49, 25), heavy = sphere(0.5, 1, 50, 25);  // 2,450 and 2,500 triangles
  EXPECT_TRUE(shadow_forms({&light}).empty());
  const Tiers forms = shadow_forms({&heavy});
  ASSERT_FALSE(forms.empty());
  EXPECT_LE(forms[0].triangles.size(), heavy.triangles.size() * 8 / 10);
  EXPECT_LE(forms.back().error, 0.05);
  Mesh crates;  // nothing of them can be spared
  for (int i = 0; i < 300; ++i) crates.join(box(), glm::translate(mat4(1), vec3(i % 7 * 3, i / 7 % 7 * 3, i / 49 * 3)));
  EXPECT_TRUE(shadow_forms({&crates}).empty());
}

TEST(Tiers, ShippedOnesMustFitTheMesh) {
  Folder folder;
  const Mesh ball = sphere(1, 2, 40, 20);
  const std::vector<Tiers> made = thinned({&ball});
  const Bytes file = pack_tiers(made);
  const std::string text(file.begin(), file.end());
  const size_t corners = ball.corners.size();
  std::filesystem::create_directories(folder.path / "lod");
  ASSERT_TRUE(write_whole(folder.path / "lod/ball", text));
  ASSERT_TRUE(write_whole(folder.path / "lod/cut", text.substr(0, text.size() / 2)));
  const std::string index = phrase(R"({"a::ball": ["ball", %d], "a::cut": ["cut", %d], "a::lost": ["lost", %d], "a::odd": 7})", corners, corners, corners);
  ASSERT_TRUE(write_whole(folder.path / "lod/index.json", index));
  const ProgramFiles files(folder.path);
  const ShippedTiers shipped(files, "lod");

  const auto here = shipped.of("a::ball", {corners});
  ASSERT_TRUE(here);
  ASSERT_EQ((*here)[0].size(), made[0].size());
  EXPECT_EQ((*here)[0][1].triangles.size(), made[0][1].triangles.size());
  EXPECT_FALSE(shipped.of("a::ball", {corners + 1})) << "the model was changed since";
  EXPECT_FALSE(shipped.of("a::ball", {corners - 1, 1})) << "as many corners, on other surfaces";
  for (const char* name : {"a::cut", "a::lost", "a::odd", "a::none"}) EXPECT_FALSE(shipped.of(name, {corners})) << name;
  EXPECT_FALSE(read_tiers(text, {corners / 2})) << "its triangles have no such corners";
}
