#include "game/trials/crypt/screen/crypt_view.h"
#include "game/land/places/closed.h"
#include "game/land/places/crypt/cave.h"
#include "game/people/villagers/roster.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"

namespace {
/// Its fires breathe, water falls from the vault, and somewhere a chain settles.
std::vector<PlaceVoice> heard_in_crypt(const Ground& ground) {
  std::vector<PlaceVoice> all;
  for (const Built& b : crypt_things(ground)) {
    if (std::string_view(b.form) != "cr_brazier") continue;
    all.push_back({"assets/crypt/fire_0.ogg", vec3(b.foot) + vec3(0, 2, 0), 1, {.db = -10, .close = 3, .reach = 13}});
  }
  const auto add = [&](const char* clip, double x, double z, double pause, const Shot& how) {
    all.push_back({phrase("assets/crypt/%s.ogg", clip), vec3(ground.crypt.world(x, 0, z)), pause, how, pause / 2});
  };
  for (const auto& [x, z] : {std::pair(-8, 4), {20, -9}, {38, 8}, {56, -13}, {74, 11}}) add("drop_0", x, z, 9, {.db = -3, .close = 4, .reach = 24});
  for (const auto& [x, z] : {std::pair(7, -8), {31, 9}, {66, 13}}) add("drop_1", x, z, 13, {.db = -3, .close = 4, .reach = 24});
  for (const auto& [x, z] : {std::pair(9, 9), {40, -9}, {78, -9}}) add("chain_0", x, z, 34, {.db = -6, .close = 5, .reach = 28});
  return all;
}
}  // namespace

CryptView::CryptView(Screen& s)
    : screen(s), chests(s), voices(s.sound), known(s, [this](const s_crypt* now) { told(now); }) {
  voices.all = heard_in_crypt(s.main.world.ground);
  s.steps[Screen::AFTER_CAMERA].add([this](double dt) { if (screen.player && inside()) voices.step(dt); });
  s.hud->banners.add([this] { return banner(); });
  s.hud->top.add(Hud::FASTEST, [this](Room& room) { draw_fastest(room); });
  s.guide->goals.add(Guide::PLACES, [this](Guide::Goals& goals) {
    if (!screen.player || inside()) return;
    const dvec3 mouth = screen.main.world.ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 3);
    goals.push_back({
        .id = "crypt",
        .name = Crypt::NAME,
        .at = dvec2(mouth.x, mouth.z),
        .arrived = 4,
        .state = "Intrarea",
        .giver = person("crypt").name,
        .where = "Destinație: Cripta · vestul Văii",
    });
  });
  s.interaction.with("dungeon", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"dungeon", 0}); });
  add_crypt_trials(s, known);
}

void CryptView::told(const s_crypt* now) {
  for (size_t i = 0; i < 3; ++i) screen.main.world.open("crypt", i, now && i < now->open.size() ? now->open[i] : i == 2);
  chests.show(now ? now->chests : 0);
}

bool CryptView::inside() const { return closed_at(screen.main.world.ground, dvec3(screen.drawn_at)).kind == Closed::CRYPT; }

std::optional<Banner> CryptView::banner() const {
  if (!known || !screen.player || !inside()) return {};
  const s_crypt& now = *known;
  if (now.runs && now.done) return Banner{phrase("%s curățată în %s!", Crypt::NAME, Crypt::clock_text(now.took)), "Drumul afară: înapoi prin tunel"};
  if (now.runs) return Banner{phrase("%s  ·  %s", Crypt::NAME, Crypt::clock_text(now.lasts + known.age())), now.goal};
  if (const double rest = now.rests - known.age(); rest > 0)
    return Banner{Crypt::NAME, phrase("Cripta se odihnește: vălul de la intrarea în prima sală se ridică în %d s", whole(std::ceil(rest)))};
  return Banner{Crypt::NAME, "Intră în prima sală ca să trezești cripta"};
}

void CryptView::draw_fastest(Room& room) const {
  if (!known || !known->done || known->fastest.empty() || !screen.player || !inside()) return;
  constexpr double LINE = 18;
  const double height = LINE * double(known->fastest.size() + 1) + 10;
  if (!screen.hud->fits_top(room, height)) return;
  UI& ui = screen.ui;
  Room all(room.top(height));
  ui.text({all.x, all.y + 15}, "Cei mai rapizi:", 13, UI::GOLD, CENTRE, all.w);
  for (size_t i = 0; i < known->fastest.size(); ++i) ui.text({all.x, all.y + 15 + LINE * double(i + 1)}, known->fastest[i], 13, UI::TEXT, CENTRE, all.w);
}
