#include "engine/draw/look.h"
#include <algorithm>
#include <array>
#include <sstream>
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/files/program.h"

namespace draw {

struct TraitRow { const char* word; u32 trait; };
static constexpr TraitRow TRAITS[] = {
    {"added", ADDED},            // its light is added to what lies behind
    {"blended", BLENDED},        // its alpha covers what lies behind
    {"covers", COVERS},          // added light that also darkens what lies behind, as deep reds need it
    {"deep", DEEP},              // blended, but hides its own inner faces
    {"cut", CUT},                // has holes where its alpha is under a half
    {"two_sided", TWO_SIDED},
    {"inside", INSIDE},          // only its inner faces show
    {"unlit", UNLIT},            // its colours are light already
    {"unfogged", UNFOGGED},
    {"shadowless", SHADOWLESS},  // throws no shadow
    {"facing", FACING},          // turned to the eye
    {"upright", UPRIGHT},        // turned to the eye about its vertical
    {"speck", SPECK},            // a particle, turned to the eye
    {"along", ALONG},            // a particle, drawn out along its flight
    {"strip", STRIP},            // a strip through points
    {"over", OVER},              // seen through everything
    {"last", LAST},              // after all solid things: a sky
    {"whole", WHOLE},            // covers the view's picture; what it paints is taken as it is
};

struct Looks::Look {
  struct Value { std::string name; int at, cells; std::vector<float> standard; };
  struct Own { std::string name; int first, count; };
  std::string name, head, shape, surface;  // its text, once for each stage
  u32 traits = 0;
  int cells = 0, owned = 0;
  std::vector<Value> values;
  std::vector<Own> own;
  std::vector<std::string> pictures;
  std::unordered_map<u32, u32> programs;  // by variant and given pictures; 0 when it failed
  std::unordered_map<u32, u32> begun;     // the same, while the chip's driver still builds them
};

struct Material::Data {
  std::string look;
  std::vector<Setting> settings;
  int order = 0, slot = -1;
  Looks* home = nullptr;
  Looks::Worn worn{};
  ~Data() { if (home) home->forget(slot); }
};

Material::Material(std::string look, std::vector<Setting> settings, int order) : data(std::make_shared<Data>()) {
  data->look = std::move(look);
  data->settings = std::move(settings);
  data->order = order;
}

const Material& Material::set(Setting s) const {
  if (!data) return *this;
  auto& all = data->settings;
  auto old = std::find_if(all.begin(), all.end(), [&](const Setting& o) { return o.name == s.name; });
  if (old == all.end()) old = all.insert(old, std::move(s));
  else *old = std::move(s);
  if (data->home) data->home->write(*data, *old);
  return *this;
}

Material Material::twin() const { return data ? Material(data->look, data->settings, data->order) : Material(); }
const std::string& Material::look() const { static const std::string none; return data ? data->look : none; }
int Material::order() const { return data ? data->order : 0; }

/// The text with declared names in place of what they stand for; members (`s.glow`) keep theirs.
static std::string renamed(const std::string& text, const std::unordered_map<std::string, std::string>& names) {
  std::string out;
  const auto letter = [](char c) { return std::isalnum(u8(c)) || c == '_'; };
  for (size_t at = 0; at < text.size();) {
    size_t end = at;
    while (end < text.size() && letter(text[end])) ++end;
    if (end == at) { out += text[at++]; continue; }
    const auto found = names.find(text.substr(at, end - at));
    if (found == names.end() || (at && text[at - 1] == '.')) {
      out.append(text, at, end - at);
    } else {
      out += found->second;
      if (found->second.back() == '+') ++end;  // roads[i]: its bracket is in there
    }
    at = end;
  }
  return out;
}

/// The text with one function blanked out; lines keep their numbers.
static std::string without(std::string text, const std::string& start) {
  size_t at = text.find(start);
  if (at == std::string::npos) return text;
  for (int depth = 0, entered = 0; at < text.size() && !(entered && !depth); at++) {
    if (text[at] == '{') {
      depth++;
      entered = 1;
    }
    if (text[at] == '}') depth--;
    if (text[at] != '\n') text[at] = ' ';
  }
  return text;
}

Looks::Looks(const ProgramFiles& files) : files(files), frame(files.read("shaders/frame.glsl").text) {
  if (frame.empty()) say_error("shaders/frame.glsl is missing: nothing can be drawn");
  texts["bare"] = "void surface(inout Surface s) {}";
  white = std::make_unique<Texture>(Pixels{1, 1, {255, 255, 255, 255}});
}
Looks::~Looks() {
  for (Material::Data* m : materials) if (m) m->home = nullptr, m->slot = -1;
  for (const auto& [name, look] : looks)
    for (const auto& [key, program] : look->programs) glDeleteProgram(program);
  glDeleteBuffers(1, &buffer);
}

void Looks::define(const std::string& name, const std::string& text) { texts[name] = text; }

int Looks::shared_slot(const std::string& name) {
  const auto [at, fresh] = shared_names.try_emplace(name, int(shared_names.size()));
  if (fresh && at->second >= SHARED) say_error("no room for the shared value %s", name);
  return std::min(at->second, SHARED - 1);
}
void Looks::share(const std::string& name, vec4 value) { shared_values[shared_slot(name)] = value; }
vec4 Looks::shared(const std::string& name) { return shared_values[shared_slot(name)]; }

Looks::Look& Looks::look(const std::string& name) {
  auto& place = looks[name];
  if (place) return *place;
  place = std::make_unique<Look>();
  Look& look = *place;  // reading another look below may move the map, not what it holds
  look.name = name;
  const size_t end = std::min(name.find(' '), name.size());
  const std::string file = name.substr(0, end);
  std::string text;
  if (const auto made = texts.find(file); made != texts.end()) text = made->second;
  else if (Content c = files.read("shaders/" + file + ".glsl")) text = std::move(c.text);
  else {
    say_error("there is no look %s: a bare one stands in", file);
    text = texts["bare"];
  }
  read(look, text, name.substr(end));
  return look;
}

void Looks::read(Look& look, const std::string& text, const std::string& more) {
  std::stringstream lines(text);
  std::string line, body;
  std::unordered_map<std::string, std::string> names;
  const auto learn = [&](std::istream& words) {
    for (std::string word; words >> word && !word.starts_with("//");) {
      const auto row = std::find_if(std::begin(TRAITS), std::end(TRAITS), [&](const TraitRow& r) { return word == r.word; });
      if (word == "blended") look.traits &= ~u32(ADDED);  // whichever is said last
      if (row != std::end(TRAITS)) look.traits |= row->trait;
      else say_error("look %s: unknown word %s", look.name, word);
    }
  };
  while (std::getline(lines, line)) {
    std::stringstream words(line);
    std::string word, type, name, equals;
    words >> word;
    const auto parts = [&] { return type == "float" ? 1 : type == "vec2" ? 2 : type == "vec3" ? 3 : 4; };
    if (word == "look") {
      learn(words);
    } else if (word == "value" && words >> type >> name) {
      const size_t bracket = name.find('[');
      const int cells = bracket == name.npos ? 1 : std::max(1, std::atoi(name.c_str() + bracket + 1));
      name = name.substr(0, bracket);
      if (look.cells + cells > CELLS) { say_error("look %s: no room for %s", look.name, name); continue; }
      Look::Value value{name, look.cells, cells, {}};
      words >> equals;
      for (float x; words >> x;) value.standard.push_back(x);
      static constexpr const char* PART[] = {"", ".x", ".xy", ".xyz", ""};
      const std::string first = std::to_string(look.cells);
      names[name] = "material_value[" + first + (bracket == std::string::npos ? std::string("]") + PART[parts()] : "+");
      look.cells += cells;
      look.values.push_back(std::move(value));
    } else if (word == "shared" && words >> type >> name) {
      names[name] = "shared_value[" + std::to_string(shared_slot(name)) + "]" + (type == "float" ? ".x" : type == "vec3" ? ".xyz" : "");
    } else if (word == "each" && words >> type >> name) {
      const int count = parts();
      if (look.owned + count > 4) { say_error("look %s: a thing has four values of its own, %s is one too many", look.name, name); continue; }
      names[name] = "own." + std::string("xyzw").substr(size_t(look.owned), size_t(count));
      look.own.push_back({name, look.owned, count});
      look.owned += count;
    } else if (word == "picture" && words >> name) {
      if (look.pictures.size() == size_t(PICTURES)) { say_error("look %s: too many pictures", look.name); continue; }
      names[name] = "picture_" + std::to_string(look.pictures.size());
      look.pictures.push_back(name);
    } else {
      body += line;
    }
    body += "\n";  // errors keep the file's line numbers
  }
  std::stringstream words(more);
  learn(words);
  if (text.find("void shape(") != std::string::npos) look.traits |= SHAPED;
  if (text.find("across(") != std::string::npos) look.traits |= BEHIND;
  for (const auto& [word, trait] : TRAITS) {
    if (!(look.traits & trait)) continue;
    std::string capitals = word;
    for (char& c : capitals) c = char(std::toupper(c));
    look.head += "#define " + capitals + "\n";
  }
  if (look.traits & SHAPED) look.head += "#define SHAPED\n";
  for (const char* wish : {"rest_normal", "home"})  // values that only few looks need travel only for them
    if (text.find(wish) != std::string::npos) look.head += "#define WANTS_" + std::string(wish) + "\n";
  body = "#line 1\n" + renamed(body, names);
  look.shape = without(body, "void surface(");
  look.surface = without(body, "void shape(");
}

const Looks::Worn& Looks::wear(const Material& m) {
  Material::Data& d = m ? *m.data : *bare.data;
  if (d.home == this) return d.worn;
  if (d.home) d.home->forget(d.slot);
  d.home = this;
  if (free_slots.empty()) {
    d.slot = int(materials.size());
    materials.push_back(&d);
    blocks.resize(materials.size() * CELLS);
  } else {
    d.slot = free_slots.back();
    free_slots.pop_back();
    materials[size_t(d.slot)] = &d;
  }
  d.worn = {&look(d.look), d.slot, 0};
  vec4* block = &blocks[size_t(d.slot) * CELLS];
  std::fill_n(block, CELLS, vec4(0));
  for (const Look::Value& v : d.worn.look->values)
    for (size_t i = 0; i < v.standard.size() && i < size_t(v.cells) * 4; ++i) block[v.at + int(i / 4)][int(i % 4)] = v.standard[i];
  low = std::min(low, d.slot);
  high = std::max(high, d.slot);
  for (const Setting& s : d.settings) write(d, s);
  return d.worn;
}

void Looks::write(const Material::Data& m, const Setting& s) {
  const Look& look = *m.worn.look;
  if (s.picture) {
    const auto at = std::find(look.pictures.begin(), look.pictures.end(), s.name);
    if (at != look.pictures.end()) const_cast<Material::Data&>(m).worn.pictures |= 1u << (at - look.pictures.begin());
  }
  for (const Look::Value& v : look.values) {
    if (v.name != s.name) continue;
    std::copy_n(s.values.begin(), std::min(s.values.size(), size_t(v.cells)), &blocks[size_t(m.slot) * CELLS + size_t(v.at)]);
    low = std::min(low, m.slot);
    high = std::max(high, m.slot);
  }
}

void Looks::forget(int slot) {
  materials[size_t(slot)] = nullptr;
  free_slots.push_back(slot);
}

u32 Looks::traits(const Worn& w) const { return w.look->traits; }

std::pair<int, int> Looks::own(const Worn& w, std::string_view name) const {
  for (const Look::Own& o : w.look->own) if (o.name == name) return {o.first, o.count};
  return {};
}
bool Looks::knows(const Worn& w, std::string_view name) const {
  const auto& l = *w.look;
  return std::any_of(l.values.begin(), l.values.end(), [&](const Look::Value& v) { return v.name == name; }) || contains(l.pictures, name);
}

const std::vector<std::string>& Looks::pictures(const Worn& w) const { return w.look->pictures; }

static constexpr int FEW = 2;  // that are built ahead, in a frame

u32 Looks::program(const Worn& w, u32 variant) {
  Look* l = w.look;
  u32 pictures = w.pictures;
  // Solid looks that neither cut nor move anything share one depth program.
  if (variant & DEPTH && !(l->traits & OWN_DEPTH)) {
    l = &look("bare");
    pictures = 0;
  }
  const auto known = [&](u32 v) {
    const auto at = l->programs.find(v | pictures * VARIANTS);
    return at != l->programs.end() ? std::optional(at->second) : std::nullopt;
  };
  if (const auto program = known(variant)) return *program;
  std::optional<u32> meanwhile;  // what fades or opens looks as ever until its own program is there
  if (const u32 whole = variant & ~(FADING | OPENING); whole != variant && !(meanwhile = known(whole))) return this->program(w, whole);
  int& count = meanwhile ? made_ahead : made;
  u32& begun = l->begun[variant | pictures * VARIANTS];
  if (!begun) {
    if (count >= (meanwhile ? FEW : most_made)) return meanwhile.value_or(0);
    begun = begin(*l, variant, pictures);
    ++programs;
    if (IN_BROWSER) return ++count, meanwhile.value_or(0);  // who asks at once waits for it
  }
  ++count;
  if (!built(begun)) return meanwhile.value_or(0);
  const u32 program = end_program(l->name, std::exchange(begun, 0));
  if (!program) {
    Look& instead = look("bare");
    return l->programs[variant | pictures * VARIANTS] = l == &instead ? 0 : this->program({&instead, w.slot, 0}, variant);
  }
  glUseProgram(program);
  const char* names[] = {"World", "View", "Values"};
  for (u32 i = 0; i < 3; i++)
    if (const u32 block = glGetUniformBlockIndex(program, names[i]); block != GL_INVALID_INDEX) glUniformBlockBinding(program, block, i);
  const char* units[] = {"table", "shadows", "lamp_grid", "noise", "behind", "depths", "air"};
  for (int i = 0; i < FIRST_UNIT; i++) glUniform1i(glGetUniformLocation(program, units[i]), i);
  for (int i = 0; i < PICTURES; i++) glUniform1i(glGetUniformLocation(program, ("picture_" + std::to_string(i)).c_str()), FIRST_UNIT + i);
  return l->programs[variant | pictures * VARIANTS] = program;
}

u32 Looks::begin(const Look& l, u32 variant, u32 pictures) const {
  std::string head = "#version 300 es\n" + std::string(bright ? "" : "#define DULL\n") +
                     (variant & SKINNED ? "#define SKINNED\n" : "") +
                     (variant & DEPTH ? "#define DEPTH\n" : "") +
                     (variant & FADING ? "#define FADES\n" : "") +
                     (variant & FINE ? "#define FINE\n" : "") +
                     (variant & MIRRORS ? "#define MIRRORS\n" : "") +
                     (variant & OPENING ? "#define OPENS\n" : "") + l.head;
  for (size_t i = 0; i < l.pictures.size(); ++i) head += "#define HAS_" + l.pictures[i] + " " + (pictures >> i & 1 ? "1\n" : "0\n");
  const auto joined = [&](const std::string& stage, const std::string& mark, const std::string& part) {
    std::string text = frame;  // the look stands where the frame says so
    if (const size_t place = text.find(mark); place != text.npos) text.replace(place, mark.size(), part);
    return head + "#define " + stage + "\n" + text;
  };
  const std::string vertex = joined("VERTEX", "//SHAPE", l.shape), pixel = joined("PIXEL", "//SURFACE", l.surface);
  if (each_program) each_program(vertex, pixel);
  return begin_program(vertex, pixel);
}

void Looks::make_expected(u32 wished) {
  if (made > 0) return;
  for (Expected& e : expected) {
    if (e.made == wished) continue;
    const Worn& w = wear(e.material);
    for (const u32 variant : {0u, u32(FADING), u32(DEPTH)}) {
      if (variant == DEPTH && traits(w) & (ADDED | BLENDED | SHADOWLESS)) continue;
      program(w, variant | (e.skinned ? SKINNED : 0) | (variant == DEPTH ? 0 : wished));
      made_ahead += std::exchange(made, 0);
      if (made_ahead >= FEW) return;
    }
    e.made = wished;
  }
}

static std::array<u32, Looks::PICTURES> bound;  // at the units from FIRST_UNIT on, since the last `send`; browsers take long over each word to the chip

void Looks::send() {
  bound = {};
  if (blocks.size() != sent) {
    put_into(buffer, GL_UNIFORM_BUFFER, blocks.data(), blocks.size() * sizeof(vec4), GL_DYNAMIC_DRAW);
    sent = blocks.size();
  } else if (high >= low) {
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    constexpr i64 SIZE = CELLS * sizeof(vec4);
    glBufferSubData(GL_UNIFORM_BUFFER, low * SIZE, (high - low + 1) * SIZE, &blocks[size_t(low) * CELLS]);
  }
  low = 1 << 30, high = -1;
}

void Looks::use(const Worn& w) const {
  constexpr GLsizeiptr SIZE = CELLS * sizeof(vec4);  // three times 256 bytes: every chip's alignment
  glBindBufferRange(GL_UNIFORM_BUFFER, 2, buffer, w.slot * SIZE, SIZE);
  for (size_t i = 0; i < w.look->pictures.size(); i++) {
    u32 picture = white->name;
    for (const Setting& s : materials[size_t(w.slot)]->settings)
      if (s.picture && s.name == w.look->pictures[i]) picture = s.picture->name;
    if (std::exchange(bound[i], picture) == picture) continue;
    glActiveTexture(u32(GL_TEXTURE0 + FIRST_UNIT + i));
    glBindTexture(GL_TEXTURE_2D, picture);
  }
}

}  // namespace draw
