#include "game/academy/cards/desk.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/academy/powers/powers.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/journey/journey.h"
#include "game/land/district/place.h"
#include "game/people/player/perks.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/loot/loot.h"
#include "game/things/presents/presents.h"
#include "game/things/requests/requests.h"

namespace {
const Switch SWITCH{
    "--cardsgive=3 --cardkind=",
    "memory cards (:nodev without the device), all of one kind; with --carddbg each monster of the District leaves some (--cardanswer= opens all)"};
constexpr double PAUSE = 2;      // seconds after a wrong answer
constexpr i64 POCKET_LEVEL = 15;
constexpr const char* PARCEL = "Un curier din Cybercity ți-a adus un pachet de la Bunicul Root: un terminal de buzunar. "
                               "Biletul zice: „Probele ușoare ale Academiei le faci de oriunde. "
                               "Cu cele grele te aștept în Districtul 77.” E în inventarul tău.";
constexpr const char* GIVES = "Programele de aici cară bucăți de memorie: cartele criptate. Ia dispozitivul ăsta, l-am făcut eu în '87. "
                              "Dar ascultă: cheia lui e legată de sigiliul Vostrel din piață. "
                              "Doar acolo, stând pe sigiliu, îți arată ce scrie pe ele.";
constexpr const char* ROOT_LINES[] = {
    "A mai căzut cineva prin pixelul mort. Bine ai venit, copile. Aici totul e cod: zidurile, cerul și ce-ți sare la gât.",
    "Opt cartiere, opt meserii: Web, Crypto, rețele, forensics, OSINT, reverse, apărare și Oracolul. Fiecare are răufăcătorii lui, toți cu diplomă.",
    "Programele nu sângerează, se strică. Când cad, se fac cuburi de lumină. Bunica le-ar fi pus în vitrină.",
    "Terminalele din jurul pieței sunt probele. Pe unele le faci cât fierbe ceaiul. Altele așteaptă din prima zi, și încă n-a venit nimeni.",
    "O pagină e ca o scrisoare: uită-te și pe dos. Acolo scrie omul ce n-a vrut să zică.",
    "La miazănoapte, dincolo de Cripta Cheilor, doarme Zero-Day. Să nu-l cauți fără prieteni: el și i-a adus pe ai lui.",
    "Pixelul mort de lângă mine duce înapoi în Cybercity. Toți zic că pleacă de tot. Eu le țin ceaiul cald.",
    "Legitimația mea de la Vostrel, 1987, dinainte să cadă pixelul. Mai deschide și azi uși pe care nu le vede nimeni.",
    "Când cade un program, caută-i cartelele de memorie. Adu-le pe sigiliu, le punem în dispozitivul meu și citim corespondența.",
    "Sigiliul din piață e al celui care a făcut toate astea. Terminalele așteaptă legătura cu el. Eu aștept cu ele, că am scaun.",
};

Cards& cards_of(Player& p) { return p.pockets.of<Cards>(); }
i64 fresh(Main& main) { return i64(main.chance.draw()); }
}  // namespace

CardDesk::CardDesk(Main& m) : main(m) {
  main.services.need<Loot>().finds.add(Loot::EXTRA, [this](const Monster& fallen, Player& by, Loot::Materials&) { drop(fallen, by); });
  Requests& requests = main.services.need<Requests>();
  requests.on("d77_root", [this](Player& p, i64) { return root(p); }, {.roles = {"d77_root"}, .more = 2.5});
  requests.on("act", [this](Player& p, i64) { return act(p); }, {.turn = Requests::CARDS});
  main.calls.on<c_card>([this](Peer from, const c_card& c) { if (Player* p = main.player(from); p && !p->dead) hear(*p, c); });
  main.fights->rose.add([this](Player& p) { give_pocket(p); });
  main.characters->tried.add([this](Player& p) { tried(p); });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    if (p.is_bot()) return;
    cards::mirror(p);
    give_pocket(p);
  });

  auto& gifts = main.services.need<Presents>().more;
  gifts["device"] = [](Player& p, const Value& asked, Presents::Given& g) {
    if (asked.whole() == 1 && !give_device(p).empty()) g.given.push_back("Dispozitivul de decriptare");
  };
  gifts["cards"] = [this](Player& p, const Value& asked, Presents::Given& g) {
    for (const Value& one : asked.list()) {
      std::vector<Cards::Card>& held = cards_of(p).held;
      const i64 tier = std::clamp<i64>(one.whole(), 0, 2);
      if (held.size() >= Cards::MOST) {
        g.skipped.push_back(phrase("cartelă: are deja %d", held.size()));
        break;
      }
      held.push_back({tier, fresh(main)});
      g.given.push_back(phrase("Cartelă de memorie (%s)", cards::TIERS[tier].name));
    }
    cards::mirror(p);
  };
}

void CardDesk::tried(Player& p) const {
  const std::string wanted = main.args.text("--cardsgive=");
  Cards& his = cards_of(p);
  if (wanted.empty() || !his.held.empty()) return;
  his.device = !wanted.ends_with(":nodev");
  for (i64 i = 0; i < std::clamp<i64>(to_whole(wanted), 0, Cards::MOST); ++i) his.held.push_back({i % 3, fresh(main)});
}

void CardDesk::give_pocket(Player& p) {
  Cards& his = cards_of(p);
  if (p.account.empty() || p.level < POCKET_LEVEL || his.pocket) return;
  his.pocket = true;
  cards::mirror(p);
  main.mention(p, PARCEL);
  main.characters->save(p);
  say("CTF %s got the pocket terminal (level %d)", p.account, p.level);
}

void CardDesk::drop(const Monster& fallen, Player& by) {
  if (by.is_bot()) return;
  Cards& his = cards_of(by);
  const bool always = main.args.has("--carddbg");
  const double draw = main.chance.real();
  const int tier = cards::drop(fallen.kind->key, std::clamp(fallen.rank, 0, 2), his.held.size(), always ? 0 : draw, main.chance.whole(0, 99));
  if (tier < 0) return;
  his.held.push_back({tier, fresh(main)});
  cards::mirror(by);
  const cards::Tier& t = cards::TIERS[tier];
  show(by, FloatText{fallen.position() + vec3(0, 2.6f, 0), phrase("+1 Cartelă de memorie (%s)", t.name), t.color, "reward"});
  const char* next = his.device ? "Citește-o pe sigiliul V77 din piața centrală, cu dispozitivul lui Root."
                                : "Bunicul Root, în piața centrală, are un dispozitiv care o poate decripta.";
  if (his.held.size() == 1 || always) main.mention(by, phrase("Ai găsit o cartelă de memorie criptată. %s", next));
  tell_bag(by);
  say("SERVER card drop %s tier %d from %s (%d held)", by.label, tier, fallen.kind->key, his.held.size());
}

// ---- Root and his seal

std::string CardDesk::give_device(Player& p) {
  Cards& his = cards_of(p);
  if (his.device) return {};
  his.device = true;
  cards::mirror(p);
  return phrase("Bunicul Root: %s", GIVES);
}
std::string CardDesk::root(Player& p) {
  if (std::string speech = give_device(p); !speech.empty()) {
    journey_first(p, "decryptor");
    main.characters->save(p);
    return speech;
  }
  return phrase("Bunicul Root: %s", ROOT_LINES[p.pockets.of<Waits>().line++ % std::size(ROOT_LINES)]);
}
std::string CardDesk::act(Player& p) {
  const Cards& his = cards_of(p);
  if (!cards::at_seal(on_map(p.position())) || (!his.device && his.held.empty())) return {};
  if (!his.device) return "Cartelele tale sunt criptate. Bunicul Root, lângă tine, are un dispozitiv care le poate citi.";
  main.calls.send(p.id, s_card{"pick"});
  return Requests::DONE;
}

// ---- the device

cards::Puzzle CardDesk::puzzle(const Cards::Card& card) const { return cards::puzzle(card.tier, card.seed, main.args.text("--cardkind=")); }

void CardDesk::hear(Player& p, const c_card& m) {
  const Cards& his = cards_of(p);
  if (!his.device) return main.calls.send(p.id, s_card{"nodev"});
  if (m.idx < 0 || m.idx >= std::ssize(his.held)) return;
  const Cards::Card card = his.held[size_t(m.idx)];
  if (!cards::at_seal(on_map(p.position()))) {
    const cards::Way way = cards::way_to_seal(on_map(p.position()));
    return main.calls.send(p.id, s_card{
        .what = "far",
        .idx = m.idx,
        .tier = card.tier,
        .metres = way.metres,
        .bearing = way.bearing,
        .inside = district::contains(p.position().x, p.position().z),
    });
  }
  if (m.what == "open") {
    const cards::Puzzle made = puzzle(card);
    main.calls.send(p.id, s_card{.what = "puzzle", .idx = m.idx, .tier = card.tier, .kind = made.kind, .text = made.text});
  } else if (m.what == "answer") answer(p, m);
  else if (m.what == "hint") hint(p, m);
}

void CardDesk::answer(Player& p, const c_card& m) {
  double& wait = p.pockets.of<Waits>().until;
  if (main.clock < wait) return main.calls.send(p.id, s_card{"wait", m.idx});
  Cards& his = cards_of(p);
  const Cards::Card card = his.held[size_t(m.idx)];
  const std::string master = main.args.has("--carddbg") ? main.args.text("--cardanswer=") : "";
  if (!cards::opens(puzzle(card), m.text) && (master.size() != 4 || trim(m.text) != master)) {
    wait = main.clock + PAUSE;
    return main.calls.send(p.id, s_card{"bad", m.idx});
  }
  his.held.erase(his.held.begin() + m.idx);
  ++his.done;
  const Reward reward = cards::pay(card.tier, p.level, has_perk(p, "crypto1"), has_perk(p, "crypto3"));
  reward.give(p);
  cards::mirror(p);
  journey_first(p, "card", {{"tier", card.tier}});
  say("SERVER card solved by %s tier %d (%d done)", p.label, card.tier, his.done);
  main.characters->save(p);
  tell_bag(p);
  main.calls.send(p.id, s_card{.what = "ok", .idx = m.idx, .tier = card.tier, .text = cards::paid(reward)});
}

void CardDesk::hint(Player& p, const c_card& m) {
  if (main.services.need<Powers>().free_hint(p)) main.tell(p, "Cheia de rezervă: indiciul de azi e gratuit.");
  else if (!Price{.mats = {{cards::KEY, 1}}}.take(p)) return main.calls.send(p.id, s_card{"nohint", m.idx});
  tell_bag(p);
  main.calls.send(p.id, s_card{.what = "hint", .idx = m.idx, .kind = puzzle(cards_of(p).held[size_t(m.idx)]).kind});
}
