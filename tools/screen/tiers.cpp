// Makes the simpler forms of all models: assets/lodtiers/ for afar, shadowforms/ for shadows. Run it when models have changed; the
// program makes by itself what is missing, at each start.   tiers [--check]   which only tells what is not up to date
#include <cstdio>
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"

using namespace draw;
namespace fs = std::filesystem;

struct Made { std::string mesh, levels, shadow; i64 corners = 0; };  // contents of its two files

static std::vector<Made> make(const ProgramFiles& files, const std::string& name) {
  std::vector<Made> all;
  const LoadedModel model = read_model(files.read(name).text, name, {.alone = "*"});
  if (!model.error.empty()) std::printf("%s can't be used: %s\n", name.c_str(), model.error.c_str());
  const auto text = [](const Bytes& b) { return std::string(b.begin(), b.end()); };
  for (const LoadedModel::Part& part : model.parts) {
    const std::vector<const Mesh*> solid = model.solid(part);
    Made& m = all.emplace_back(Made{name + "::" + part.name});
    for (const LoadedModel::Surface& s : part.levels[0].surfaces) m.corners += i64(s.mesh.corners.size());
    const std::vector<Tiers> levels = thinned(solid);
    if (std::any_of(levels.begin(), levels.end(), [](const Tiers& t) { return !t.empty(); })) m.levels = text(pack_tiers(levels));
    if (std::find(solid.begin(), solid.end(), nullptr) != solid.end()) continue;  // its holes throw light
    if (const Tiers forms = shadow_forms(solid); !forms.empty()) m.shadow = text(pack_tiers({forms}));
  }
  return all;
}

int main(int argc, char** argv) {
  const bool check = argc > 1 && std::string_view(argv[1]) == "--check";
  const ProgramFiles files;
  std::vector<std::string> models;
  for (const auto& f : fs::recursive_directory_iterator(files.folder() / "assets"))
    if (f.path().extension() == ".glb") models.push_back(fs::relative(f.path(), files.folder()).generic_string());
  std::sort(models.begin(), models.end());
  std::vector<std::vector<Made>> made(models.size());
  in_parallel(i64(models.size()), [&](i64 i) { made[size_t(i)] = make(files, models[size_t(i)]); });

  int changed = 0;
  for (const auto& [folder, content] : {std::pair("assets/lodtiers", &Made::levels), {"shadowforms", &Made::shadow}}) {
    std::map<std::string, std::string> wanted;  // files by name
    Map index;
    for (const auto& model : made)
      for (const Made& m : model) {
        if ((m.*content).empty()) continue;
        std::string file = replaced(replaced(replaced(m.mesh.substr(7), ".glb::", "."), "/", "-"), " ", "_");
        wanted[file] = m.*content;
        index.add(m.mesh, List{file, m.corners});
      }
    wanted["index.json"] = to_json(index, true) + "\n";
    const fs::path to = files.folder() / folder;
    fs::create_directories(to);
    size_t bytes = 0;
    for (const auto& f : fs::directory_iterator(to)) {
      if (wanted.contains(f.path().filename())) continue;
      ++changed;
      std::printf("%s/%s is for nothing\n", folder, f.path().filename().c_str());
      if (!check) fs::remove(f.path());
    }
    for (const auto& [name, text] : wanted) {
      bytes += text.size();
      if (read_file(to / name).text == text) continue;
      ++changed;
      if (check) std::printf("%s/%s is not up to date\n", folder, name.c_str());
      else if (!write_whole(to / name, text)) return std::printf("%s/%s can't be written\n", folder, name.c_str()), 1;
    }
    std::printf("%s: %d files, %d KB\n", folder, int(wanted.size()), int(bytes / 1024));
  }
  return check && changed;
}
