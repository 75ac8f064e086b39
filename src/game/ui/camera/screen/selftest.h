// For films and trials: the camera flies by itself. `--help` lists the switches.
#pragma once

class Screen;

void add_camera_trials(Screen& screen);
