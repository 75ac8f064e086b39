#pragma once

class Main;

/// Server: what players want reaches their bodies. Nothing of it is trusted but its kind.
void take_input(Main& main);
/// Server: somebody whose screen has said nothing for a while runs and strikes no longer.
void let_go_of_silent(Main& main);
