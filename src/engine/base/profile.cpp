#include "engine/base/profile.h"
#include <algorithm>
#include <utility>
#include "engine/base/clock.h"
#include "engine/base/text.h"

namespace {
constexpr size_t MOST_LENGTHS = 20'000;  // some minutes: a program that nobody asks keeps no more
std::vector<Profile::Row> rows;  // the program's, as its log is
std::vector<double> lengths;     // of frames, in milliseconds
i64 frames = 0;
}  // namespace

bool Profile::on = false;
void Profile::add(std::string_view name, i64 spent) {
  if (!on) return;
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& r) { return r.name == name; });
  if (row == rows.end()) rows.push_back({std::string(name), spent});
  else row->spent += spent;
}
const std::vector<Profile::Row>& Profile::now() { return rows; }
double Profile::of_frame(std::string_view name) {
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& r) { return r.name == name; });
  return row == rows.end() ? 0 : double(row->spent) / 1000 / double(std::max<i64>(1, frames));
}
void Profile::frame(double lasted, bool counts) {
  if (!on) return;
  ++frames;
  if (counts && lengths.size() < MOST_LENGTHS) lengths.push_back(lasted);
}
std::string Profile::report() {
  std::vector<Row> all = take();
  std::vector<double> dts = std::exchange(lengths, {});
  const double count = double(std::max<i64>(1, std::exchange(frames, 0)));
  std::stable_sort(all.begin(), all.end(), [](const Row& a, const Row& b) { return a.spent > b.spent; });
  std::string line;
  if (dts.size() > 20) {
    std::sort(dts.begin(), dts.end());
    const auto at = [&](double part) { return dts[size_t(double(dts.size()) * part)]; };
    const i64 spikes = std::count_if(dts.begin(), dts.end(), [&](double d) { return d > 3 * at(0.5); });
    line = phrase("FRAME p50=%.1f p90=%.1f p99=%.1f max=%.1f spikes3x=%d n=%d ", at(0.5), at(0.9), at(0.99), dts.back(), spikes, dts.size());
  }
  double sum = 0;
  std::string parts;
  for (const Row& r : all) {
    if (!r.name.starts_with("ENGINE")) sum += double(r.spent);
    parts += phrase(" %s=%.2f", r.name, double(r.spent) / 1000 / count);
  }
  return line + phrase("sum=%.2f", sum / 1000 / count) + parts;
}
std::vector<Profile::Row> Profile::take() { return std::exchange(rows, {}); }

Timed::Timed(const char* name) : name(name), since(Profile::on ? microseconds() : 0) {}
Timed::~Timed() { if (since) Profile::add(name, microseconds() - since); }
