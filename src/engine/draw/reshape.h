// Models whose corners are moved while they are read, as a head's are that goes under a helmet.
#pragma once
#include "engine/draw/model.h"

namespace draw {

/// From then on the model "file#ending" is that file after `change`, which runs on any thread.
using Reshape = void (*)(LoadedModel&);
void reshape(const std::string& ending, Reshape change);

}  // namespace draw
