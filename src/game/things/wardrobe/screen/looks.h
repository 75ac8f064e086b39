// What an account's cosmetics look like on a body: an ornament on his clothes, a ring of light with rising motes, a relic beside his
// shoulder, a seal under his feet, and the prints of his steps. In a crowd those farther from the eye shine less.
//
//     look.cosmetics = cosmetics::bits(on, patron);   // what is worn of each kind
//     figure.dress(look);                             // any figure, a mirror's too, shows all of it
#pragma once
#include <array>
#include "engine/draw/figure.h"

class Finery {
 public:
  /// How he stands on the ground.
  struct Standing {
    vec3 feet{0};
    double facing = 0;
    quat slope{1, 0, 0, 0};
    double lift = 0;         // of his body, on a mount
    bool swims = false, hides = false;  // hides: in the shadow, or dead
    double treads = 0;       // metres a second that the ground runs under him
  };
  static void expect(draw::Art& art);
  /// False while something that he is to wear is still being read.
  static bool here(draw::Art& art, u32 cosmetics);
  static bool on_back(u32 cosmetics);  // whether an ornament hangs there
  void wear(draw::Figure& figure, u32 cosmetics, const std::string& clothes);  // clothes: the outfit on his trunk
  void step(const draw::Figure& figure, const Standing& now, double dt);
  void show(bool on) { prints.show(on); }  // what doesn't hang on the figure

 private:
  static constexpr size_t MARKS = 24;
  struct Print { mat4 at{1}; float left = 0; };
  void wear_ornament(draw::Figure& figure, int n, const std::string& clothes);
  void wear_aura(draw::Figure& figure, int n);
  void wear_collection(draw::Figure& figure, u32 worn);
  void rise(bool on);        // an aura's motes and its light
  void tread(const Standing& now, bool shown, double dt);

  int ornament = 0, aura = 0;
  std::string on;            // the clothes that the ornament hangs on
  u32 collection = 0;        // relic, prints and seal, as they travel
  draw::Thing worn, relic, seal;
  draw::Thing halo, ring;    // an aura's place, and what of it lies there
  std::vector<draw::Thing> rising;
  draw::Piece prints;
  std::array<Print, MARKS> steps;
  size_t next = 0;
  Color print_color;
  int print_kind = 0;
  std::optional<vec3> trod;  // where the last step was
  double time = 0, since = 0, strength = -1;
};
