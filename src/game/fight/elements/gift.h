#pragma once

class Main;

/// Server: who wears things and is no beginner gets threads to bind bonuses with, once.
void give_element_threads(Main& main);
