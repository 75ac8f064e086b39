// The moments of fights as they are drawn and heard.
#pragma once

class Effects;
class FightView;
class Screen;

void draw_moments(Effects& effects, FightView& fight, Screen& screen);
