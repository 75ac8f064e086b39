// The program's own files: read only, shipped beside it; content packs lie over them, file by file, the last one on top.
#pragma once
#include <unordered_map>
#include "engine/files/store.h"

class ProgramFiles {
 public:
  /// Found beside the program, or above it in a source tree; `folder` says otherwise, and so does AT for a newer program that lies elsewhere.
  explicit ProgramFiles(std::filesystem::path folder = {});
  static constexpr const char* AT = "PROGRAM_FILES";  // of the environment
  const std::filesystem::path& folder() const { return root; }
  bool released() const { return given_out; }  // it was given to players, and is none of a tree in which somebody works on it

  bool exists(const std::string& name) const;
  bool here(const std::string& name) const;  // it can be read now; only a browser has files that exist and aren't
  /// In a browser most files lie at the site until they are asked for here. Answers whether `read` finds this one now.
  Later<bool> bring(const std::string& name) const;
  Content read(const std::string& name) const;
  void let_go(const std::string& name) const;  // a browser keeps it no longer, and fetches it anew when it is asked for again
  /// What a JSON file holds, or none, with a line in the log when it is there but unreadable.
  Value read_json(const std::string& name) const;

  /// Lays a pack over the files; false, with a line in the log, when it isn't a whole pack.
  bool mount(const std::filesystem::path& pack);

 private:
  struct Entry { std::shared_ptr<const int> pack; u64 at, size; };  // held open: it may be replaced while the program runs
  std::filesystem::path root;
  bool given_out = false;
  std::unordered_map<std::string, Entry> packed;
};

/// Makes a pack of files: name in the game, and where it lies now.
bool write_pack(const std::filesystem::path& pack, const std::vector<std::pair<std::string, std::filesystem::path>>& files);
