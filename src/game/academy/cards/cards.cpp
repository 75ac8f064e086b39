#include "game/academy/cards/cards.h"
#include "engine/base/contains.h"
#include "engine/base/random.h"
#include "game/academy/cards/messages.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"

Cards Cards::clean(const Value& from) {
  Cards c{.device = from["dev"].whole() == 1, .done = std::max<i64>(0, from["done"].whole()), .pocket = from["pocket"].whole() == 1};
  for (const Value& card : from["cards"].list())
    if (card.list().size() == 2 && c.held.size() < MOST) c.held.push_back({std::clamp<i64>(card.list()[0].whole(), 0, 2), card.list()[1].whole()});
  return c;
}
bool Cards::knows(const Map::Row& entry) { return !Cards().written()[entry.key].none(); }
Value Cards::written() const {
  List all;
  for (const Card& c : held) all.push_back(List{c.tier, c.seed});
  return Map{{"dev", int(device)}, {"cards", std::move(all)}, {"done", done}, {"pocket", int(pocket)}};
}

namespace cards {
namespace {
constexpr const char* WORDS[] = {"kernel", "router", "modem", "pachet", "firewall", "protocol", "terminal", "circuit", "octet", "binar", "botnet",
                                 "script", "token", "registru", "semnal", "jurnal", "oracol", "nucleu", "monolit", "sector", "sigiliu", "cartela"};
constexpr const char* USERS[] = {"ana", "dan", "mihai", "elena", "andrei", "sorin", "vlad", "corina", "tudor", "irina", "matei", "lia"};
const std::vector<std::string_view> KINDS[] = {{"b64", "rot13", "hex", "rev"}, {"b64x2", "caesar", "bin", "log_user"}, {"xor", "chain", "log_ip"}};
constexpr int PORTS[] = {21, 22, 23, 25, 53, 80, 110, 139, 443, 445, 3306, 3389, 8080};
constexpr const char *OUTSIDE = "185", *INSIDE = "10.0";  // how addresses of the intruder and of the house begin

struct Seeded final : Dice {
  Random random;
  explicit Seeded(i64 seed) : random(u64(seed)) {}
  i64 one_of(i64 count) override { return random.draw() % count; }
  i64 whole(i64 a, i64 b) override { return random.whole(a, b); }
  double real() override { return random.real(); }
};

std::string bytes_of(const std::string& text) { return base64({text.begin(), text.end()}); }
std::string shifted(std::string text, i64 places) {
  for (char& c : text) {
    if (c >= 'a' && c <= 'z') c = char('a' + (c - 'a' + places) % 26);
    else if (c >= 'A' && c <= 'Z') c = char('A' + (c - 'A' + places) % 26);
  }
  return text;
}
std::string each_byte(const std::string& text, auto written) {
  std::string all;
  for (const char c : text) all += (all.empty() ? "" : " ") + written(u8(c));
  return all;
}
std::string two_digits(u8 byte) { return hex(&byte, 1); }
std::string eight_bits(u8 byte) {
  std::string bits;
  for (int i = 7; i >= 0; --i) bits += byte >> i & 1 ? '1' : '0';
  return bits;
}
std::string time_text(i64 t) { return phrase("%02d:%02d:%02d", t / 3600 % 24, t / 60 % 60, t % 60); }

/// Who was broken into: his five wrong passwords and the right one follow each other, from one address outside.
std::string login_log(const std::string& answer, Dice& dice, const Vocabulary& from) {
  i64 t = dice.whole(1, 3) * 3600;
  t += dice.whole(0, 900);
  std::vector<std::string_view> others;
  for (const char* user : from.users) if (user != answer) others.push_back(user);
  const i64 begins = dice.whole(2, 5);
  std::string intruder = OUTSIDE;
  for (const auto& [low, high] : {std::pair{30, 90}, {0, 255}, {2, 250}}) intruder += phrase(".%d", dice.whole(low, high));
  std::string log;
  for (i64 i = 0; i <= 10; ++i) {
    t += dice.whole(4, 90);
    if (i) log += "\n";
    if (i >= begins && i <= begins + 5) {
      log += phrase("%s  sshd  %s  user=%s  from %s", time_text(t), i < begins + 5 ? "FAIL" : "OK  ", answer, intruder);
      continue;
    }
    const std::string_view who = others[size_t(dice.one_of(std::ssize(others)))];
    const bool right = dice.real() < 0.7;
    const i64 floor = dice.whole(0, 9), machine = dice.whole(2, 250);
    log += phrase("%s  sshd  %s  user=%s  from %s.%d.%d", time_text(t), right ? "OK  " : "FAIL", who, INSIDE, floor, machine);
  }
  return log;
}
/// From where the network was scanned: seven ports within seconds.
std::string firewall_log(const std::string& answer, Dice& dice) {
  i64 t = dice.whole(1, 23) * 3600;
  const i64 begins = dice.whole(2, 4);
  std::string log;
  for (i64 i = 0; i < 12; ++i) {
    const bool scan = i >= begins && i < begins + 7;
    t += scan ? dice.whole(0, 2) : dice.whole(20, 400);
    if (i) log += "\n";
    if (scan) {
      log += phrase("%s  DROP  src=%s  dpt=%d", time_text(t), answer, PORTS[(i - begins) * 2 % std::ssize(PORTS)]);
      continue;
    }
    const i64 a = dice.whole(11, 223), b = dice.whole(0, 255), c = dice.whole(0, 255), d = dice.whole(2, 254);
    log += phrase("%s  ALLOW src=%d.%d.%d.%d  dpt=%d", time_text(t), a, b, c, d, dice.one_of(2) ? 443 : 80);
  }
  return log;
}
}  // namespace

const Vocabulary VOCABULARY{WORDS, USERS};

std::string encoded(std::string_view kind, const std::string& answer, Dice& dice) {
  if (kind == "b64") return bytes_of(answer);
  if (kind == "rot13") return shifted(answer, 13);
  if (kind == "hex") return each_byte(answer, two_digits);
  if (kind == "rev") return reversed(answer);
  if (kind == "b64x2") return bytes_of(bytes_of(answer));
  if (kind == "caesar") return shifted(answer, dice.whole(1, 9));
  if (kind == "bin") return each_byte(answer, eight_bits);
  if (kind == "chain") return bytes_of(shifted(reversed(answer), 13));
  const i64 key = dice.whole(17, 250);
  return phrase("key=0x%02x  data=%s", key, each_byte(answer, [key](u8 byte) { return two_digits(u8(byte ^ key)); }));
}

Puzzle puzzle(i64 tier, Dice& dice, const Vocabulary& from, std::string_view forced) {
  const std::vector<std::string_view>& kinds = KINDS[std::clamp<i64>(tier, 0, 2)];
  Puzzle p{.kind = std::string(kinds[size_t(dice.one_of(std::ssize(kinds)))])};
  if (contains(kinds, forced)) p.kind = forced;
  const char* word = from.words[size_t(dice.one_of(std::ssize(from.words)))];
  const i64 number = dice.whole(10, 99);
  p.answer = phrase("%s%d", word, number);
  if (p.kind == "log_user") {
    p.answer = from.users[size_t(dice.one_of(std::ssize(from.users)))];
    p.text = login_log(p.answer, dice, from);
  } else if (p.kind == "log_ip") {
    const i64 a = dice.whole(11, 223), b = dice.whole(0, 255), c = dice.whole(0, 255), d = dice.whole(2, 254);
    p.answer = phrase("%d.%d.%d.%d", a, b, c, d);
    p.text = firewall_log(p.answer, dice);
  } else p.text = encoded(p.kind, p.answer, dice);
  return p;
}
Puzzle puzzle(i64 tier, i64 seed, std::string_view forced) {
  Seeded dice(seed);
  return puzzle(tier, dice, VOCABULARY, forced);
}

bool opens(const Puzzle& puzzle, std::string_view typed) {
  std::string got = lower(trim(cut(typed, 64)));
  std::erase(got, ' ');
  return !got.empty() && got == lower(puzzle.answer);
}

bool at_seal(dvec2 at) { return length(at - SEAL) <= SEAL_R; }
Way way_to_seal(dvec2 from) {
  const dvec2 way = SEAL - from;
  return {whole(length(way)), std::atan2(way.x, -way.y) * 180 / PI};
}

int drop(std::string_view kind, int rank, size_t held, double draw, i64 tier_draw) {
  constexpr int ODDS[][2] = {{70, 95}, {30, 80}, {0, 50}};  // below the first: green; below the second: blue
  if (!kind.starts_with("d77_") || held >= Cards::MOST || draw >= items::CARD_CHANCE[rank]) return -1;
  return tier_draw < ODDS[rank][0] ? 0 : tier_draw < ODDS[rank][1] ? 1 : 2;
}

Reward pay(i64 tier, i64 level, bool efficient, bool more_exploits) {
  constexpr i64 KREDS[] = {3000, 9000, 24000};
  const items::Counts things[] = {{{"sector_defect", 1}}, {{"sector_defect", 1}, {KEY, 1}}, {{KEY, 2}, {"exploit_pack", more_exploits ? 2 : 1}}};
  tier = std::clamp<i64>(tier, 0, 2);
  const i64 kreds = KREDS[tier] * (1 + level / 30);
  return {.purse = efficient ? kreds * 5 / 4 : kreds, .mats = things[tier]};
}
std::string paid(const Reward& r) { return phrase("+%d kreds, %s", r.purse, items::listed(r.mats)); }

static s_cards seen(const Cards& c) {
  s_cards m{.device = c.device, .done = c.done, .pocket = c.pocket};
  for (const Cards::Card& card : c.held) m.tiers.push_back(card.tier);
  return m;
}
void mirror(Player& p) {
  const i64 held = std::ssize(p.pockets.of<Cards>().held);
  if (held) p.bag.mats[MATERIAL] = held;
  else p.bag.mats.erase(MATERIAL);
  p.bag.mats.erase("decriptor");
  if (!p.is_bot()) p.main.calls.send(p.id, seen(p.pockets.of<Cards>()));
}
}  // namespace cards
