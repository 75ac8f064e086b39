#include "game/land/year/folk.h"
#include "engine/base/switches.h"

namespace {
const Switch SWITCH{"--folk=2027-05-02T00:05", "it is this day and minute in the village: for a server, its lands' programs (--rargs=) and screens alike"};
constexpr i64 DAY = 86400;
constexpr int EASTER = 0;  // in place of a month: days after it
struct Moment { int month, day, hour; };
struct Span { Moment from, to; };

const i64 BEGAN = unix_seconds();  // when the program did
}  // namespace

const Season SEASONS[4] = {{"Iarna", "+15% experiență", {0.8, 0.92, 1}, 1.15, 1, 0}, {"Primăvara", "+20% kreds", {1, 0.75, 0.85}, 1, 1.2, 0},
                           {"Vara", "+10% experiență și kreds", {1, 0.88, 0.45}, 1.1, 1.1, 0}, {"Toamna", "materiale în plus", {1, 0.62, 0.3}, 1, 1, 0.3}};
const Feast FEASTS[12] = {
    {"andrei", "🧄", "Sf. Andrei", "Noaptea strigoilor. Usturoi la geam, prieteni aproape.",
     "E noaptea Sfântului Andrei: strigoii s-au sculat, odihniți. Ungeți ușile cu usturoi.", "S-a crăpat de ziuă. Strigoii s-au culcat, mirosul de usturoi mai stă.",
     "%s e al tău. Strigoii îl simt de departe, prietenii și de mai departe.", "Spaima strigoilor", {0.6, 0.95, 0.7}},
    {"ignat", "🐗", "Ignatul", "Azi-noapte porcii și-au visat cuțitul. Mistrețul de Ignat te-a visat pe tine.",
     "Mistrețul de Ignat a coborât în vale. Nu i-a spus nimeni ce zi e.", "Ignatul s-a încheiat. Se împart șoriciul și laudele.",
     "%s e al tău. Perechea lui a rămas înfiptă într-o poartă.", "Mână grea", {0.95, 0.5, 0.35}},
    {"colinde", "⭐", "Colindele", "Mergi din poartă în poartă și cântă. Nu se dau note.",
     "S-au aprins ferestrele: vin colindătorii. Nimeni nu doarme, toți se prefac.", "S-au terminat colacii, deci și colindele. Noapte bună, sat.",
     "%s e a ta. Satul zice că ai cântat frumos; satul are obraz.", "Glas de clopot", {1, 0.85, 0.4}},
    {"anulnou", "🐐", "Anul Nou", "Capra joacă, cade, moare și învie. Ca tot omul după sărbători.",
     "Capra a intrat în sat. Ascundeți mușcatele.", "Capra a adormit pe prispă. La mulți ani, încet, să n-o treziți.",
     "%s e a ta. Clămpănește singură când minte cineva.", "Capra satului", {0.9, 0.55, 1}},
    {"boboteaza", "☦", "Boboteaza", "Crucea e în apă, apa e aproape gheață. Restul ține de tine.",
     "Părintele a aruncat crucea în apă și n-a sărit nimeni după ea. Încă.", "Crucea e la mal, înotătorii sunt lângă sobă.",
     "%s e a ta. Ai ieșit din apă cu ea în mână și cu țurțuri în sprâncene.", "Piele de știucă", {0.55, 0.85, 1}},
    {"dragobete", "🌱", "Dragobetele", "Azi se logodesc păsările. Oamenii trag cu urechea.",
     "A venit Dragobetele. Azi nu se ceartă nimeni, nici măcar vrăbiile.", "Dragobetele a plecat peste câmp. Cine a avut ceva de spus a spus.",
     "%s e al tău. L-ai găsit unde zăpada se dădea la o parte singură.", "Inimă de ghiocel", {0.85, 1, 0.85}},
    {"martisor", "🧵", "Mărțișorul", "Un fir alb și unul roșu, răsucite: iarna nu mai știe de care să tragă.",
     "E întâi martie. Legați-vă mărțișorul până nu-și ia Baba Dochia cojocul înapoi.", "Mărțișoarele se agață în pomi, ca să știe și ei.",
     "%s e al tău. Poartă-l până înflorește ceva.", "Fir roșu, fir alb", {1, 0.4, 0.45}},
    {"paste", "🥚", "Paștele", "Ciocnește ouă cu tot satul. Cine sparge, ia; cine pierde, mai vopsește.",
     "Au bătut clopotele: e Paștele. Luați-vă oul norocos și ieșiți la ciocnit.", "S-au spart toate ouăle. Cojile au plecat pe apă, spre Blajini.",
     "%s e al tău. A spart tot satul și n-are nicio zgârietură.", "Oul neînvins", {1, 0.35, 0.3}},
    {"paparuda", "💧", "Paparuda", "Frunze pe cap, găleata plină: azi se cere ploaie.",
     "Paparuda joacă prin sat. Ieșiți cu gălețile și nu țintiți la ochi.", "A plouat cât am cerut și încă puțin. Paparuda se usucă lângă sobă.",
     "%s e a ta. Mai picură din ea până marți.", "Nor de buzunar", {0.45, 0.8, 1}},
    {"rusalii", "🌿", "Rusaliile", "Joacă Călușarii, se uită ielele. Pune-ți pelin la brâu.",
     "Au venit Călușarii. Pe cine stă îl iau ielele, pe cine joacă îl dor picioarele.", "Călușarii și-au dezlegat steagul. Ielele pot ieși iar la plimbare.",
     "%s e al tău. Amar pentru iele, potrivit pentru ceai.", "Picior de Călușar", {0.7, 0.95, 0.5}},
    {"sanziene", "🌼", "Sânzienele", "Aruncă o cununiță pe casă. Rămâne sus: an bun. Cade: ai o cununiță.",
     "E noaptea de Sânziene. Florile sunt treze, vorbiți frumos lângă ele.", "Sânzienele s-au scuturat. Cucul tace până la anul.",
     "%s e a ta. A rămas pe acoperiș din prima.", "Floare la ureche", {1, 0.85, 0.3}},
    {"sumedru", "🔥", "Focul de Sumedru", "Foc mare, covrigi și povești despre cei plecați. Se sare peste, nu prin.",
     "S-a aprins Focul de Sumedru. Aduceți un lemn, luați o poveste.", "Focul s-a stins. Fiecare a luat un tăciune acasă, pentru pomi.",
     "%s e al tău. Nu se stinge cât ai cui povesti.", "Sare-peste-Foc", {1, 0.6, 0.25}},
};
static constexpr Span TIMES[] = {  // in the same order
    {{11, 29, 17}, {12, 1, 7}},  // andrei
    {{12, 20, 7}, {12, 22, 0}},  // ignat
    {{12, 24, 12}, {12, 27, 0}},  // colinde
    {{12, 31, 12}, {1, 2, 0}},  // anulnou
    {{1, 6, 8}, {1, 8, 0}},  // boboteaza
    {{2, 24, 8}, {2, 26, 0}},  // dragobete
    {{3, 1, 0}, {3, 4, 0}},  // martisor
    {{EASTER, 0, 0}, {EASTER, 3, 0}},  // paste
    {{EASTER, 18, 8}, {EASTER, 20, 0}},  // paparuda
    {{EASTER, 49, 8}, {EASTER, 51, 0}},  // rusalii
    {{6, 23, 17}, {6, 25, 7}},  // sanziene
    {{10, 25, 17}, {10, 27, 0}},  // sumedru
};

// ---- the clock

i64 unix_of_romanian(const Date& local) {
  const i64 guess = unix_of(local) - 2 * 3600, early = guess - 3600;
  return romanian_date(early).hour == local.hour ? early : guess;
}
Folk::Folk(const Arguments& args) {
  const std::string text = args.text("--folk=");
  if (text.size() < 10) return;
  const auto number = [&](size_t at, size_t n) { return text.size() >= at + n ? int(to_whole(std::string_view(text).substr(at, n))) : 0; };
  shift = unix_of_romanian({number(0, 4), number(5, 2), number(8, 2), number(11, 2), number(14, 2), number(17, 2), 0}) - BEGAN;
}

Date easter(int year) {
  const int a = year % 4, b = year % 7, c = year % 19, d = (19 * c + 15) % 30, e = (2 * a + 4 * b - d + 34) % 7;
  const i64 old = unix_of({year, (d + e + 114) / 31, (d + e + 114) % 31 + 1, 0, 0, 0, 0});
  return utc_date(old + (year < 2100 ? 13 : 14) * DAY);
}

// ---- seasons

SeasonOf season_on(i64 now) { return SeasonOf(romanian_date(now).month % 12 / 3); }
i64 season_ends(i64 now) {
  const Date d = romanian_date(now);
  const int first = (d.month % 12 / 3 + 1) * 3;  // the month in which the next one begins
  return unix_of_romanian({d.month == 12 ? d.year + 1 : d.year, first, 1, 0, 0, 0, 0});
}

// ---- feasts

static i64 moment(const Moment& m, int year) {
  if (m.month != EASTER) return unix_of_romanian({year, m.month, m.day, m.hour, 0, 0, 0});
  Date d = utc_date(unix_of(easter(year)) + m.day * DAY);
  d.hour = m.hour;
  return unix_of_romanian(d);
}
/// All that end after `now`, within a year and a half.
static std::vector<FeastTime> feasts_from(i64 now) {
  std::vector<FeastTime> all;
  const int year = romanian_date(now).year;
  for (int y = year - 1; y <= year + 1; ++y)
    for (size_t i = 0; i < std::size(FEASTS); ++i) {
      const Span& s = TIMES[i];
      const FeastTime t{FEASTS[i], moment(s.from, y), moment(s.to, s.to.month < s.from.month ? y + 1 : y)};
      if (t.end > now) all.push_back(t);
    }
  return all;
}
std::optional<FeastTime> feast_on(i64 now) {
  std::optional<FeastTime> on;
  for (const FeastTime& t : feasts_from(now)) if (t.start <= now && (!on || t.start > on->start)) on.emplace(t);
  return on;
}
std::vector<FeastTime> next_feasts(i64 now, size_t count) {
  const std::vector<FeastTime> all = feasts_from(now);
  std::vector<const FeastTime*> order;
  for (const FeastTime& t : all) order.push_back(&t);
  std::sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->start < b->start; });
  std::vector<FeastTime> next;
  for (size_t i = 0; i < std::min(count, order.size()); ++i) next.push_back(*order[i]);
  return next;
}

// ---- the inn's tournament

i64 romanian_day(i64 now) {
  Date d = romanian_date(now);
  d.hour = d.minute = d.second = 0;
  return unix_of(d) / DAY;
}
i64 tournament_week(i64 now) { return (romanian_day(now) + 3) / 7; }
i64 tournament_ends(i64 week) { return unix_of_romanian(utc_date((week * 7 + 4) * DAY)); }

OpenHours open_hours(i64 now) {
  const i64 today = romanian_day(now), saturday = today + 6 - (today + 4) % 7;
  Date noon = utc_date(saturday * DAY);
  noon.hour = 12;
  return {unix_of_romanian(noon), unix_of_romanian(utc_date((saturday + 1) * DAY))};
}
