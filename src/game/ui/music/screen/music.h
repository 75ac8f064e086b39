// Which music plays: by where the own character is, and whether he fights.
#pragma once
#include <map>
#include <string>

class Screen;

class Music {
 public:
  explicit Music(Screen& screen);
  void frame(double dt);

 private:
  std::string wanted();  // the key of a track, or none

  Screen& screen;
  std::string now;       // what plays
  std::map<std::string, size_t> turns;  // how often each track has begun: next time it is another of its pieces that comes first
  double next_look = 0, fighting = 0, fought_at = -99;  // on the hub's clock
};
