// Damaged models, their simpler forms and pictures for the loaders: no crash, no unbounded memory, a clear refusal.   loaders [seconds]
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"

/// A triangle on two bones that wave: everything a model file may hold, in as few bytes as can be.
static std::string small_model() {
  std::string data;
  const auto reals = [&](std::initializer_list<float> all) { for (const float f : all) data.append(reinterpret_cast<const char*>(&f), 4); };
  reals({0, 0, 0, 1, 0, 0, 0, 1, 0});                                                  // places, 36 bytes
  reals({0, 0, 1, 0, 0, 1, 0, 0, 1});                                                  // normals
  data += std::string("\0\1\0\0\0\1\0\0\0\1\0\0", 12) + std::string("\xff\0\0\0\x80\x7f\0\0\xff\0\0\0", 12);  // bones, weights
  data += std::string("\0\0\1\0\2\0\0\0", 8);                                        // triangle
  for (int bone = 0; bone < 2; ++bone) reals({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1});
  reals({0, 0.5, 1});
  reals({0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 1});  // times, turns
  std::string json = R"({"scene":0,"scenes":[{"nodes":[0,2]}],"nodes":[{"name":"a","children":[1]},{"name":"b","translation":[0,1,0]},{"mesh":0,"skin":0}],)"
                     R"("meshes":[{"name":"m","primitives":[{"attributes":{"POSITION":0,"NORMAL":1,"JOINTS_0":2,"WEIGHTS_0":3},"indices":4,"material":0}]}],)"
                     R"("materials":[{"name":"x","pbrMetallicRoughness":{"baseColorTexture":{"index":0}}}],"textures":[{"source":0,"sampler":0}],"images":[{"uri":"../x.png"}],"samplers":[{"magFilter":9728}],)"
                     R"("skins":[{"joints":[0,1],"inverseBindMatrices":5}],"animations":[{"name":"w","samplers":[{"input":6,"output":7}],"channels":[{"sampler":0,"target":{"node":1,"path":"rotation"}}]}],)"
                     R"("accessors":[)";
  const struct { int type, count, at; const char* kind; } ROWS[] = {{5126, 3, 0, "VEC3"}, {5126, 3, 36, "VEC3"}, {5121, 3, 72, "VEC4"}, {5121, 3, 84, "VEC4"}, {5123, 3, 96, "SCALAR"}, {5126, 2, 104, "MAT4"}, {5126, 3, 232, "SCALAR"}, {5126, 3, 244, "VEC4"}};
  for (const auto& r : ROWS)
    json += phrase("%s{\"bufferView\":0,\"byteOffset\":%d,\"componentType\":%d,\"count\":%d,\"type\":\"%s\"}",
                   r.at ? "," : "", r.at, r.type, r.count, r.kind);
  json += phrase("],\"bufferViews\":[{\"buffer\":0,\"byteLength\":%d}]}", data.size());
  json.resize((json.size() + 3) / 4 * 4, ' ');
  std::string file = "glTF";
  const auto word = [&](u32 x) { file.append(reinterpret_cast<const char*>(&x), 4); };
  word(2);
  word(u32(28 + json.size() + data.size()));
  word(u32(json.size()));
  word(0x4e4f534a);
  file += json;
  word(u32(data.size()));
  word(0x004e4942);
  return file + data;
}

int main(int count, char** args) {
  const double seconds = count > 1 ? std::atof(args[1]) : 4;
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  const ProgramFiles files;
  std::vector<std::string> pictures;
  const std::string models[] = {small_model(), files.read("assets/items/w_iron.glb").text};
  for (const std::string& m : models)
    if (const auto whole = draw::read_model(m, "whole.glb"); !whole.error.empty()) return std::printf("a whole model is refused: %s\n", whole.error.c_str()), 1;
  Pixels small{9, 7, std::vector<u8>(9 * 7 * 4, 200)};
  pictures = {write_png(small), files.read("assets/world/textures/straw_arm.jpg").text.substr(0, 20000)};
  const draw::Mesh ball = draw::sphere(1, 2, 30, 15);
  const Bytes whole_tiers = draw::pack_tiers(draw::thinned({&ball}));
  Random r(fresh_seed());
  i64 tries = 0, taken = 0;
  for (; std::chrono::steady_clock::now() < end; ++tries) {
    std::string m = models[tries % 50 == 0];
    for (i64 n = r.whole(0, 6); n; --n) {
      const size_t at = size_t(r.whole(0, r.whole(0, 3) ? std::min<i64>(2500, i64(m.size()) - 1) : i64(m.size()) - 1));
      char& c = m[at];
      c = c >= '0' && c <= '9' ? char('0' + r.whole(0, 9)) : r.whole(0, 2) ? c : char(r.draw());  // other numbers keep the text whole
    }
    if (r.whole(0, 9) == 0) m.resize(size_t(r.whole(0, i64(m.size()))));
    taken += draw::read_model(m, "assets/x/damaged.glb").error.empty();

    std::string p = pictures[size_t(r.whole(0, 1))];
    for (i64 n = r.whole(0, 5); n && !p.empty(); --n) p[size_t(r.whole(0, i64(p.size()) - 1))] = char(r.draw());
    taken += bool(read_picture(p));

    std::string t(whole_tiers.begin(), whole_tiers.end());
    for (i64 n = r.whole(1, 5); n; --n) t[size_t(r.whole(0, r.whole(0, 1) ? 30 : i64(t.size()) - 1))] = char(r.draw());
    if (const auto tiers = draw::read_tiers(t, {ball.corners.size()})) {
      for (const draw::Tier& tier : (*tiers)[0]) draw::picked({&ball}, tier.triangles);
      ++taken;
    }
  }
  std::printf("%lld tries, %lld of the damaged files still readable\n", static_cast<long long>(tries), static_cast<long long>(taken));
}
