#include "game/hub/operator.h"
#include "engine/base/log.h"
#include "engine/base/record.h"

Operator read_operator(const ProgramFiles& files) {
  Operator o;
  const Value v = files.read_json("servers.json");
  if (!v.none() && !from_value(v, o)) say_error("servers.json holds something that can't be read");
  return o;
}
