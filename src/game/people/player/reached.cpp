#include "game/people/player/reached.h"
#include "engine/base/contains.h"
#include "engine/base/record.h"

bool GoalsReached::has(std::string_view id) const { return contains(ids, id); }
Value GoalsReached::written() const { return to_value(ids); }
GoalsReached GoalsReached::clean(const Value& from) {
  GoalsReached r;
  for (const Value& id : from.list()) if (!id.text().empty() && !r.has(id.text())) r.ids.push_back(id.text());
  return r;
}
