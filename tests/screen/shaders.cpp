// Every look must also compile where no extension is taken for granted: on phones and in browsers.
#include <gtest/gtest.h>
#include "engine/base/log.h"
#include "engine/draw/art.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "support/folder.h"

TEST(Shaders, CompileEverywhere) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  const auto window = Window::open({"test", 64, 64});
  ASSERT_TRUE(window);
  const ProgramFiles files;
  std::string errors;
  const LogListener listener([&](std::string_view line, bool error) { if (error) errors += std::string(line) + "\n"; });
  draw::Art art(files);
  const Folder home;
  const auto folder = home.path / "shaders";
  int made = 0;
  art.looks.each_program = [&](const std::string& vertex, const std::string& pixel) {
    write_whole(folder / (std::to_string(made) + ".vert"), vertex);
    write_whole(folder / (std::to_string(made++) + ".frag"), pixel);
  };
  const auto picture = std::make_shared<const draw::Texture>(Pixels{1, 1, {255, 255, 255, 255}});
  for (const auto& file : std::filesystem::directory_iterator(files.folder() / "shaders")) {
    const std::string name = file.path().stem();
    if (name == "frame" || name == "picture") continue;
    for (const bool with_pictures : {false, true}) {
      draw::Material m(name);
      if (with_pictures) for (const std::string& p : art.looks.pictures(art.looks.wear(m))) m.set({p, picture});
      for (const u32 variant : {0u, draw::SKINNED | draw::FADING | draw::FINE | draw::MIRRORS, draw::SKINNED | draw::DEPTH})
        EXPECT_TRUE(art.looks.program(art.looks.wear(m), variant)) << name;
    }
  }
  EXPECT_EQ(errors, "");
  EXPECT_EQ(std::system(("glslangValidator " + folder.string() + "/* > " + folder.string() + ".log || { grep -h -m5 ERROR " + folder.string() + ".log; exit 1; }").c_str()), 0);
}
