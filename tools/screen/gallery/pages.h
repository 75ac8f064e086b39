// What a page of the gallery is.
#pragma once
#include <functional>
#include "engine/window/window.h"

class ProgramFiles;

struct Page {
  std::string name;
  std::function<void(double time)> draw;  // the whole window; time: seconds since the page was opened, a sixtieth more each frame
  double settled = 0;                     // when its picture is taken
  std::function<void(const Event&)> hear{};
};
struct Gallery {
  Window& window;
  const ProgramFiles& files;
  std::vector<Page> pages;
};
