#include "game/trials/blackout/blackout.h"
#include "engine/base/log.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"

namespace {
constexpr double FIRST = 400, SOON = 75, EVERY = 900, LASTS = 60;  // seconds
constexpr CalendarSign SIGN{"blackout", "⚡", "Pană în Cybercity", {0.45, 0.85, 1}};
}

Blackout::Blackout(Main& main) : main(main), posted(main, [this] { return s_event{.seconds = std::max(0.0, until - this->main.clock)}; }) {
  main.services.need<Calendar>().tells.add(Calendar::BLACKOUT, [this](Calendar& c) {
    const bool dark = this->main.fights->blackout;
    c.add(SIGN, dark, dark ? until - LASTS : rest.until, dark ? until : rest.until + LASTS, "Cybercity");
  });
  main.services.need<Rounds>().owns(tasks);
  tasks.run(come_and_go(*this));
}

Task<> Blackout::come_and_go(Blackout& of) {
  Main& main = of.main;
  const std::string tag = main.services.need<Realm>().tag();
  co_await of.rest(main, main.args.has("--eventsoon") ? SOON : FIRST);
  for (;;) {
    of.until = main.clock + LASTS;
    main.fights->blackout = true;
    of.posted.tell();
    if (main.args.has("--shotlog")) say("SERVER t=%.0f blackout begins", main.clock);
    main.announce(phrase("Pană de curent în Cybercity%s! Mașinile au căzut pentru un minut, dar fantomele glitch se întăresc în întuneric.", tag));
    co_await after(LASTS);
    of.until = 0;
    main.fights->blackout = false;
    of.posted.tell();
    main.announce(phrase("Curentul revine în Cybercity%s. Mașinile se trezesc.", tag));
    co_await of.rest(main, EVERY);
  }
}
