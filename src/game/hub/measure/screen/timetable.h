// What a screen measures while it plays, or leaves out to see what it costs: a table of times and switches.
//
//   table.add({.at = 28, .given = "--prof --shadowcensus", .run = [this](double) { ... }});
#pragma once
#include <functional>
#include <string_view>
#include <vector>

class Arguments;
class Screen;

struct Measurement {
  static constexpr double EACH_FRAME = 1e-6;
  double at = 0;                // seconds on the screen's clock
  double every = 0;             // again after so many; 0: once
  double until = 1e18;
  std::string_view given;       // switches that it needs, with a blank between them: "--kill=" some value, "!--nocensus" that it's absent
  bool player = false;          // it waits until the own character is there
  std::function<void(double dt)> run;
};

class Timetable {
 public:
  explicit Timetable(Screen& screen);  // has its turn once everything stands where this frame shows it
  void add(Measurement m);             // forgotten at once when its switches aren't given

 private:
  void step(double dt);
  Screen& screen;
  std::vector<Measurement> rows;
};

/// All there is to measure.
void add_measurements(Screen& screen);
