// The village's year: its clock, which must be right for a hundred years, its seasons and its cemetery.
#include "game/academy/openday/openday.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/messages.h"
#include "game/land/year/folk.h"
#include "game/tales/cemetery/cemetery.h"
#include "game/trials/calendar/calendar.h"
#include "game/trials/titan/titan.h"
#include "game/ui/lang/amounts.h"
#include "support/valley.h"

static i64 at(const char* local) {
  const std::string t = local;
  const auto n = [&](size_t from, size_t count) { return int(to_whole(t.substr(from, count))); };
  return unix_of_romanian({n(0, 4), n(5, 2), n(8, 2), n(11, 2), n(14, 2), 0, 0});
}

TEST(Year, KnowsTheDay) {
  const struct { int year, month, day; } EASTERS[] = {{2026, 4, 12}, {2028, 4, 16}, {2078, 5, 8}, {2100, 5, 2}};
  for (const auto& e : EASTERS) EXPECT_EQ(std::pair(easter(e.year).month, easter(e.year).day), std::pair(e.month, e.day)) << e.year;
  for (const char* local : {"2027-03-28T02:59", "2027-03-28T04:00", "2027-10-31T03:59", "2027-01-01T00:00", "2063-10-28T12:00"})
    EXPECT_EQ(date_text(romanian_date(at(local))).substr(0, 16), std::string(local).replace(10, 1, " "));

  const struct { const char *when, *feast; } FEASTS_ON[] = {{"2026-11-29T16:59", ""}, {"2026-11-29T17:00", "andrei"}, {"2027-01-01T23:59", "anulnou"}, {"2027-01-02T00:00", ""}, {"2027-05-02T00:00", "paste"}, {"2027-05-05T00:00", ""},
      {"2027-05-20T08:00", "paparuda"}, {"2027-06-21T23:59", "rusalii"}, {"2027-06-24T08:00", "sanziene"}, {"2040-06-24T08:00", "rusalii"}};
  for (const auto& f : FEASTS_ON) {
    const auto on = feast_on(at(f.when));
    EXPECT_EQ(on ? on->feast.key : "", std::string(f.feast)) << f.when;
  }
  const auto next = next_feasts(at("2026-12-30T00:00"), 3);
  EXPECT_EQ(std::string(next[0].feast.key) + next[1].feast.key + next[2].feast.key, "anulnouboboteazadragobete");

  const struct { const char* when; SeasonOf season; i64 days; } SEASONS_ON[] = {{"2027-02-28T23:30", WINTER, 1}, {"2027-03-01T00:00", SPRING, 92}, {"2026-12-01T00:00", WINTER, 90}, {"2027-11-30T12:00", AUTUMN, 1}};
  for (const auto& s : SEASONS_ON) {
    EXPECT_EQ(season_on(at(s.when)), s.season) << s.when;
    EXPECT_EQ((season_ends(at(s.when)) - at(s.when) + 86399) / 86400, s.days) << s.when;
  }
  const struct { const char* when; i64 week, ends; } WEEKS[] = {{"2027-01-03T23:59", 2974, 1799013600}, {"2027-03-27T12:00", 2986, 1806267600}};
  for (const auto& w : WEEKS) {
    EXPECT_EQ(tournament_week(at(w.when)), w.week);
    EXPECT_EQ(tournament_ends(w.week), w.ends);
    EXPECT_EQ(tournament_week(w.ends), w.week + 1);
  }
  const struct { const char *now, *start, *end; } DAYS[] = {{"2027-01-02T11:59", "2027-01-02T12:00", "2027-01-03T00:00"}, {"2027-01-02T23:59", "2027-01-02T12:00", "2027-01-03T00:00"}, {"2027-03-28T00:00", "2027-04-03T12:00", "2027-04-04T00:00"}};
  for (const auto& d : DAYS) EXPECT_EQ(std::pair(open_hours(at(d.now)).start, open_hours(at(d.now)).end), std::pair(at(d.start), at(d.end))) << d.now;
  EXPECT_EQ(amounts::span(2730) + amounts::span(180000), "45:302 zile 2 h");
}

TEST(Year, SeasonsPay) {
  Valley v({"--server", "--nomobs", "--folk=2027-07-10T12:00"});
  Player& ana = v.comes("ana");
  i64 xp = 105, kreds = 95;
  v.main.fights->worth(ana, ana.position(), xp, kreds);
  EXPECT_EQ(std::pair(xp, kreds), std::pair(i64(116), i64(105)));
}

TEST(Year, WhoFallsHasACross) {
  constexpr size_t FULL = cemetery::PLACES;
  Valley v({"--server", "--nomobs"}, [](const std::filesystem::path& data) {  // the cemetery is full; om7's news are the oldest
    std::map<std::string, Cross> old;
    Cross one{"Om", "mag"};
    one.rows.change([](auto& rows) { rows = {{"wolf", 0, "wolf", "Valea"}}; });
    for (i64 i = 0; i < i64(FULL); ++i) one.at = i == 7 ? 5 : 1000, one.stands = i, old[phrase("om%d#0", i)] = one;
    std::ofstream(data / "cemetery.json") << to_json(to_value(old));
  });
  Player &ana = v.comes("ana"), &ion = v.comes("ion");
  EXPECT_EQ(v.told<s_cem_all>(ion).back().list.size(), FULL);
  const auto monster = [&](const char* kind, int level) -> Monster& {
    const Spawn spawn{.kind = &kind_of(kind), .at = ana.position(), .level = level};
    return v.main.monsters.join(std::make_unique<Monster>(v.main, spawn, i64(v.main.monsters.size())));
  };
  Monster &wolf = monster("wolf", 1), &king = monster("wolfking", 5);
  const auto falls = [&](Fighter* by) {
    v.main.fights->player_fell(ana, by);
    return v.told<s_cem_new>(ana);
  };
  EXPECT_TRUE(falls(&ion).empty()) << "to a player";
  EXPECT_TRUE(falls(nullptr).empty());
  const auto first = falls(&wolf);
  ASSERT_EQ(first.size(), 1u);
  EXPECT_EQ(std::tuple(first[0].cross.key, first[0].cross.last.group, first[0].cross.order), std::tuple(std::string("ana#0"), std::string("wolf"), i64(7)));
  EXPECT_TRUE(falls(&wolf).empty()) << "so soon again";
  std::set<i64> verses;
  for (int i = 0; i < 7; ++i) verses.insert(falls(&king).at(0).cross.last.verse);
  EXPECT_EQ(verses.size(), 7u) << "each one once";
  for (int i = 0; i < 7; ++i) falls(&king);
  v.asks(ion, c_cem{"ana#0"});
  v.asks(ion, c_cem{"om7#0"});
  v.run(0.1);
  const auto rows = v.told<s_cem_rows>(ion);
  EXPECT_EQ(std::pair(rows.at(0).rows.size(), rows.at(1).rows.size()), std::pair(Cross::ROWS, size_t(1))) << "om7 has no cross now, but his rhyme is kept";

  v.main.accounts->forgotten("ana#0");
  EXPECT_EQ(v.told<s_cem_all>(ion).back().list.size(), FULL - 1);
}

TEST(Year, ReadersOfCrossesTakeTurns) {
  Valley v;
  const auto stranger = v.peers->link();
  Calls calls{TO_SCREEN};
  calls.through(stranger.get());
  int read = 0;
  bool linked = true;
  calls.on<s_cem_rows>([&](Peer, const s_cem_rows&) { ++read; });
  const auto asks = [&](int times, double seconds) {
    for (int i = 0; i < times; ++i) calls.send(SERVER, c_cem{"ana#0"});
    calls.flush();
    v.run(seconds);
    for (Peers::Event e; stranger->next(e);) e.kind == Peers::Event::SAID ? calls.take(e.peer, e.data) : void(linked = e.kind != Peers::Event::LEFT);
    return read;
  };
  EXPECT_NEAR(asks(50, 1), 20, 1);
  EXPECT_EQ(asks(0, 2), 50) << "each is answered";
  EXPECT_TRUE(linked);
  EXPECT_LE(asks(40'000, 1), 51);
  EXPECT_FALSE(linked);
}

TEST(Year, TheCalendarTellsOfAllLands) {
  const Date nine{2027, 1, 5, 20, 59, 30, 2}, ten{2027, 1, 5, 22, 0, 0, 2};
  EXPECT_EQ((std::array{Titan::until_evening(nine, ""), Titan::until_evening(nine, "2027-01-05"),
                        Titan::until_evening(ten, ""), Titan::until_evening(ten, "2027-01-05")}),
            (std::array<i64, 4>{30, 86430, 0, 82800}));

  Valley v({"--server", "--nomobs", "--meteor=1", "--meteorat=84,38"});
  Player& ana = v.comes("ana");
  const auto jungle = v.folder.path / "calendar" / "jungla.json", old = v.folder.path / "calendar" / "cyber.json";
  v.run(6);
  v.main.data.wait();
  for (const auto& file : {jungle, old}) std::ofstream(file) << R"([{"k": "bounty", "live": true, "at": 5, "end": 9, "place": "Jungla mutanților", "land": "Jungla"}])";
  std::filesystem::last_write_time(old, std::filesystem::file_time_type::clock::now() - std::chrono::seconds(61));
  std::vector<s_cal> told;
  v.asks(ana, c_cal{});
  ASSERT_TRUE(v.until([&] { return !(told = v.told<s_cal>(ana)).empty(); }));
  std::map<std::string, std::vector<CalendarEntry>> kinds;
  for (const CalendarEntry& e : told[0].list) kinds[e.kind].push_back(e);
  EXPECT_EQ((std::array{kinds["bounty"].size(), kinds["blackout"].size(), kinds["titan"].size(), kinds["meteor"].size()}),
            (std::array<size_t, 4>{2, 1, 1, 1})) << "what is older than a minute no longer counts";
  const CalendarEntry &meteor = kinds["meteor"][0], &blackout = kinds["blackout"][0];
  EXPECT_TRUE(meteor.live && !blackout.live);
  EXPECT_NEAR(meteor.end - told[0].server_now, 303, 4) << "until it has burnt out";
  EXPECT_NEAR(blackout.at - told[0].server_now, 394, 4);
}

TEST(Year, TheAcademyOpensOnSaturday) {
  Valley v({"--server", "--nomobs", "--folk=2027-05-22T13:00"});
  Player &ana = v.comes("ana", {-1, 21}), &ion = v.comes("ion", {-1, 30});
  AcademyInVillage& day = v.main.services.need<AcademyInVillage>();
  EXPECT_TRUE(day.at_holo(ana.position()) && !day.at_holo(ion.position()));
  day.pick({{.slug = "c", .tier = 2}, {.slug = "hard", .tier = 3}, {.slug = "a", .tier = 1}, {.slug = "world", .tier = 1, .game_verified = true}, {.slug = "b", .tier = 1}});
  const i64 opened = open_hours(unix_of_romanian({2027, 5, 22, 13, 0, 0, 0})).start;
  EXPECT_EQ(day.spot().slug, std::string(1, char('a' + opened / 604800 % 3)));
  day.pick({{.slug = "other", .tier = 1}});
  for (Player* p : {&ana, &ana, &ion}) day.solved(*p);
  v.run(4.5);
  const s_openday told = v.told<s_openday>(ion).back();
  EXPECT_EQ(std::tuple(told.live, told.spot, told.solvers, told.end), std::tuple(true, day.spot().slug, i64(2), opened + 12 * 3600));
  const auto notes = v.told<s_note>(ana);
  EXPECT_EQ(std::count_if(notes.begin(), notes.end(), [](const s_note& n) { return n.text.starts_with("Ai rezolvat proba"); }), 1);
}
