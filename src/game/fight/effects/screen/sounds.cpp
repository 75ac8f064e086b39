/*
 * Builds four short clips sample by sample when constructed, then plays them by name at a slightly
 * random pitch. One way of playing has no place and takes turns through a fixed set of voices. The
 * other puts a shot in the world, after weighing it against what was heard there in the last half
 * second. Names without a clip are ignored by both.
 */
#include "game/fight/effects/screen/sounds.h"
#include "engine/base/clock.h"

FightSounds::FightSounds(Sound& s, bool small) : sound(s) {
  constexpr int RATE = 22050;
  Random noise(7);
  // `wave`: the sample at a part of the sound's length, from 0 to 1.
  const auto make = [&](const char* name, double seconds, auto wave) {
    std::vector<std::int16_t> samples(size_t(seconds * RATE));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = std::int16_t(clamp(wave(double(i) / double(samples.size())), -1, 1) * 32000);
    clips[name] = sound.make(samples, RATE);
  };
  const auto heavy = [small](double wave) { return small ? std::tanh(8 * wave) : wave; };

  // Both carry over from sample to sample, so a wave must be asked in order, and they go back to 0
  // before another sound reuses them.
  double air = 0, phase = 0;
  make("swing", 0.2, [&](double t) {  // filtered noise, brightest in its middle
    air = mix(air, noise.real(-1, 1), mix(0.1, 0.55, std::sin(PI * t)));
    return air * std::sin(PI * t) * 0.55;
  });
  make("hit", 0.22, [&](double t) {  // a falling thump, with a crack
    // The pitch falls from 150 Hz to 55, so the phase is summed up step by step; it stays free of
    // jumps that way.
    phase += TAU * mix(150, 55, t) / RATE;
    return heavy(0.8 * std::sin(phase) * std::exp(-7 * t) + 0.7 * noise.real(-1, 1) * std::exp(-38 * t));
  });
  phase = 0;
  make("hurt", 0.16, [&](double t) {
    phase += TAU * mix(90, 45, t) / RATE;
    return heavy((0.7 * std::sin(phase) + 0.25 * noise.real(-1, 1) * std::exp(-20 * t)) * std::exp(-9 * t));
  });
  air = 0;
  make("splash", 0.45, [&](double t) {
    air = mix(air, noise.real(-1, 1), mix(0.75, 0.12, t));
    return air * std::exp(-5 * t) * 0.6;
  });
}

void FightSounds::play(const std::string& name) {
  const auto clip = clips.find(name);
  if (clip == clips.end()) return;
  Sound::Voice& voice = own[next++ % own.size()];
  sound.stop(voice);
  voice = sound.play(clip->second, {.pitch = random.real(0.92, 1.08)});
}

void FightSounds::play_at(vec3 at, const std::string& name, double db, double deep) {
  constexpr size_t MOST = 6;
  constexpr double LATELY = 0.5, GIVES_WAY = 3;  // seconds; decibels to each louder one: thirty fights don't cover the music
  const auto clip = clips.find(name);
  if (clip == clips.end()) return;
  Shot shot{.db = db + random.real(-1.5, 0), .pitch = deep * random.real(0.92, 1.08)};
  const double loud = shot.db - to_db(std::max(1.0, distance(at, sound.listener()) / shot.close));
  const double now = seconds_now();
  std::erase_if(lately, [now](const Heard& h) { return now > h.at + LATELY; });
  // Two louder ones lower this shot by 6 dB, six drop it. The list keeps `loud` as it was before
  // this lowering.
  const auto louder = size_t(std::count_if(lately.begin(), lately.end(), [loud](const Heard& h) { return h.loud >= loud; }));
  if (louder >= MOST) return;
  shot.db -= GIVES_WAY * double(louder);
  if (sound.play_at(at, clip->second, shot)) lately.push_back({now, loud});
}
