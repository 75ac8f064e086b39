#include "game/academy/standing/screen/rank_tags.h"
#include "game/academy/link/messages.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/ui/hud/screen/hud.h"

void add_rank_tags(Screen& s) {
  const auto labels = std::make_shared<std::map<i64, std::string>>();  // by peers; also of those who have left
  s.main.calls.on<s_ranks>([labels](Peer, const s_ranks& m) { for (const auto& [peer, label] : m.labels) (*labels)[peer] = label; });
  s.forgets.add([labels] { labels->clear(); });
  const auto tag = [labels](const Player& p, size_t part) {
    const auto his = labels->find(p.id);
    const auto parts = his == labels->end() ? std::vector<std::string_view>() : split(his->second, '|');
    return part < parts.size() ? parts[part] : std::string_view();
  };
  s.hud->tags.add(Hud::RANK, [&s, tag](const Player& p) -> std::optional<Tag> {
    const std::string_view rank = tag(p, 0);
    return rank.empty() ? std::nullopt : std::optional(Tag{phrase("▸ %s · V77", s.ui.t(rank)), {0.42, 0.9, 1}, 11});
  });
  s.hud->tags.add(Hud::RANK, [&s, tag](const Player& p) -> std::optional<Tag> {
    const std::string_view title = tag(p, 1);
    return title.empty() ? std::nullopt : std::optional(Tag{phrase("◆ %s", s.ui.t(title)), {0.75, 0.97, 1}, 11});
  });
}
