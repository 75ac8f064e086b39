#include "game/trials/expeditions/ventures.h"
#include <array>

namespace {
using Wave = std::vector<Venture::Foe>;

/// Four at the sides and who leads them.
Wave four(const char* kind, double x1, double x2, double z, const char* chief, double x) {
  return {{kind, x1, -z}, {kind, x2, -z}, {kind, x1, z}, {kind, x2, z}, {chief, x, 0}};
}

std::array<Venture, 6> plan() {
  return {{
    {
      .level = 30, .rule = Venture::REPAIR, .thing = "sn_shield", .xp = 9000, .kreds = 4500,
      .mats = {{"cip", 12}, {"otel_neon", 2}, {"s40_assault", 2}, {"forge_fragment", 3}},
      .rooms = {"Peroanele abandonate", "Laboratorul clandestin", "Camera nucleului"},
      .waves = {
        {{"c_punk", 2, -8}, {"c_thrower", 6, -8}, {"c_punk", 10, -8}, {"c_thrower", 2, 8}, {"c_punk", 6, 8}, {"c_thrower", 10, 8}, {"sn_warden", 10, 0}},
        {{"ex_c_biosynth", 2, -9}, {"ex_c_archivist", 5, -9}, {"ex_c_biosynth", 8, -9},
         {"ex_c_archivist", 2, 9}, {"ex_c_biosynth", 5, 9}, {"ex_c_archivist", 8, 9}, {"sn_keeper", 10, 0}},
        {{"sn_core", 6, 0}, {"sn_drone", -1, -10}, {"sn_drone", -1, 0}, {"sn_drone", -1, 10}},
      },
      .about = "Trei sectoare: peroane, laborator și nucleu. Consolele auxiliare reduc suprasarcinile. Distruge dronele de reparație înaintea nucleului.",
    },
    {
      .level = 35, .rule = Venture::PRESSURE, .thing = "fa_hammer", .xp = 14000, .kreds = 6500,
      .mats = {{"cip", 8}, {"otel_neon", 5}, {"s40_assault", 2}, {"forge_fragment", 4}},
      .rooms = {"Hala de Asamblare", "Turnătoria", "Camera Maistrului"},
      .waves = {
        four("fa_worker", 2, 7, 8, "fa_enforcer", 13),
        four("fa_worker", 3, 9, 12, "fa_enforcer", 14),
        {{"fa_overseer", 9, 0}, {"fa_worker", -1, -9}, {"fa_worker", -1, 9}},
      },
      .about = "Oprește liniile de producție, pornește răcirea și sparge armura Maistrului. Valvele de siguranță reduc presiunea și dezactivează protecția șefilor.",
    },
    {
      .level = 45, .rule = Venture::BLOOD, .thing = "sg_sabre", .xp = 22000, .kreds = 9500,
      .mats = {{"argint_viu", 6}, {"roua", 10}, {"s40_assault", 2}, {"forge_fragment", 5}},
      .rooms = {"Curtea jurămintelor", "Osuarul ferecat", "Tronul fără răsărit"},
      .waves = {
        four("sg_thrall", 2, 8, 8, "sg_guard", 14),
        four("sg_thrall", 2, 7, 7, "sg_guard", 12),
        {{"sg_voivode", 9, 0}, {"sg_thrall", -1, -9}, {"sg_thrall", -1, 9}, {"sg_thrall", 7, -9}, {"sg_thrall", 7, 9}},
      },
      .about = "Învinge slugile fiecărui sector, apoi aprinde pecetea de argint. Cât timp pecetea este stinsă, strigoii își refac viața. Ferește-te de cercurile de sânge.",
    },
    {
      .level = 55, .rule = Venture::REFUGE, .thing = "ie_staff", .xp = 32000, .kreds = 13500,
      .mats = {{"argint_viu", 5}, {"roua", 23}, {"s40_assault", 2}, {"forge_fragment", 5}, {"s65_assault", 2}},
      .rooms = {"Poiana pașilor pierduți", "Peștera ecourilor", "Teiul fără umbră"},
      .waves = {
        four("ie_dancer", 2, 8, 8, "ie_watcher", 14),
        four("ie_dancer", 2, 8, 8, "ie_watcher", 14),
        {{"ie_queen", 10, 0}, {"ie_dancer", -1, -10}, {"ie_dancer", -1, 10}, {"ie_dancer", 8, -10}, {"ie_dancer", 8, 10}},
      },
      .about = "Intră în cercul de lună înainte să se încheie cântecul. În afara lui, dansul Ielelor rănește. Aprinde altarul auxiliar pentru un refugiu mai larg și răgaz între valuri.",
    },
    {
      .level = 75, .rule = Venture::STORM, .thing = "so_bow", .xp = 52000, .kreds = 22000,
      .mats = {{"esenta", 16}, {"argint_viu", 8}, {"s40_assault", 2}, {"forge_fragment", 6}, {"s65_assault", 2}, {"s85_assault", 2}},
      .rooms = {"Curtea norilor", "Biblioteca furtunilor", "Observatorul balaurului"},
      .waves = {
        four("so_apprentice", 2, 8, 8, "so_master", 14),
        four("so_apprentice", 2, 8, 8, "so_master", 14),
        {{"so_dragon", 10, 0}, {"so_apprentice", -1, -10}, {"so_apprentice", -1, 10}},
      },
      .about = "Activează paratrăsnetul auxiliar. Atrage cercul fulgerului lângă el, apoi ieși din cerc înainte de descărcare. Fulgerul împământat slăbește gardianul sectorului.",
    },
    {
      .level = 25, .rule = Venture::SEAL, .thing = "te_dagger", .xp = 6500, .kreds = 3000,
      .mats = {{"cip", 4}, {"esenta", 3}, {"s40_assault", 1}, {"forge_fragment", 3}, {"sange", 2}},
      .rooms = {"Curtea rădăcinilor", "Sala celor trei semne", "Bolta Străjerului"},
      .waves = {
        four("te_vine", 2, 8, 7, "te_keeper", 13),
        four("te_vine", 2, 8, 8, "te_keeper", 13),
        {{"te_warden", 9, 0}, {"te_vine", -1, -9}, {"te_vine", -1, 9}},
      },
      .about = "Aprinde sigiliile în ordinea înscrisă la fiecare încercare. Secvența corectă oprește otrava și desface armura gardianului. Un semn greșit reia secvența.",
    },
  }};
}
}  // namespace

const Venture& Venture::of(int expedition) {
  static const std::array<Venture, 6> ALL = plan();
  return ALL[size_t(std::clamp(expedition, 0, 5))];
}
