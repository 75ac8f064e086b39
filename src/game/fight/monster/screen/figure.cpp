#include "game/fight/monster/screen/figure.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "game/people/player/screen/figure.h"
#include "game/people/player/screen/hands.h"

namespace {
enum Use : u8 { BODY, CLOTHES, HEAD, WEAPON, OWN };  // places in Parts; OWN and what follows: its own pieces
constexpr const char *HOODED = "assets/outfits/set_m_cultist.glb",  // for those whose outfit isn't made yet
                      *HERO = "assets/warrior.glb", *MAN = "assets/outfits/set_red.glb";
constexpr const char* WORN[] = {"p_head", "p_creature", "p_armour", "p_gloves", "p_boots", "p_more"};

/// How those of another build than the hero's stand, stroll and run; empty: as he does.
struct Bearing { std::string_view idle, walk, run, outfits; };
constexpr Bearing BEARINGS[] = {
    {"idle_brute", "walk_brute", "run_brute", "m_troll m_golem m_ogre m_ro_capcaun m_ro_capcaun_rege m_ro_urias m_ro_zmeu_arama m_ro_zmeu_fier m_ro_omul_padurii m_ro_scaraoschi m_ex_c_scrapper m_ex_c_biosynth te_warden fa_enforcer fa_overseer"},
    {"idle_imp", "walk_imp", "run_imp", "m_goblin m_ro_drac m_ro_martolea"},
    {"idle_ape", "walk_ape", "run_ape", "m_monkey m_monkeyking m_ro_pricolici m_ro_varcolac m_ghoul"},
    {"z_idle", "z_walk", "", "m_ro_moroi m_ro_strigoi m_ro_samca m_ro_duh_inecat sg_thrall"},
    {"idle_behind", "", "", "m_ro_strigoi_voievod m_ro_murgila sg_voivode"},
    {"idle_belt", "", "", "m_thrower m_ro_zorila m_ro_statu_palma m_cyber_actor"},
    {"idle_folded", "", "", "m_ro_santoader m_ro_zburator m_ro_miezila sg_guard"}};

const Bearing& bearing_of(const std::string& outfit) {
  static constexpr Bearing HERO_S{};
  for (const Bearing& b : BEARINGS) for (const std::string_view name : split(b.outfits, ' ')) if (name == outfit) return b;
  return HERO_S;
}

/// How fast a man's feet go in a clip, metres a second.
struct Pace { std::string_view clip; double speed; };
constexpr Pace PACES[] = {
    {"walk", 1.15}, {"run", 4.89}, {"z_walk", 1.1}, {"walk_brute", 0.95}, {"run_brute", 3.3},
    {"walk_imp", 1.15}, {"run_imp", 4.9}, {"walk_ape", 1.1}, {"run_ape", 4.9}};
constexpr Pace BEASTS_PACES[] = {{"walk", 1.3}, {"run", 4.16}};

/// 0: it stays in place.
double pace_of(std::string_view clip, bool man) {
  for (const Pace& p : man ? std::span<const Pace>(PACES) : BEASTS_PACES) if (p.clip == clip) return p.speed;
  return 0;
}
bool loops(std::string_view clip) { return pace_of(clip, true) > 0 || clip == "guard" || clip == "z_idle" || clip == "cast_idle" || clip.starts_with("idle"); }
/// A machine's name stands over a man's outfit, drawn so much larger.
double scale_of(const Kind& kind, bool man) { return man && kind.look.shape == Kind::SUBNET ? kind.look.label_height / 2.3 : kind.look.scale; }
/// How much larger it is drawn than what its clips were made for.
double stride_of(const Kind& kind, bool man) {
  if (kind.look.shape != Kind::QUAD) return scale_of(kind, man);
  for (const Kind& k : KINDS) if (k.look.shape == Kind::QUAD && k.model() == kind.model()) return kind.look.scale / k.look.scale;
  return 1;
}

/// Whether he falls on his face. A tail may lie under him: on his face it would stand in the air.
bool falls_on_face(const std::string& model, std::span<const draw::ModelPtr> made_of) {
  const bool tail = model == "m_monkey" || model == "m_monkeyking" || model == "m_demon";
  return laden(made_of.subspan(tail ? OWN : CLOTHES));
}

/// On the hero's bones or a beast's.
class Boned : public MobFigure {
 public:
  Boned(MobArt& art, const Kind& kind, const std::vector<draw::ModelPtr>& made_of)
      : body(art.scene, made_of[BODY], false),
        man(made_of[CLOTHES]),
        on_face(man && falls_on_face(kind.model(), made_of)),
        stride(stride_of(kind, man)) {
    if (man) dress(kind, made_of);
    else clothe(kind, made_of);
    body.thing.scale(scale_of(kind, man));
    if (kind.look.accent) light_up(art, kind.look);
    if (kind.look.veil) body.thing.wear(draw::Material("ghost", {{"tint", Color(kind.look.veil->r, kind.look.veil->g, kind.look.veil->b, 0.9)}}));
  }

  draw::Thing thing() override { return body.thing; }
  draw::Figure* figure() override { return &body; }

  void pose(const MobPose& p, double dt) override {
    if (p.move != move || p.seq != seq) {
      clip = clip_for(p.move);
      const std::string own = clip + carries;
      body.play(body.has(own) ? own : clip, 0.12, loops(clip), !loops(clip));
      move = p.move;
      seq = p.seq;
    }
    const double feet = pace_of(clip, man) * stride;
    body.rate = p.pace > 0.3 && feet > 0 && p.rate > 0.1 ? clamp(p.pace / feet, 0.3, 2.4) : p.rate;
    if (dt > 0) body.advance(dt);  // else it is seen as it stood last
  }

 private:
  std::string clip_for(const std::string& name) const {
    if (name == "death" && on_face) return "death_face";
    const std::string_view own = name == "idle" ? bearing.idle : name == "walk" ? bearing.walk : name == "run" ? bearing.run : "";
    if (!own.empty() && carries != "_staff") return std::string(own);
    return body.has(name) ? name : name == "lunge" ? "bite" : "idle";
  }
  /// A piece of the last of these that has it.
  draw::Thing wear(const std::vector<draw::ModelPtr>& all, size_t first, const std::string& piece) {
    for (size_t i = all.size(); i-- > first;) if (all[i]) if (const draw::Thing t = body.wear(all[i], piece)) return t;
    return {};
  }
  void dress(const Kind& kind, const std::vector<draw::ModelPtr>& made_of) {
    bool head = false;
    for (const std::string piece : WORN) {
      draw::Thing t = wear(made_of, OWN, piece);
      if (!t) t = body.wear(made_of[CLOTHES], piece);
      const bool face = piece == "p_head";
      head |= t && (face || piece == "p_creature");
      if (!face) t.tint(kind.look.tint);
    }
    if (!head && made_of[HEAD]) body.wear(made_of[HEAD], "p_head");
    bearing = bearing_of(kind.model());
    carries = !made_of[WEAPON] ? "_free" : std::string_view(kind.look.weapon) == "w_staff" ? "_staff" : "";
    if (!made_of[WEAPON]) return;
    body.held("hand_R", {}, Hands::BLADE).add(made_of[WEAPON]);
  }
  /// District 77's light: along all edges, and round it on the ground.
  void light_up(MobArt& art, const Kind::Look& look) {
    const Color light = look.accent->as_light();
    body.thing.overlay(2, draw::Material("rim", {{"tint", light * 0.9}, {"lines", 0.35}}));
    draw::Thing ring = body.thing.add(program_ring(art), {}, vec3(0, 0.04f, 0));
    ring.tint(light * 2);
    ring.scale(vec3(float(look.ring), 0.04f, float(look.ring)) * float(1 / look.scale));
  }
  void clothe(const Kind& kind, const std::vector<draw::ModelPtr>& made_of) {
    for (const auto& part : made_of[BODY]->parts) if (!wear(made_of, OWN, part.name)) body.wear(made_of[BODY], part.name);
    wear(made_of, OWN, "p_more");
    body.thing.tint(kind.look.tint);
  }

  draw::Figure body;
  const bool man, on_face;  // on_face: how he dies
  const double stride;
  Bearing bearing{};
  std::string move, clip, carries;  // what the names of clips for his weapon end in
  i64 seq = -1;
};
}  // namespace

MobArt::MobArt(draw::Scene& scene) : scene(scene), pictures(scene.art) {
  draw::Looks& looks = scene.art.looks;
  const draw::Setting painted[] = {{"color", pictures.color}, {"matter_map", pictures.matter}, {"light", pictures.light}};
  for (const bool skinned : {false, true}) {
    for (const char* look : {"film", "ghost", "rim"}) looks.warm(draw::Material(look), skinned);
    for (const size_t with : {2, 3}) looks.warm(draw::Material("plain two_sided", {painted, painted + with}), skinned);
  }
  for (const char* look : {"plain", "jelly", "shell", "ice", "runes", "plain unlit", "plain unlit shadowless", "plain unlit blended shadowless"})
    looks.warm(draw::Material(look));
}

MobArt::Parts& MobArt::parts_of(const Who& who) {
  const Kind& kind = who.kind;
  const auto [at, fresh] = parts.try_emplace(kind.key + std::string(who.elite ? "+" : ""));
  Parts& p = at->second;
  if (!fresh) return p;
  const ProgramFiles& files = scene.art.files;
  const auto first = [&](std::initializer_list<std::string> names) {
    for (const std::string& n : names) if (files.exists(n)) return n;
    return std::string();
  };
  const auto outfit = [](const std::string& name) { return "assets/outfits/set_" + name + ".glb"; };
  const std::string model = kind.model();
  p.files.resize(OWN);
  switch (kind.look.shape) {
    case Kind::HUMAN:
      p.files[BODY] = HERO;
      p.files[CLOTHES] = first({outfit(model), outfit(kind.look.fallback), HOODED});
      p.files[HEAD] = MAN;
      if (*kind.look.weapon) p.files[WEAPON] = first({std::string("assets/items/") + kind.look.weapon + ".glb", "assets/items/w_iron.glb"});
      break;
    case Kind::QUAD: p.files[BODY] = first({"assets/monsters/" + model + ".glb", "assets/" + model + ".glb"}); break;
    case Kind::SUBNET:  // a model of its own, else an outfit like all others
      p.files[BODY] = first({std::string("assets/") + kind.look.folder + "/" + model + ".glb"});
      if (!p.files[BODY].empty() || !files.exists(outfit(model))) break;
      p.files[BODY] = HERO;
      p.files[CLOTHES] = outfit(model);
      break;
    case Kind::D77:
      p.files[BODY] = first({"assets/district77/" + model + ".glb"});
      if (!p.files[BODY].empty()) break;
      [[fallthrough]];
    case Kind::D77_ZERO:
    case Kind::DRONE:
    case Kind::TURRET:
    case Kind::GLITCH_CORE:
    case Kind::TOTEM: p.files.clear(); return p;  // the game draws it
    case Kind::SLIME:  // the same, with what is its own
      p.files = {first({std::string("assets/monsters/own_") + kind.key + ".glb"})};
      return p;
    case Kind::METEOR: p.files = {"assets/fx/meteors.glb"}; return p;
    case Kind::PLAYER_GHOST: p.files[BODY] = HERO; break;
  }
  p.none = p.files[BODY].empty();
  if (p.none) say("SCREEN no figure yet for %s", kind.key);
  const std::string own = kind.look.shape == Kind::HUMAN ? "assets/outfits/own_" : "assets/monsters/own_";
  if (kind.look.shape == Kind::HUMAN || kind.look.shape == Kind::QUAD)
    for (const std::string& name : {std::string(kind.key), std::string(who.elite ? "elite" : "")})
      if (!name.empty() && files.exists(own + name + ".glb")) p.files.push_back(own + name + ".glb");
  return p;
}

bool MobArt::ready(const Who& who) {
  Parts& p = parts_of(who);
  p.asked = seconds_now();
  if (p.none || p.models.size() == p.files.size()) return !p.none;
  std::vector<draw::ModelPtr> here;
  bool all = true;
  for (const std::string& f : p.files) {
    here.push_back(f.empty() ? nullptr : scene.art.soon(f));
    all &= f.empty() || here.back();
  }
  if (all) p.models = std::move(here);
  return all;
}

void MobArt::forget() {
  constexpr double KEPT = 180;  // seconds: slow machines take one minute to ask for all who live near
  for (auto& [kind, p] : parts) {
    if (p.models.empty() || seconds_now() - p.asked < KEPT) continue;
    p.models.clear();
    for (const std::string& f : p.files) scene.art.let_go(f);
  }
}

std::unique_ptr<MobFigure> MobArt::make(const Who& who) {
  if (!ready(who)) return {};
  const auto& models = parts_of(who).models;
  const draw::ModelPtr model = models.empty() ? nullptr : models[0];
  if (auto f = make_shape_figure(*this, who, model)) return f;
  const Kind::Shape shape = who.kind.look.shape;
  if (shape == Kind::PLAYER_GHOST) return make_risen(*this, who.tags ? (*who.tags)["ghost"] : Value());
  if (shape == Kind::D77 || shape == Kind::D77_ZERO) return make_program(*this, who, model);
  return std::make_unique<Boned>(*this, who.kind, models);
}
