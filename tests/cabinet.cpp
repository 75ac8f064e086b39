// Files that all programs of a divided world change.
#include "game/hub/realm/cabinet.h"
#include <gtest/gtest.h>
#include <set>
#include "support/folder.h"

namespace {
struct Purse {
  i64 kreds = 0;
  static void fields(auto& r, auto&& f) { f("kreds", r.kreds, 0, 1000); }
};
struct Gate {  // another feature's part of the same file
  std::string banner;
  static void fields(auto& r, auto&& f) { f("banner", r.banner, 20); }
};
template <class T> T awaited(Later<T> answer) {
  while (!answer.here()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return answer.take();
}
}  // namespace

TEST(Cabinet, NoChangeIsLostWhoeverMakesIt) {
  Folder folder;
  Main vale({"--server"}, folder.path), jungla({"--server"}, folder.path);
  const Cabinet<Purse> here(vale, "camps"), there(jungla, "camps");
  const Cabinet<Gate> gates(jungla, "camps");
  EXPECT_FALSE(awaited(here.read("ana#0")));
  std::vector<Later<std::optional<i64>>> all;
  for (int i = 0; i < 60; ++i) {
    all.push_back((i % 2 ? here : there).change("ana#0", [](Purse& p) { return ++p.kreds; }));
    gates.change("ana#0", [i](Gate& g) { return g.banner = std::to_string(i), true; });
  }
  std::set<i64> answers;
  for (auto& one : all) answers.insert(awaited(one).value_or(0));
  EXPECT_EQ(std::pair(answers.size(), *answers.rbegin()), std::pair(size_t(60), i64(60)));
  EXPECT_TRUE(awaited(gates.change("ana#0", [](Gate& g) { return g.banner = "lup", true; })));
  EXPECT_EQ(awaited(here.read("ana#0"))->kreds, 60) << "what another feature keeps there stays";

  awaited(there.change("ion#2", [](Purse& p) { return p.kreds = 7; }));
  EXPECT_EQ(awaited(here.all()).size(), 2u);
  const auto more = [](Purse& p) { return ++p.kreds; };
  vale.data.full = true;
  EXPECT_FALSE(awaited(here.change("ana#0", more)));
  EXPECT_EQ(awaited(there.read("ana#0"))->kreds, 60);
  const auto file = folder.path / "camps/ana_0.json";
  write_whole(file, "{\"kreds\": 6");
  EXPECT_FALSE(awaited(there.change("ana#0", more)));
  EXPECT_EQ(read_file(file).text, "{\"kreds\": 6") << "a damaged file isn't written over";
  const Cabinet<Purse> anew(jungla, "camps", CabinetFolder::SET_ASIDE);
  EXPECT_EQ(awaited(anew.change("ana#0", more)), 1);
  int aside = 0;
  for (const auto& f : std::filesystem::directory_iterator(folder.path / "camps"))
    aside += f.path().string().starts_with(file.string() + ".") && read_file(f.path()).text == "{\"kreds\": 6";
  EXPECT_EQ(aside, 1);
}
