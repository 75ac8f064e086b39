#include "game/door/login_guard.h"
#include "engine/base/clock.h"
#include "engine/base/text.h"

namespace {
constexpr i64 GUARD_SPAN = 900;  // seconds, from the first failure on
constexpr i64 GUARD_IP = 15, GUARD_ACC = 25, GUARD_NEW = 4;
constexpr size_t MANY = 10000;  // counters, before those that have run out are cleared away
}  // namespace

void LoginGuard::count(const std::string& key) {
  if (!local_counts && (key.ends_with(":127.0.0.1") || key.ends_with(":::1") || key.ends_with(":::ffff:127.0.0.1"))) return;
  const i64 now = unix_seconds();
  if (counters.size() > MANY) std::erase_if(counters, [&](auto& c) { return now - c.second.since > GUARD_SPAN; });
  Counter& c = counters.try_emplace(key, Counter{0, now}).first->second;
  if (now - c.since > GUARD_SPAN) c = {0, now};
  ++c.failures;
}
i64 LoginGuard::minutes_left(const std::string& key, i64 limit) {
  const auto c = counters.find(key);
  if (c == counters.end()) return 0;
  const i64 left = GUARD_SPAN - (unix_seconds() - c->second.since);
  if (left <= 0) { counters.erase(c); return 0; }
  return c->second.failures >= limit ? (left + 59) / 60 : 0;
}
std::string LoginGuard::held_back(const std::string& address, const std::string& account, bool create) {
  if (const i64 m = minutes_left("ip:" + address, GUARD_IP)) return fill("Prea multe parole greșite de la tine. Mai încearcă peste %d min.", m);
  if (create) {
    if (const i64 m = minutes_left("new:" + address, GUARD_NEW)) return fill("Ai făcut deja destule conturi noi. Mai încearcă peste %d min.", m);
  } else if (const i64 m = minutes_left("acc:" + account, GUARD_ACC)) return fill("Contul acesta e blocat %d min după prea multe parole greșite.", m);
  return {};
}
