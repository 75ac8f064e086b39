// Pages of the drawn world: materials, lights, particles, models.
#pragma once
#include "pages.h"

inline void add_world(Gallery& gallery) {}
