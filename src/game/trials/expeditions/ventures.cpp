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
    {30, Venture::REPAIR, "sn_shield", 9000, 4500, {{"cip", 12}, {"otel_neon", 2}, {"s40_assault", 2}, {"forge_fragment", 3}},
     {"Peroanele abandonate", "Laboratorul clandestin", "Camera nucleului"},
     {{{"c_punk", 2, -8}, {"c_thrower", 6, -8}, {"c_punk", 10, -8}, {"c_thrower", 2, 8}, {"c_punk", 6, 8}, {"c_thrower", 10, 8}, {"sn_warden", 10, 0}},
      {{"ex_c_biosynth", 2, -9}, {"ex_c_archivist", 5, -9}, {"ex_c_biosynth", 8, -9}, {"ex_c_archivist", 2, 9}, {"ex_c_biosynth", 5, 9}, {"ex_c_archivist", 8, 9}, {"sn_keeper", 10, 0}},
      {{"sn_core", 6, 0}, {"sn_drone", -1, -10}, {"sn_drone", -1, 0}, {"sn_drone", -1, 10}}},
     "Trei sectoare: peroane, laborator și nucleu. Consolele auxiliare reduc suprasarcinile. Distruge dronele de reparație înaintea nucleului."},
    {35, Venture::PRESSURE, "fa_hammer", 14000, 6500, {{"cip", 8}, {"otel_neon", 5}, {"s40_assault", 2}, {"forge_fragment", 4}},
     {"Hala de Asamblare", "Turnătoria", "Camera Maistrului"},
     {four("fa_worker", 2, 7, 8, "fa_enforcer", 13), four("fa_worker", 3, 9, 12, "fa_enforcer", 14), {{"fa_overseer", 9, 0}, {"fa_worker", -1, -9}, {"fa_worker", -1, 9}}},
     "Oprește liniile de producție, pornește răcirea și sparge armura Maistrului. Valvele de siguranță reduc presiunea și dezactivează protecția șefilor."},
    {45, Venture::BLOOD, "sg_sabre", 22000, 9500, {{"argint_viu", 6}, {"roua", 10}, {"s40_assault", 2}, {"forge_fragment", 5}},
     {"Curtea jurămintelor", "Osuarul ferecat", "Tronul fără răsărit"},
     {four("sg_thrall", 2, 8, 8, "sg_guard", 14), four("sg_thrall", 2, 7, 7, "sg_guard", 12),
      {{"sg_voivode", 9, 0}, {"sg_thrall", -1, -9}, {"sg_thrall", -1, 9}, {"sg_thrall", 7, -9}, {"sg_thrall", 7, 9}}},
     "Învinge slugile fiecărui sector, apoi aprinde pecetea de argint. Cât timp pecetea este stinsă, strigoii își refac viața. Ferește-te de cercurile de sânge."},
    {55, Venture::REFUGE, "ie_staff", 32000, 13500, {{"argint_viu", 5}, {"roua", 23}, {"s40_assault", 2}, {"forge_fragment", 5}, {"s65_assault", 2}},
     {"Poiana pașilor pierduți", "Peștera ecourilor", "Teiul fără umbră"},
     {four("ie_dancer", 2, 8, 8, "ie_watcher", 14), four("ie_dancer", 2, 8, 8, "ie_watcher", 14),
      {{"ie_queen", 10, 0}, {"ie_dancer", -1, -10}, {"ie_dancer", -1, 10}, {"ie_dancer", 8, -10}, {"ie_dancer", 8, 10}}},
     "Intră în cercul de lună înainte să se încheie cântecul. În afara lui, dansul Ielelor rănește. Aprinde altarul auxiliar pentru un refugiu mai larg și răgaz între valuri."},
    {75, Venture::STORM, "so_bow", 52000, 22000, {{"esenta", 16}, {"argint_viu", 8}, {"s40_assault", 2}, {"forge_fragment", 6}, {"s65_assault", 2}, {"s85_assault", 2}},
     {"Curtea norilor", "Biblioteca furtunilor", "Observatorul balaurului"},
     {four("so_apprentice", 2, 8, 8, "so_master", 14), four("so_apprentice", 2, 8, 8, "so_master", 14), {{"so_dragon", 10, 0}, {"so_apprentice", -1, -10}, {"so_apprentice", -1, 10}}},
     "Activează paratrăsnetul auxiliar. Atrage cercul fulgerului lângă el, apoi ieși din cerc înainte de descărcare. Fulgerul împământat slăbește gardianul sectorului."},
    {25, Venture::SEAL, "te_dagger", 6500, 3000, {{"cip", 4}, {"esenta", 3}, {"s40_assault", 1}, {"forge_fragment", 3}, {"sange", 2}},
     {"Curtea rădăcinilor", "Sala celor trei semne", "Bolta Străjerului"},
     {four("te_vine", 2, 8, 7, "te_keeper", 13), four("te_vine", 2, 8, 8, "te_keeper", 13), {{"te_warden", 9, 0}, {"te_vine", -1, -9}, {"te_vine", -1, 9}}},
     "Aprinde sigiliile în ordinea înscrisă la fiecare încercare. Secvența corectă oprește otrava și desface armura gardianului. Un semn greșit reia secvența."},
  }};
}
}  // namespace

const Venture& Venture::of(int expedition) {
  static const std::array<Venture, 6> ALL = plan();
  return ALL[size_t(std::clamp(expedition, 0, 5))];
}
