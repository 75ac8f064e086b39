#include "game/camps/herd/herds.h"
#include "game/camps/herd/gear.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/requests/requests.h"

namespace {
Herd& herd_of(Player& p) { return p.pockets.of<Herd>(); }
i64 flag(const Player& p, const char* key) { return p.pockets.find<Flags>() ? p.pockets.find<Flags>()->all[key].whole() : 0; }

std::vector<Piece> first_camp(const Herd& herd) {
  std::vector<Piece> all{{"w", 0, -8, -8}, {"w", 0, 8, -8}, {"w", 0, -12, 2, 1}, {"w", 0, 12, 2, 1}, {"w", 0, -5, 8.5}, {"w", 0, 5, 8.5}, {"c", 0, -2.5, -12}, {"c", 0, 2.5, -12},
                         {"d", 0, -16, -14}, {"d", 0, 16, -14}, {"d", 0, -7, 12.5, 0, 0, 2}, {"d", 0, 7, 12.5, 0, 0, 2}, {"d", 0, -16, 15, 0, 0, 6}, {"d", 0, 16, 15, 0, 0, 6}};
  constexpr dvec2 SPOTS[] = {{-4, -4}, {4, -4}, {-8.5, -1.5}, {8.5, -1.5}, {0, -0.5}, {-6, 4}, {6, 4}, {0, 5}, {-3, 10.5}, {3, 10.5}};
  const dvec2* spot = SPOTS;
  for (const Caught& c : herd.all) if (c.kind.starts_with("slime") && c.level == 1 && spot != std::end(SPOTS)) all.push_back({"m", c.id, spot->x, spot->y}), ++spot;
  return all;
}
}  // namespace

Herds::Herds(Main& main) : camps(main, "camps"), main(main) {
  main.services.find<Rounds>()->owns(tasks);
  Requests& requests = *main.services.find<Requests>();
  const Requests::Near his{{"hotar"}, "", 2.5};
  requests.on("ocol_free", [this](Player& p, i64 n) { return release(p, n); });
  requests.on("ocol_put", [this](Player& p, i64 n) { return gear(p, true, n); });
  requests.on("ocol_take", [this](Player& p, i64 n) { return gear(p, false, n); });
  requests.on("ocol_duty", [this](Player& p, i64 n) { return set_duty(p, n / 10, n % 10); }, his);
  requests.on("ocol_merge", [this](Player& p, i64 n) { return tasks.run(merge(*this, p, n)), ""; }, his);
  requests.on("hotar", [this](Player& p, i64 n) {
    if (n == 30) return buy_scroll(p);
    if (n == 1) tasks.run(empty_vault(*this, p));
    else if (n == 0) tasks.run(show(*this, p, false));
    return std::string();
  }, his);
  main.calls.on<c_camp>([this, his](Peer from, const c_camp& m) {
    if (Player* p = this->main.player(from); p && Requests::is_near(*p, his)) tasks.run(set_camp(*this, *p, m.layout));
  });
  // What its defences did while he was away.
  main.characters->begins.add(Characters::LAST, [this](Player& p) { if (!p.is_bot() && !herd_of(p).all.empty()) tasks.run(show(*this, p, false)); });
}

void Herds::add(Player& p, Caught one) {
  Value& last = p.pockets.of<Flags>().all["ocol_n"];
  last = one.id = last.whole() + 1;
  herd_of(p).all.push_back(std::move(one));
  tell_bag(p);
}

std::string Herds::changed(Player& p, std::string text) {
  main.characters->save(p);
  tell_bag(p);
  tasks.run(show(*this, p, true));
  return text;
}

std::string Herds::release(Player& p, i64 id) {
  Caught* c = herd_of(p).find(id);
  if (!c) return {};
  if (const std::string why = beast_gear::take_all(p, *c); !why.empty()) return why;
  const std::string name = c->name();
  std::erase_if(herd_of(p).all, [&](const Caught& one) { return one.id == id; });
  return changed(p, phrase("Ai eliberat %s.", name));
}

std::string Herds::gear(Player& p, bool puts, i64 n) {
  Caught* c = herd_of(p).find(puts ? n / 1000 : n / 10);
  if (!c || n < 0) return {};
  const beast_gear::Said said = puts ? beast_gear::put(p, *c, n % 1000) : beast_gear::take(p, *c, n % 10);
  return said.moved ? changed(p, said.text) : said.text;
}

std::string Herds::set_duty(Player& p, i64 id, i64 duty) {
  Caught* c = herd_of(p).find(id);
  if (!c || duty < 0 || duty >= std::ssize(DUTIES)) return {};
  const std::string title(duties::title(Duty(duty), kind_of(c->kind)));
  if (c->duty() == Duty(duty)) return phrase("%s e deja %s.", c->name(), title);
  if (!Price{.mats = {{"sul_rol", 1}}}.take(p)) return "Nu ai niciun Sul de rol. Îl găsești la Hotarnic.";
  c->role = DUTIES[duty].key;
  return changed(p, c->awake() ? phrase("%s e acum %s.", c->name(), title) : phrase("%s e acum %s. Rolul se trezește la %d stele.", c->name(), title, herd::WAKES[duty]));
}

std::string Herds::buy_scroll(Player& p) {
  if (!Price{.kreds = herd::SCROLL}.take(p)) return phrase("Un Sul de rol costă %d kreds.", herd::SCROLL);
  items::put(p, {{"sul_rol", 1}});
  main.characters->save(p);
  return "Ai cumpărat un Sul de rol.";
}

/// Those who stand in his camp aren't used up, so its file is asked first.
Task<> Herds::merge(Herds& of, Ref<Player> p, i64 id) {
  const std::optional<Camp> camp = co_await of.camps.read(Realm::key(*p));
  Caught* one = p ? herd_of(*p).find(id) : nullptr;
  if (!one) co_return;
  if (one->stars >= Herd::STARS) co_return of.main.tell(*p, phrase("%s are deja %d stele, cât se poate.", one->name(), Herd::STARS));
  const std::vector<i64> gone = herd_of(*p).fodder(*one, camp ? ::camps::busy(camp->layout) : std::set<i64>());
  if (gone.empty()) co_return of.main.tell(*p, "Îți trebuie încă doi de același fel, care nu sunt în tabără și nu poartă nimic.");
  const bool slept = !one->awake();
  ++one->stars;
  for (const i64 other : gone) one->level = std::max(one->level, herd_of(*p).find(other)->level);
  one->points = std::min(one->points, herd::need(one->level));
  const std::string text = slept && one->awake() ? phrase("%s are acum %d stele (nv. %d). Rolul de %s s-a trezit.", one->name(), one->stars, one->level, duties::title(one->duty(), kind_of(one->kind)))
                                                 : phrase("%s are acum %d stele (nv. %d).", one->name(), one->stars, one->level);
  std::erase_if(herd_of(*p).all, [&](const Caught& c) { return c.id == gone[0] || c.id == gone[1]; });
  of.main.tell(*p, of.changed(*p, text));
}

Task<> Herds::set_camp(Herds& of, Ref<Player> p, std::vector<Piece> layout) {
  if (p->level < Herd::LEVEL) co_return of.main.tell(*p, phrase("Tabăra se deblochează la nivelul %d.", Herd::LEVEL));
  const auto said = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), layout, now = of.now()](Camp& c) { return c.set(by, layout, now); });
  if (!p) co_return;
  const std::string text = said.value_or("Tabăra nu a putut fi salvată. Încearcă din nou.");
  if (!text.empty()) of.main.tell(*p, text);
  co_await show(of, p, false);
}

/// The file tells what he ever took, he himself how much of it he has had: however the programs end, he has each sum once.
Task<> Herds::empty_vault(Herds& of, Ref<Player> p) {
  const auto all = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), had = flag(*p, "camp_paid"), now = of.now()](Camp& c) {
    if (!c.key.empty()) c.refresh(by, now);
    return c.take_vault(had);
  });
  if (!p || !all) co_return;
  const i64 due = *all - flag(*p, "camp_paid");
  if (due > 0) {
    p->yang += due;
    p->pockets.of<Flags>().all["camp_paid"] = *all;
    of.main.characters->save(*p);
    tell_bag(*p);
  }
  of.main.tell(*p, due > 0 ? phrase("Ai luat %d kreds din vistieria taberei.", due) : "Vistieria taberei e goală.");
  co_await show(of, p, false);
}

bool Herds::begin(Player& p) {
  constexpr i64 JELLIES = 12, SEALS = 3;
  if (p.level < Herd::LEVEL || p.pockets.of<Flags>().has("hot_start")) return false;
  p.pockets.of<Flags>().set("hot_start");
  const i64 count = std::min<i64>(JELLIES, i64(Herd::MOST) - std::ssize(herd_of(p).all));
  for (i64 i = 0; i < count; ++i) add(p, {.kind = i % 3 == 2 ? "slime_p" : "slime"});
  items::put(p, {{"pecete", SEALS}});
  main.characters->save(p);
  const bool camp = count >= Camp::LEAST;
  main.tell(p, camp ? phrase("Hotarnicul ți-a dat %d gelatine, o tabără gata făcută cu ele și %d Peceți de hotar. Încearc-o ca s-o publici.", count, SEALS) : phrase("Hotarnicul ți-a dat %d gelatine și %d Peceți de hotar.", count, SEALS));
  return camp;
}

/// Tells his screen how his camp stands, once his herd has had what is owed to it.
Task<> Herds::show(Herds& of, Ref<Player> p, bool write) {
  const std::string key = Realm::key(*p);
  if (of.begin(*p)) {
    co_await of.camps.change(key, [by = Owned::by(*p), now = of.now()](Camp& c) { return c.layout.empty() ? c.set(by, first_camp(by.herd), now) : ""; });
    if (!p) co_return;
  }
  std::optional<Camp> camp = co_await of.camps.read(key);
  if (!p || !camp) co_return;
  std::string grown;
  if (::camps::hand_over(*camp, herd_of(*p), p->level, grown)) {
    write = true;
    of.main.characters->save(*p);
    tell_bag(*p);
  }
  if (!grown.empty()) of.main.tell(*p, phrase("Apărând tabăra, au crescut: %s.", grown));
  const Owned by = Owned::by(*p);
  camp->refresh(by, of.now());
  if (write) {
    co_await of.camps.change(key, [by, now = of.now()](Camp& c) {
      if (!c.key.empty()) c.refresh(by, now);  // else he was deleted meanwhile
      return true;
    });
    if (!p) co_return;
  }
  of.main.calls.send(p->id, s_hotar{camp->layout, camp->published, camp->vault + camp->held, ::camps::tribute_full(camp->level, camp->power), camp->level, camp->power, ::camps::spent(camp->mobs),
                                    std::ssize(camp->mobs), std::max<i64>(0, camp->shield - of.now()), of.now()});
}
