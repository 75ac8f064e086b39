#include "game/camps/bands/replay.h"
#include "engine/base/record.h"

Replay Replay::clean(const Value& from) {
  Replay r;
  from_value(from, r);
  r.events.clear();
  for (const Value& e : from["events"].list())
    if (const List& l = e.list(); l.size() == 5) r.events.push_back({l[0].real(), l[1].text(), l[2].whole(), l[3].whole(), l[4].whole()});
  return r;
}

Value Replay::written() const {
  Value all = to_value(*this);
  Map& file = *all.as<Map>();
  List told;
  for (const Event& e : events) told.push_back(List{e.t, e.kind, e.by, e.whom, e.amount});
  file["events"] = std::move(told);
  file.erase("id");
  if (kind.empty()) for (const char* of_raids : {"kind", "why", "who", "gate", "layout"}) file.erase(of_raids);
  for (Value& unit : *file["units"].as<List>()) {
    if (unit["raider"].flag()) continue;
    for (const char* of_raiders : {"raider", "name", "klass"}) unit.as<Map>()->erase(of_raiders);
  }
  return all;
}
