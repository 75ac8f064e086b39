// Held by whoever changes several files of a data folder together, and by whoever copies the folder: no such change is half in a copy.
#pragma once
#include <functional>
#include <string>

constexpr const char* TOGETHER_LOCK = "together.lock";

/// Of files that change together, one whose name ends so is no file but the journal of that change, in place of the store's own: it is
/// there first, and gone once all others are on the disk. Who writes one carries it out himself when a stop has cut the change short.
constexpr const char* TOGETHER_JOURNAL = ".txn.json";

/// For tests: the disk has the "journal", a file of them, or the change is "complete". Called by the store's own thread.
inline std::function<void(const std::string& stage)> transaction_checkpoint;
