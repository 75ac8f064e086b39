#include "game/trials/expeditions/screen/prompts.h"

namespace {
/// What the rooms' things are called in each expedition.
struct Names {
  struct Thing { const char* words; double high; Color color; } console, device, chest;
  double exit_high;
  const char *here, *lit;        // beside the device: dark, lit
  const char *waits, *dark, *on; // the line while nobody fights; while they fight and it is dark, or lit
};
constexpr const char *SECTOR = "G la consola sectorului - pornește lupta", *TRIAL = "G la pupitru - începe încercarea";
constexpr const char* VALVE = "Valva este deschisă. Presiunea scade, iar armura alimentată a șefului este oprită.";
constexpr Color EXIT{0.6, 0.9, 1};
constexpr Names NAMES[] = {  // by Venture::Rule
    {{"G - Consola sectorului", 3.5, {0.3, 0.85, 1}}, {"G - Securitate auxiliară", 3.5, {1, 0.65, 0.25}}, {"G - Cufărul de date", 2.4, {1, 0.85, 0.35}}, 4.8,
     "G - Oprește securitatea auxiliară", "Securitatea auxiliară a fost oprită. Frecvența suprasarcinilor scade.",
     SECTOR, "Evită suprasarcinile · distruge dronele de reparație", nullptr},
    {{"G - Consola sectorului", 3.3, {1, 0.78, 0.4}}, {"G - Valva de siguranță", 3.5, {0.45, 0.85, 1}}, {"G - Recompensă", 2.4, {1, 0.88, 0.35}}, 4.7,
     "G - Deschide valva de siguranță", VALVE,
     SECTOR, "Evită presele și zgura · deschide valva pentru a opri armura șefului", VALVE},
    {{"G - Altarul jurământului", 2.9, {1, 0.8, 0.45}}, {"G - Pecetea de argint", 2.7, {0.7, 0.85, 1}}, {"G - Recompensă", 2.6, {1, 0.85, 0.35}}, 5,
     "G - Aprinde pecetea de argint", "Pecetea de argint este aprinsă",
     "G la altarul jurământului - pornește lupta", "Învinge slugile și aprinde pecetea · evită cercurile de sânge",
     "Pecetea arde. Strigoii nu își mai pot reface viața."},
    {{"G - Altarul lunii", 2.7, {0.8, 1, 0.85}}, {"G - Altarul de refugiu", 2.5, {0.5, 1, 0.8}}, {"G - Recompensă", 2.5, {0.95, 0.86, 0.5}}, 4.5,
     "G - Aprinde altarul de refugiu", "Altarul de refugiu este aprins",
     "G la altarul lunii - pornește dansul", "Intră în cercul verde înaintea loviturii · altarul lărgește refugiul", nullptr},
    {{"G - Pupitrul încercării", 2.8, {0.9, 0.8, 0.55}}, {"G - Paratrăsnet", 5.6, {0.5, 0.8, 1}}, {"G - Recompensă", 2.7, {0.95, 0.85, 0.4}}, 4.8,
     "G - Activează paratrăsnetul", "Paratrăsnetul este activ",
     TRIAL, "Activează paratrăsnetul · evită cercurile fulgerelor", "Atrage fulgerul lângă paratrăsnet, apoi ieși din cerc"},
    {{"G - Pupitrul încercării", 2.8, {0.9, 0.8, 0.55}}, {nullptr, 3, {0.8, 1, 0.65}}, {"G - Recompensă", 2.7, {0.95, 0.85, 0.4}}, 4.8,
     nullptr, nullptr,
     TRIAL, nullptr, nullptr},
};
constexpr const char* SEALS[] = {"G - Soare", "G - Frunză", "G - Lună"};
constexpr const char* IN_ORDER[] = {"Soare → Frunză → Lună", "Frunză → Lună → Soare", "Lună → Soare → Frunză"};  // of seals::ORDER

Venture::Rule rule_of(int slot) { return Venture::of(slot / expeditions::SLOTS).rule; }
}  // namespace

std::vector<Prompt> prompts(int slot, const s_expedition* run, bool reward_waits) {
  const Venture::Rule rule = rule_of(slot);
  const Names& names = NAMES[rule];
  const int room = run ? int(run->room) : 0;
  const bool fights = run && run->fights, waits = run && !run->done && !fights;
  constexpr double ARRIVED = 3.5;  // who has just come stands near the way out: he is told of what begins
  const double leaves_from = run && !run->begun ? ARRIVED : expeditions::REACH;
  const auto over = [](const dvec3& at, const Names::Thing& thing, ExpeditionAsk asks, bool shown = true) {
    return Prompt{at, thing.words, thing.high, thing.color, asks, expeditions::REACH, shown};
  };
  std::vector<Prompt> all{
      {expeditions::way_out(slot), "G - Ieșire", names.exit_high, EXIT, ExpeditionAsk::LEAVE, leaves_from},
      over(expeditions::chest(slot), names.chest, ExpeditionAsk::TAKE, run && run->done && reward_waits),
      over(expeditions::console(slot, room), names.console, ExpeditionAsk::BEGIN, waits),
  };
  if (rule != Venture::SEAL) {
    all.push_back(over(expeditions::device(slot, room), names.device, ExpeditionAsk::DEVICE));
    return all;
  }
  for (int i = 0; i < 3; ++i) {
    const Names::Thing seal{SEALS[i], names.device.high, names.device.color};
    all.push_back(over(expeditions::seal(slot, room, i), seal, ExpeditionAsk(i64(ExpeditionAsk::SUN) + i), fights && !run->device));
  }
  return all;
}

std::string prompt_line(const dvec3& at, int slot, const s_expedition* run, bool reward_waits) {
  const Venture::Rule rule = rule_of(slot);
  const Names& names = NAMES[rule];
  const Prompt out = prompts(slot, run, reward_waits).front();
  if (out.reached(at)) return "G - Ieșire din expediție";
  if (!run) return {};
  if (run->done) return reward_waits ? "G la cufăr - ridică recompensa" : "Recompensă primită · întoarce-te la ieșire";
  if (rule == Venture::SEAL) {
    if (run->device) return "Sigiliile sunt aprinse. Armura gardianului este desfăcută.";
    return run->fights ? phrase("G la sigilii: %s · %d/3", IN_ORDER[run->room], run->seals) : names.waits;
  }
  if (!run->fights) return names.waits;  // until then the device does nothing
  if (distance(at, expeditions::device(slot, int(run->room))) <= expeditions::REACH) return run->device ? names.lit : names.here;
  return run->device && names.on ? names.on : names.dark;
}
