#include "game/door/account_end.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

namespace {
constexpr double CONFIRM = 60, FAREWELL = 1.5;  // seconds
struct Leaving { double asked_at = -1e9; };

/// Another program of a divided world hears of it some seconds later, and may have written his character down meanwhile.
Task<> sweep(Main& main, std::string account) {
  co_await after(6);
  for (i64 place = 0; place < Accounts::SLOTS; ++place)
    if (!main.accounts->exists(account) && main.accounts->has_character(account, place)) main.data.remove(Accounts::character_file(account, place));
}
}  // namespace

AccountEnd::AccountEnd(Main& main) : main(main) {
  main.services.need<Rounds>().owns(tasks);
  main.accounts->deleted.add([&main](const std::string& account) { main.tasks.run(sweep(main, account)); });
  main.services.need<Commands>().add({
      .words = {"stergecont", "ștergecont"},
      .form = "PAROLA",
      .does = "îți ștergi contul, cu toate personajele",
      .begins = true,
      .answer = [this](Player& p, std::string_view rest) { return ask(p, rest); },
  });
}

std::string AccountEnd::ask(Player& p, std::string_view rest) {
  if (p.account.empty()) return {};
  if (std::string why = refusals.first(p); !why.empty()) return why;
  if (!main.services.need<Realm>().leading()) return "Ca să-ți ștergi contul, du-te în Vale, pe CH1 (F9).";
  if (rest.empty()) return "Ștergerea contului: scrie /stergecont PAROLA. Contul și TOATE personajele lui se șterg definitiv.";
  const size_t last = rest.rfind(' ');  // passwords may hold blanks, too
  const std::string word = last == rest.npos ? "" : lower(rest.substr(last + 1));
  const bool confirmed = word == "sterg" || word == "șterg" || word == "delete";
  tasks.run(check(p, std::string(trim(confirmed ? rest.substr(0, last) : rest)), confirmed));
  return {};
}

Task<> AccountEnd::check(Ref<Player> p, std::string password, bool confirmed) {
  const std::string doubts = co_await main.door->doubts(p->id, p->account, password, "Parolă greșită.");
  if (!p) co_return;
  double& asked_at = p->pockets.of<Leaving>().asked_at;
  if (!doubts.empty()) main.tell(*p, doubts);
  else if (!confirmed) {
    asked_at = main.clock;
    main.tell(*p, phrase("Sigur? Contul %s și toate personajele lui se vor șterge definitiv, fără cale de întoarcere. "
                         "Ca să confirmi, scrie în următorul minut: /stergecont PAROLA STERG",
                         main.accounts->display_name(p->account)));
  } else if (main.clock - asked_at > CONFIRM) main.tell(*p, "Confirmarea a expirat. Scrie din nou /stergecont PAROLA.");
  else co_await end(p);
}

Task<> AccountEnd::end(Ref<Player> p) {
  const std::string account = p->account;
  const Peer peer = p->id;
  const bool gone = co_await main.accounts->delete_account(account);
  if (gone) say("SERVER t=%.0f account %s deleted by its owner", main.clock, account);
  if (!p) co_return;
  if (gone) main.door->show_out(peer, "Contul tău a fost șters. La revedere!", FAREWELL);
  else main.tell(*p, "Serverul nu a putut șterge contul acum. Încearcă mai târziu.");
}
