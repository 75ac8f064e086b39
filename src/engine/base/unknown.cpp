#include "engine/base/unknown.h"
#include <unordered_map>
#include "engine/base/text.h"

Unknown::Unknown(const Value& file, const Value& read) {
  const Map *all = file.as<Map>(), *known = read.as<Map>();
  if (all && known) {
    std::unordered_map<std::string_view, const Value*> found;
    for (const Map::Row& row : *known) found[row.key] = &row.value;
    for (const Map::Row& row : *all) {
      if (const auto its = found.find(row.key); its != found.end()) add(row.key, Unknown(row.value, *its->second));
      else if (!row.value.none()) fields.add(row.key, row.value);
    }
    return;
  }
  const List *rows = file.as<List>(), *known_rows = read.as<List>();
  if (!rows || !known_rows || rows->size() != known_rows->size()) return;
  for (size_t i = 0; i < rows->size(); ++i)
    if (Unknown its((*rows)[i], (*known_rows)[i]); !its.empty()) add(to_json((*known_rows)[i]), std::move(its));
}

void Unknown::put_back(Value& written) const {
  const auto give = [this](const std::string& name, Value& to) { if (const auto its = inner.find(name); its != inner.end()) its->second.put_back(to); };
  if (Map* m = written.as<Map>()) {
    if (!inner.empty()) for (Map::Row& row : *m) give(row.key, row.value);
    for (const Map::Row& f : fields) if (!m->find(f.key)) m->add(f.key, f.value);
  } else if (List* l = written.as<List>(); l && !inner.empty()) {
    for (Value& row : *l) give(to_json(row), row);
  }
}

void Unknown::forget(const std::string& name) {
  Map left;
  for (Map::Row& f : fields) if (lower(f.key) != name) left.add(f.key, std::move(f.value));
  fields = std::move(left);
  std::erase_if(inner, [&](const auto& one) { return lower(one.first) == name; });
  for (auto& [key, its] : inner) its.forget(name);
}
