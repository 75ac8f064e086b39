// A character's drawn body: dressed from what he wears, posed by what he does.
#pragma once
#include "engine/draw/figure.h"
#include "game/people/mutations/screen/grafts.h"
#include "game/people/player/player.h"
#include "game/people/player/screen/bow.h"
#include "game/people/player/screen/tasers.h"
#include "game/things/wardrobe/screen/looks.h"

/// All that a body's look follows from. A villager or a preview can give one as well.
struct BodyLook {
  std::string race = "om", klass = "razboinic", subclass{};
  std::map<std::string, std::string> equip;
  std::vector<std::string> hidden;
  u32 wear = 0, cosmetics = 0;  // as they travel: two bits a slot; what its player bought
  Mutations mutations{};
  bool operator==(const BodyLook&) const = default;
};
BodyLook look_of(Player& p);

/// Puts on an outfit, piece by piece. What `own` has of the same name takes a piece's place, and its "p_more" comes on top: so several
/// persons or kinds share one outfit. False when neither has a head.
bool wear_outfit(draw::Figure& figure, const draw::ModelPtr& outfit, const draw::ModelPtr& own = nullptr);
/// A piece of one, or nothing. Faces are whole from near, however simple the picture is.
draw::Thing wear_piece(draw::Figure& figure, const draw::ModelPtr& outfit, std::string_view piece);

/// Whether more hangs on his back than in front, in pieces of these outfits. He falls on his face then, or it would sink into the ground.
bool laden(std::span<const draw::ModelPtr> outfits);

class PlayerFigure {
 public:
  PlayerFigure(draw::Scene& scene, const draw::ModelPtr& warrior);

  bool wants(const BodyLook& look) const { return !dressed || look != shown; }
  /// Dresses him anew when his look changed and all that he is to wear has been read; until then he keeps the old look.
  void dress(const BodyLook& look);
  /// `at`: his feet. The same animation with a new number begins again.
  void pose(const vec3& at, double facing, const std::string& anim, double rate, i64 seq, double dt);
  void move(const std::string& anim, double rate, i64 seq, double dt);  // the same where he stands

  void show(bool on) {
    figure.thing.show(on && dressed);
    finery.show(on && dressed);
  }

  draw::Figure figure;
  double seat = 0;       // metres over the ground, while he rides
  quat bed{1, 0, 0, 0};  // how the ground leans under him when he lies
  quat slope{1, 0, 0, 0};  // how it leans where he stands, for light that lies on it
  double over_bed = 0;   // metres of water over his feet
  bool hides = false;    // in the shadow: nothing shines on him
  double treads = 0;     // metres a second that the ground runs under him, who stays: in a mirror

 private:
  struct Worn { const char *slot, *when; draw::Thing thing; };  // when: "dry", "wet" or "always"
  bool wear_pieces(const BodyLook& look, bool here);  // here: so is all else that he is to wear
  draw::Thing hold(const char* slot, const std::string& model, std::string_view bone, const mat4& at, const char* when);
  void lay_finish(bool near);

  draw::Art& art;
  BodyLook wanted, shown;
  bool dressed = false, turned = false, finished = false;  // finished: he is near enough for the care of his things to show
  std::vector<draw::Thing> pieces;
  std::vector<Worn> held;
  std::vector<draw::Thing> streams;  // of grains: his mist, what rises from his weapon
  BowString bow;
  std::optional<Tasers> tasers;
  Finery finery;
  Grafts grafts;
  draw::Thing staff;  // a mage at ease holds it upright; his fist closes round it when he moves
  bool on_face = false;       // how he dies
  std::string carries, anim;  // what the names of clips for his weapon end in
  i64 seq = -1;
  double facing = 0, lift = 0, lean = 0, levelled = 0;
  quat lies{1, 0, 0, 0};
};
