#include "game/fight/monster/spawns.h"
#include <algorithm>
#include <map>
#include <set>
#include "engine/base/arguments.h"
#include "engine/base/exact.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/value.h"
#include "game/fight/monster/kinds.h"
#include "game/land/district/place.h"
#include "game/land/ground/world.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/ways/ways.h"

namespace {
const Switch SWITCH{"--nomobs", "no monsters but those that events wake"};
// clang-format off
constexpr SpawnRow ROWS[] = {
    // kind, centre, spread, how many, level

    // District 77
    {"d77_ransom", {-760, -557}, 2, 1, 63},
    {"d77_rootkit", {-730, -595}, 22, 5, 60},
    {"d77_rootkit", {-784, -507}, 20, 4, 56},
    {"d77_botnet", {-629, -503}, 24, 7, 55},
    {"d77_botnet", {-581, -508}, 22, 6, 55},
    {"d77_worm", {-682, -484}, 18, 4, 51},
    {"d77_trojan", {-575, -372}, 2, 1, 48},
    {"d77_worm", {-537, -342}, 22, 6, 45},
    {"d77_worm", {-625, -396}, 20, 5, 41},
    {"d77_gc", {-629, -241}, 22, 5, 70},
    {"d77_gc", {-624, -193}, 20, 4, 70},
    {"d77_botnet", {-648, -294}, 22, 5, 66},
    {"d77_rootkit", {-760, -187}, 22, 6, 50},
    {"d77_rootkit", {-790, -149}, 20, 5, 50},
    {"d77_worm", {-736, -237}, 18, 4, 46},
    {"d77_siren", {-891, -241}, 22, 6, 65},
    {"d77_siren", {-939, -236}, 20, 4, 65},
    {"d77_botnet", {-838, -260}, 18, 4, 61},
    {"d77_worm", {-945, -372}, 24, 7, 75},
    {"d77_rootkit", {-983, -402}, 20, 5, 75},
    {"d77_gc", {-895, -348}, 16, 3, 71},
    {"d77_siren", {-891, -503}, 22, 5, 85},
    {"d77_rootkit", {-896, -551}, 22, 5, 85},
    {"d77_botnet", {-872, -450}, 18, 4, 81},
    {"d77_zeroday", {-848, -584}, 2, 1, 95},

    // The village meadows, the wolves' meadow and the bandits' camp
    {"slime", {32, 46}, 12, 6, 1},
    {"slime", {-44, 22}, 10, 5, 2},
    {"fox", {-30, 78}, 14, 5, 3},
    {"boar", {48, 82}, 14, 5, 4, .elite = 1},
    {"wolf", {84, 38}, 14, 6, 5},
    {"bandit", {-100, 42}, 14, 5, 7},
    {"thrower", {-108, 52}, 10, 3, 8},
    {"bchief", {-112, 38}, 2, 1, 11},

    // The southern forest
    {"wolf_grey", {14, 132}, 16, 6, 10},
    {"goblin", {-40, 150}, 12, 6, 11},
    {"gshaman", {-46, 158}, 8, 2, 12},
    {"bear", {64, 160}, 14, 3, 13},
    {"panther", {118, 128}, 14, 4, 14},
    {"wolfking", {18, 150}, 2, 1, 17},

    // The eastern marsh
    {"zombie", {124, 52}, 16, 6, 16},
    {"ghoul", {150, 70}, 12, 4, 17},
    {"slime_p", {136, 30}, 12, 5, 16},
    {"lizard", {150, 110}, 14, 5, 18},
    {"witch", {160, 60}, 2, 1, 22},

    // The western ruins
    {"skeleton", {-78, -58}, 14, 6, 21},
    {"skarcher", {-92, -48}, 10, 3, 22},
    {"ghost", {-68, -80}, 12, 4, 23},
    {"cultist", {-128, -110}, 14, 4, 24},
    {"bknight", {-140, -80}, 12, 3, 26},
    {"lich", {-150, -76}, 2, 1, 30},

    // The northern ridge and the frozen mountains
    {"orc", {-66, -130}, 16, 8, 27, .camp = "orc_watch"},
    {"oshaman", {-66, -130}, 4, 2, 28, .camp = "orc_watch", .support = true},
    {"ochief", {-50, -160}, 6, 1, 30},
    {"wolf_white", {96, -104}, 16, 5, 29},
    {"pbear", {140, -90}, 12, 3, 31},
    {"iceel", {100, -140}, 12, 4, 33},
    {"troll", {126, -120}, 12, 3, 34},
    {"golem", {66, -160}, 12, 3, 36},
    {"ogre", {140, -136}, 2, 1, 40},

    // The jungle
    {"monkey", {160, 290}, 14, 6, 21},
    {"monkey_spit", {172, 300}, 10, 3, 22},
    {"monkey", {220, 300}, 14, 6, 23},
    {"monkey_spit", {232, 312}, 10, 3, 24},
    {"monkey", {150, 360}, 14, 6, 25},
    {"monkey_brute", {170, 372}, 10, 2, 26},
    {"monkey", {225, 380}, 14, 6, 27},
    {"monkey_spit", {212, 392}, 10, 3, 27},
    {"monkey_brute", {250, 370}, 10, 2, 28},
    {"monkeyking", {200, 410}, 2, 1, 32},
    {"monkey_thief", {190, 330}, 30, 3, 24},
    {"monkey_thief", {235, 355}, 26, 2, 28},

    // Cybercity
    {"c_punk", {-117, -312}, 8, 4, 25},
    {"c_thrower", {-124, -328}, 6, 2, 25},
    {"c_drone", {-64, -372}, 10, 4, 26},
    {"c_turret", {-60, -380}, 4, 2, 26},
    {"c_thrower", {-70, -362}, 8, 3, 27},
    {"c_glitch", {-82, -421}, 10, 4, 28},
    {"c_punk", {-90, -428}, 10, 4, 28},
    {"c_android", {-140, -448}, 10, 3, 29},
    {"c_turret", {-132, -452}, 6, 2, 29},
    {"c_drone", {-148, -444}, 8, 3, 29},
    {"c_glitch", {-198, -421}, 10, 4, 30},
    {"c_android", {-205, -414}, 8, 2, 31},
    {"c_punk", {-216, -372}, 10, 5, 31},
    {"c_thrower", {-212, -382}, 8, 3, 31},
    {"c_nexus", {-198, -323}, 2, 1, 34},
    {"c_turret", {-190, -318}, 6, 2, 32},
    {"c_android", {-205, -330}, 8, 2, 32},

    // The Nine Marches
    {"ro_iele", {624, 52}, 14, 10, 42},
    {"ro_moroi", {704, 32}, 12, 10, 43, .camp = "moroi_watch"},
    {"ro_strigoi", {784, 12}, 14, 10, 44},
    {"ro_pricolici", {524, 82}, 12, 6, 45},
    {"ro_santoader", {804, -68}, 14, 10, 46},
    {"ro_joimarita", {674, -168}, 14, 10, 48},
    {"ro_capcaun", {744, -83}, 2, 1, 49},
    {"ro_fata_padurii", {524, -333}, 14, 10, 50},
    {"ro_omul_padurii", {634, -328}, 14, 10, 51},
    {"ro_muma_padurii", {514, -428}, 14, 10, 53},
    {"ro_martolea", {704, -428}, 12, 6, 54},
    {"ro_samca", {454, -508}, 14, 10, 55},
    {"ro_zburator", {684, -598}, 14, 10, 56},
    {"ro_statu_palma", {604, -493}, 2, 1, 58},
    {"ro_stima", {1154, 42}, 14, 10, 60},
    {"ro_faraoanca", {1164, -23}, 14, 10, 61},
    {"ro_duh_inecat", {1114, 117}, 14, 10, 63},
    {"ro_vantoasa", {1104, -223}, 12, 6, 64},
    {"ro_valva_apei", {1184, -238}, 14, 10, 65},
    {"ro_balaur_mare", {1149, -123}, 2, 1, 68},
    {"ro_valva_neagra", {894, -228}, 14, 10, 70},
    {"ro_zmeu_arama", {984, -188}, 14, 10, 71},
    {"ro_zmeoaica", {1044, -338}, 14, 10, 73},
    {"ro_drac", {834, -248}, 12, 6, 74},
    {"ro_avestita", {934, -418}, 9, 10, 75},
    {"ro_strigoi_voievod", {844, -403}, 2, 1, 78},
    {"ro_varcolac", {764, -588}, 14, 10, 80},
    {"ro_urias", {874, -578}, 9, 10, 81},
    {"ro_murgila", {814, -678}, 14, 10, 82},
    {"ro_miezila", {944, -668}, 12, 6, 83},
    {"ro_zorila", {1014, -548}, 14, 10, 84},
    {"ro_solomonar_ratacit", {1164, -588}, 14, 10, 85},
    {"ro_zmeu_fier", {1164, -688}, 14, 10, 86},
    {"ro_balaur_furtuna", {1064, -593}, 2, 1, 87},
    {"ro_scaraoschi", {964, -743}, 2, 1, 89},
    {"ro_capcaun_rege", {1134, -743}, 2, 1, 90},

    // Cybercity: the higher-level kinds and a second set of smaller groups
    {"ex_c_sentinel", {-140, -510}, 12, 9, 35},
    {"ex_c_scrapper", {-260, -370}, 12, 9, 36},
    {"ex_c_mirage", {-230, -475}, 12, 9, 37},
    {"ex_c_conductor", {-70, -500}, 12, 9, 38},
    {"ex_c_biosynth", {-240, -436}, 12, 10, 40, .camp = "bio_yard"},
    {"ex_c_null", {-20, -375}, 12, 9, 42},
    {"ex_c_archivist", {-200, -500}, 12, 9, 44},
    {"ex_c_overmind", {-140, -525}, 2, 1, 46},
    {"c_punk", {-103, -324}, 6, 4, 25},
    {"c_thrower", {-90, -338}, 6, 3, 25},
    {"c_drone", {-75, -348}, 6, 3, 26},
    {"c_punk", {-63, -403}, 7, 4, 27},
    {"c_thrower", {-105, -408}, 6, 3, 27},
    {"c_drone", {-113, -443}, 7, 4, 28},
    {"c_glitch", {-166, -443}, 7, 4, 29},
    {"c_android", {-186, -449}, 6, 3, 30},
    {"c_punk", {-218, -401}, 7, 4, 30},
    {"c_thrower", {-216, -344}, 6, 3, 31},
    {"c_drone", {-167, -318}, 6, 3, 31},
    {"c_glitch", {-152, -482}, 7, 4, 33},
    {"ex_c_sentinel", {-108, -502}, 7, 3, 35},
    {"ex_c_scrapper", {-266, -342}, 7, 3, 36},
    {"ex_c_mirage", {-240, -497}, 7, 3, 37},
    {"ex_c_conductor", {-43, -466}, 7, 3, 38},
    {"ex_c_biosynth", {-279, -424}, 7, 3, 40},
    {"ex_c_null", {-17, -405}, 7, 3, 42},
    {"ex_c_archivist", {-184, -501}, 6, 2, 44},

    // Smaller camps all over the Marches: some of two kinds, a few paces apart
    {"ro_avestita", {862, -346}, 10, 3, 77},
    {"ro_drac", {867, -350}, 8, 2, 74},
    {"ro_duh_inecat", {1058, 112}, 10, 3, 64},
    {"ro_stima", {1063, 108}, 8, 2, 61},
    {"ro_vantoasa", {1055, -276}, 10, 4, 65},
    {"ro_strigoi", {852, 16}, 10, 3, 46},
    {"ro_santoader", {857, 12}, 8, 2, 47},
    {"ro_iele", {656, 110}, 10, 3, 43, .elite = 1},
    {"ro_pricolici", {661, 106}, 8, 2, 47},
    {"ro_fata_padurii", {556, -205}, 10, 3, 49},
    {"ro_omul_padurii", {561, -209}, 8, 2, 50},
    {"ro_duh_inecat", {1173, 126}, 10, 4, 65, .elite = 1},
    {"ro_martolea", {769, -299}, 10, 4, 55, .elite = 1},
    {"ro_vantoasa", {1098, -145}, 10, 3, 65, .elite = 1},
    {"ro_faraoanca", {1103, -149}, 8, 2, 63},
    {"ro_solomonar_ratacit", {1201, -631}, 10, 4, 86},
    {"ro_strigoi", {916, 83}, 10, 3, 46, .elite = 1},
    {"ro_santoader", {921, 79}, 8, 2, 48},
    {"ro_zburator", {699, -648}, 10, 3, 59},
    {"ro_samca", {704, -652}, 8, 2, 57},
    {"ro_valva_apei", {1250, -354}, 10, 3, 67},
    {"ro_zmeoaica", {1255, -358}, 8, 2, 74},
    {"ro_zburator", {715, -554}, 10, 4, 57},
    {"ro_drac", {903, -287}, 10, 4, 76, .elite = 1},
    {"ro_miezila", {874, -725}, 10, 3, 85, .elite = 1},
    {"ro_zmeu_fier", {879, -729}, 8, 2, 85},
    {"ro_samca", {468, -458}, 10, 3, 55},
    {"ro_zburator", {473, -462}, 8, 2, 55},
    {"ro_zmeoaica", {1037, -394}, 10, 4, 72},
    {"ro_solomonar_ratacit", {1101, -570}, 10, 4, 84},
    {"ro_samca", {478, -558}, 10, 3, 56},
    {"ro_muma_padurii", {483, -562}, 8, 2, 54},
    {"ro_urias", {918, -600}, 10, 3, 83},
    {"ro_murgila", {923, -604}, 8, 2, 83},
    {"ro_solomonar_ratacit", {1171, -499}, 10, 4, 85},
    {"ro_stima", {1075, 51}, 10, 3, 60},
    {"ro_faraoanca", {1080, 47}, 8, 2, 62},
    {"ro_strigoi", {818, 70}, 10, 3, 45},
    {"ro_iele", {823, 66}, 8, 2, 44},
    {"ro_solomonar_ratacit", {1122, -619}, 10, 4, 85, .elite = 1},
    {"ro_duh_inecat", {1017, 143}, 10, 4, 63},
    {"ro_valva_apei", {1140, -264}, 10, 4, 64, .elite = 1},
    {"ro_varcolac", {821, -588}, 10, 3, 81},
    {"ro_urias", {826, -592}, 8, 2, 82},
    {"ro_joimarita", {650, -117}, 10, 3, 47},
    {"ro_santoader", {655, -121}, 8, 2, 45},
    {"ro_zmeu_fier", {1240, -706}, 10, 3, 88},
    {"ro_solomonar_ratacit", {1245, -710}, 8, 2, 88},
    {"ro_zmeu_arama", {904, -106}, 10, 4, 70},
    {"ro_zorila", {1016, -496}, 10, 4, 84, .elite = 1},
    {"ro_urias", {874, -523}, 10, 4, 81},
    {"ro_varcolac", {766, -522}, 10, 4, 80},
    {"ro_duh_inecat", {1015, 86}, 10, 3, 64},
    {"ro_stima", {1020, 82}, 8, 2, 60},
    {"ro_valva_apei", {1182, -336}, 10, 4, 66},
    {"ro_valva_apei", {1111, -421}, 10, 4, 65},
    {"ro_joimarita", {639, -207}, 10, 4, 49},
    {"ro_solomonar_ratacit", {1098, -511}, 10, 3, 84},
    {"ro_zorila", {1103, -515}, 8, 2, 84},
    {"ro_zmeu_fier", {1199, -724}, 10, 3, 88, .elite = 1},
    {"ro_solomonar_ratacit", {1204, -728}, 8, 2, 88},
    {"ro_zmeu_fier", {1099, -708}, 10, 3, 86},
    {"ro_solomonar_ratacit", {1104, -712}, 8, 2, 87},
    {"ro_zmeu_arama", {1023, -149}, 10, 4, 72},
    {"ro_valva_apei", {1220, -329}, 10, 3, 66, .elite = 1},
    {"ro_vantoasa", {1225, -333}, 8, 2, 66},
    {"ro_strigoi", {917, -12}, 10, 3, 47},
    {"ro_santoader", {922, -16}, 8, 2, 47},
    {"ro_pricolici", {492, 119}, 10, 3, 46, .elite = 1},
    {"ro_iele", {497, 115}, 8, 2, 43},
    {"ro_iele", {607, 114}, 10, 3, 41},
    {"ro_strigoi", {612, 110}, 8, 2, 45},
    {"ro_pricolici", {556, 141}, 10, 3, 47},
    {"ro_joimarita", {561, 137}, 8, 2, 48},
    {"ro_solomonar_ratacit", {1226, -553}, 10, 3, 86, .elite = 1},
    {"ro_zorila", {1231, -557}, 8, 2, 85},
    {"ro_faraoanca", {1180, -90}, 10, 3, 64},
    {"ro_stima", {1185, -94}, 8, 2, 62},
    {"ro_valva_apei", {1179, -292}, 10, 3, 66, .elite = 1},
    {"ro_zmeoaica", {1184, -296}, 8, 2, 73},
    {"ro_santoader", {818, -157}, 10, 3, 46},
    {"ro_omul_padurii", {823, -161}, 8, 2, 52},
    {"ro_duh_inecat", {1019, 21}, 10, 4, 63, .elite = 1},
    {"ro_omul_padurii", {592, -372}, 10, 3, 52},
    {"ro_joimarita", {597, -376}, 8, 2, 50},
    {"ro_avestita", {1002, -448}, 10, 4, 76},
    {"ro_zmeoaica", {1188, -399}, 10, 3, 73},
    {"ro_valva_apei", {1193, -403}, 8, 2, 66},
    {"ro_solomonar_ratacit", {1253, -597}, 10, 3, 87, .elite = 1},
    {"ro_zmeu_fier", {1258, -601}, 8, 2, 87},
    {"ro_duh_inecat", {1050, -26}, 10, 4, 64},
    {"ro_murgila", {760, -665}, 10, 4, 84},
    {"ro_martolea", {683, -383}, 10, 4, 57},
    {"ro_iele", {693, -24}, 10, 4, 42, .elite = 1},
    {"ro_zmeu_arama", {1006, -236}, 10, 4, 72},
    {"ro_duh_inecat", {1187, 83}, 10, 3, 65},
    {"ro_stima", {1192, 79}, 8, 2, 62},
    {"ro_zmeu_arama", {954, -119}, 10, 4, 70},
    {"ro_valva_apei", {1287, -301}, 10, 4, 67},
    {"ro_vantoasa", {1047, -213}, 10, 4, 64},
    {"ro_valva_apei", {1121, -311}, 10, 3, 65},
    {"ro_vantoasa", {1126, -315}, 8, 2, 66},
    {"ro_duh_inecat", {968, 94}, 10, 3, 62},
    {"ro_stima", {973, 90}, 8, 2, 60},
    {"ro_fata_padurii", {482, -302}, 10, 3, 51, .elite = 1},
    {"ro_muma_padurii", {487, -306}, 8, 2, 52},
    {"ro_avestita", {977, -381}, 10, 4, 76},
    {"ro_valva_neagra", {813, -350}, 10, 4, 70},
    {"ro_valva_neagra", {859, -136}, 10, 4, 70, .elite = 1},
    {"ro_varcolac", {720, -688}, 10, 4, 82, .elite = 1},
    {"ro_omul_padurii", {621, -273}, 10, 4, 51},
    {"ro_santoader", {856, -85}, 10, 4, 46},
    {"ro_zmeoaica", {1146, -451}, 10, 4, 73},
    {"ro_zmeoaica", {1188, -459}, 10, 4, 74},
    {"ro_murgila", {795, -628}, 10, 4, 81},
    {"ro_vantoasa", {1006, -74}, 10, 4, 63, .elite = 1},
    {"ro_zmeu_arama", {1002, -19}, 10, 4, 71},
    {"ro_miezila", {976, -628}, 10, 4, 83},
    {"ro_iele", {572, 85}, 10, 3, 41},
    {"ro_strigoi", {577, 81}, 8, 2, 44},
    {"ro_faraoanca", {1191, 9}, 10, 4, 64},
    {"ro_muma_padurii", {443, -412}, 10, 3, 53},
    {"ro_samca", {448, -416}, 8, 2, 54},
    {"ro_urias", {828, -536}, 10, 4, 80, .elite = 1},
    {"ro_solomonar_ratacit", {1271, -545}, 10, 3, 87},
    {"ro_zmeu_fier", {1276, -549}, 8, 2, 87},
    {"ro_samca", {523, -546}, 10, 3, 56, .elite = 1},
    {"ro_muma_padurii", {528, -550}, 8, 2, 54},
    {"ro_vantoasa", {1018, -299}, 10, 4, 64},
    {"ro_fata_padurii", {447, -357}, 10, 3, 53},
    {"ro_muma_padurii", {452, -361}, 8, 2, 52},
    {"ro_stima", {957, 23}, 10, 3, 59},
    {"ro_duh_inecat", {962, 19}, 8, 2, 62},
    {"ro_faraoanca", {1084, -8}, 10, 3, 62},
    {"ro_stima", {1089, -12}, 8, 2, 61},
    {"ro_zmeu_arama", {1038, -117}, 10, 3, 71},
    {"ro_vantoasa", {1043, -121}, 8, 2, 63},
    {"ro_solomonar_ratacit", {1011, -687}, 10, 4, 85},
    {"ro_avestita", {816, -296}, 10, 3, 74},
    {"ro_zmeoaica", {821, -300}, 8, 2, 72},
    {"ro_valva_apei", {1101, -357}, 10, 4, 65},
    {"ro_stima", {1111, 31}, 10, 4, 61},
    {"ro_avestita", {965, -447}, 10, 4, 76},
    {"ro_pricolici", {466, 82}, 10, 3, 46, .elite = 1},
    {"ro_iele", {471, 78}, 8, 2, 43},
    {"ro_duh_inecat", {1068, 147}, 10, 4, 64, .elite = 1},
    {"ro_zmeu_fier", {1047, -723}, 10, 3, 86, .elite = 1},
    {"ro_solomonar_ratacit", {1052, -727}, 8, 2, 86},
    {"ro_drac", {854, -302}, 10, 3, 74, .elite = 1},
    {"ro_valva_neagra", {859, -306}, 8, 2, 71},
    {"ro_avestita", {806, -391}, 10, 4, 75},
    {"ro_duh_inecat", {919, 139}, 10, 3, 63},
    {"ro_stima", {924, 135}, 8, 2, 59},
    {"ro_zmeu_fier", {1286, -689}, 10, 4, 89},
    {"ro_joimarita", {526, -263}, 10, 3, 49, .elite = 1},
    {"ro_omul_padurii", {531, -267}, 8, 2, 50},
    {"ro_avestita", {965, -486}, 10, 4, 77},
    {"ro_valva_apei", {1096, -282}, 10, 4, 64},

    // Large ones
    {"ro_zmeu_fier", {1266, -650}, 9, 6, 89, .elite = 2},
    {"ro_martolea", {727, -494}, 9, 6, 57, .elite = 2},
    {"ro_faraoanca", {1128, -17}, 9, 6, 64, .elite = 2},
    {"ro_fata_padurii", {573, -283}, 9, 6, 53, .elite = 2},
    {"ro_zburator", {527, -662}, 9, 6, 59, .elite = 2},
    {"ro_martolea", {683, -494}, 9, 6, 57, .elite = 2},
    {"ro_solomonar_ratacit", {1253, -455}, 9, 6, 88, .elite = 2},
    {"ro_strigoi", {741, 131}, 9, 6, 47, .elite = 2},

    // Patrols
    {"ro_santoader", {722, -69}, 4, 3, 47, .elite = 1, .patrol = {{722, -69}, {729, -94}, {736, -118}, {738, -91}}},
    {"ro_omul_padurii", {730, -147}, 4, 3, 52, .patrol = {{730, -147}, {709, -196}, {688, -245}, {718, -199}}},
    {"ro_omul_padurii", {667, -292}, 4, 3, 52, .elite = 1, .patrol = {{667, -292}, {639, -355}, {611, -418}, {648, -360}}},
    {"ro_muma_padurii", {599, -461}, 4, 3, 54, .patrol = {{599, -461}, {599, -493}, {599, -524}, {609, -493}}},
    {"ro_martolea", {620, -498}, 4, 3, 55, .elite = 1, .patrol = {{620, -498}, {648, -404}, {676, -309}, {639, -401}}},
    {"ro_drac", {717, -257}, 4, 3, 75, .patrol = {{717, -257}, {791, -222}, {864, -187}, {786, -213}}},
    {"ro_zmeu_arama", {926, -157}, 4, 3, 72, .elite = 1, .patrol = {{926, -157}, {996, -122}, {1066, -87}, {991, -113}}},
    {"ro_vantoasa", {1097, -85}, 4, 3, 65, .patrol = {{1097, -85}, {1117, -120}, {1136, -155}, {1125, -115}}},
    {"ro_faraoanca", {1145, -150}, 4, 3, 62, .elite = 1, .patrol = {{1145, -150}, {1125, -115}, {1106, -80}, {1117, -120}}},
    {"ro_zmeu_arama", {1061, -78}, 4, 3, 72, .patrol = {{1061, -78}, {991, -113}, {921, -148}, {996, -122}}},
    {"ro_valva_neagra", {903, -187}, 4, 3, 71, .elite = 1, .patrol = {{903, -187}, {935, -223}, {966, -260}, {942, -217}}},
    {"ro_avestita", {959, -296}, 4, 3, 76, .patrol = {{959, -296}, {910, -357}, {861, -418}, {917, -363}}},
    {"ro_avestita", {856, -461}, 4, 3, 76, .elite = 1, .patrol = {{856, -461}, {891, -482}, {926, -503}, {896, -473}}},
    {"ro_zorila", {958, -530}, 4, 3, 85, .patrol = {{958, -530}, {1000, -576}, {1042, -621}, {1007, -569}}},

    // More of the camps above
    {"ex_c_conductor", {-240, -436}, 0, 1, 40, .camp = "bio_yard", .support = true},
    {"ro_iele", {704, 32}, 0, 1, 43, .camp = "moroi_watch", .support = true},
    {"ro_omul_padurii", {735, -224}, 6, 5, 51},
    {"ro_zmeoaica", {952, -285}, 6, 5, 73},
};
// clang-format on

/// Three of a chief's followers, asleep where he stands.
void add_followers(std::vector<Spawn>& all, int chief) {
  const Spawn of = all[size_t(chief)];  // a copy: the list grows
  const Kind* kind = find_kind(of.kind->minion);
  if (!kind || of.kind->rank != Kind::CHIEF) return;
  for (int i = 0; i < 3; ++i) all.push_back({.kind = kind, .at = of.at, .level = std::max(1, of.level - 3), .dormant = true, .chief = chief});
}

/// In each camp the last shield-bearer covers the others.
void give_protectors(std::vector<Spawn>& all) {
  std::map<std::string_view, int> covers;
  for (size_t i = 0; i < all.size(); ++i) if (!all[i].camp.empty() && all[i].duty == Duty::SCUTIER) covers[all[i].camp] = int(i);
  for (size_t i = 0; i < all.size(); ++i)
    if (const auto cover = covers.find(all[i].camp); cover != covers.end() && cover->second != int(i)) all[i].protector = cover->second;
}
}  // namespace

const std::span<const SpawnRow> SPAWNS = ROWS;

dvec2 spawn_place(const SpawnRow& row, int member, size_t made, const std::function<bool(double x, double z)>& blocked) {
  constexpr int TRIES = 12;
  const double angle = member * TAU / row.count + double(made);
  const auto around = [&](double a, double far) { return row.at + dvec2(exact::cos(a), exact::sin(a)) * far; };
  dvec2 at = around(angle, row.count == 1 ? 0 : row.spread * (0.35 + 0.65 * (member % 3) / 2));
  for (int t = 0; t < TRIES && blocked && blocked(at.x, at.y); ++t) at = around(angle + 0.9 * t, row.spread + 2 * t);
  return at;
}

std::vector<Spawn> place_spawns(std::span<const SpawnRow> table, const Ground& ground, const SpawnRules& rules) {
  const duties::Plan plan = duties::plan(table);  // over the whole table, whatever is placed here
  const auto on_ground = [&](dvec2 p) { return ground.on_ground(vec3(p.x, 0, p.y), 0.1); };
  std::vector<Spawn> all;
  for (size_t r = 0; r < table.size(); ++r) {
    const SpawnRow& row = table[r];
    if (rules.ours && !rules.ours(row.at)) continue;
    std::vector<dvec2> round;
    if (row.patrols()) round = rules.round ? rules.round(row) : std::vector<dvec2>(std::begin(row.patrol), std::end(row.patrol));
    for (int i = 0; i < row.count; ++i) {
      Spawn s{.kind = &kind_of(row.kind), .level = row.level, .elite = i < row.elite};
      s.at = on_ground(spawn_place(row, i, all.size(), rules.blocked));
      s.duty = row.support ? Duty::VRACI : plan.rows[r].of(i);
      s.camp = *row.camp ? row.camp : plan.rows[r].camp;
      if (row.patrols()) {
        const double angle = i * TAU / row.count + double(all.size());
        for (const dvec2 p : round) s.patrol.push_back(on_ground(p));
        s.patrol_off = vec3(exact::cos(angle), 0, exact::sin(angle)) * 1.6;
      }
      all.push_back(std::move(s));
      add_followers(all, int(all.size()) - 1);
    }
  }
  give_protectors(all);
  return all;
}

namespace {
using Blocked = std::function<bool(dvec2 at, double room)>;

/// A patrol's points lie where a map would put them: some in a fort, some behind a cliff. It walks round those.
std::vector<dvec2> walked_round(const SpawnRow& row, WayFinder& finder, const Blocked& blocked) {
  constexpr double ABREAST = 2.8;  // metres that all of them need
  const auto free = [&](dvec2 p) {
    for (double far = 0; far < 30; far += 1.5)
      for (int i = 0; i < (far > 0 ? 12 : 1); ++i)
        if (const dvec2 at = p + dvec2(exact::cos(i * TAU / 12), exact::sin(i * TAU / 12)) * far; !blocked(at, ABREAST)) return at;
    return p;
  };
  std::vector<dvec2> round;
  for (int i = 0; i < 4; ++i) {
    finder.begin(free(row.patrol[i]), free(row.patrol[(i + 1) % 4]));
    while (!finder.go_on(10'000)) {}
    if (finder.way.empty()) continue;
    round.push_back(finder.way[0]);
    for (size_t k = 1; k + 1 < finder.way.size(); ++k) round.push_back(free(finder.way[k]));
  }
  return round;
}
}  // namespace

std::vector<Spawn> populate(const World& world, const Arguments& args, std::function<bool(dvec2 centre)> ours) {
  if (args.has("--nomobs")) return {};
  const Ground& ground = world.ground;
  const auto built = [&](dvec2 p, double room) {  // a house or a tree; the ground itself lies lower, also on slopes
    return !world.solids.overlap({p.x, ground.height_at(p.x, p.y) + 2 * room, p.y}, room, WORLD).empty();
  };
  const auto steep = [&](dvec2 p) {
    const double h = ground.height_at(p.x, p.y);
    const auto falls = [&](double x, double z) { return std::abs(ground.height_at(p.x + x, p.y + z) - h) > 0.9; };
    return falls(1, 0) || falls(-1, 0) || falls(0, 1) || falls(0, -1);
  };
  const auto before_an_expedition = [](dvec2 p) {  // friends gather there, and whoever is struck may not go in
    constexpr double QUIET = 20;
    const auto near = [p](const Expedition& e) { return glm::distance(p, dvec2(e.entry.x, e.entry.z)) < QUIET; };
    return std::any_of(std::begin(EXPEDITIONS), std::end(EXPEDITIONS), near);
  };
  const auto blocked = [&](double x, double z) {
    const bool marches = Marches::contains(x, z), far = marches || Lands::cyber(x, z) > 0 || district::contains(x, z);
    return built({x, z}, far ? 1.2 : 0.4) || (marches && steep({x, z})) || before_an_expedition({x, z});
  };
  std::optional<WayFinder> finder;
  const auto round = [&](const SpawnRow& row) {
    if (!finder) finder.emplace(walked_land(world));
    return walked_round(row, *finder, [&](dvec2 p, double room) { return built(p, room) || steep(p); });
  };
  std::vector<Spawn> all = place_spawns(SPAWNS, ground, {.blocked = blocked, .ours = std::move(ours), .round = round});

  Map kinds, duties;
  std::set<std::string_view> camps;
  const auto count = [](Map& in, std::string_view key) { in[key] = in[key].whole() + 1; };
  for (const Spawn& s : all) {
    count(kinds, s.kind->key);
    if (s.duty != Duty::NONE) count(duties, duties::row(s.duty).key);
    if (!s.camp.empty()) camps.insert(s.camp);
  }
  say("SERVER %d monsters of %d kinds", all.size(), kinds.size());
  say("SERVER camps %d, duties %s", camps.size(), to_json(duties));
  if (args.has("--shotlog")) say("SERVER kinds placed: %s", to_json(kinds));
  return all;
}
