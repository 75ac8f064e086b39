// He dances, or sits, until then, unless he moves.
#pragma once

struct Dancing { double until = -1; };  // on the hub's clock; server
struct Sitting { double until = -1; };
