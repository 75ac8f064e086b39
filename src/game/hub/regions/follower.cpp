#include "game/hub/regions/follower.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/people/player/player.h"

namespace {
constexpr double PATIENCE = 4;  // seconds for the main program's answer
}

Follower::Follower(Main& main, const Spine& s)
    : LineEnd(main, TO_SCREEN),
      spine(s),
      secret(read_file(main.data.folder() / regions::SECRET).text),
      last_question(unix_seconds() * 1'000'000) {
  Realm& realm = main.services.need<Realm>();
  main.characters->entered.add(Characters::LAST, [&](Player& p) {
    if (p.is_bot()) return;
    on_the_way.erase(Realm::key(p));
    tell(r_in{realm.fellow(p)});
  });
  main.characters->leaving.add(Characters::LAST, [this, &realm](Player& p) {
    if (!p.is_bot() && !on_the_way.erase(Realm::key(p)) && !realm.ends) tasks.run(part(realm.fellow(p)));
  });

  calls.on<r_programs>([this](Peer, const r_programs& m) {
    programs = m.up;
    this->main.day_shift = m.day - this->main.clock;
  });
  calls.on<r_full>([this](Peer, const r_full& m) { full = m.programs; });
  calls.on<r_grant>([this](Peer, const r_grant& m) {
    if (const auto a = answers.find(m.token); a != answers.end()) a->second = m.ticket.value_or(Ticket{});
    else if (m.ticket) tell(r_out{m.ticket->key()});  // too late: nobody waits for him any more
  });
  calls.on<r_expel>([this, &realm](Peer, const r_expel& m) { if (Player* p = realm.here(m.key)) this->main.door->put_out(*p); });
  calls.on<r_copy>([&realm](Peer, const r_copy& m) { realm.take_copy(m.book, m.text); });
  calls.on<r_to>([this](Peer, const r_to& m) { if (!to_screen(m)) tell(r_missed{m}); });
  calls.on<r_heard>([this](Peer, const r_heard&) {
    if (unheard.empty()) return;
    if (const auto q = questions.find(unheard.front().question); q != questions.end()) q->second.heard = true;
    unheard.pop_front();
  });
  calls.on<r_answer>([this](Peer, const r_answer& m) { if (const auto q = questions.extract(m.number)) q.mapped().answer.give(m.answer); });
  calls.on<r_all>([this](Peer, const r_all& m) { to_screens(m); });
  calls.on<r_pay>([this, &realm](Peer, const r_pay& m) {
    if (realm.here(m.key)) realm.pay(m.key, m.kreds);
    else tell(r_unpaid{m.key, m.kreds});
  });
  calls.on<r_stop>([this](Peer, const r_stop&) {
    say("SPINE the main server stops: so do I");
    ends = true;
    this->main.services.need<Resume>().stop();
  });
}

std::string Follower::land() const { return regions::land_name(spine.own); }
i64 Follower::channel() const { return regions::chan_of(spine.own); }
bool Follower::up(const std::string& program) const {
  return program == spine.own || (linked && (program == regions::MAIN || contains(programs, program)));
}

void Follower::step(double dt) {
  if (!ends && !linked) {
    alone += dt;
    again -= dt;
    if (alone > ALONE) {
      say("SPINE the main server is gone: writing everybody down and stopping");
      ends = true;
      main.services.need<Resume>().stop();
      return;
    }
    if (again <= 0) {
      again = 1;
      lines = Lines::join(int(spine.port_of(regions::MAIN)) + regions::LINK_PORT, secret);
    }
  }
  hear();
  tasks.step(dt);
  calls.flush();
}
void Follower::came(Peer) {
  if (ends) return;
  linked = true;
  alone = 0;
  say("SPINE linked to the main server");
  r_hello hello{spine.own};
  const Realm& realm = main.services.need<Realm>();
  for (const Player& p : main.players) if (!p.is_bot()) hello.people.push_back(realm.fellow(p));
  for (const auto& [key, who] : parting) hello.people.push_back(who);
  tell(hello);
  for (const Unheard& u : unheard) u.say_again();
}
void Follower::left(Peer) {
  if (std::exchange(linked, false)) say("SPINE lost the main server");
  std::erase_if(questions, [](const auto& q) {
    if (q.second.heard) q.second.answer.give({});
    return q.second.heard;
  });
}
/// From now on it hears nothing: what is sent to its players waits with the main program until they are back.
void Follower::ending() {
  if (ends) return;  // so does the main program, and would forget it: it comes while their screens are still here
  for (const Player& p : main.players) if (!p.is_bot()) tell(r_away{Realm::key(p)});
  calls.flush();
}

void Follower::question(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg, Realm::Reply answer) {
  questions[++last_question] = {std::move(answer)};
  insist(r_question{last_question, {book, who, what, arg}}, last_question);
}

void Follower::sets_out(const Fellow& who) {
  on_the_way.insert(who.key);
  tell(r_away{who.key});
}

/// Until the disk has his file, no other program may read it: it would find an older one, and ours would come over the next.
Task<> Follower::part(Fellow who) {
  parting[who.key] = who;
  const std::string file = Accounts::character_file(who.account, who.slot);
  while (!main.data.written(file)) co_await after(0.1);
  parting.erase(who.key);
  tell(r_out{who.key});
}

Task<std::optional<Ticket>> Follower::claim(std::string token) {
  answers[token].reset();
  tell(r_claim{token});
  for (const double late = main.clock + PATIENCE; main.clock < late && !answers[token];) co_await next_step();
  std::optional<Ticket> answer = std::move(answers[token]);
  answers.erase(token);
  if (answer && answer->token.empty()) answer.reset();
  co_return answer;
}
