#include "game/fight/effects/screen/effects.h"

Effects::Effects(Calls& calls) {
  calls.on<s_fx>([this](Peer, const s_fx& report) { hear(report); });
}

void Effects::hear(const s_fx& report) const {
  const std::string what = report.a.empty() ? "" : report.a[0].text();
  for (const std::string& name : {report.kind, key(report.kind, what)}) {
    if (const auto those = drawn.find(name); those != drawn.end()) those->second(report.a);
    if (what.empty()) return;
  }
}
