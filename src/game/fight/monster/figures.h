// Which kinds can be drawn. The art's list of models tells it, so that a server needs none of them.
#pragma once
#include <set>
#include <string>

class ProgramFiles;
struct Kind;

class FigureList {
 public:
  explicit FigureList(const ProgramFiles& files);
  explicit FigureList(std::set<std::string> models) : models(std::move(models)) {}
  /// Its own outfit or model is there, or it needs none.
  bool has(const Kind& kind) const;

 private:
  std::set<std::string> models;  // within assets/, without .glb
};
