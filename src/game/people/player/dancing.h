// He dances, or sits, until then, unless he moves.
#pragma once

struct Dancing {                        // server
  double until = -1;                    // on the hub's clock
  bool sings = false;                   // he stands, with both hands on his star's pole
};
struct Sitting { double until = -1; };
