#include "game/trials/crypt/screen/crypt_view.h"
#include "game/people/villagers/roster.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"

CryptView::CryptView(Screen& s)
    : known(s, [&s](const s_crypt* now) { for (size_t i = 0; i < 3; ++i) s.main.world.open("crypt", i, now && i < now->open.size() ? now->open[i] : i == 2); }) {
  s.hud->banners.add(0, [this, &s]() -> std::optional<Banner> {
    if (!known || !s.main.world.ground.crypt.in_cave(s.drawn_at.x, s.drawn_at.z)) return {};
    return Banner{"Cripta Străjerului", known->goal};
  });
  s.guide->goals.add(Guide::PLACES, [&s](Guide::Goals& goals) {
    if (!s.player || s.main.world.ground.crypt.in_cave(s.drawn_at.x, s.drawn_at.z)) return;
    const dvec3 mouth = s.main.world.ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 3);
    goals.push_back({.id = "crypt", .name = "Cripta Străjerului", .at = dvec2(mouth.x, mouth.z), .arrived = 4, .state = "Intrarea", .giver = person("crypt").name, .where = "Destinație: Cripta · vestul Văii"});
  });
}
