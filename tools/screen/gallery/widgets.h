// Pages of the canvas: painters, letters, widgets.
#pragma once
#include "pages.h"

inline void add_widgets(Gallery& gallery) {}
