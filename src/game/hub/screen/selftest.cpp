#include "game/hub/screen/selftest.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/window/pixels.h"
#include "game/door/screen/entry.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"

namespace {
Event button(vec2 at, Button which, bool down) { return {.kind = Event::BUTTON, .down = down, .button = which, .at = at}; }
Event moved(vec2 at, vec2 by = vec2(0)) { return {.kind = Event::MOVE, .at = at, .by = by}; }
Event finger(vec2 at, vec2 by, bool down, bool drags, u8 number = 0) {
  return {.kind = Event::FINGER, .down = down, .repeat = drags, .finger = number, .at = at, .by = by};
}

// ---- the switches

constexpr struct { const char *flag, *what; } SWITCHES[] = {
    {"--login=name:password", "logs in by itself; with --register makes the account first (--race= --class= --slot=)"},
    {"--autotest", "the character plays by itself, pictures are reported and the program ends"},
    {"--crashtest", "with --autotest: the mark that a fallen run left is told to the server, and stays"},
    {"--times=1,3.5", "when, in seconds"},
    {"--shots=folder", "where pictures are written"},
    {"--clicks=2@400,300;3!f10", "input, each at its second; the signs stand below"},
    {"--tg=table --guildmake=Vatra@8", "sits down at the nearest table and plays as the house does (remi, too); founds a guild (--guildinv= --guildtp= --gdo=split@9 --guildaccept)"},
    {"--open=bag,market@4", "opens these windows at that second: mats, graph, devclick, group, sub, academy, goals, guild, cook, keys, settings, settings2, schemes, fac, calendar; beside her or him also rune, mut, mut1, mut2"},
    {"--buyclick=2 --evoclick=1", "beside a merchant: buys books; beside a smith: lets what is at +9 evolve"},
    {"--bonustest --guardtest", "raises his weapon twice beside a smith; tries what the bag lets him lose (--hoverbag=640,360@9: the pointer stays there)"},
    {"--market=unequip,put:0:500,buy", "a step every eight seconds from 12 on; also view, collect"},
    {"--wardwin=relic:relic_sun@12", "the wardrobe opens, he puts that on; buy:relic:relic_sun buys it"},
    {"--mount --buymount=0@6", "he mounts, once he has something to ride; buys the merchant's first one"},
    {"--pet=0 --job=1 --jobs=1,3", "calls a pet, takes a job, or asks for it so many times"},
    {"--cookeat --autofish", "beside a camp fire: cooks soup and eats it; pulls when a fish bites"},
    {"--do=potion:0@9;repair:0@12", "asks for any such word with its number"},
    {"--choice=0", "answers the story's questions"},
    {"--form=name:password", "fills in the door's form; --chooser stays where one chooses a character, --chooseclass=mag begins a new one there"},
    {"--burst=8 --hintshots=3", "pictures of the first skill that he uses; of what the screen says may follow his blows"},
    {"--picktest=14", "clicks on the second nearest monster"},
    {"--goto=x,z;x,z", "the way that he walks; --loop back and forth, --hop jumping, --holdatk striking"},
    {"--hunt=wolf", "he strikes the nearest of that kind until it falls; also any, wanted (with a price on its head), sealed"},
    {"--scheme=furtuna --combo", "he fights by that move of several keys; by clicks in time"},
    {"--block --block=parry --counter", "behind his shield; that only as a blow lands, and no strikes; he answers blows by skill 6"},
    {"--kite --perch --hold=x,z", "he runs round his foe; strikes from where he stands; stays about that place"},
    {"--skills --skills=0,2 --skill=1", "from second 19 on he uses skills in turn, these, or one (--skillgap=2.2 seconds)"},
    {"--castat=0@12;3@15", "skills by their slot from 0, each at its second"},
    {"--reel=1", "a trailer of that skill and all moves of his class (--reelat=8 seconds; --reelsch=furtuna,salt: these moves)"},
    {"--floodtest", "from second 20 on he asks more of the server than hands can"},
    {"--take", "he takes up what lies about and tries things on (--nobag: without the window; --yaw= the side he is seen from)"},
    {"--talk --act=11,14", "he talks, or uses what is there, at second 11 or these"},
    {"--contract --terminal --sealtest", "he takes a contract and is paid for it; becomes a hacker at the terminal; seals a monster and fights it"},
    {"--expedition=alone", "from an entrance he plays the expedition to its end; with =group as the leader of his group, or as one of it"},
    {"--raidauto=10", "by the Hotarnic he asks for that raid (10: the first camp of his list, 20: his own, 50: a fortress) and fights it (a server's --gatefast)"},
    {"--crypt", "in the crypt he fights his way through its halls, and walks out"},
    {"--goat=seconds", "when he sets out, on the server's clock"},
    {"--guide --guide=x,z", "the arrows lead to the first of the guide's goals; that place is one of them, \"test\""},
    {"--guidewalk=test;captain", "he walks to these goals by nothing but the arrows"},
    {"--tower --lift", "in the demon tower: he climbs it floor by floor; takes the lift first (a server's --towerbest=10 lets him)"},
    {"--tutorial --firsthour", "the first steps for any character; a newcomer plays his first hour by keys and buttons, as far as the anvil and his first rune"},
    {"--quittest=20", "he wants to leave the game at that second, and says yes three seconds later"},
    {"--say=hello@12;/w Ana hi@14", "writes in the chat, each line at its second"},
    {"--groupinvite=name@12 --groupaccept", "invites a player to the group; says yes to whoever invites"},
    {"--duelaccept --duelfoe --pvpbot=20", "says yes to whoever wants a duel; strikes the nearest foe among the players, from that second on"},
    {"--select=name", "shows what one can do with that player"},
    {"--watch", "the camera follows the first other player; --watch=wolf: the nearest wolf"},
    {"--yaw= --pitch= --dist= --focus=", "how the camera begins: radians, metres, metres over his feet"},
    {"--orbit=7,2,1.1,12,40", "the camera circles him: metres away, up, and up to what it looks at; degrees a second; where it begins"},
    {"--campose=x,y,z,x,y,z", "it stands there and looks there (--camlock=x,z,height,yaw,pitch,distance)"},
    {"--cinecam=0.05 --cinefollow=2.2", "it glides round him, so many radians a second; how quickly it follows"},
    {"--lookat=x,z", "he is seen before that place"},
    {"--look=x,z,distance,yaw,pitch,height", "without a character: the camera looks at that spot; x and z will do"},
    {"--book --plusclick=3:2", "the skill book is open; raises a skill, by its slot from 0, so many times"},
    {"--pathclick=0 --subclick=2", "chooses a path or a subclass"},
    {"--portraits=folder", "paints a small picture of every kind of monster; PORTRAITS_ONLY=wolf,boar: of these"},
    {"--forgetest=perfect --ascendtest", "beside a smith: plays the rhythm game (good, spam) or asks for a ritual"},
    {"--enchtest", "beside an enchantress: binds, throws again and keeps the bonuses of what he wears"},
    {"--smithpose=0.72", "smiths stand still at this second of a swing, and it is told how"},
    {"--keepdaily --nodaily", "the window of the daily gift stays, which else isn't shown with --autotest; never shows it"},
    {"--graphsel=web.master --graphzoom=4", "the Academy's graph: chooses a node, and enlarges it in steps (a server's --graphdemo: with solved challenges; --powerlog)"},
    {"--ctftest=open@8,flag:web-1:V77UL{x}@12", "at a terminal: open, branch:1, pick:, flag:, start:, openurl: a challenge, link:, unlink, dump, each at its second"},
    {"--dectest --decpick=2 --decanswer=pixel42", "Root's device opens (--decopen=8), takes that card, and gets this answer (--dechint: a hint before)"},
    {"--mobinfo=12,20 --mobinfolog", "asks about the nearest monster; prints what it may leave"},
    {"--calwin", "the calendar stays open"},
    {"--folk=2027-05-02T00:05", "it is this day and minute in the village: for a server, its lands' programs (--rargs=) and screens alike"},
    {"--feastplay", "he keeps the village's feast, led by the arrows"},
    {"--statwin --statclick=9@0;12@4", "the window of the marks is open; presses a mark's +1 (0 to 3), +5 (10 to 13), the reset (4)"},
    {"--nohud --namesonly", "only the world is drawn; only it and the names over players"},
    {"--hudk=1.3 --touch --touchemu --touchmenu", "the size of the HUD; fingers, the mouse as one, a tap in the menu"},
    {"--playfx=heavy,mag@8 --fxstep=3", "from that second on an actor shows skills, or all of a class, at a step from 0 to 3"},
    {"--holyfx=8 --huntfx=8 --hackfx=8", "from that second on what these classes show; --glassfx= wards, --rewindfx= the hacker's way back,"},
    {"--magefx=8 --ravenfx=8", "a mage's step through the air, an assassin's through the shadow"},
    {"--runefx=smash_gh,rain_fo,hy_sagl@10", "what weapons' runes do, each 1.6 s; whole hybrids (hy_) at the spot of --look"},
    {"--size=1280x720 --fpscap=60", "the window; pictures a second"},
    {"--slowmo=0.1 --worldstop", "the game runs so much slower, down to a tenth; it nearly stops where a heavy blow holds its own figures still"},
    {"--testlevel=40 --testgear", "of a server: who comes in is of this level, and dressed for it (--testweapon= --testrunes=fo:px:0 --testyang= --testcos=20333056)"},
    {"--testpos=x,y,z --testsk=15", "of a server: he stands there; his skills, with what improves them (--subtest= --testmats=colt:5,os:3 --gift=)"},
    {"--hotarcatch=1 --bandfast", "of a server: each monster with a seal is caught; bands march six seconds (--hotarnoip: also against camps of one's own house)"},
    {"--eventsoon --nomobs", "of a server: blackout and wanted beast come soon; no monsters but those that events wake (--mobhp=0.2 --crypthp= --titanhp=: so much life)"},
    {"--meteor=20 --titan=20 --tide=-50", "of a server: when they come, in seconds (--meteorat=x,z); how the tide stands, from -100 to 100 (--sealkills=3: so many kills close a rift)"},
    {"--glitch=Pajiștea_lupilor", "of a server: that ground breaks at once; --glitchtest: where he stands, after 25 s (--glitchheal: its cores fall by themselves)"},
    {"--rarewait=5 --strigoitest", "of a server: seconds until a rare beast rises; a strigoi comes after 32 s"},
    {"--cardsgive=3 --cardkind=", "of a server: memory cards (:nodev without the device), all of one kind; with --carddbg each monster of the District leaves some (--cardanswer= opens all)"},
    {"--goals=kills:100 --heartdbg", "of a server: what he has reached already; Zero-Day leaves its heart each time"},
    {"--ascdbg --ascendroll=0.5 --noloot", "of a server: an ascended thing works at each blow; this is drawn at the ritual; nothing falls to the ground"},
    {"--guardlocal --fullsnap --shotlog", "of a server: wrong passwords from this machine count, too; reports leave nothing out; each blow and its runes are told"},
    {"--dumpmap=folder", "paints the maps anew, and ends; --dumph: the land's heights, --groundsum: their sum, --probe --probetower: what is solid in the crypt, the tower"},
    {"--bots=12 --loadbots=100", "of a server: characters that it plays itself; any number, spread over the hunting grounds (--idlebots=5: the last five only stand)"},
    {"--pvpk=1", "of a server: so much of a blow counts between players (0.4)"},
    {"--d77alarm=2:100 --d77life=60", "of a server: this alarm begins in that quarter of District 77; how many seconds a Warden stays"},
    {"--test-wound=60", "of a server: its bots are badly hurt at that second"},
    {"--newacc --newpath --readterms", "at the door: a new account, its second step, the terms; --noauto: he isn't logged in by himself, --remember: he will be"},
    {"--lang=en --langmiss=file", "the language; what has no English is written there"},
    {"--noupdate --fullcheck", "the game as it was installed; each pack is read whole (--update-port=7778 --movedport=: where updates and moved.txt are asked for)"},
    {"--oldafter=20", "from that second on he plays with a version that is too old"},
    {"--ws --wss", "he comes by the browsers' door; encrypted"},
    {"--openmap --previewat=x,z", "the map is open; where the character stands whom one chooses"},
    {"--nolang --norift", "all texts as they were written, in Romanian; no curtain of light round the Rift"},
    {"--phys30 --steps60", "30 physics steps a second in place of 60; always 60, however slow the computer is"},
    {"--mutate=neon:3:cyber:2", "he is shown with these grafts: head, body, back"},
    {"--puppetsteps --nointerp", "others move in physics steps; nobody is drawn between two steps"},
    {"--fakelag= --fakejitter=", "milliseconds by which the line is worse"},
    {"--phone --shadowstep=3", "as a phone would draw it; how light the sun's shadow is, from 0 on (--quality=2: the picture)"},
    {"--perflog --hitchms=100", "every 8 s: how fast pictures come, and the longest of those that took longer than this (--noprewarm: letters are painted when they are needed)"},
    {"--cpuslow=4", "as if the processor were so much slower: after 40 s he is told what helps"},
    {"--prof", "measures itself: things by who made them (6 s), frames (from 17.5 s on), what moves (20 s; --nocensus: not), physics (30 s)"},
    {"--prof --drawcensus --fxc --meminfo", "besides, what there is to draw; particles, lights and words; memory"},
    {"--prof --primcensus --shadowcensus", "what each part of the world costs, from second 25 on, and each kind of thing's shadow; --npccensus: each villager, too;"},
    {"--censusof=city", "piece by piece, in place of the scenery: what this source or folder made"},
    {"--dresstest", "from second 12 on: what figures cost as they appear behind him and change clothes"},
    {"--orthomap=x,z,metres[,height]", "the land from straight above, without anybody on it; with --nohud --shots= a map (OM_EXPOSURE=0.9: how bright)"},
    {"--prof --kill=woods,scenery/grass", "without what these sources or folders made, and their turns; all3d: without all but characters and monsters"},
    {"--prof --hidemobs --hidehud", "without monsters, the HUD (--hidemini: the minimap, --hidewins: windows), far bursts of particles (--nofarfx)"},
    {"--mobjudder", "how evenly others move, from 14 s to 30 s"},
    {"--mobbuild --noanim", "how long each monster's figure takes to make; monsters hold one pose"},
    {"--zones --near --dumpme --newlog", "where places lie; what stands nearest, and at him; each model that comes into the world"},
    {"--hideme --shadowflip=20 --lodnoworld", "without the own figure; whole forms throw shadows from then on; the world has no simpler forms"},
};

struct Given {  // what stands behind a sign
  std::string text;
  double n[4];
  vec2 a, b;
};
void drag(Window& w, const Given& g) {
  w.put(moved(g.a));
  w.put(button(g.a, LEFT_BUTTON, true));
  for (int i = 1; i <= 10; ++i) w.put(moved(g.a + (g.b - g.a) * (i / 10.0), (g.b - g.a) / 10.0));
}
void wheel(Window& w, const Given& g) {
  Event e = moved(g.a, {0, split(g.text, ',').size() > 2 ? 1.f : -1.f});
  e.kind = Event::WHEEL;
  w.put(e);
}
void stroke(Window& w, const Given& g) {
  w.put(finger(g.a, vec2(0), true, false));
  for (int i = 1; i <= 12; ++i) w.put(finger(g.a + (g.b - g.a) * (i / 12.0), (g.b - g.a) / 12.0, true, true));
  w.put(finger(g.b, vec2(0), false, false));
}
void spread(Window& w, const Given& g) {
  const auto place = [&](u8 f, double apart) { return g.a + vec2((f ? 0.5f : -0.5f) * float(apart), 0); };
  for (int i = 0; i <= 8; ++i)
    for (u8 f = 0; f < 2; ++f) w.put(finger(place(f, glm::mix(g.n[2], g.n[3], i / 8.0)), vec2(0), true, i > 0, f));
  for (u8 f = 0; f < 2; ++f) w.put(finger(place(f, g.n[3]), vec2(0), false, false, f));
}
void press_key(Window& w, std::string_view name) {
  for (int k = 1; k < KEY_PAD_9 + 1; k = k == 127 ? int(KEY_F1) : k + 1)
    if (lower(key_name(Key(k))) == lower(name)) return TrialHands::tap(w, Key(k));
}

/// An entry is cut at the first of these, in their order, that stands in it.
constexpr struct { char sign; const char *form, *what; void (*act)(Window&, const Given&); } SIGNS[] = {
    {'@', "x,y", "presses the left button", [](Window& w, const Given& g) { TrialHands::click(w, g.a); }},
    {'#', "text", "types", [](Window& w, const Given& g) { w.put_text(g.text); }},
    {'!', "key", "presses a key: f10, enter, a; hidehud leaves out the interface", [](Window& w, const Given& g) { press_key(w, g.text); }},
    {'~', "x,y", "taps with a finger", [](Window& w, const Given& g) { w.put(finger(g.a, vec2(0), true, false)), w.put(finger(g.a, vec2(0), false, false)); }},
    {'^', "x,y,from,to", "spreads two fingers", spread},
    {'>', "x,y", "moves the pointer", [](Window& w, const Given& g) { TrialHands::point(w, g.a); }},
    {'%', "x,y", "presses the right button", [](Window& w, const Given& g) { TrialHands::click(w, g.a, RIGHT_BUTTON); }},
    {'=', "x,y,x,y", "drags with the left button, which stays down", drag},
    {']', "x,y", "lets the left button go", [](Window& w, const Given& g) { w.put(button(g.a, LEFT_BUTTON, false)); }},
    {'$', "x,y[,1]", "turns the wheel down; up with a third number", wheel},
    {'|', "x,y,x,y", "strokes with a finger", stroke},
};
Task<> steps_of(Screen& s, std::vector<std::pair<std::string, double>> steps, std::function<void(const std::string&)> does) {
  for (const auto& [text, at] : steps) {
    co_await TrialHands::playing(s, at);
    does(text);
  }
}
Task<> talk_at(Screen& s, std::vector<double> times) {
  for (const double at : times) {
    co_await TrialHands::playing(s, at);
    s.test->hands.tap("talk");
  }
}
}  // namespace

void print_help() {
  say("ulmaro --server --data=folder: a server. ulmaro --connect=host: a player's program. For trials of it:");
  for (const auto& s : SWITCHES) say("  %-38s %s", s.flag, s.what);
  say("Signs of --clicks=, in pixels:");
  for (const auto& s : SIGNS) say("  %s%-12s %s", std::string(1, s.sign), s.form, s.what);
}

SelfTest::SelfTest(Screen& s) : hands(s), screen(s), automatic(s.main.args.has("--autotest")), hint_shots(s.main.args.whole("--hintshots=")), burst(s.main.args.whole("--burst=")) {
  const Arguments& args = s.main.args;
  if (automatic) {
    shots = {1, 3.5, 6, 9, 13, 18};
  }
  if (const auto times = args.reals("--times="); !times.empty()) shots = times;
  ends = !shots.empty();
  folder = args.text("--shots=");
  for (const std::string& a : args.all) if (a.starts_with("--clicks=")) for (auto entry : split(std::string_view(a).substr(9), ';')) clicks.emplace_back(entry);
  const std::string way = args.text("--goto=");
  for (const std::string_view leg : split(way, ';')) if (const auto n = reals(leg); n.size() == 2) route.push_back({n[0], n[1]});
  whole_route = route;
  loop = args.has("--loop");
  hop = args.has("--hop");
  strikes = args.has("--holdatk");
  sets_out_at = args.real("--goat=", -1e18);
  s.hud_shown = !args.has("--nohud");
  look = args.reals("--look=");
  if (look.size() < 2) look.clear();
  if (args.has("--talk")) s.tasks.run(talk_at(s, {11}));
  if (const std::string times = args.text("--act="); !times.empty()) s.tasks.run(talk_at(s, reals(times)));
  reports.add(JUDDER, [this](double) { return judder(); });
  reports.add(PULLS, [this](double) { return pulls(); });
  watches = args.has("--watch");
  watched_kind = args.text("--watch=");
}

void SelfTest::carry_out(std::string_view name, double since, std::function<void(const std::string&)> does) {
  const Arguments& args = screen.main.args;
  const std::string given = args.text(std::string(name) + "=");
  std::vector<std::pair<std::string, double>> steps;
  if (given.empty() && args.has(name)) steps.emplace_back("", since);
  if (!given.empty())
    for (const std::string_view step : split(std::string_view(given), ';')) {
      const size_t at = step.rfind('@');
      steps.emplace_back(step.substr(0, at), at == step.npos ? since : to_real(step.substr(at + 1)));
    }
  if (!steps.empty()) screen.tasks.run(steps_of(screen, std::move(steps), std::move(does)));
}

void SelfTest::place_camera() const {
  CameraRig& rig = screen.rig;
  if (automatic) {
    rig.yaw = 2.6;
    rig.dist = 7;
  }
  for (const auto& [name, value] : {std::pair("--yaw=", &rig.yaw), {"--dist=", &rig.dist}, {"--pitch=", &rig.pitch}, {"--focus=", &rig.focus_h}})
    if (!screen.main.args.text(name).empty()) *value = screen.main.args.real(name);
}

bool SelfTest::pilot(Wish& wish) {
  if (!automatic) return false;
  if (!pilots.first(wish)) {
    if (route.empty()) return struck = false;  // what --clicks presses
    walk(wish);
  }
  screen.clicks += wish.attack && !struck;
  struck = wish.attack;
  return true;
}

void SelfTest::walk(Wish& wish) {
  Player* p = screen.player;
  if (!p || route.empty() || screen.main.clock + screen.main.day_shift < sets_out_at) return;
  const dvec3 at = p->motion.body.position;
  const double now = screen.main.clock;
  dvec2 way = route.front() - dvec2(at.x, at.z);
  if (length(way) < 1.5) {
    route.erase(route.begin());
    if (route.empty() && loop && whole_route.size() > 1) {
      std::reverse(whole_route.begin(), whole_route.end());
      route.assign(whole_route.begin() + 1, whole_route.end());
    }
    return;
  }
  way /= length(way);
  if (now > progress_t + 0.6) {
    if (length(at - progress_at) < 0.4 && progress_t > 0) side_until = now + (++side_n % 4 < 3 && side_n % 4 > 0 ? 0.7 : 1.6);
    progress_at = at;
    progress_t = now;
  }
  wish.direction = now < side_until ? dvec2(way.y, -way.x) * (side_n % 2 ? 1.0 : -1.0) : way;
  wish.jump = hop && modulo(now, 1.6) < 0.2;
  wish.attack = strikes;
}

const DrawnBody* SelfTest::watched() {
  if (!watched_kind.empty()) {
    if (!followed) followed = screen.fight->mobs.nearest(screen.drawn_at, 80, watched_kind == "any" ? "" : watched_kind);
    return followed;
  }
  if (!watches) return nullptr;
  for (const Player& p : screen.main.players) if (p.role == Role::PUPPET) return screen.bodies.of(&p);
  return nullptr;
}

void SelfTest::before_camera(double dt) {
  if (!look.empty() && !screen.player) look_around(dt);
  if (screen.player && route.empty()) drivers.first();
  hands.frame();
  if (clicks.empty()) return;
  const std::string entry = clicks.front();
  const auto sign = std::find_if(std::begin(SIGNS), std::end(SIGNS), [&](const auto& s) { return entry.find(s.sign, 1) != entry.npos; });
  if (sign == std::end(SIGNS)) return;
  const size_t at = entry.find(sign->sign, 1);
  if (screen.main.clock < to_real(entry.substr(0, at))) return;
  clicks.erase(clicks.begin());
  say("TESTINPUT t=%.1f %s", screen.main.clock, entry);
  Given g{entry.substr(at + 1), {}, {}, {}};
  if (g.text == "hidehud") screen.hud_shown = false;
  const std::vector<double> n = reals(g.text);
  std::copy_n(n.begin(), std::min<size_t>(n.size(), 4), g.n);
  g.a = {float(g.n[0]), float(g.n[1])};
  g.b = {float(g.n[2]), float(g.n[3])};
  sign->act(screen.window, g);
}

void SelfTest::look_around(double dt) const {
  CameraRig& rig = screen.rig;
  screen.entry->login.reset();
  const auto given = [this](size_t i, double otherwise) { return i < look.size() ? look[i] : otherwise; };
  rig.dist = given(2, 9);
  rig.yaw = look.size() > 3 ? look[3] : rig.yaw + 0.07 * dt;
  rig.pitch = given(4, -0.3);
  rig.at = screen.main.world.ground.on_ground({look[0], 0, look[1]}, given(5, 1.4));
  rig.settle();
}

void SelfTest::after_picture(double dt) {
  if (ends && !IN_BROWSER) drawn_pixels(1, 1);  // without a display nothing else waits until the picture is done, and they would pile up
  ++pictures;
  pictures_t += dt;
  picture_hint();
  if (shots.empty() || screen.main.clock < shots.front()) return;
  const double at = shots.front();
  shots.erase(shots.begin());
  picture(at);
  if (shots.empty() && ends) screen.quit();
}

void SelfTest::skill_began() {
  constexpr double CALM = 12, FIRST = 0.02, EACH = 0.08;  // seconds
  if (screen.main.clock < CALM) return;
  for (i64 k = 0; k < burst; ++k) shots.push_back(screen.main.clock + FIRST + EACH * double(k));
  burst = 0;
  std::sort(shots.begin(), shots.end());
}

void SelfTest::picture_hint() {
  if (hint_shots <= 0 || folder.empty() || !hint) return;
  const std::string now = hint();
  if (now == last_hint) return;
  last_hint = now;
  if (now.empty()) return;
  --hint_shots;
  save_picture(phrase("hint_%06.2f.png", screen.main.clock));
  say("AUTOTEST hint t=%.2f %s", screen.main.clock, now);
}

void SelfTest::save_picture(const std::string& file) const {
  if (folder.empty()) return;
  const vec2 size = screen.window.size();
  const std::string name = folder + "/" + file;
  if (!write_whole(name, write_png(drawn_pixels(int(size.x), int(size.y))))) say_error("%s can't be written", name);
}

std::string SelfTest::judder() const {
  const CameraRig::Judder j = std::exchange(screen.rig.judder, {});
  return j.n ? phrase("judder cam=%.3f him=%.3f (%d pictures, fps cap %d)", j.camera / double(j.n), j.him / double(j.n), j.n, screen.main.args.whole("--fpscap=", 60)) : "";
}
std::string SelfTest::pulls() const {
  const Prediction::Pulls& p = screen.prediction.pulls;
  const Mob* foe = screen.fight->picked.now();
  return phrase("pulled_back=%d worst_gap=%.2f target=%s backs=%d back_m=%.2f mount=%s", p.snaps, p.worst_gap, foe ? std::to_string(foe->number) : "-", p.backs, p.back_m, screen.player->mount);
}

void SelfTest::picture(double at) {
  save_picture(phrase("shot_%05.2f.png", at));
  Player* p = screen.player;
  if (!p) {
    say("AUTOTEST t=%.1f no warrior yet: %s", at, screen.connection.status);
    return;
  }
  const Motion& m = p->motion;
  const int fps = pictures_t > 0 ? int(double(pictures) / pictures_t) : 0;
  pictures = 0, pictures_t = 0;
  say("AUTOTEST t=%.1f fps=%d swim=%s floor=%s players=%d hp=%d/%d level=%d xp=%d kills=%d mobs_alive=%d pos=(%.1f, %.1f, %.1f) anim=%s", at, fps,
      m.swimming ? "true" : "false", m.body.on_floor ? "true" : "false", screen.main.players.size(), p->hp, p->max_hp, p->level, p->xp, p->kills, screen.fight->mobs.alive(),
      m.body.position.x, m.body.position.y, m.body.position.z, p->pockets.of<Reported>().anim);
  reports.each([at](const auto& line) { if (const std::string text = line(at); !text.empty()) say("AUTOTEST t=%.1f %s", at, text); });
  const auto& drawn = screen.view.spent;
  say("AUTOTEST t=%.1f drew %d things in %d calls, %d thousand triangles, %d thousand of them for shadows", at, drawn.things, drawn.draws, drawn.triangles / 1000,
      drawn.shadow_triangles / 1000);
  say("LODTIERS given=%d", screen.art.tiered());
}
