// What a feast offers where somebody stands: the same on his screen, which says so, and on the server, which does it.
#pragma once
#include "game/fight/effects/show.h"
#include "game/hub/main.h"
#include "game/land/year/folk.h"
#include "game/people/titles/titles.h"

struct Person;

namespace feasts {
constexpr dvec2 BASKET{0, 9.5}, MEADOW{35, -11}, DOORS[] = {{0, -13}, {13.6, -7}, {12.5, 9}, {-12, 9.7}, {-14, -5.4}};
constexpr dvec2 WELL{0, -3}, SQUARE{3, 4}, PILE{39, -8}, EMBERS{31, -6}, BOAR{48, 82}, SHORE{43, -5}, WATER{50.5, -5};
/// Where the Goat dances before each door, with room about her, and what she passes on her way there.
constexpr dvec2 GOAT[] = {{-5, -8.6}, {10, -3}, {7.8, 9.6}, {-7.6, 8.4}, {-12.6, -1.6}}, GOAT_BY[] = {{-4, -3.8}, {2.5, -6}, {5.5, 3}, {0, 7}, {-10.5, 3.5}};
constexpr std::string_view HOUSES[] = {"hotarnic", "merchant", "smith", "captain", "crypt", "vera", "floarea", "aurel"};  // where one sings
}  // namespace feasts

struct s_feast {
  std::string id;                  // empty: there is none
  double seconds = 0;              // left
  bool there = false;              // what the feast turns about: the boar, the cross in the water, the Goat at a door
  vec3 at{0};
  i64 wet = 0, need = 0, logs = 0; // throws of water, and how many bring the rain; on the fire
  i64 doors = 0;                   // a bit for each that bears garlic, or a wreath on its roof
  double rain = 0;                 // seconds left
  bool over() const { return id.empty(); }
  s_feast steady() const {
    s_feast m = *this;
    m.seconds = 0, m.rain = m.rain > 0;
    return m;
  }
  static constexpr Wire wire{"s_feast", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("id", m.id, 20); f("left", m.seconds, 0, 1e6); f("there", m.there); f("at", m.at);
    f("wet", m.wet, 0, 10'000); f("need", m.need, 0, 10'000); f("logs", m.logs, 0, 1000);
    f("doors", m.doors, 0, (1 << std::size(feasts::DOORS)) - 1); f("rain", m.rain, 0, 1e4);
  }
};
struct c_feast {                   // he does what is offered where he stands
  static constexpr Wire wire{"c_feast", TO_SERVER, RELIABLE, rate(3, 6)};
  static void fields(auto&, auto&&) {}
};

namespace feasts {
struct Offer {
  enum Do : u8 { TAKE, RUB, SING, PLAY, PICK, GIVE, TIE, KNOCK, FILL, POUR, DANCE, WREATH, LOG, FEED } what = TAKE;
  vec3 at{0};
  const char* text = "";           // behind "G - "
  std::string whom{};              // a door, a house, a flower, a player: as it is noted for today
  Peer peer = 0;
  const Person* person = nullptr;  // who hears it from the key "talk" in place of his own service
};
struct Goals { std::string_view id; i64 keepsake = 0, title = 0; };  // so many deeds bring them; 0: the title is won otherwise
Goals goals(std::string_view id);
i64 year_of(const FeastTime& t);   // the New Year's is the one that begins
/// What he has of this year's feast; where he has been counts for a day.
Titled kept_of(const Player& p, const std::string& id, const Folk& folk);
bool is_dark(i64 now);             // by the village's clock: a feast's night is long
/// Where he goes next: to what he hasn't done yet, or for what it takes; nowhere when all of today is done.
std::optional<dvec2> leads_to(const Main& main, const s_feast& now, const Player& p);
/// `sings`: who does at the moment, as this program knows it.
std::optional<Offer> offer(const Main& main, const s_feast& now, const Player& p, const std::function<bool(const Player&)>& sings);
constexpr double HEARD = 6;        // metres: who is so near sings along
/// Twelve flowers on open ground round the village, elsewhere for each seed: a day, or an hour.
const std::vector<vec3>& flowers(const World& world, i64 seed);
std::string once_in(i64 seconds, i64 now, std::string_view where = "");  // as what comes again so soon is noted
i64 flower_seed(std::string_view id, i64 now);
std::string flower_key(i64 seed, size_t which);  // as it is noted for today
}  // namespace feasts

struct FeastDeed {  // for all who are near
  vec3 at{0}, to{0};               // his feet; to whom or what
  i64 what = 0;                    // Offer::Do
  bool stays = false;              // a wreath, on its roof
  static constexpr Fx fx{"feast"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("to", m.to); f("what", m.what, 0, 30); f("stays", m.stays); }
};
