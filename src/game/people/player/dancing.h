// He dances, or sits, until then, unless he moves.
#pragma once

struct Dancing {                        // server
  double until = -1;                    // on the hub's clock
  const char* clip = "dance";           // or what else he does meanwhile
};
struct Sitting { double until = -1; };
