#include "game/academy/openday/openday.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/rounds.h"

static constexpr i64 EASY = 2, WEEK = 604800;  // tiers up to this one; seconds

AcademyInVillage::AcademyInVillage(Main& m)
    : main(m),
      realm(m.services.need<Realm>()),
      folk(m.args),
      hours(open_hours(folk.now())),
      was_live(live()),
      book(m, "openday.json"),
      posted(m, [this] { return told(); }) {
  book.share("openday", [this] { posted.tell_if_new(); });
  realm.on("openday", [this](const Fellow& who, const std::string&, const std::string&) { record(who); });
  main.accounts->deleted.add([this](const std::string& account) {
    if (!book.closed() && std::erase_if(book.now.names, [&](const std::string& name) { return Accounts::key(name) == account; })) book.changed();
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(60, [this] { watch(); });
  main.services.need<Academy>().open_day = this;
}

void AcademyInVillage::watch() {
  if (folk.now() >= hours.end) {
    hours = open_hours(folk.now());
    challenge = {};
  }
  if (was_live == live()) return;
  was_live = !was_live;
  if (was_live && realm.leading()) main.announce("Academia ține ușa deschisă până la miezul nopții. Ada e în sat.");
  posted.tell();
}

void AcademyInVillage::pick(const std::vector<Challenge>& from) {
  if (!live() || !challenge.slug.empty()) return;
  std::vector<const Challenge*> easy;
  for (const Challenge& c : from) if (c.tier <= EASY && !c.game_verified && !c.slug.empty()) easy.push_back(&c);
  if (easy.empty()) return;
  std::sort(easy.begin(), easy.end(), [](const Challenge* a, const Challenge* b) { return a->slug < b->slug; });
  const Challenge& c = *easy[size_t(hours.start / WEEK) % easy.size()];
  challenge = {c.slug, cut(c.name, 80)};
  say("CTF open day: the challenge of the week is %s", clean(c.slug));
  posted.tell();
}

void AcademyInVillage::solved(Player& by) { realm.ask("openday", by, "solved", ""); }

void AcademyInVillage::record(const Fellow& who) {
  if (book.closed()) return;
  Solvers& all = book.now;
  if (all.day != hours.start) all = {hours.start, {}};
  if (contains(all.names, who.label)) return;
  all.names.push_back(who.label);
  book.changed();
  main.announce(phrase("Ziua porților deschise: %s a rezolvat proba săptămânii (%d până acum).", who.label, all.names.size()));
  tasks.run(praise(*this, who.key));
  posted.tell();
}
Task<> AcademyInVillage::praise(AcademyInVillage& of, std::string key) {
  co_await after(4);
  of.realm.mention(key, "Ai rezolvat proba săptămânii! Porți o săptămână titlul „Oaspete al Academiei”.");
}

s_openday AcademyInVillage::told() const {
  const bool on = live();
  return {on, hours.end, on ? open_hours(hours.end).start : hours.start, challenge.slug, challenge.name, count()};
}
