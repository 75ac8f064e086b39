// Server: characters that it plays itself, to fill the world and to load it.
#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/base/pack.h"

class Brain;
class Main;

/// Where bots hunt.
struct Spot {
  std::string name;
  vec3 at;
  i64 level;
};

class Bots {
 public:
  explicit Bots(Main& main);  // as many as the command line asks for
  ~Bots();
  void think(double dt);      // in each tick, before bodies move
  void save();                // what they have earned and learned
  const std::vector<Spot> spots;
  size_t heading_for(int spot, const Brain& but) const;  // others on their way there
  void note(const std::string& name, const char* kind, const std::string& text);

 private:
  void make(int i, int count);
  Main& main;
  std::vector<std::unique_ptr<Brain>> brains;
  Map saved;
  double wounds_at;  // for trials, on the hub's clock: then all are badly hurt, and flee
};
