// Server: a character takes a path, a subclass or the hackers' class.
#pragma once

class Main;

namespace callings {
void serve(Main& main);
}
