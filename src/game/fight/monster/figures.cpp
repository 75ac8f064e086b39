/*
 * Loads the art's list of model names, one to a line, into a set and tells by a kind's shape
 * whether its model is among them.
 */
#include "game/fight/monster/figures.h"
#include "engine/base/text.h"
#include "engine/files/program.h"
#include "game/fight/monster/kinds.h"

FigureList::FigureList(const ProgramFiles& files) {
  const std::string text = files.read("assets/figures.txt").text;
  for (const std::string_view model : split(text, '\n')) models.emplace(model);
}

bool FigureList::has(const Kind& kind) const {
  const std::string model = kind.model();
  switch (kind.look.shape) {
    // "ro_moroi" names no model, so this looks for outfits/set_m_ro_moroi.
    case Kind::HUMAN: return models.contains("outfits/set_" + model);
    case Kind::QUAD: return models.contains(model) || models.contains("monsters/" + model);
    case Kind::SUBNET: return models.contains(kind.look.folder + ("/" + model)) || models.contains("outfits/set_" + model);
    default: return true;
  }
}
