// Server, on the leading program: the website's copies of the game's books and logs, each sent when it has changed, and a sign of life.
#pragma once
#include <map>
#include "game/operator/site/link.h"

class Mirror {
 public:
  static constexpr i64 MOST = 4 << 20;  // bytes in one parcel

  Mirror(Main& main, SiteLink& link);

  struct State {
    i64 time = 0, size = 0;
    bool operator==(const State&) const = default;
  };
  struct File {
    std::string path;          // as the site calls it
    std::filesystem::path at{};
    State state{};
  };
  struct Part {                // of a file
    size_t file = 0;
    i64 from = 0, bytes = 0;
  };
  struct Parcel {
    std::vector<Part> parts{};
    bool more = false;         // it is full, and something may be left
  };
  using Sent = std::map<std::string, State>;
  /// What goes next: a log's new lines, whatever else changed whole.
  static Parcel choose(const std::vector<File>& files, const Sent& sent);

 private:
  struct Packed {
    Map files{};
    Sent states{};
    List characters{};
    bool more = false;
  };
  static Packed pack(const std::filesystem::path& data, const std::filesystem::path& program, const Sent& sent);
  Task<> watch();
  Task<bool> push();  // whether more waits

  Main& main;
  SiteLink& link;
  Sent sent;
  double told_at = -1e9;  // on the hub's clock: that it didn't work

 public:
  Tasks tasks;
};
