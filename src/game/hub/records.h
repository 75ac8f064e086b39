// What features keep on a character: in his file, and on his own screen.
#pragma once

class Main;

/// All of it, once for each program. Both roles.
void keep_records(Main& main);
