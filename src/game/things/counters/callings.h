// Server: a character takes a path, a subclass or the hackers' class.
#pragma once

class Main;

namespace callings {
constexpr int SUB_LEVEL = 20;  // from which subclasses are open
void serve(Main& main);
}
