#include "game/things/bag/report.h"
#include <algorithm>
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

namespace {
/// A herd or an atlas is told anew only when it has changed. What is short is told each time: his screen may have foreseen it wrongly.
constexpr size_t LONG = 500;  // bytes
struct LongOnes { std::map<std::string, Bytes> told; };

Map news_of(Player& p) {
  Map all, news;
  p.main.kept.save(p.pockets, all, Audience::OWNER);
  for (Map::Row& row : all) {
    Packer packed;
    packed.put(row.value);
    if (packed.bytes.size() > LONG) {
      Bytes& told = p.pockets.of<LongOnes>().told[row.key];
      if (told == packed.bytes) continue;
      told = std::move(packed.bytes);
    }
    news.add(row.key, std::move(row.value));
  }
  return news;
}
}  // namespace

static s_inv report_of(Player& p) {
  s_inv r{p.bag.inv, p.bag.equip, {}};
  r.inv.resize(INV_SIZE);
  Map marks, news = news_of(p);
  for (const growth::Mark& m : growth::MARKS) marks.add(m.key, p.growth.*m.value);
  r.more.add("pots", to_value(p.bag.pots));
  r.more.add("mats", to_value(p.bag.mats));
  r.more.add("sk", to_value(p.growth.sk_lv));
  r.more.add("st", std::move(marks));
  r.more.add("path", p.growth.path);
  r.more.add("sub", p.growth.subclass);
  r.more.add("slot", p.slot);
  r.more.add("hacker", p.main.accounts && p.main.accounts->unlocked(p.account, "hacker"));
  r.more.add("dura", to_value(p.bag.dura));
  for (Map::Row& row : news) r.more.add(row.key, std::move(row.value));
  return r;
}

BagReports::BagReports(Main& main) : main(main) {
  main.characters->entered.add(Characters::HELLO, [this](Player& p) { add(p); });
}
void BagReports::add(Player& p) {
  if (p.is_bot() || std::any_of(due.begin(), due.end(), [&](const Ref<Player>& other) { return other.get() == &p; })) return;
  due.push_back(p);
}
void BagReports::send() {
  for (Ref<Player>& p : std::exchange(due, {})) if (p) main.calls.send(p->id, report_of(*p));
}

void tell_bag(Player& p) {
  if (BagReports* reports = p.main.services.find<BagReports>()) reports->add(p);
}
