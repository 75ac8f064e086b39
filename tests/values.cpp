// Values, records, text: what files and messages are made of.
#include <gtest/gtest.h>
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/plain.h"
#include "engine/base/pockets.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "game/ui/lang/amounts.h"

namespace {
struct Card {
  i64 n = 7;
  std::string title = "-";
  static void fields(auto& r, auto&& f) { f("n", r.n, 0, 19); f("title", r.title, 5); }
};
struct Saga {
  i64 step = 1;
  double share = 0.5;
  std::vector<Card> cards;
  std::map<std::string, i64> mats;
  std::optional<vec3> home;
  bool done = false;
  static void fields(auto& r, auto&& f) {
    f("step", r.step, -5, 100); f("share", r.share, 0, 1); f("cards", r.cards, 2); f("mats", r.mats, 10, 0, 99); f("home", r.home); f("done", r.done);
  }
};
struct Odd {
  Value a, b, c = 1;
  static void fields(auto& r, auto&& f) { f("a", r.a); f("b", r.b); f("c", r.c); }
};
enum class Suit : u8 { SUN, MOON };
struct Narrow {  // limits beyond what the types hold
  u8 small = 1;
  std::int32_t middle = 1;
  float share = 1;
  Suit suit = Suit::MOON;
  std::map<u8, bool> seen;
  static void fields(auto& r, auto&& f) {
    f("small", r.small, -5, 300);
    f("middle", r.middle, -1e30, i64(1) << 40);
    f("share", r.share, 0, 1);
    f("suit", r.suit, 0, 1);
    f("seen", r.seen);
  }
};
struct Short {
  i64 a = 4;
  static void fields(auto& r, auto&& f) { f("a", r.a); }
};
Value example() {
  return Map{{"z", 1}, {"a", List{Value(), true, -3, i64(1) << 62, 0.1, 3.0, "Țară \"nouă\"\n"}}, {"m", Map{{"7", Map()}}}};
}
}  // namespace

TEST(Services, WhatIsNeededTooEarlyIsNamed) {
  Services services;
  EXPECT_DEATH({
    LogListener hears([](std::string_view line, bool) { std::fprintf(stderr, "%s", std::string(line).c_str()); });
    services.need<Saga>();
  }, "Saga is needed before it is made");
  EXPECT_EQ(&services.make<Saga>(), &services.need<Saga>());
}

TEST(Values, JsonKeepsOrderAndKinds) {
  const std::string text = to_json(example());
  EXPECT_EQ(text, R"({"z":1,"a":[null,true,-3,4611686018427387904,0.1,3.0,"Țară \"nouă\"\n"],"m":{"7":{}}})");
  EXPECT_EQ(from_json(text), example());
  EXPECT_EQ(from_json(to_json(example(), true)), example());
  for (const char* bad : {"", "{", "{\"a\":1,}", "[1] 2", "\"\xff\"", "nul"}) EXPECT_FALSE(from_json(bad)) << bad;
  EXPECT_FALSE(from_json(std::string(5000, '[')));
}

TEST(Values, BinaryFormIsStrict) {
  Value v = example();
  v.as<Map>()->add("p", List{vec2(1, 2), vec3(1, 2, 3), Color(2, 0, 0), Bytes{1, 2, 3}, Wholes{-1, 5}});
  Packer p;
  p.put(v);
  Value back;
  Unpacker whole(p.bytes);
  ASSERT_TRUE(whole.take(back) && whole.done());
  EXPECT_EQ(back, v);
  for (size_t n = 0; n < p.bytes.size(); ++n) {  // cut off anywhere: refused
    Unpacker part(p.bytes.data(), n);
    EXPECT_FALSE(part.take(back)) << n;
    EXPECT_FALSE(Unpacker(p.bytes.data(), n).skip()) << n;
  }
  Unpacker past(p.bytes);
  EXPECT_TRUE(past.skip() && past.done());
}

TEST(Values, EachCountsHoweverShortItIsWritten) {
  for (const Value& one : {Value(), Value(true), Value(5), Value(500), Value(0.5), Value("")}) {
    Packer p;
    p.put(List(9, one));
    const auto reader = [&](size_t most) { return Unpacker(p.bytes.data(), p.bytes.size(), most); };
    Value read;
    EXPECT_TRUE(reader(10).take(read) && reader(10).skip()) << to_json(one);
    EXPECT_FALSE(reader(9).take(read) || reader(9).skip()) << to_json(one);
  }
}

TEST(Records, FilesAreReadLeniently) {
  Saga s;
  const Value file = *from_json(R"({"step":500,"share":"x","cards":[{"n":3,"title":"Ștefan cel"},{"n":-4,"title":7},{"n":5}],"mats":{"fier":3},"home":[1,2,3],"new":1})");
  EXPECT_FALSE(from_value(file, s));  // something could not be read, the rest was
  EXPECT_EQ(s.step, 100);
  EXPECT_EQ(s.share, 0.5);
  ASSERT_EQ(s.cards.size(), 2u);
  EXPECT_EQ(s.cards[0].title, "Ștefa");
  EXPECT_EQ(s.cards[1].n, 0);
  EXPECT_EQ(s.mats["fier"], 3);
  EXPECT_EQ(s.home, vec3(1, 2, 3));
  Saga again;
  EXPECT_TRUE(from_value(to_value(s), again));
  EXPECT_EQ(to_value(again), to_value(s));
}

TEST(Records, NoNumberWraps) {
  const struct { const char *file, *kept; } CASES[] = {
      {R"({"small":-1,"middle":5000000000,"share":7,"suit":257,"seen":{"256":true}})", R"({"small":0,"middle":2147483647,"share":1.0,"suit":1,"seen":{}})"},
      {R"({"small":256,"middle":-5000000000,"share":-1e300,"suit":-1,"seen":{"255":true}})", R"({"small":255,"middle":-2147483648,"share":0.0,"suit":0,"seen":{"255":true}})"},
      {R"({"small":1e300,"middle":-9223372036854775808,"share":0.5,"suit":0})", R"({"small":255,"middle":-2147483648,"share":0.5,"suit":0,"seen":{}})"}};
  for (const auto& c : CASES) {
    Narrow n;
    from_value(*from_json(c.file), n);
    EXPECT_EQ(to_json(to_value(n)), c.kept);
  }
  for (const i64 bad : {-1, 256}) {
    Packer p;
    pack(p, Card{bad});
    Unpacker u(p.bytes);
    Narrow n;
    EXPECT_FALSE(unpack(u, n)) << bad;
  }
}

TEST(Records, MessagesAreReadStrictly) {
  auto sends = [](const auto& sent) {
    Packer p;
    pack(p, sent);
    Unpacker u(p.bytes);
    Card c;
    return unpack(u, c) ? c.title + std::to_string(c.n) : "refused";
  };
  EXPECT_EQ(sends(Card{19, "țțțțț"}), "țțțțț19");
  EXPECT_EQ(sends(Short{}), "-4");                    // the rest keeps its start values
  EXPECT_EQ(sends(Odd{3, "a", List{1, Map()}}), "a3");  // more than is known is passed over
  for (const Odd& bad : {Odd{20, "a"}, Odd{-1, "a"}, Odd{1.0, "a"}, Odd{"1", "a"}, Odd{1, "abcdef"}, Odd{1, 2}, Odd{1, "\xff"}}) EXPECT_EQ(sends(bad), "refused");
}

TEST(Records, WhatNobodyClaimsStaysInTheFile) {
  Keepers keepers;
  keepers.keep<Card>("card");
  keepers.keep<Saga>("saga");
  Map file = from_json(R"({"later":{"x":[1]},"card":{"n":4,"title":"a","later":7},"saga":5})")->map();
  Pockets p;
  keepers.load(file, p);
  EXPECT_EQ(p.of<Card>().n, 4);
  p.of<Card>().n = 6;
  keepers.save(p, file);
  EXPECT_EQ(file["later"]["x"].list().size(), 1u);
  EXPECT_EQ(file["card"]["n"].whole(), 6);
  EXPECT_EQ(file["card"]["later"].whole(), 7);
  EXPECT_EQ(file["saga?"].whole(), 5);  // unreadable: kept beside the new one

  Map newer = from_json(R"({"saga":{"step":2,"later":{"x":1},"cards":[{"n":1,"title":"a","later":5},{"n":2,"title":"b"}]}})")->map();
  Pockets q;
  keepers.load(newer, q);
  std::swap(q.of<Saga>().cards[0], q.of<Saga>().cards[1]);
  keepers.save(q, newer);
  EXPECT_EQ(newer["saga"]["later"]["x"].whole(), 1);
  EXPECT_EQ(to_json(newer["saga"]["cards"]), R"([{"n":2,"title":"b"},{"n":1,"title":"a","later":5}])");
  Map fresh;
  keepers.save({}, fresh);
  EXPECT_EQ(fresh["card"], to_value(Card())) << "who has used nothing yet has all keys, too";
}

TEST(Text, CountsCharacters) {
  EXPECT_EQ(length("Țărână"), 6u);
  EXPECT_EQ(cut("Țărână", 3), "Țăr");
  EXPECT_EQ(reversed("Țară"), "ăraȚ");
  EXPECT_EQ(composed("T\u0326a\u0306ra\u0306\u0306"), "Țără\u0306") << "letters whose marks came apart";
  EXPECT_EQ(lower("ȘȚĂÂÎ ŞŢ Ünal"), "șțăâî şţ ünal");
  EXPECT_EQ(upper("șțăâî şţ ünal"), "ȘȚĂÂÎ ŞŢ ÜNAL");
  EXPECT_EQ(clean("a\n\x1b[31m\xff"), "a  [31m\uFFFD");
  EXPECT_EQ(phrase("%d %s %+d %.1f %06.2f %-5s| %3s %02x %%", 2.9, "ă", 4, 3, 1.5, "ț", "x", 10), "2 ă +4 3.0 001.50 ț    |   x 0a %");
  EXPECT_EQ(to_whole(" -12x"), -12);
  EXPECT_EQ(to_whole("x"), 0);
  EXPECT_EQ(to_whole("99999999999999999999"), INT64_MAX);
  EXPECT_TRUE(matches("Ai găsit 3 țărani", "Ai găsit * ?ărani"));
  EXPECT_FALSE(matches("abc", "a*d"));
  EXPECT_EQ(from_base64(base64({1, 2, 3, 4})), (std::vector<u8>{1, 2, 3, 4}));
}

TEST(Amounts, AreReadAtAGlance) {
  using namespace amounts;
  for (const auto& [seconds, told] : {std::pair<i64, const char*>{0, "0 s"}, {125, "2:05"}, {3599, "59:59"}, {11520, "3 h 12 min"},
                                      {90000, "1 zi 1 h"}, {190000, "2 zile 4 h"}})
    EXPECT_EQ(span(seconds), told);
  for (const auto& [seconds, told] : {std::pair<i64, const char*>{845, "14:05"}, {3599, "59:59"}, {3600, "1h 00m"}}) EXPECT_EQ(tight(seconds), told);
  for (const auto& [seconds, told] : {std::pair<i64, const char*>{59, "acum"}, {60, "acum 1 min"}, {86399, "acum 23 h"}, {86400, "ieri"},
                                      {172800, "acum 2 zile"}})
    EXPECT_EQ(ago(seconds), told);
  for (const auto& [number, told] : {std::pair<i64, const char*>{999, "999"}, {1250, "1,2k"}, {12900, "12k"}, {999999, "999k"},
                                     {2500000, "2,5M"}, {-4500, "-4,5k"}})
    EXPECT_EQ(brief(number), told);
}

TEST(Random, SameNumbersEverywhere) {
  Random r(20261013);
  EXPECT_EQ(r.draw(), Random(20261013).draw());
  i64 low = 9, high = 0;
  for (int i = 0; i < 1000; ++i) { const i64 n = r.whole(3, 6); low = std::min(low, n); high = std::max(high, n); }
  EXPECT_EQ(low, 3);
  EXPECT_EQ(high, 6);
}

TEST(Crypto, KnownSums) {
  EXPECT_EQ(hex(sha256("abc").data(), 32), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(hex(hmac_sha256("Jefe", "what do ya want for nothing?").data(), 32), "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(slow_hash("p", "salt", 2), sha256(sha256("saltpsalt") + "salt"));
  EXPECT_EQ(from_hex("00fF7a"), std::string("\0\xff\x7a", 3));
  EXPECT_FALSE(same_secret("a", "ab"));
}
