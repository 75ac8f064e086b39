// Rules of things, worked out by a second hand: each case is a line of cases/items.json.
#include <gtest/gtest.h>
#include <set>
#include "engine/files/program.h"
#include "game/people/player/character_file.h"
#include "game/things/items/drops.h"
#include "game/things/items/locks.h"
#include "game/things/items/sets.h"
#include "game/things/items/stats.h"
#include "game/things/runes/runes.h"
#include "game/things/smith/anvil.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/power.h"
#include "support/meadow.h"

namespace {
/// Maps in any order; reals within 1e-9.
bool same(const Value& a, const Value& b) {
  if (const Map* m = a.as<Map>()) {
    const Map* n = b.as<Map>();
    return n && m->size() == n->size() && std::all_of(m->begin(), m->end(), [&](auto& row) { return n->find(row.key) && same(row.value, *n->find(row.key)); });
  }
  if (a.as<List>() && b.as<List>()) return std::equal(a.list().begin(), a.list().end(), b.list().begin(), b.list().end(), same);
  if (a.as<double>() || b.as<double>()) return std::abs(a.real(1e18) - b.real(-1e18)) < 1e-9;
  return a == b;
}
/// What is otherwise in b; none for what is gone.
Map changes(const Map& a, const Map& b) {
  Map out;
  for (auto& [key, v] : b) {
    if (same(a[key], v)) continue;
    out[key] = a[key].as<Map>() && v.as<Map>() ? Value(changes(a[key].map(), v.map())) : v;
  }
  for (auto& [key, v] : a) if (!b.find(key)) out[key] = Value();
  return out;
}

Map row_of(const ItemView& i) {
  if (!i) return {};
  Map bonus;
  for (auto& [letter, n] : i.bonus) bonus[std::string(1, letter)] = n;
  return {{"id", i.id}, {"name", i.name}, {"slot", SLOTS[size_t(i.slot)]}, {"level", i.level}, {"rare", i.rare}, {"atk", i.atk}, {"def", i.def},
          {"hp", i.hp}, {"model", i.model}, {"class", i.klass}, {"style", i.style}, {"taser", i.taser}, {"set", i.set}, {"source", i.source},
          {"loot_variant_of", i.variant_of}, {"equip_class", i.equip_class}, {"gear_set", i.gear_set}, {"icon_alias", i.icon}, {"bonus", bonus},
          {"evo", i.evo}, {"form", i.form}, {"form_model", i.form_model}, {"form_helm", i.form_helm}, {"form_set", i.form_set}};
}
Value pairs(const auto& rows) {
  List all;
  for (auto& [key, n] : rows) {
    if constexpr (std::is_same_v<std::remove_cvref_t<decltype(key)>, char>) all.push_back(List{std::string(1, key), n});
    else all.push_back(List{key, n});
  }
  return all;
}
Bonuses bonuses(const Value& v) {
  Bonuses all;
  for (const Value& b : v.list()) all.emplace_back(b.list()[0].text()[0], b.list()[1].whole());
  return all;
}
Value pool_of(const DropPool* pool) {
  Map all;
  for (size_t slot = 0; pool && slot < SLOTS.size(); ++slot)
    for (const ItemRow* r : (*pool)[slot]) {
      Value& ids = all[SLOTS[slot]];
      if (ids.none()) ids = List();
      ids.as<List>()->push_back(r->id);
    }
  return all;
}
Value drawn(const std::vector<MaterialOdds>& odds, double draw) {
  Map all;
  for (const MaterialOdds& o : odds) if (draw < o.chance) all[o.material] = o.count;
  return all;
}
std::map<std::string, std::string> texts(const Value& v) {
  std::map<std::string, std::string> all;
  from_value(v, all);
  return all;
}

void set_up(Player& p, const Value& in) {
  p.set_class(in["klass"].text());
  p.level = in["level"].whole(1);
  p.kreds = in["yang"].whole();
  p.bag = {};
  p.bag.mats.clear();
  from_value(in["mats"], p.bag.mats);
  from_value(in["equip"], p.bag.equip);
  p.bag.inv.assign(INV_SIZE, in["fill"].text());
  p.pockets.of<Locks>() = Locks::clean(in["locks"]);
  p.pockets.of<ForgeHistory>() = ForgeHistory::clean(in["forge_history"]);
  p.pockets.of<WeaponMemory>() = WeaponMemory::clean(in["wgrow"]);
}
Map written(Player& p) {
  Map inv;
  for (size_t i = 0; i < INV_SIZE; ++i) inv[i64(i)] = p.bag.inv[i];
  return {{"yang", p.kreds}, {"mats", to_value(p.bag.mats)}, {"equip", to_value(p.bag.equip)}, {"inv", inv}, {"locks", p.pockets.of<Locks>().written()},
          {"forge_history", p.pockets.of<ForgeHistory>().written()}, {"wgrow", p.pockets.of<WeaponMemory>().written()}};
}

Value attempted(const forge::Attempt& a) {
  if (!a.error.empty()) return Map{{"error", a.error}};
  return Map{{"ok", a.ok}, {"after", a.after}, {"downgraded", a.downgraded}, {"protected", a.guarded}, {"patron", a.patron}};
}
Value quoted(const Value& in) {
  const Value& p = in["p"];
  const forge::Quote q = forge::quote(in["id"].text(), {.fails = ForgeHistory::clean(p["forge_history"]).of(in["id"].text()), .smith = p["job"].text() == "fierar",
                                                        .practised = !p["powers"].list().empty(), .guard = in["protect"].flag() && p["mats"]["forge_guard"].whole() > 0});
  return Map{{"cost", q.cost}, {"chance", q.chance}, {"fails", q.fails}, {"pity", q.pity}, {"recipe", pairs(q.recipe)}, {"protected", q.guarded}, {"risk", q.risk}};
}
Value price_of(const Price& price) {
  const auto [token, n] = price.mats.empty() ? std::pair(std::string(), i64(0)) : price.mats[0];
  return price.kreds ? Map{{"kreds", price.kreds}, {"mat", token}, {"count", n}} : Map{};
}
Value stats_of(const SetStats& s) { return Map{{"atk", s.atk}, {"def", s.def}, {"hp", s.hp}}; }

using Rule = std::function<Value(const Value& in)>;
/// A rule that looks at an identifier alone.
template <class F> Rule of_id(F f) { return [f](const Value& in) { return Value(f(in["id"].text())); }; }
/// One that changes a character: its answer and what is otherwise after it.
template <class F> Rule with(Player& p, F f) {
  return [&p, f](const Value& in) {
    set_up(p, in["p"]);
    const Map before = written(p);
    const Value answer = f(in);
    return Value(Map{{"answer", answer}, {"p", changes(before, written(p))}});
  };
}
char letter(const Value& v) { return v.text()[0]; }
}  // namespace

TEST(ItemCases, AllRules) {
  Meadow meadow;
  Player& p = meadow.fighter();
  const std::map<std::string, Rule> rules{
      {"items.by_num", [](const Value& in) { const ItemRow* r = items::row(int(in["n"].whole())); return row_of(r ? items::get_item(r->id) : ItemView()); }},
      {"items.num", of_id([](auto& id) { return items::num(id); })},
      {"items.plus", of_id([](auto& id) { return items::plus(id); })},
      {"items.evo", of_id([](auto& id) { return items::evo(id); })},
      {"items.slots", of_id([](auto& id) { return items::slots(id); })},
      {"items.has_slot5", of_id([](auto& id) { return items::has_slot5(id); })},
      {"items.bonuses", of_id([](auto& id) { return pairs(items::bonuses(id)); })},
      {"items.bonus_keep", of_id([](auto& id) { return items::bonus_keep(id); })},
      {"items.make_id", [](const Value& in) { return items::make_id(in["base"].text(), in["plus"].whole(), in["evo"].whole()); }},
      {"items.with_bonuses", [](const Value& in) { return items::with_bonuses(in["id"].text(), bonuses(in["bonuses"]), in["open5"].flag()); }},
      {"items.bonus_range", [](const Value& in) { const auto [low, high] = items::bonus_range(letter(in["kind"]), in["level"].whole()); return List{low, high}; }},
      {"items.bonus_at", [](const Value& in) { return items::bonus_at(letter(in["kind"]), in["level"].whole(), in["t"].real()); }},
      {"items.roll_bonus", [](const Value& in) { return items::roll_bonus(letter(in["kind"]), in["level"].whole(), in["u"].real()); }},
      {"items.get_item", of_id([](auto& id) { return row_of(items::get_item(id)); })},
      {"items.price", of_id([](auto& id) { return items::price(id); })},
      {"items.refine_cost", of_id([](auto& id) { return items::refine_cost(id); })},
      {"items.evo_cost", of_id([](auto& id) { return items::evo_price(id).kreds; })},
      {"items.repair_cost", [](const Value& in) { return items::repair_cost(in["id"].text(), in["missing"].whole()); }},
      {"items.describe", of_id([](auto& id) { return items::describe(items::get_item(id)); })},
      {"items.icon_id", of_id([](auto& id) { return items::icon_id(id); })},
      {"items.fits", [](const Value& in) { return items::fits(*items::row(in["id"].text()), in["klass"].text()); }},
      {"items.drop_pool", [](const Value& in) { return pool_of(&items::drop_pool(in["mob_level"].whole(), in["rarity"].whole(), in["klass"].text())); }},
      {"items.drop_for", [](const Value& in) {
        return pool_of(items::pool_for(in["mob_level"].whole(), in["rank"].whole(), in["klass"].text(), in["chance"].real(),
                                       in["hundred"].whole(), in["bias"].real()));
      }},
      {"items.drop_mats", [](const Value& in) { return drawn(items::mats_odds(in["mob_level"].whole(), in["rank"].whole()), in["draw"].real()); }},
      {"items.drop_farm", [](const Value& in) { return drawn(items::farm_odds(in["kind"].text(), in["rank"].whole()), in["draw"].real()); }},
      {"items.set_counts", [](const Value& in) { return to_value(items::set_counts(texts(in["worn"]), in["klass"].text())); }},
      {"items.set_stats", [](const Value& in) {
         Durability left;
         from_value(in["durability"], left);
         return stats_of(items::set_stats(texts(in["worn"]), in["klass"].text(), left));
       }},
      {"items.form_set_k", [](const Value& in) { return items::form_set_k(texts(in["worn"]), in["family"].text()); }},
      {"items.set_wares", [](const Value& in) { List ids; for (const ItemRow* r : items::set_wares(in["klass"].text())) ids.push_back(r->id); return ids; }},
      {"items.set_cost", of_id([](auto& id) { return price_of(items::set_cost(id)); })},
      {"items.set_tokens", [](const Value& in) { return to_value(items::set_tokens(in["level"].whole(), in["kind"].text(), in["count"].whole())); }},
      {"items.buy_set", with(p, [&](const Value& in) { return items::buy_set(p, in["n"].whole()); })},

      {"itemguard.valuable", of_id([](auto& id) { return items::valuable(id); })},
      {"itemguard.locked", [](const Value& in) { return Locks::clean(in["locks"]).locked(in["id"].text()); }},
      {"itemguard.toggle", [](const Value& in) {
        Locks l = Locks::clean(in["locks"]);
        const bool now = l.toggle(in["id"].text());
        return Map{{"answer", now}, {"locks", l.written()}};
      }},
      {"itemguard.carry", [](const Value& in) { Locks l = Locks::clean(in["locks"]); l.carry(in["before"].text(), in["after"].text()); return l.written(); }},
      {"itemguard.clean", [](const Value& in) { return Locks::clean(in["value"]).written(); }},
      {"itemguard.junk", [](const Value& in) { return items::junk(Locks::clean(in["locks"]), in["id"].text(), in["level"].whole(), in["klass"].text()); }},

      {"forge.family", of_id([](auto& id) { return forge::family(id); })},
      {"forge.recipe", of_id([](auto& id) { return pairs(forge::recipe(id)); })},
      {"forge.quote", quoted},
      {"forge.attempt", with(p, [&](const Value& in) {
        return attempted(forge::attempt(p, in["id"].text(), in["protect"].flag(), in["patron"].flag(), in["roll"].real(), in["extra"].real()));
      })},
      {"forge.craft", with(p, [&](const Value&) { return forge::craft(p); })},
      {"forge.carry_memory", with(p, [&](const Value& in) { forge::carry_memory(p, in["before"].text(), in["after"].text()); return Value(); })},
      {"forge.clean", [](const Value& in) { return ForgeHistory::clean(in["value"]).written(); }},

      {"anvil.schedule", [](const Value& in) { std::array<double, 4> gaps{}; from_value(in["gaps"], gaps); return to_value(anvil::schedule(gaps)); }},
      {"anvil.ok_offsets", [](const Value& in) { return to_value(anvil::ok_offsets(in["raw"])); }},
      {"anvil.bonus", [](const Value& in) { return anvil::bonus(anvil::ok_offsets(in["offsets"])); }},
      {"anvil.counts", [](const Value& in) { return anvil::counts(in["took"].whole(), {0, 0, 0, 0, in["beats"].list()[4].whole()}); }},
      {"anvil.offer_pool", [](const Value& in) {
        List all;
        for (const char k : anvil::offer_pool(in["id"].text(), in["row"].whole(), int(in["fam"].whole()))) all.push_back(std::string(1, k));
        return all;
      }},

      {"ascend.can", [&](const Value& in) { set_up(p, in["p"]); return ascend::can(p, in["id"].text()); }},
      {"ascend.roll", [](const Value& in) { const auto r = ascend::roll(in["id"].text(), in["r"].real()); return Map{{"ok", r.ok}, {"after", r.after}, {"form", r.form}}; }},
      {"ascend.power", [&](const Value& in) { set_up(p, in["p"]); const auto* power = ascend::power(p); return power ? power->klass : ""; }},
      {"ascend.drops", [](const Value& in) { return drawn(ascend::odds(in["kind"].text(), in["rank"].whole()), in["draw"].real()); }},

      {"ascend.on_hit", [](const Value& in) {
         const ascend::Deed d = ascend::deed(in["klass"].text(), in["hits"].whole(), in["d"].whole(), in["chance"].real());
         if (d.around) return Map{{"around", d.around}, {"radius", ascend::WAVE}};
         if (d.mark) return Map{{"mark", ascend::MARK_SECONDS}, {"more", d.mark}};
         if (d.corrupt) return Map{{"corrupt", ascend::CORRUPT_SECONDS}, {"more", d.corrupt}};
         if (d.heal) return Map{{"heal", d.heal}, {"radius", ascend::LIGHT}};
         if (d.echo) return Map{{"echo", d.echo}, {"after", ascend::ECHO_AFTER}};
         return d.cut ? Map{{"cut", d.cut}} : Map{};
       }},

      {"runes.of", of_id([](auto& id) { const auto on = runes::of(id); return List{on.rune, on.chip, on.skill}; })},
      {"runes.make", [](const Value& in) { return runes::make(in["id"].text(), in["rune"].text(), in["chip"].text(), in["sk"].whole()); }},
      {"runes.pack", of_id([](auto& id) { return i64(runes::pack(id)); })},
      {"runes.unpack", [](const Value& in) { return runes::unpack(u16(in["v"].whole())); }},
  };
  std::set<std::string> replayed;
  const std::optional<Value> cases = from_json(read_file("tests/cases/items.json").text);
  for (const Value& c : cases->list()) {
    const std::string& name = c["rule"].text();
    const auto rule = rules.find(name);
    ASSERT_NE(rule, rules.end()) << name;
    replayed.insert(name);
    Value out = rule->second(c["in"]);
    if (name == "items.get_item" || name == "items.by_num") {  // a case names only what the row has
      Map named;
      for (auto& [key, v] : c["out"].map()) named[key] = out[key];
      if (!named.empty()) out = named;
    }
    EXPECT_TRUE(same(out, c["out"])) << name << " " << to_json(c["in"]) << "\n  gives " << to_json(out) << "\n  not   " << to_json(c["out"]);
  }
  EXPECT_EQ(replayed.size(), rules.size());
}

TEST(Items, UnreadableNumbersStayWithinTheTables) {
  EXPECT_EQ(items::plus("w_iron+99999999999999999999999"), INT64_MAX);
  EXPECT_EQ(items::get_item("w_iron+99999999999999999999999").atk, items::get_item("w_iron+9").atk);
  EXPECT_EQ(items::price("w_iron+-7"), items::price("w_iron"));
  EXPECT_EQ(forge::quote("w_great+40", {}).chance, 30);
}

TEST(Items, WornThingsMakeTheNumbers) {
  Meadow meadow;
  Player& p = meadow.fighter("mag");
  p.bag.equip = {{"weapon", "s85_straja_mag_weapon+5*2#a9.h101"}, {"helmet", "s85_straja_mag_helmet*2"}};
  p.recount();
  EXPECT_EQ(p.gear.atk_bonus, 1110 + 27);  // two pieces in their second form: 13 × 2.1
  EXPECT_EQ(p.gear.bonus('a'), 9);
  const i64 life = p.max_hp;
  p.bag.dura["weapon"] = 0;  // half of everything, and no set any more
  p.recount();
  EXPECT_EQ(p.gear.atk_bonus, 555);
  EXPECT_EQ(p.gear.bonus('a'), 4);
  EXPECT_EQ(p.max_hp, life - 51);
}

TEST(Items, ALegendarySetActsOnTheEighthBlow) {
  Meadow meadow;
  ascend::wake_powers(meadow.main);
  Player& p = meadow.fighter();
  for (const char* slot : {"weapon", "helmet", "armour", "gloves", "boots"}) p.bag.equip[slot] = phrase("s85_straja_razboinic_%s*3", slot);
  Monster &struck = meadow.monster("troll", {0, 0, 2}, 40), &beside = meadow.monster("troll", {2, 0, 3}, 40);
  for (Monster* m : {&struck, &beside}) m->hp = m->max_hp = 1'000'000;
  for (int blow = 1; blow <= 8; ++blow) {
    EXPECT_EQ(beside.hp, beside.max_hp) << blow;
    struck.take_damage(100, &p);
  }
  EXPECT_LT(beside.hp, beside.max_hp);
}

TEST(Items, WhatAFileHoldsStays) {
  Meadow meadow;
  Player& p = meadow.fighter();
  read_character(p, Map{{"level", 5}, {"mats", Map{{"fier", 4}, {"not_known_yet", 7}}}, {"locks", Map{{"w_iron", 1}}}});
  Map again = character_snapshot(p);
  read_character(p, again);
  again = character_snapshot(p);
  EXPECT_EQ(again["mats"]["fier"].whole(), 4);
  EXPECT_TRUE(again["mats"]["not_known_yet"].none());
  EXPECT_EQ(again["unknown_mats"]["not_known_yet"].whole(), 7);
  EXPECT_TRUE(p.pockets.of<Locks>().locked("w_iron"));
}

/// What the smith's window promises is what happens, the certain tries after failures included.
TEST(Items, AMillionTriesAtTheForgeKeepWhatWasPromised) {
  Meadow meadow;
  Player& p = meadow.fighter();
  Random chance(11);
  constexpr int TRIES = 1'000'000;
  double promised = 0;
  int succeeded = 0;
  std::string id = "w_iron";
  for (int i = 0; i < TRIES; ++i) {
    if (i % 1000 == 0) {
      p.kreds = 1'000'000'000;
      for (const auto& [material, count] : forge::recipe("w_iron+8")) p.bag.mats[std::string(material)] = 1'000'000;
    }
    promised += 0.01 * double(forge::quote(p, id).chance);
    const forge::Attempt a = forge::attempt(p, id, true, false, chance.real());
    ASSERT_EQ(a.error, "") << id;
    succeeded += a.ok;
    id = items::step(a.after) == items::STEP_MAX ? "w_iron" : a.after;
  }
  EXPECT_NEAR(succeeded, promised, 2500);  // five times the usual straying
}
