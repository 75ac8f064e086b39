#include "game/door/login_guard.h"
#include "engine/base/clock.h"
#include "engine/base/text.h"

namespace {
constexpr double GUARD_SPAN = 900;  // seconds, from the first failure on
constexpr i64 GUARD_IP = 15, GUARD_ACC = 25, GUARD_NEW = 4;
constexpr size_t MANY = 10000;  // counters, before those that have run out are cleared away
}  // namespace

bool LoginGuard::ignores(const std::string& key) const {
  return !local_counts && (key.ends_with(":127.0.0.1") || key.ends_with(":::1") || key.ends_with(":::ffff:127.0.0.1"));
}
/// What still counts under this key; null when nothing does.
LoginGuard::Counter* LoginGuard::counter(const std::string& key) {
  const auto c = counters.find(key);
  if (c == counters.end()) return nullptr;
  if (c->second.failures && seconds_now() - c->second.since >= GUARD_SPAN) c->second.failures = 0;
  if (c->second.failures || c->second.under_way) return &c->second;
  counters.erase(c);
  return nullptr;
}

void LoginGuard::count(const std::string& key) {
  if (ignores(key)) return;
  const double now = seconds_now();
  if (counters.size() > MANY) std::erase_if(counters, [&](auto& c) { return !c.second.under_way && now - c.second.since >= GUARD_SPAN; });
  counter(key);  // what has run out goes first
  Counter& c = counters[key];
  if (!c.failures++) c.since = now;
}

bool LoginGuard::tells(const std::string& whose, double now) {
  constexpr double EACH = 60;  // seconds
  if (told.size() > MANY) std::erase_if(told, [&](const auto& t) { return t.second <= now; });
  double& until = told[whose];
  if (until > now + GUARD_IP * EACH) return false;
  until = std::max(until, now) + EACH;
  return true;
}

LoginGuard::Attempt::Attempt(LoginGuard& guard, const std::string& household, const std::string& account, bool create)
    : guard(guard), keys(create ? std::vector{"new:" + household} : std::vector{"ip:" + household, "acc:" + account}) {
  for (const std::string& key : keys) if (!guard.ignores(key)) ++guard.counters[key].under_way;
}
LoginGuard::Attempt::~Attempt() {
  for (const std::string& key : keys) {
    if (guard.ignores(key)) continue;
    --guard.counters[key].under_way;
    if (counts) guard.count(key);
    else guard.counter(key);
  }
}

bool LoginGuard::must_wait(const std::string& household, const std::string& account, bool create) {
  const auto last_places = [&](const std::string& key, i64 limit) {
    const Counter* c = counter(key);
    return c && c->failures < limit && c->failures + c->under_way >= limit;
  };
  if (!held_back(household, account, create).empty()) return false;
  return create ? last_places("new:" + household, GUARD_NEW) : last_places("ip:" + household, GUARD_IP) || last_places("acc:" + account, GUARD_ACC);
}

i64 LoginGuard::minutes_left(const std::string& key, i64 limit) {
  const Counter* c = counter(key);
  return c && c->failures >= limit ? i64(std::ceil((GUARD_SPAN - (seconds_now() - c->since)) / 60)) : 0;
}
std::string LoginGuard::held_back(const std::string& household, const std::string& account, bool create) {
  if (const i64 m = minutes_left("ip:" + household, GUARD_IP)) return phrase("Prea multe parole greșite de la tine. Mai încearcă peste %d min.", m);
  if (create) {
    if (const i64 m = minutes_left("new:" + household, GUARD_NEW)) return phrase("Ai făcut deja destule conturi noi. Mai încearcă peste %d min.", m);
  } else if (const i64 m = minutes_left("acc:" + account, GUARD_ACC)) return phrase("Contul acesta e blocat %d min după prea multe parole greșite.", m);
  return {};
}
