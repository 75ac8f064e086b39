#include "game/things/wardrobe/wardrobe.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/text.h"

bool Wardrobe::has(const std::string& id) const { return contains(owned, id) || contains(feast, id); }

void Wardrobe::take(Word word) {
  if (word.at > 0 && word.at < (said < 0 ? at : said)) return;
  std::erase_if(word.owned, [](const std::string& id) { const Cosmetic* c = cosmetics::find(id); return !c || c->won(); });
  const bool newer = word.at <= 0 || word.at >= at;  // than what he put on last
  patron = word.patron;
  owned = std::move(word.owned);
  if (word.durod >= 0) durod = word.durod;
  if (newer) {
    for (const auto& [kind, id] : on) if (contains(feast, id)) word.on.emplace(kind, id);  // of which the website may know nothing
    on = std::move(word.on);
  }
  std::erase_if(on, [this](const auto& worn) { const Cosmetic* c = cosmetics::find(worn.second); return !c || c->kind != worn.first || !has(worn.second); });
  said = std::max(said < 0 ? at : said, word.at);
  at = std::max(at, word.at);
  std::erase_if(open, [&](const auto& asked) { return has(asked.first) || word.at >= asked.second.at; });
}

std::string Wardrobe::wear(const std::string& kind, const std::string& id, double now) {
  const Cosmetic* c = cosmetics::find(id);
  if (!id.empty() && (!c || c->kind != kind || !has(id))) return "Nu ai cosmeticul acesta.";
  if (id.empty()) on.erase(kind);
  else on[kind] = id;
  if (said < 0) said = at;
  at = now;
  return {};
}

bool Wardrobe::win(const std::string& id, double now) {
  const Cosmetic* c = cosmetics::find(id);
  if (!c || !c->won() || contains(feast, id)) return false;
  feast.push_back(id);
  wear(std::string(c->kind), id, now);
  return true;
}

std::string Wardrobe::refuses(const std::string& id) const {
  const Cosmetic* c = cosmetics::find(id);
  if (!c) return "Nu există.";
  if (c->won()) return phrase("Nu se vinde: se câștigă doar de %s.", c->feast);
  return has(id) ? "Îl ai deja." : "";
}
