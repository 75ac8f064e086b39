// Everything that is heard. Without a device all of it stays silent, and nothing fails.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>
#include "engine/base/numbers.h"
#include "engine/base/tasks.h"

class ProgramFiles;

/// A channel of the mixer, as the person sets it.
struct Bus {
  double gain = 1;
  bool muted = false;
  /// From 0 to 100; half a hundredth and less is silence.
  void set(double volume) {
    muted = volume <= 0.5;
    gain = std::max(0.001, volume / 100);
  }
  double now() const { return muted ? 0 : gain; }
};
inline double from_db(double db) { return std::pow(10, db / 20); }
inline double to_db(double gain) { return 20 * std::log10(std::max(gain, 1e-5)); }

/// A short sound in memory.
struct Clip { u32 buffer = 0; explicit operator bool() const { return buffer; } };

struct Shot {
  double db = 0, pitch = 1;
  double close = 6, reach = 40;  // metres: as loud as it is up to there; not heard beyond
  std::string bus = "Effects";
};

class Sound {
 public:
  explicit Sound(const ProgramFiles& files);
  Sound(const Sound&) = delete;
  ~Sound();

  /// An Ogg file of the program, read at its first use; a missing one is looked for once.
  Clip load(const std::string& name);
  /// One made by the program: 16 bits, one channel.
  Clip make(std::span<const std::int16_t> samples, int rate = 22050);

  /// A sound that is under way: a number, so that it can be asked for after its end.
  using Voice = u32;
  Voice play(Clip clip, const Shot& shot = {});              // everywhere
  Voice play_at(vec3 at, Clip clip, const Shot& shot = {});  // in the world; too far away it isn't played
  bool playing(Voice voice) const;
  void stop(Voice voice);

  /// Plays these one after the other, round and round; what was heard before fades out once they are here. No name: only that.
  void music(std::vector<std::string> names);
  double music_fade = 2;  // seconds

  void listen(vec3 at, vec3 forward);
  vec3 listener() const { return ear; }
  void step(double dt);   // once a frame: fades, levels, the tracks' next parts
  Bus master;
  Bus& bus(const std::string& name) { return buses[name]; }  // made when first named; "Music" and "Effects" are used here

 private:
  struct Source { u32 source = 0; Voice voice = 0; double gain = 1; std::string bus{}; };
  class Track;
  bool awake();
  void next_track();
  Source* begin(Clip clip, const Shot& shot);
  bool heard() const;

  const ProgramFiles& files;
  void *device = nullptr, *context = nullptr;
  bool asked = false;  // for a device
  bool wide = false;   // sources may have a width
  std::vector<Source> sources;
  Voice last = 0;
  std::unordered_map<std::string, Clip> clips;
  std::unordered_map<std::string, Bus> buses;
  std::vector<u32> made;
  std::unique_ptr<Track> rising;
  std::vector<std::unique_ptr<Track>> falling;
  std::vector<std::string> pieces;
  size_t piece = 0;
  bool coming = false;     // the file of that piece is still on its way
  bool others = false;     // what plays was wanted before these
  Later<bool> here;
  vec3 ear{0}, facing{0, 0, -1};
};
