// Server: switches for trials that change who comes in, before his screen hears of him (--testlevel= and its kin).
#pragma once

class Main;

/// Joins `Characters::tried` with those that concern a character's own body, growth and things. Other features bring their own.
void serve_tryouts(Main& main);
