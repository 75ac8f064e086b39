#include "game/people/player/screen/figure.h"
#include "engine/base/contains.h"
#include "engine/draw/art.h"
#include "engine/files/program.h"
#include "game/people/player/screen/finish.h"
#include "game/people/player/screen/hands.h"
#include "game/people/player/screen/seen.h"
#include "game/people/player/screen/species.h"
#include "game/things/items/screen/item_prop.h"
#include "game/things/items/stats.h"

namespace {
constexpr double DIVE_LIFT = 0.79;  // metres; a swimmer's clip lies in the water by itself
constexpr double FACE = 10;         // metres within which faces keep their whole form
constexpr double FINISHED = 26;     // metres within which one sees how well his things are kept
constexpr double LEVELLED = 1.92;  // how far a staff turns in the hand, in radians, to point where a blade would

using Hands::placed;
const mat4 BOW = placed({0, -0.9397f, -0.342f}, {0, -0.342f, 0.9397f}, {-1, 0, 0}, {0.33f, 0.7786f, -0.059f});  // the fist round its handle
const mat4 STAFF = placed({1, 0, 0}, {0, 1, 0}, {0, 0, 1}, Hands::GRIP);
const mat4 ON_BACK = placed({0.9062f, 0.4229f, 0}, {0.4229f, -0.9062f, 0}, {0, 0, -1}, {-0.2f, 1.5f, -0.215f});
const mat4 SHIELD = placed({0, 0, -1}, {0, 1, 0}, {1, 0, 0}, {0.36f, 1.04f, 0.045f});
const mat4 HELMET = placed({1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 1.725f, 0.012f});

constexpr const char* PIECES[] = {"head", "armour", "gloves", "boots"};
std::string outfit_file(const std::string& name) { return "assets/outfits/set_" + name + ".glb"; }

bool loops(std::string_view clip) {
  for (const char* c : {"idle", "run", "guard", "fall", "swim", "swim_idle", "block", "sh_guard", "sk_bastion", "sh_walk", "sh_back", "sh_side_r",
                        "sh_side_l", "a_crouch", "a_sneak", "m_hold", "sit", "dance", "dance_bear", "dance_goat", "idle_stick", "ride"})
    if (clip == c) return true;
  return false;
}
/// Draws the head, and what stands up about it, into a helmet. closed: its front hides the face, which mustn't come through either.
template <bool closed> void under_helmet(draw::LoadedModel& outfit) {
  static constexpr vec3 MIDDLE{0, 1.7f, 0.01f};
  static constexpr float INSIDE = 0.105f;  // metres
  const auto draw_in = [](draw::Mesh& mesh, bool head) {
    for (draw::Corner& c : mesh.corners) {
      const vec3 d = c.place - MIDDLE;
      const bool face = d.z > 0.03f && d.y < 0.04f && std::abs(d.x) < 0.075f;
      if (closed && head && d.z > 0 && d.y < 0.04f && d.y > -0.2f) c.place.z = std::min(c.place.z, 0.088f), c.place.x = std::clamp(c.place.x, -0.066f, 0.066f);
      if (d.y < -0.035f || face) continue;
      const float room = INSIDE * (d.y > 0 ? 1 : 1.08f) * (d.z < -0.03f ? 0.9f : 1), far = length(d);
      if (far > room) c.place = MIDDLE + d * (room / far);
    }
  };
  std::erase_if(outfit.parts, [](const auto& p) { return p.name != "p_head" && p.name != "p_armour"; });
  for (auto& part : outfit.parts) {
    const bool head = part.name == "p_head";
    for (auto& level : part.levels) for (auto& surface : level.surfaces) draw_in(surface.mesh, head);
    for (auto& shade : part.shades) draw_in(shade.mesh, head);
  }
}
constexpr draw::Reshape NO_HELMET, OPEN_HELMET{"#helmet", under_helmet<false>}, CLOSED_HELMET{"#closed_helmet", under_helmet<true>};

/// What he shows in a slot; empty when he wears nothing there, or hides it.
const std::string& seen(const BodyLook& look, const char* slot) {
  static const std::string NOTHING;
  const auto worn = look.equip.find(slot);
  const bool hidden = contains(look.hidden, slot);
  return worn == look.equip.end() || hidden ? NOTHING : worn->second;
}

/// Which outfit each piece of the body comes from.
std::array<std::string, 4> outfits(const BodyLook& look, const ProgramFiles& files) {
  auto exists = [&](const std::string& name) { return files.exists(outfit_file(name)); };
  const SpeciesRow* race = find_race(look.race);
  const std::string base = race && *race->outfit && exists(race->outfit) ? race->outfit : "red";
  const std::string of_class = base == "red" ? "c_" : base + "_c_";
  std::array<std::string, 4> wear;
  wear.fill(base);
  auto dress_from = [&](size_t first, const std::string& name) { if (exists(name)) for (size_t i = first; i < 4; ++i) wear[i] = name; };
  if (look.klass != "razboinic") dress_from(1, of_class + look.klass);
  const bool hacker = look.klass == "hacker" || look.subclass == "hacker";
  if (hacker) dress_from(base == "red" ? 0 : 1, of_class + "hacker");
  for (size_t i = 1; i < 4; ++i) {
    const ItemView item = items::get_item(seen(look, PIECES[i]));
    std::string set = item.set.empty() ? "red" : item.set;
    if (set == "red" && wear[i].find("c_") != std::string::npos) continue;
    if (i == 2 && set == "cer") set = "s40_legamant";
    if (i == 2 && set == "aram") set = "s40_prapad";
    const std::string own = base == "red" ? "" : base + "_";
    if (!item.form_set.empty() && exists(own + item.form_set)) set = item.form_set;
    const std::string name = set == "red" ? base : own + set;
    if (exists(name)) wear[i] = name;
  }
  const bool closed = wear[1] == "orc_aram" || wear[1] == "orc_cer" || wear[1].starts_with("orc_s");
  if (base == "orc" && (hacker || closed) && exists("orc_equipment_head")) wear[0] = "orc_equipment_head";
  return wear;
}
}  // namespace

BodyLook look_of(Player& p) {
  const Reported& seen = p.pockets.of<Reported>();
  return {p.race, p.klass, p.growth.subclass, seen.equip, seen.hidden, seen.last.wear, seen.last.cosmetics, Mutations::unpacked(seen.last.mutations)};
}

draw::Thing wear_piece(draw::Figure& figure, const draw::ModelPtr& outfit, std::string_view piece) {
  draw::Thing t = figure.wear(outfit, piece);
  if (piece == "p_head" || piece == "p_creature") t.whole_until(FACE);
  return t;
}

bool wear_outfit(draw::Figure& figure, const draw::ModelPtr& outfit, const draw::ModelPtr& own) {
  bool head = false;
  for (const char* piece : {"p_head", "p_creature", "p_armour", "p_gloves", "p_boots"}) {
    const bool worn = wear_piece(figure, own, piece) || wear_piece(figure, outfit, piece);
    head |= worn && (piece == std::string_view("p_head") || piece == std::string_view("p_creature"));
  }
  wear_piece(figure, own, "p_more");
  return head;
}

bool laden(std::span<const draw::ModelPtr> outfits) {
  draw::Box all;
  for (const char* piece : {"p_creature", "p_armour", "p_more"})
    for (const draw::ModelPtr& m : outfits) if (const draw::ShapePtr s = m ? m->shape(piece) : nullptr) all.add(s->box);
  return -all.low.z - all.high.z > 0.1f;
}

PlayerFigure::PlayerFigure(draw::Scene& scene, const draw::ModelPtr& warrior) : figure(scene, warrior, false), art(scene.art) {
  figure.thing.show(false);
}

bool PlayerFigure::wear_pieces(const BodyLook& look, bool here) {
  const auto wear = outfits(look, art.files);
  std::array<draw::ModelPtr, 4> models;
  const draw::ModelPtr base = art.soon(outfit_file("red"));
  here &= bool(base);
  const std::string helmet = items::model_of(art.files, seen(look, "helmet"));
  const auto& under = helmet.empty() ? NO_HELMET : helmet.starts_with("h_great") || helmet.starts_with("h_knight") ? CLOSED_HELMET : OPEN_HELMET;
  for (size_t i = 0; i < 4; ++i) here &= bool(models[i] = art.soon(outfit_file(wear[i]), i < 2 ? under : NO_HELMET));
  if (!here) return false;
  on_face = laden({&models[1], 1});
  for (draw::Thing& t : pieces) t.remove();
  pieces.clear();
  for (size_t i = 0; i < 4; ++i) {
    const std::string part = std::string("p_") + PIECES[i];
    draw::Thing piece = wear_piece(figure, models[i], part);
    pieces.push_back(piece ? piece : wear_piece(figure, base, part));
  }
  return true;
}

draw::Thing PlayerFigure::hold(const char* slot, const std::string& model, std::string_view bone, const mat4& at, const char* when) {
  if (model.empty()) return {};
  draw::Thing place = figure.held(bone, {}, at);
  held.push_back({slot, when, place});
  return place.add(art.model(items::model_file(model)));
}

/// How well his things are kept, what shines on them and rises from them.
void PlayerFigure::lay_finish(bool near) {
  finished = near;
  const auto over = [&](const char* slot) { return near ? finish::of(art, shown, slot, seen(shown, slot)) : draw::Material(); };
  for (size_t i = 1; i < pieces.size(); ++i) pieces[i].overlay(0, over(PIECES[i]));
  for (Worn& w : held) {
    w.thing.overlay(0, over(w.slot));
    if (w.slot == std::string_view("weapon")) w.thing.overlay(1, {});
  }
  for (draw::Thing& t : streams) t.remove();
  streams.clear();
  grafts.near(near);
  if (!near) return;
  if (shown.race == "noapte") streams = night_mist(figure.thing);
  const std::string &arms = seen(shown, "weapon"), model = items::model_of(art.files, arms);
  if (model.empty() || held.empty() || held[0].slot != std::string_view("weapon")) return;
  const draw::Box box = art.model(items::model_file(model))->box();
  if (items::evo(arms) >= 2) streams.push_back(finish::motes(held[0].thing, box, shown, arms));
  for (const draw::Thing& t : finish::sparks(held[0].thing, box, arms)) streams.push_back(t);
  const draw::Material signs = finish::signs(art, box, arms);
  for (Worn& w : held) if (w.slot == std::string_view("weapon")) w.thing.overlay(1, signs);
}

void PlayerFigure::dress(const BodyLook& look) {
  if (!wants(look)) return;
  const ItemView weapon = items::get_item(seen(look, "weapon"));
  const bool gloves = weapon.style == "taser";
  const std::string arms = gloves ? "" : items::model_of(art.files, seen(look, "weapon"));
  const std::string shield = items::model_of(art.files, seen(look, "shield"));
  const std::string helmet = items::model_of(art.files, seen(look, "helmet"));
  bool here = true;  // each is asked for, or on a thin line one would wait for the other
  for (const std::string& model : {arms, shield, helmet}) here &= model.empty() || art.soon(items::model_file(model));
  here &= Finery::here(art, look.cosmetics);
  here &= Grafts::here(art, look.mutations);
  if (!wear_pieces(look, here)) return;

  for (Worn& w : held) w.thing.remove();
  held.clear();
  carries = !weapon || gloves ? "_free" : weapon.klass == "vanator" ? "_bow" : weapon.klass == "mag" ? "_staff" : "_blade";
  bow = {};
  tasers.reset();
  staff = {};
  if (gloves) {
    tasers.emplace(figure, weapon);
    for (const draw::Thing& hand : tasers->hands) held.push_back({"weapon", "always", hand});
  } else if (weapon.klass == "vanator") {
    if (!arms.empty()) {
      held.push_back({"weapon", "dry", figure.held("hand_L", {}, BOW)});
      bow = BowString(held.back().thing, art.model(items::model_file(arms)));
    }
  } else if (weapon.klass == "mag") staff = hold("weapon", arms, "hand_R", STAFF, "dry");
  else hold("weapon", arms, "hand_R", Hands::BLADE, "dry");
  hold("weapon", arms, "chest", ON_BACK, "wet");
  hold("shield", shield, "forearm_L", SHIELD, "always");
  hold("helmet", helmet, "head", HELMET, "always");
  const std::string clothes = outfits(look, art.files)[1];
  finery.wear(figure, look.cosmetics, clothes);
  grafts.grow(figure, {look.mutations, int(look.cosmetics >> 12 & 3), !helmet.empty(), clothes});
  on_face |= Finery::on_back(look.cosmetics) || look.mutations.at.back();
  grafts.mark(pieces[0], Grafts::HEAD);
  for (const size_t i : {1, 2}) grafts.mark(pieces[i], Grafts::ARM);
  for (const Worn& w : held) if (w.slot == std::string_view("helmet")) grafts.mark(w.thing, Grafts::HELMET);
  shown = look;
  dressed = true;
  lay_finish(finished);
  figure.thing.show(true);
}

void PlayerFigure::pose(const vec3& at, double toward, const std::string& name, double rate, i64 number, double dt) {
  facing = turned ? facing + turn_to(facing, toward) * std::min(1.0, 14 * dt) : toward;
  turned = true;
  lift += ((name == "dive" ? DIVE_LIFT : seat) - lift) * std::min(1.0, 6 * dt);
  lean += ((name == "dive" ? 0.95 : 0) - lean) * std::min(1.0, 9 * dt);
  figure.thing.place(at + vec3(0, float(lift), 0));
  lies = glm::slerp(lies, name == "death" ? bed : quat(1, 0, 0, 0), float(std::min(1.0, 6 * dt)));
  figure.thing.turn(glm::angleAxis(float(facing), vec3(0, 1, 0)) * lies * glm::angleAxis(float(lean), vec3(1, 0, 0)));
  move(name, rate, number, dt);
}

void PlayerFigure::move(const std::string& name, double rate, i64 number, double dt) {
  const std::string clip = name == "dive" ? "jump" : name == "rise" ? "land" : name == "death" && on_face ? "death_face" : name;
  if (figure.has(clip) && (name != anim || number != seq)) {
    const bool soft = name == "fall" || name == "land" || name == "swim" || name == "swim_idle";
    const std::string own = clip + carries;  // with a bow, a staff or free hands he goes otherwise
    figure.play(figure.has(own) ? own : clip, soft ? 0.2 : 0.12, loops(clip), name == anim);
    anim = name;
    seq = number;
  }
  figure.rate = rate;
  const bool wet = anim == "swim" || anim == "swim_idle" || anim == "dive";
  const bool feasts = anim == "dance" || anim == "idle_stick" || anim == "throw", put_away = wet || feasts || anim == "sit";
  levelled += ((anim == "idle" ? 0 : LEVELLED) - levelled) * std::min(1.0, 12 * dt);
  if (staff) {
    const quat looks_back = glm::angleAxis(float(1.3 * (1 - levelled / LEVELLED)), vec3(0, 1, 0));  // its head, at ease
    staff.turn(glm::angleAxis(float(levelled), vec3(1, 0, 0)) * looks_back);
  }
  for (Worn& w : held) {
    const bool always = w.when[0] == 'a', when_away = w.when[0] == 'w';
    w.thing.show(always ? !feasts || w.slot != std::string_view("shield") : when_away == put_away);
  }
  figure.advance(dt);
  bow.follow(figure);
  finery.step(figure, {figure.thing.at() + vec3(0, float(over_bed - lift), 0), facing, slope, lift - over_bed, wet, hides || anim == "death", treads}, dt);
  grafts.step(figure, dt);
  if (tasers) tasers->step(anim.starts_with("a_") || anim.starts_with("hk_"), dt);
  const double far = distance(figure.thing.at(), figure.thing.scene()->watched);
  if (dressed && (far < FINISHED * (finished ? 1.15 : 1)) != finished) lay_finish(!finished);
}
