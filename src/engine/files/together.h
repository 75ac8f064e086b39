// Held by whoever changes several files of a data folder together, and by whoever copies the folder: no such change is half in a copy.
#pragma once

constexpr const char* TOGETHER_LOCK = "together.lock";
