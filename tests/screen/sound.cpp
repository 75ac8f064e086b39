#include "engine/sound/sound.h"
#include <fstream>
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "support/folder.h"

/// A device that nobody hears. The drivers are chosen once, by whichever test needs sound first.
[[maybe_unused]] static const int silent = setenv("ALSOFT_DRIVERS", "null", 1);

TEST(Sound, PlaysMixesAndForgivesWhatIsMissing) {
  Folder folder;
  std::ofstream(folder.path / "broken.ogg") << "OggS, or so it says";
  const ProgramFiles files(folder.path);
  Sound sound(files);
  const Clip beep = sound.make(std::vector<std::int16_t>(220500, 1000));  // ten seconds, for a busy machine
  ASSERT_TRUE(beep);
  EXPECT_FALSE(sound.load("missing.ogg"));
  EXPECT_FALSE(sound.load("broken.ogg"));
  EXPECT_FALSE(sound.playing(sound.play(Clip{})));
  sound.music({"broken.ogg"});
  sound.music({"missing.ogg"});
  sound.music({});

  const Sound::Voice first = sound.play(beep, {.pitch = 0.92}), near = sound.play_at({3, 0, 0}, beep);
  EXPECT_TRUE(sound.playing(first));
  EXPECT_TRUE(sound.playing(near));
  EXPECT_EQ(sound.play_at({60, 0, 0}, beep), 0u) << "too far to be heard";
  sound.stop(first);
  EXPECT_FALSE(sound.playing(first));
  for (int i = 0; i < 100; ++i) sound.play(beep);
  EXPECT_FALSE(sound.playing(near)) << "the oldest makes room";
  sound.bus("Effects").set(0.5);
  sound.step(0.016);
  EXPECT_EQ(sound.bus("Effects").now(), 0);
}

TEST(Sound, NoDeviceIsNoError) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a program of its own: the drivers are chosen once
  EXPECT_EXIT({
    setenv("ALSOFT_DRIVERS", "none", 1);
    const ProgramFiles files;
    Sound sound(files);
    sound.music({"assets/music/vale.ogg"});
    sound.step(0.016);
    std::exit(int(sound.play(sound.make(std::vector<std::int16_t>(100, 1)))));
  }, testing::ExitedWithCode(0), "");
}
