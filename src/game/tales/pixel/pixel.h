// The dead pixel: a tear in a street of Cybercity that leads into District 77, and the pane there that leads back.
#pragma once

class Main;
class Screen;

namespace pixel {
void serve(Main& main);
void show(Screen& screen);
}  // namespace pixel
