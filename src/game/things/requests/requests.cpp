#include "game/things/requests/requests.h"
#include <algorithm>
#include <stdexcept>
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/report.h"

Requests::Requests(Main& main) {
  main.calls.on<c_item>([this, &main](Peer from, const c_item& m) {
    Player* p = main.player(from);
    if (!p || p->dead) return;
    if (std::string text = answer(*p, m); !text.empty() && text != DONE) main.tell(*p, std::move(text));
    tell_bag(*p);  // in every case: his screen may have guessed wrong
  });
  on("act", {}, {.roles = {"nobody"}, .elsewhere = "Nu e nimeni aproape cu care să vorbești.", .turn = UNANSWERED});  // when nobody else answers
}

void Requests::on(std::string word, Answer answer, Near near) {
  const int turn = near.turn;
  if (!rows[word].try_emplace(turn, Row{std::move(answer), std::move(near)}).second) throw std::logic_error("two features answer " + word);
}

std::string Requests::answer(Player& p, const c_item& m) const {
  const auto found = rows.find(m.what);
  if (found == rows.end()) return {};
  std::string elsewhere;
  for (const auto& [turn, row] : found->second) {
    if (!row.near.roles.empty() && !is_near(p, row.near)) {
      if (elsewhere.empty()) elsewhere = row.near.elsewhere;
    } else if (std::string text = row.answer(p, m.n); !text.empty()) return text;
  }
  return elsewhere;
}

bool Requests::is_near(const Player& p, const Near& whom) {
  const Person* who = person_near(p.position(), whom.more);
  return who && std::any_of(whom.roles.begin(), whom.roles.end(), [&](std::string_view r) { return who->is(r); });
}
