#include "game/tales/cemetery/epitaphs.h"
#include <algorithm>
#include "engine/base/text.h"

namespace {
// Crosses remember verses by their number: new ones go to their group's end.
constexpr const char* WOLF[] = {
    "„Ce cățel frumos!”, am zis.\nCățelul m-a contrazis.\nAcum știu și eu ce rasă:\nlup. Cățelul e acasă.",
    "„Bună seara, sunt {name}!”\nLupul n-a zis cum îl cheamă.\nCine mănâncă-n tăcere\nnu te bagă mult în seamă.",
    "Lupul singur nu e singur:\nare frați în tufăriș.\nI-am numărat eu, {name},\nde pe spate, pe furiș.",
    "Mi-a tot spus bunica: „Lupul!”\nEu, cu muzica-n urechi.\nL-am simțit pe la refren:\nîi plac cântecele vechi.",
    "„Nu sunt oaie!”, i-am strigat.\nMi-a răspuns: „M-am săturat\nde mâncat mereu doar lână.”\nProastă, proastă săptămână.",
    "{place}: aer curat,\nliniște, miros de fân.\nAm venit după anunț.\nEra scris de lupi. Rămân.",
};
constexpr const char* BEAR[] = {
    "Ursul doarme iarna toată.\nL-am trezit să-i spun că ninge.\nDe-atunci dorm și eu, {name},\nunde nimeni nu m-atinge.",
    "„Când vezi ursul, fă pe mortul!”\nAm jucat atât de bine,\ncă și ursul, cu respect,\na săpat și pentru mine.",
    "Urșii-ntreabă: „Cine-a stat\nîn pat, pe scaun, la masă?”\nEu, {name}. Era deschis.\nFrumoasă, frumoasă casă.",
    "M-am dat un pas înapoi,\nsă-ncăpem în poză-n doi.\nA ieșit frumos: privește,\nnumai unul mai zâmbește.",
    "Duceam lipsă de căldură.\nUrsul m-a luat la piept.\nCald a fost, nu pot să spun.\nSă-mi dea drumul tot aștept.",
};
constexpr const char* JELLY[] = {
    "Am murit de-o gelatină.\nȘtiu. Te rog, când povestești,\nzi „balaur”: nu e vină\ndacă mai și înflorești.",
    "Verde, moale: „Mentă!”, zic.\nAm gustat. Nu era mentă.\nM-a gustat apoi și ea:\ne mai lentă, dar atentă.",
    "Am călcat într-o băltoacă.\nBăltoaca s-a ridicat.\nMă ierta, mi-a spus, doar dacă\nmă ștergeam întâi. Păcat.",
    "Căpitanul cerea șase.\nAm ajuns, cinstit, la cinci.\nA șasea, politicoasă,\nmi-a lăsat două opinci.",
    "„Nu te juca cu mâncarea!”,\nmama a tot repetat.\nGelatina n-are mamă:\ns-a jucat și-a terminat.",
    "Zac ca-n basme, în cristal,\nverde, moale, dar mi-e bine.\nCine vine să mă pupe\nia și-o lingură cu sine.",
};
constexpr const char* BANDIT[] = {
    "Mi-a cerut banii sau viața.\nBani n-aveam. Am dat ce-aveam.\nDacă mai avea răbdare,\npoate mă și răzgândeam.",
    "Arunca frumos cuțite.\nAm bătut din palme: „Bis!”\nCum e om cu suflet mare,\nl-a făcut, și mai precis.",
    "L-am recunoscut: vecinul.\n„Bună, nea Vasile!” Pac.\nMasca are rostul ei.\nAm aflat târziu. Și tac.",
    "„Câte unul, nu grămadă!”\nTâlharii s-au pus la rând.\nCe băieți cuminți! Doar eu\nam ieșit din joc curând.",
    "Drumul lung făcea trei ore,\ncel scurt trecea pe la hoți.\nAm ajuns, ce-i drept, mai iute\nunde vă-ntâlnesc pe toți.",
    "Mi-au luat punga și haina,\nnumai crucea mi-e lăsată.\nNu din milă. Au tras tare:\ne bătută-n cuie toată.",
};
constexpr const char* STRIGOI[] = {
    "Usturoi aveam destul,\nînsă-l țineam în friptură.\n„Se pune la geam”, mi-a spus\nstrigoiul, cu mine-n gură.",
    "Cineva striga: „{name}!”\nAm răspuns, ca omul: „Da?”\nUn cuvânt, și-a fost de-ajuns:\nla strigoi nu zici nici „ba”.",
    "Nu veniți la cruce seara:\nm-a mușcat, deci vin chiar eu.\nPuneți-mi o farfurie\nla masă, la locul meu.",
    "Mortul mergea foarte-ncet.\nAm stat să-mi leg un șiret.\nTrecătorule, învață:\ndublu nod de dimineață!",
    "Scheletului îi era frig,\nnu avea nimic pe os.\nI-am dat haina mea, din milă.\nRestul l-a cerut frumos.",
    "Râdeam: „Ce mai versuri proaste!”\nUn strigoi m-a auzit.\nAsta e a lui. Din toate,\nzic că el le-a nimerit.",
};
constexpr const char* MACHINE[] = {
    "Scria mărunt, pagini zece.\nAm bifat „Sunt de acord”.\nLa șapte scria că drona\nare voie, drept la cord.",
    "„Stinge-l și aprinde-l iar”,\nm-a-nvățat un om deștept.\nDe stins, n-a vrut să se stingă.\nS-a aprins. Direct la piept.",
    "„Turela nu poate merge,\ndeci n-are cum să te-ajungă.”\nAsta-i drept. N-a mers niciunde.\nAre, însă, mână lungă.",
    "„Parola!” Am zis: „{name}.”\n„Prea scurtă, prea slabă.” Pac.\nPuneți cifre. Și un semn.\nEu n-am pus, și-acuma zac.",
    "Se-ncărca. La nouăzeci\nm-am dus să-mi fac o cafea.\nRestul a mers mult mai iute.\nBeți-o voi. Era a mea.",
    "„Nu sunt robot!”, am bifat.\nRobotul s-a bucurat:\n„Exact așa-i și pe listă:\nom. O țintă optimistă.”",
    "Toate merg dacă le bați,\nzicea tata, și știa.\nL-am pocnit. Acuma, frați,\nmerge. Merge-n urma mea.",
};
constexpr const char* CHIEF[] = {
    "Am strigat eu: „Cine-i șeful?”\nS-a ridicat unul. Mult.\nEu aveam de zis ceva,\ndar de-atunci doar îl ascult.",
    "Scrieți mare: {killer}!\nNu cumva „a lunecat”.\nO dată mor și eu, barem\nsă fie de lăudat.",
    "„Ține-l tu, că vin îndată!”\nAșa mi-au spus frații mei.\nÎl mai țin. Se-aude-n sat\ncă vin, sâmbătă, toți trei.",
    "Cercul roșu de pe jos\nmi-a părut un loc frumos.\nAm rămas să văd ce este.\nEste. Fugi! Atâta veste.",
    "Căpetenia vorbea.\nAm lăsat-o să termine.\nBun discurs. Cam lung la mijloc.\nFinalul a fost cu mine.",
    "Prada, gata împărțită:\nmie coif, lui Stan pieptar.\nMai lipsea un amănunt:\nsă și moară. Secundar.",
    "Ne-am bătut de la egal,\ncu tot ce ne-am priceput:\neu cu arma, el c-un deget.\nA căscat. Mi s-a părut?",
};
constexpr const char* PRIDE[] = {
    "„Numărul de lângă nume\ne de fală”, m-am gândit.\nNu e. Am și eu un număr:\nrândul doi, la răsărit.",
    "„Ține-mi halba și privește!”\nAi privit? Frumos a fost?\nHalba poți s-o bei. La mine\nnu mai are niciun rost.",
    "„Grup? Eu nu mă bat grămadă!”\nAm acum un grup de soi:\nnimeni nu se ceartă-n pradă,\ne liniște între noi.",
    "„Îl bat și cu ochii-nchiși!”\nI-am închis. Așa-s și-acum.\nCine trece, să-mi dea veste\ndacă l-am bătut sau cum.",
    "Nu era în sat {class}\nsă mă-ntreacă, orișicum.\nNici nu mai era vreun altul.\nMi s-a spus abia acum.",
    "„Hai, lovește tu întâiul,\nca să fie drept”, am spus.\nA lovit. De rândul meu\nn-a mai fost vorba. M-am dus.",
};
constexpr const char* POTIONS[] = {
    "Ultima poțiune, ieri,\nam băut-o de răceală.\nTusea mi-a trecut, ce-i drept:\nazi n-am nicio răgușeală.",
    "Mi-a zis Ilie: „Ia una!”\n„Scump”, am zis, „mă mai gândesc.”\nTrec și zilele, și luna:\ntot aici mă socotesc.",
    "Ultima, unui prieten:\n„Bea-o tu, că eu mă țin!”\nEl e bine, mulțumesc.\nVine joi, cu flori și vin.",
    "Am băut nouă la rând,\ncă erau cu gust de fragă.\nA zecea, când a fost cazul,\nnu mai era-n sticlă, dragă.",
    "Am băgat mâna în tașcă:\nsfoară, nuci, un crap, un cui...\nMi-a dat timp să caut bine.\nLeac de viață? Nu-i și nu-i.",
};
constexpr const char* ANY[] = {
    "Aici eu mă odihnesc,\nși {name} mă numesc.\nVinovat de fapt: {killer}.\nRestul doar îl bănuiesc.",
    "{place}: „Ce loc frumos!\nAici aș rămâne-o viață!”\nCineva trecea: {killer}.\nA durat o dimineață.",
    "Da, {name}. Da, sub cruce.\nDa, {killer}. N-a durut.\nAltceva nu-i? Drumul duce\npân' la poartă. Mi-a plăcut.",
    "Bilețel pentru {killer}:\n„Mai trec pe la tine-o dată.”\nCrucea asta e de probă,\nnici vopseaua nu-i uscată.",
    "Am fost {class} până ieri.\nAzi mă ocup de grădină:\nflori am, umbră, liniște,\nși-o cârtiță ca vecină.",
    "„{name}, iar?”, zic vecinii.\nAm aici abonament.\nLa a zecea, groapa-i gratis\nși primesc și-un monument.",
};

struct Group { const char* name; std::span<const char* const> verses; };
constexpr Group GROUPS[] = {
    {"wolf", WOLF}, {"bear", BEAR}, {"jelly", JELLY}, {"bandit", BANDIT}, {"strigoi", STRIGOI},
    {"machine", MACHINE}, {"chief", CHIEF}, {"pride", PRIDE}, {"potions", POTIONS}, {"any", ANY},
};
constexpr struct { const char *kind, *group; } KINDS[] = {
    {"wolf", "wolf"}, {"wolf_grey", "wolf"}, {"wolf_white", "wolf"}, {"ro_pricolici", "wolf"}, {"ro_varcolac", "wolf"},
    {"bear", "bear"}, {"pbear", "bear"}, {"slime", "jelly"}, {"slime_p", "jelly"}, {"bandit", "bandit"}, {"thrower", "bandit"},
    {"ghost", "strigoi"}, {"zombie", "strigoi"}, {"ghoul", "strigoi"}, {"skeleton", "strigoi"}, {"skarcher", "strigoi"},
    {"ro_moroi", "strigoi"}, {"ro_strigoi", "strigoi"}, {"ro_duh_inecat", "strigoi"}, {"sg_thrall", "strigoi"},
};
}  // namespace

std::span<const char* const> epitaphs::verses(std::string_view group) {
  const auto g = std::find_if(std::begin(GROUPS), std::end(GROUPS), [&](const Group& g) { return group == g.name; });
  return g == std::end(GROUPS) ? std::span<const char* const>(ANY) : g->verses;
}

std::string epitaphs::group_of(std::string_view kind, bool machine) {
  for (const auto& k : KINDS) if (kind == k.kind) return k.group;
  return machine ? "machine" : "any";
}

std::string epitaphs::fill(std::string verse, const Names& names) {
  for (const auto& [place, name] : {std::pair("{name}", &names.name), {"{killer}", &names.killer}, {"{class}", &names.klass}, {"{place}", &names.place}}) {
    const size_t at = verse.find(place);
    if (at != std::string::npos) verse.replace(at, std::string_view(place).size(), *name);
  }
  return verse;
}
