#include "game/people/player/reached.h"
#include <algorithm>
#include "engine/base/record.h"

bool GoalsReached::has(std::string_view id) const { return std::find(ids.begin(), ids.end(), id) != ids.end(); }
Value GoalsReached::written() const { return to_value(ids); }
GoalsReached GoalsReached::clean(const Value& from) {
  GoalsReached r;
  for (const Value& id : from.list()) if (!id.text().empty() && !r.has(id.text())) r.ids.push_back(id.text());
  return r;
}
