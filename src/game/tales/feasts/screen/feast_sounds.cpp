#include "game/tales/feasts/screen/feast_sounds.h"

namespace {
double tone(double hz, double t) { return std::sin(TAU * hz * t); }
double dice(double n) {
  const double x = std::sin(n * 12.9898) * 43758.5453;
  return 2 * (x - std::floor(x)) - 1;
}
/// Noise without what lies above `hz`.
double rough(double hz, double t) {
  const double n = std::floor(t * hz);
  return mix(dice(n), dice(n + 1), t * hz - n);
}

struct Made { std::string_view name; double seconds; double (*wave)(double t); };
constexpr Made MADE[] = {
    {"bell", 4, [](double t) {
       return 0.3 * (tone(98, t) * std::exp(-0.9 * t) +
                     tone(196, t) * std::exp(-1.2 * t) +
                     0.7 * tone(235, t) * std::exp(-1.8 * t) +
                     0.5 * tone(294, t) * std::exp(-2.4 * t) +
                     0.6 * tone(392, t) * std::exp(-3 * t) +
                     0.4 * tone(537, t) * std::exp(-5 * t));
     }},
    {"bark", 0.7, [](double t) {
       const double u = std::fmod(t, 0.35), hz = 430 - 480 * u;
       return (0.5 * tone(hz, u) + 0.3 * tone(2 * hz, u) + 0.2 * tone(3.1 * hz, u) + 0.35 * rough(2600, t)) * std::min(1.0, u / 0.012) * std::exp(-15 * u);
     }},
    {"bird", 0.9, [](double t) {
       const double u = std::fmod(t, 0.18);
       return 0.3 * std::sin(TAU * (2900 * u + 5200 * u * u) + 3 * tone(31, u)) * std::sin(PI * std::min(1.0, u / 0.13)) * double(u < 0.13);
     }},
    {"bang", 1.8, [](double t) {
       return 0.7 * rough(700, t) * std::exp(-3 * t) +
              0.5 * tone(62 - 12 * t, t) * std::exp(-6 * t) +
              0.25 * rough(5000, t) * std::exp(-4 * t) * std::max(0.0, rough(30, t));
     }},
    {"clack", 0.09, [](double t) { return 0.5 * (tone(1100, t) + 0.7 * tone(1730, t)) * std::exp(-70 * t); }},
    {"jingle", 0.3, [](double t) { return 0.16 * (tone(4200, t) + tone(5310, t) + tone(6740, t)) * std::exp(-16 * t); }},
    {"note", 0.6, [](double t) {
       double sum = 0;
       for (int k = 1; k < 7; ++k) sum += std::sin(TAU * 220 * k * t + 0.25 * k * tone(5.2, t)) / (k * std::sqrt(double(k)));
       return 0.28 * sum * std::min(1.0, t / 0.06) * std::min(1.0, (0.6 - t) / 0.12);
     }},
    {"crackle", 0.12, [](double t) { return 0.4 * rough(6000, t) * std::exp(-70 * t); }},
    {"rain", 2.4, [](double t) { return 0.10 * rough(7000, t) * (1 + 0.4 * rough(14, t)) * std::min({1.0, t / 0.3, (2.4 - t) / 0.3}); }},
    {"snort", 0.5, [](double t) { return 0.6 * rough(900, t) * std::sin(PI * t / 0.5) * (0.6 + 0.4 * tone(34, t)); }},
};
}  // namespace

void FeastSounds::play(std::string_view name, const vec3& at, const FeastTone& how) {
  constexpr int RATE = 22050;
  Clip& clip = clips[name];
  if (!clip)
    for (const Made& m : MADE) {
      if (m.name != name) continue;
      std::vector<std::int16_t> samples(size_t(m.seconds * RATE));
      for (size_t i = 0; i < samples.size(); ++i) samples[i] = std::int16_t(32000 * clamp(m.wave(double(i) / RATE), -1, 1));
      clip = sound.make(samples, RATE);
    }
  sound.play_at(at, clip, {.db = how.db, .pitch = how.pitch, .close = how.reach / 5, .reach = how.reach});
}

void FeastSounds::carol(const vec3& at, i64 half_second) {
  constexpr int TUNE[] = {0, 3, 5, 7, 7, 5, 3, 5, 8, 7, 5, 3, 5, 3, 2, 0};  // half tones
  play("note", at, {.pitch = std::pow(2, TUNE[size_t(half_second) % std::size(TUNE)] / 12.0), .reach = 35});
}
