#include "engine/base/log.h"
#include "game/hub/measure/screen/census.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr size_t ROWS = 25;

std::string shadow_of(const draw::Standing& s) {
  if (!s.casts) return "";
  const std::string file = mesh_file(*s.shape);
  if (s.copies) return "MM:" + file + "/" + name_of(s, 16);
  return file.empty() ? holder_of(s, 40) : file;
}
}  // namespace

Task<> shadow_census(Screen& screen, std::shared_ptr<Turns> turns) {
  const auto mine = co_await turns->turn();
  const Cost all = co_await measured(screen);
  const Groups kinds = groups_of(screen.scene, shadow_of);
  std::vector<Dear> rows;
  for (const auto& [kind, group] : kinds) {
    const Cost c = co_await cost_of(screen, group, draw::LeftOut::SHADOW);
    rows.push_back({c.shadow, phrase("%s (x%d)", kind, group.size())});
  }
  say("SHADOWCENSUS all=%d kinds=%d", all.shadow, kinds.size());
  for (const Dear& row : dearest(std::move(rows), ROWS)) say("SHADOWCENSUS %8d %s", row.cost, row.told);
}
