#include "engine/sound/sound.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <vorbis/vorbisfile.h>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/files/program.h"
#include "engine/page/page.h"

namespace {
constexpr int SOURCES = 48, PARTS = 24, PART = 4096;  // a track is read ahead by about two seconds, a part at a time
constexpr size_t LONGEST = 60 * 48000;                // samples of a clip
constexpr ALenum RADIUS = 0x1031;  // AL_SOURCE_RADIUS, which browsers' headers don't have
// Of its distance: so wide a source is, for the far ear hears something of it, too; where none is wide, so far it stands ahead.
constexpr float WIDE = 0.9f, AHEAD = 0.3f;

/// An Ogg file in memory.
struct Ogg {
  std::string bytes;
  size_t at = 0;
  OggVorbis_File file{};
  bool good = false;

  explicit Ogg(std::string from) : bytes(std::move(from)) {
    static constexpr ov_callbacks FROM_MEMORY{
        [](void* to, size_t size, size_t count, void* self) -> size_t {
          Ogg& o = *static_cast<Ogg*>(self);
          const size_t n = size ? std::min(count, (o.bytes.size() - o.at) / size) : 0;
          std::copy_n(o.bytes.data() + o.at, n * size, static_cast<char*>(to));
          o.at += n * size;
          return n;
        },
        [](void* self, ogg_int64_t by, int whence) -> int {
          Ogg& o = *static_cast<Ogg*>(self);
          const i64 to = by + (whence == SEEK_CUR ? i64(o.at) : whence == SEEK_END ? i64(o.bytes.size()) : 0);
          if (to < 0 || to > i64(o.bytes.size())) return -1;
          o.at = size_t(to);
          return 0;
        },
        nullptr, [](void* self) -> long { return long(static_cast<Ogg*>(self)->at); }};
    good = !bytes.empty() && ov_open_callbacks(this, &file, nullptr, 0, FROM_MEMORY) == 0;
    if (good && (channels() < 1 || channels() > 2 || rate() < 8000 || rate() > 96000)) {
      ov_clear(&file);
      good = false;
    }
  }
  Ogg(const Ogg&) = delete;
  ~Ogg() { if (good) ov_clear(&file); }
  int channels() { return ov_info(&file, -1)->channels; }
  int rate() { return int(ov_info(&file, -1)->rate); }
  u32 format() { return channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }
  /// Up to `count` samples of all channels; fewer at the end.
  std::vector<std::int16_t> read(size_t count) {
    std::vector<std::int16_t> out(count * size_t(channels()));
    size_t have = 0;
    for (int part = 0; have < out.size();) {
      const long n = ov_read(&file, reinterpret_cast<char*>(&out[have]), int(std::min<size_t>((out.size() - have) * 2, 1 << 16)), 0, 2, 1, &part);
      if (n == OV_HOLE) continue;
      if (n <= 0) break;
      have += size_t(n) / 2;
    }
    out.resize(have);
    return out;
  }
};
}  // namespace

/// A long piece, read while it plays; its end runs into its beginning, or into the next one's, without a gap.
class Sound::Track {
 public:
  explicit Track(std::string bytes) : ogg(std::make_unique<Ogg>(std::move(bytes))) {
    if (!ogg->good) return;
    alGenSources(1, &source);
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    free.resize(PARTS);
    alGenBuffers(PARTS, free.data());
    for (int i = 0; i < 6; ++i) fill();
    alSourcef(source, AL_GAIN, 0);
    alSourcePlay(source);
  }
  ~Track() {
    if (!ogg->good) return;
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    free.insert(free.end(), used.begin(), used.end());
    alDeleteBuffers(int(free.size()), free.data());
  }
  bool good() const { return ogg->good; }
  bool wants_next() { return !after && ov_time_total(&ogg->file, -1) - ov_time_tell(&ogg->file) < 20; }
  /// Each has to have as many channels and samples a second as the first.
  bool follow(std::string bytes) {
    after = std::make_unique<Ogg>(std::move(bytes));
    if (after->good && after->format() == ogg->format() && after->rate() == ogg->rate()) return true;
    after.reset();
    return false;
  }
  void step(double gain) {
    if (!ogg->good) return;
    ALint done = 0, state = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0 && !used.empty(); --done) {
      u32 buffer = 0;
      alSourceUnqueueBuffers(source, 1, &buffer);
      free.push_back(buffer);
      used.erase(used.begin());
      fill();  // at once: with few pictures a second one a picture is not enough
    }
    fill();
    alSourcef(source, AL_GAIN, float(gain));
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) alSourcePlay(source);  // a long pause of the game had starved it
  }
  double amplitude = 0.01;

 private:
  void fill() {
    if (free.empty()) return;
    std::vector<std::int16_t> samples = ogg->read(PART);
    if (const size_t rest = PART - samples.size() / size_t(ogg->channels())) {
      ov_pcm_seek(&ogg->file, 0);
      if (after) left = std::exchange(ogg, std::move(after)), turned = 0;
      auto more = ogg->read(rest);
      turn(more);
      samples.insert(samples.end(), more.begin(), more.end());
    } else turn(samples);
    if (samples.empty()) return;
    alBufferData(free.back(), ogg->format(), samples.data(), int(samples.size() * 2), ogg->rate());
    alSourceQueueBuffers(source, 1, &free.back());
    used.push_back(free.back());
    free.pop_back();
  }
  /// A piece runs on into its own beginning: there the next one takes its place little by little.
  void turn(std::vector<std::int16_t>& samples) {
    constexpr size_t TURN = 16384;  // a fifth of a second
    if (!left) return;
    const auto old = left->read(samples.size() / size_t(left->channels()));
    for (size_t i = 0; i < std::min(old.size(), samples.size()); ++i) {
      const double share = std::min(1.0, double(turned + i) / TURN);  // of the next piece
      samples[i] = std::int16_t(mix(old[i], samples[i], share));
    }
    if ((turned += samples.size()) >= TURN) left.reset();
  }
  std::unique_ptr<Ogg> ogg, after, left;
  size_t turned = 0;
  u32 source = 0;
  std::vector<u32> free, used;
};

Sound::Sound(const ProgramFiles& files) : files(files) {}
/// The first sound opens the device. False when there is none.
bool Sound::awake() {
  if (std::exchange(asked, true)) return device;
  ALCdevice* d = alcOpenDevice(nullptr);
  if (!d) {
    say("SOUND no device");
    return false;
  }
  ALCcontext* c = alcCreateContext(d, nullptr);
  if (!c || !alcMakeContextCurrent(c)) {
    if (c) alcDestroyContext(c);
    alcCloseDevice(d);
    say("SOUND no device");
    return false;
  }
  device = d, context = c;
  alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
  wide = alIsExtensionPresent("AL_EXT_SOURCE_RADIUS");
  sources.resize(SOURCES);
  for (Source& s : sources) alGenSources(1, &s.source);
  if constexpr (IN_BROWSER) page::sound_begins();
  return true;
}
Sound::~Sound() {
  if (!device) return;
  rising.reset();
  falling.clear();
  for (Source& s : sources) {
    alSourceStop(s.source);
    alDeleteSources(1, &s.source);
  }
  if (!made.empty()) alDeleteBuffers(int(made.size()), made.data());
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(static_cast<ALCcontext*>(context));
  alcCloseDevice(static_cast<ALCdevice*>(device));
}

Clip Sound::load(const std::string& name) {
  if (IN_BROWSER && !files.bring(name).here()) return {};  // on its way from the site: it is heard the next time
  const auto [at, fresh] = clips.try_emplace(name);
  if (!fresh || !awake()) return at->second;
  Ogg ogg(files.read(name).text);
  const auto samples = ogg.good ? ogg.read(LONGEST) : std::vector<std::int16_t>{};
  if (samples.empty()) return say_error("the sound %s can't be used", name), Clip{};
  u32 buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, ogg.format(), samples.data(), int(samples.size() * 2), ogg.rate());
  made.push_back(buffer);
  return at->second = {buffer};
}
Clip Sound::make(std::span<const std::int16_t> samples, int rate) {
  if (samples.empty() || !awake()) return {};
  u32 buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), int(samples.size() * 2), rate);
  made.push_back(buffer);
  return {buffer};
}

/// There is a device, and it plays: browsers hold theirs until the page is touched, and while it is hidden.
bool Sound::heard() const {
  if constexpr (IN_BROWSER) return device && page::heard();
  return device;
}

/// A free source, or the one that plays longest.
Sound::Source* Sound::begin(Clip clip, const Shot& shot) {
  if (!clip || !heard()) return nullptr;
  Source* best = &sources[0];
  for (Source& s : sources) {
    ALint state = 0;
    alGetSourcei(s.source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) { best = &s; break; }
    if (s.voice < best->voice) best = &s;
  }
  alSourceStop(best->source);
  *best = {best->source, ++last, from_db(shot.db), shot.bus};
  alSourcei(best->source, AL_BUFFER, int(clip.buffer));
  alSourcef(best->source, AL_PITCH, float(clamp(shot.pitch, 0.1, 4)));
  alSourcef(best->source, AL_GAIN, float(best->gain * bus(shot.bus).now()));
  return best;
}
Sound::Voice Sound::play(Clip clip, const Shot& shot) {
  Source* s = begin(clip, shot);
  if (!s) return 0;
  alSourcei(s->source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSource3f(s->source, AL_POSITION, 0, 0, 0);
  if (wide) alSourcef(s->source, RADIUS, 0);
  alSourcePlay(s->source);
  return s->voice;
}
Sound::Voice Sound::play_at(vec3 at, Clip clip, const Shot& shot) {
  const float far = glm::distance(at, ear);
  if (!finite(at) || far > shot.reach) return 0;
  Shot heard = shot;
  heard.db += to_db(std::min(1.0, 3 * (1 - far / shot.reach)));  // it ends in silence, not at a border
  Source* s = begin(clip, heard);
  if (!s) return 0;
  if (wide) alSourcef(s->source, RADIUS, WIDE * far);
  else at = ear + normal(at - ear + facing * (AHEAD * far)) * far;
  alSourcei(s->source, AL_SOURCE_RELATIVE, AL_FALSE);
  alSource3f(s->source, AL_POSITION, at.x, at.y, at.z);
  alSourcef(s->source, AL_REFERENCE_DISTANCE, float(shot.close));
  alSourcef(s->source, AL_MAX_DISTANCE, float(shot.reach));
  alSourcePlay(s->source);
  return s->voice;
}
bool Sound::playing(Voice voice) const {
  for (const Source& s : sources) {
    if (!voice || s.voice != voice) continue;
    ALint state = 0;
    alGetSourcei(s.source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
  }
  return false;
}
void Sound::stop(Voice voice) {
  for (const Source& s : sources) if (voice && s.voice == voice) alSourceStop(s.source);
}

void Sound::music(std::vector<std::string> names) {
  if (!awake()) return;
  pieces = std::move(names);
  piece = 0;
  coming = !pieces.empty(), others = true;
  if (coming) here = files.bring(pieces[0]);
  next_track();
}
void Sound::next_track() {
  if (!coming && rising && pieces.size() > 1 && rising->wants_next()) {
    piece = (piece + 1) % pieces.size();
    coming = true;
    here = files.bring(pieces[piece]);
  }
  if (coming && !here.here()) return;
  if (std::exchange(others, false) && rising) falling.push_back(std::move(rising));
  if (!std::exchange(coming, false)) return;
  const std::string name = pieces[piece];
  std::string bytes = files.read(name).text;
  files.let_go(name);
  if (rising ? rising->follow(std::move(bytes)) : (rising = std::make_unique<Track>(std::move(bytes)))->good()) return;
  say_error("the music %s can't be used", name);
  pieces.erase(pieces.begin() + i64(piece));
  piece = 0;
  if (!rising->good()) rising.reset();
}

void Sound::listen(vec3 at, vec3 forward) {
  ear = at, facing = forward;
  if (!device) return;
  vec3 was{0}, way[2] = {};
  alGetListenerfv(AL_POSITION, &was.x);
  alGetListenerfv(AL_ORIENTATION, &way[0].x);
  if (glm::distance(at, was) < 0.3f && glm::dot(forward, way[0]) > 0.999f) return;  // a browser works out all sources anew
  const float turned[] = {forward.x, forward.y, forward.z, 0, 1, 0};
  alListener3f(AL_POSITION, at.x, at.y, at.z);
  alListenerfv(AL_ORIENTATION, turned);
}

void Sound::step(double dt) {
  if (!heard()) return;
  alListenerf(AL_GAIN, float(master.now()));
  for (const Source& s : sources) if (s.voice) alSourcef(s.source, AL_GAIN, float(s.gain * bus(s.bus).now()));
  next_track();
  const double by = dt / std::max(music_fade, 0.01), level = bus("Music").now();
  if (rising) {
    rising->amplitude = std::min(1.0, rising->amplitude + by);
    rising->step(rising->amplitude * level);
  }
  std::erase_if(falling, [by](const auto& t) { return (t->amplitude -= by) <= 0.001; });
  for (const auto& t : falling) t->step(t->amplitude * level);
}
