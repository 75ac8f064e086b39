#pragma once

class Main;

/// Server: what players want reaches their bodies. Nothing of it is trusted but its kind.
void take_input(Main& main);
