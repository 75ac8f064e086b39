#include "game/tales/tutorial/screen/lessons.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/life/fishing.h"
#include "game/ui/maps/screen/maps.h"

namespace {
// clang-format off
constexpr Lesson LESSONS[] = {
    {Lesson::WALK, "move", "mers", {"Fă câțiva pași: %s înainte, %s înapoi, %s la stânga, %s la dreapta.", {"up", "down", "left", "right"}}},
    {Lesson::LOOK, "cam", "cameră", {"Uită-te în jur: ține apăsat butonul drept și mișcă mouse-ul (sau %s și %s). Rotița te aduce mai aproape.", {"cam_l", "cam_r"}}},
    {Lesson::TARGET, "target", "țintă", {"Urmează săgețile albastre până la primul monstru, dă click pe el și mergi lângă el. (%s: alegi alt drum)", {"guide"}}, Lesson::CLOSE},
    {Lesson::TARGET, "target", "țintă", {"Urmează săgețile albastre până la primul monstru, dă click pe el și oprește-te unde îl ajunge arma. (%s: alegi alt drum)", {"guide"}}, Lesson::FAR},
    {Lesson::STRIKE, "hit", "atac", {"Lovește-l: click stânga sau %s.", {"attack"}}, Lesson::CLOSE},
    {Lesson::STRIKE, "hit", "atac", {"Trage în el: click stânga sau %s. Arma ta ajunge de departe.", {"attack"}}, Lesson::FAR},
    {Lesson::CHAIN, "chain", "lanț", {"Lovește de câteva ori la rând. Când sclipește lama, dă click din nou: loviturile se leagă."}, Lesson::CLOSE},
    {Lesson::CHAIN, "chain", "ritm", {"Trage de câteva ori la rând: la fiecare click, încă o tragere."}, Lesson::FAR},
    {Lesson::COMBO, "combo", "combinație", {"Click, click, apoi ține %s și dă click: iese o lovitură specială. Pe toate ți le arată %s.", {"up", "combos"}}, Lesson::ANY, "razboinic asasin"},
    {Lesson::COMBO, "combo", "combinație", {"Cu ținta în față, ține %s și dă click: sari înapoi și tragi din zbor. Toate combinațiile: %s.", {"down", "combos"}}, Lesson::ANY, "vanator mag ocrotitor"},
    {Lesson::SHIELD, "shield", "scut", {"Ține %s ca să ridici scutul. Apasă exact când vine lovitura și o parezi.", {"shield"}}, Lesson::ANY, "razboinic ocrotitor"},
    {Lesson::SKILL, "skill", "skill", {"Apasă %s: primul tău skill. Le ai pe bara de jos, iar %s ți le arată pe toate.", {"sk1", "skills"}}},
    {Lesson::KILL, "kill", "victorie", {"Acum doboară-l. Pe primul îl ții minte toată viața."}},
    {Lesson::BAG, "bag", "inventar", {"Deschide inventarul: %s. Ce cade pe jos ridici cu %s.", {"bag", "take"}}},
    {Lesson::MAP, "map", "hartă", {"%s deschide harta lumii. O tragi, o mărești și îi pui semne.", {"map"}}},
    {Lesson::CAPTAIN, "captain", "sarcina", {"Mergi la Căpitanul Radu, lângă fântână, apasă %s și alege Accept: e prima ta sarcină. %s îți arată toate drumurile.", {"talk", "guide"}}},
};

bool plays_on_channels(const Screen& s) { return s.maps->channel > 0; }
bool has_gene(const Screen& s) {
  const auto& mats = s.player->bag.mats;
  return std::any_of(mats.begin(), mats.end(), [](const auto& m) { return m.first.starts_with("g_") && m.second > 0; });
}

bool at_shore(const Screen& s) { return !s.player->motion.swimming && fishing::deep_water(*s.player); }

constexpr Tip ALL_TIPS[] = {
    {"lowhp", 0, low_life, {"Cam palidă treaba. %s: poțiune de viață, %s: de energie. Le vinde Negustorul Ilie, în sat.", {"pot1", "pot2"}}},
    {"goals", 3, nullptr, {"%s: scopurile tale. Plătesc în kreds, iar unele și cu un companion care vine după tine sau cu un mount.", {"goals"}}},
    {"chan", 3, plays_on_channels, {"E înghesuială? F9 te mută pe alt canal (CH1, CH2...): aceeași lume, același loc, alți oameni."}},
    {"group", 4, nullptr, {"%s: grup cu prietenii, până la 5. Împărțiți experiență și kreds, iar fiecare om în plus aduce un bonus.", {"group"}}},
    {"smith", 6, nullptr, {"Fierarul Toma îți întărește arma, de la +1 la +9. De la +5, Gravorul Aurel îi pune o rună veche; de la +9, și un cip neon."}},
    {"fish", 0, at_shore, {"În apa asta e pește. %s aruncă undița; când scrie „Trage!”, apasă din nou.", {"talk"}}},
    {"gene", 0, has_gene, {"Ai o genă în buzunar. Doctorița Vera, din sat, o altoiește pe cap, pe corp sau pe spate: fiecare mutație are un dar și un preț."}},
    {"places", 8, nullptr, {"Turnul Demonilor (20 de etaje) și Cripta (cu Străjerul ei) sunt pe hartă: %s. Ia-ți și prietenii.", {"map"}}},
    {"mount", 10, nullptr, {"Te dor picioarele? %s te urcă pe mount, dacă ai unul. Lupul se câștigă din scopuri (%s); pe alții îi vinde negustorul.", {"mount", "goals"}}},
    {"fac", 15, nullptr, {"Nivelul 15: alegi una dintre cele două facțiuni (%s) și poți întemeia o ghildă (%s). În Falia, facțiunile se bat după pofta inimii.", {"faction", "guild"}}},
    {"cyber", 20, nullptr, {"Nivelul 20: s-a deschis tunelul spre Cybercity. La terminalul din piață deblochezi clasa Hacker, iar subclasa te așteaptă: %s.", {"sub"}}},
};
// clang-format on
}  // namespace

const std::span<const Tip> TIPS = ALL_TIPS;

bool low_life(const Screen& s) {
  const Player& me = *s.player;
  return !me.dead && me.hp > 0 && double(me.hp) < 0.45 * double(me.max_hp);
}

std::string Taught::told(const Keys& all) const {
  std::vector<std::string> names;
  for (const char* action : keys) if (action) names.push_back(KEY_SIGN + replaced(all.name_of(action), " ", "\u00A0") + KEY_SIGN);
  const std::vector<Filler> with(names.begin(), names.end());
  return fill_places(words, with.data(), with.size());
}

std::vector<const Lesson*> lessons_of(std::string_view klass, bool far) {
  std::vector<const Lesson*> all;
  for (const Lesson& l : LESSONS) {
    const bool his_arm = l.arm == Lesson::ANY || l.arm == (far ? Lesson::FAR : Lesson::CLOSE);
    const bool his_class = l.classes.empty() || l.classes.find(klass) != l.classes.npos;
    if (his_arm && his_class) all.push_back(&l);
  }
  return all;
}
