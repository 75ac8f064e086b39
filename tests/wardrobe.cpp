// Cosmetics and the Patron's status: the rules by cases/wardrobe.json, and a purchase that the website answers, or doesn't.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/messages.h"
#include "game/hub/snapshots/sender.h"
#include "game/operator/site/requests.h"
#include "game/things/loot/lying.h"
#include "game/things/wardrobe/premium.h"
#include "support/valley.h"

namespace {
Wardrobe entry_of(const Value& v) {
  Wardrobe w;
  from_value(v, w);
  return w;
}
/// Its entries as the worked cases know them.
Value shown(const Wardrobe& w, const Value& like) {
  const Map all = to_value(w).map();
  Map out;
  for (auto& [key, value] : like.map()) out.add(key, all[key]);
  return out;
}
struct Shop {
  std::vector<std::string> numbers{};        // of the purchases that it was asked for
  bool silent = true;
  Tasks tasks{};
};
Task<Premium::Sale> sell(Shop& shop, std::string item, std::string number) {
  shop.numbers.push_back(number);
  if (shop.silent) co_return Premium::Sale{Premium::Sale::SILENT};
  co_return Premium::Sale{Premium::Sale::DONE, {.owned = {item}, .on = {{"blade", item}}, .at = double(unix_seconds()) + 1, .durod = 5}};
}
}  // namespace

TEST(Wardrobe, FollowsItsRules) {
  const Value cases = *from_json(read_file("tests/cases/wardrobe.json").text);
  ASSERT_GT(cases.list().size(), 15u);
  for (const Value& c : cases.list()) {
    SCOPED_TRACE(to_json(c));
    const Value &in = c["in"], &out = c["out"];
    const std::string rule = c["rule"].text().substr(8);
    Wardrobe w = entry_of(in["entry"]);
    const u32 bits = u32(in["bits"].whole());
    const auto same = [&](const Value& wanted) { EXPECT_EQ(to_json(shown(w, wanted)), to_json(shown(entry_of(wanted), wanted))); };
    if (rule == "cos_bits") {
      cosmetics::Worn on;
      from_value(in["on"], on);
      EXPECT_EQ(i64(cosmetics::bits(on, in["patron"].flag())), out.whole());
    } else if (rule == "ornament_of") EXPECT_EQ(cosmetics::number(bits, "ornament"), out.whole());
    else if (rule == "name_n") EXPECT_EQ(cosmetics::name_color(bits), cosmetics::find("name", int(out.whole()))->color);
    else if (rule == "set_account") {
      Wardrobe::Word word;
      from_value(in["word"], word);
      w.take(std::move(word));
      same(out);
    } else if (rule == "wear") {
      EXPECT_EQ(w.wear(in["kind"].text(), in["i"].text(), in["now"].real()), out.list()[0].text());
      same(out.list()[1]);
    } else if (rule == "grant_feast") {
      EXPECT_EQ(w.win(in["i"].text(), in["now"].real()), out.list()[0].flag());
      same(out.list()[1]);
    } else if (rule == "buy" && in["since_last"].none()) EXPECT_EQ(w.refuses(in["i"].text()), out.text());
  }
}

TEST(Wardrobe, NobodyPaysTwiceForAnAnswerThatWasLost) {
  Valley v;
  ASSERT_EQ(v.ends(v.main.accounts->create_hashed("ion", std::string(32, '0'), std::string(64, 'a'), 1000, 1, "ion@sat.ro")), "");
  Player& ion = v.comes("ion");
  v.main.calls.admit = nullptr;
  Premium& premium = v.main.services.need<Premium>();
  Shop shop;
  premium.shop = [&](std::string, std::string item, std::string number) { return sell(shop, std::move(item), std::move(number)); };
  const auto until = [&](const std::function<bool()>& happened) {
    for (int i = 0; i < 20'000 && !happened(); ++i) {
      v.run(0.005);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return happened();
  };
  const auto hears = [&](const char* what, const char* kind, const char* id, std::string_view answer) {
    Calls calls{TO_SERVER};
    calls.through(v.screens.at(&ion).get());
    calls.send(SERVER, c_ward{what, kind, id});
    calls.flush();
    bool heard = false;
    return until([&] {
      for (const s_note& note : v.told<s_note>(ion)) heard |= note.text == answer;
      return heard;
    });
  };
  EXPECT_TRUE(hears("buy", "blade", "blade_gold", "Magazinul nu răspunde acum. Glifele nu ți-au fost luate; încearcă mai târziu."));
  const std::string book = read_file(v.folder.path / "premium.json").text;
  EXPECT_NE(book.find(shop.numbers.at(0)), std::string::npos) << "also after a fall it would be asked with this number";
  shop.silent = false;
  EXPECT_TRUE(hears("buy", "blade", "blade_gold", "Cumpărătura e gata: o porți deja (F7)."));
  EXPECT_EQ(shop.numbers, std::vector<std::string>(2, shop.numbers[0]));
  EXPECT_EQ(record_of(ion).cosmetics, 1u << 7);
  EXPECT_TRUE(hears("buy", "blade", "blade_gold", "Îl ai deja."));
  EXPECT_TRUE(hears("wear", "aura", "blade_gold", "Nu ai cosmeticul acesta."));
  EXPECT_EQ(record_of(ion).cosmetics, 1u << 7);
  EXPECT_TRUE(hears("wear", "", "x", "Nu ai cosmeticul acesta."));
  const i64 had = ion.kreds;
  for (int i = 0; i < 2; ++i) premium.grant_feast(ion, "fe_ignat_2026", {.kreds = 5000}, "");
  EXPECT_TRUE(v.until([&] { return ion.kreds >= had + 5000; }));
  v.run(1);
  EXPECT_LT(ion.kreds, had + 10'000) << "what comes with it is given once";
  EXPECT_EQ(cosmetics::number(record_of(ion).cosmetics, "ornament"), 4);
}

TEST(Wardrobe, APatronsThingsComeToHim) {
  Valley v;
  ASSERT_EQ(v.ends(v.main.accounts->create_hashed("ion", std::string(32, '0'), std::string(64, 'a'), 1000, 1, "ion@sat.ro")), "");
  Player& ion = v.comes("ion");
  Lying& lying = v.main.services.need<Lying>();
  const auto lay = [&](const char* item, float far, Peer owner, Peer thrower) { lying.lay(item, ion.position() + vec3(far, 0, 0), owner, thrower); };
  lay("w_iron", 3, NOBODY, NOBODY);
  lay("w_broad", 5, NOBODY, NOBODY);
  lay("w_axe", 2, ion.id + 1, NOBODY);  // another's, for some seconds
  lay("w_bow", 1, NOBODY, ion.id);      // he has thrown it away
  v.run(2);
  EXPECT_EQ(lying.all().size(), 4u);
  EXPECT_TRUE(v.ends(v.main.services.need<Premium>().take("ion", {.patron = unix_seconds() + 1000})));
  v.run(2);
  EXPECT_EQ(lying.all().size(), 3u);
  EXPECT_EQ(std::count(ion.bag.inv.begin(), ion.bag.inv.end(), "w_iron"), 1);
}
