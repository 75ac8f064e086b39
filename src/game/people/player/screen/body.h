// A character as a screen draws him: his place between the reports or physics steps, and his figure.
#pragma once
#include "game/hub/screen/bodies.h"
#include "game/people/player/screen/figure.h"

class Arguments;

/// When others are moved. The own body always moves in physics steps and is drawn between them.
enum class Placing : u8 {
  EACH_FRAME,     // evenly through the reports
  BETWEEN_STEPS,  // `--puppetsteps`: in physics steps like the own body
  AT_STEPS        // `--nointerp`: the same, and nobody is drawn between two steps
};
Placing placing(const Arguments& args);

class PlayerBody final : public DrawnBody {
 public:
  PlayerBody(Player& who, draw::Scene& scene, Placing placing);

  void step(double dt) override;
  void frame(double dt, double fraction) override;
  draw::Thing thing() override { return shape ? draw::Thing(shape->figure.thing) : draw::Thing(); }
  draw::Figure* figure() override { return shape ? &shape->figure : nullptr; }

 private:
  Player& player;  // lives as long as `who` does
  draw::Scene& scene;
  const Placing placing;
  std::unique_ptr<PlayerFigure> shape;
  BodyLook look;      // as he was reported last
  double told_at = -2;
  dvec3 before, now;  // his places after the last two physics steps
};
