#include "engine/base/unknown.h"
#include <unordered_map>
#include "engine/base/text.h"

namespace {
i64 id_of(const Value& row) { return row["id"].whole(); }
std::string name_of(const Value& row) { return id_of(row) ? std::to_string(id_of(row)) : to_json(row); }
}  // namespace

Unknown::Unknown(const Value& file, const Value& read, int levels) {
  if (levels-- == 0) return;
  const Map *all = file.as<Map>(), *known = read.as<Map>();
  if (all && known) {
    std::unordered_map<std::string_view, const Value*> found;
    for (const Map::Row& row : *known) found[row.key] = &row.value;
    for (const Map::Row& row : *all) {
      if (const auto its = found.find(row.key); its != found.end()) add(row.key, Unknown(row.value, *its->second, levels));
      else if (!row.value.none()) fields.add(row.key, row.value);
    }
    return;
  }
  const List *rows = file.as<List>(), *known_rows = read.as<List>();
  if (!rows || !known_rows) return;
  std::unordered_map<i64, const Value*> by_id;
  for (const Value& row : *rows) if (id_of(row)) by_id[id_of(row)] = &row;
  for (size_t i = 0; i < known_rows->size(); ++i) {
    const Value& row = (*known_rows)[i];
    const auto its = by_id.find(id_of(row));
    if (its == by_id.end() && rows->size() != known_rows->size()) continue;
    if (Unknown more(its == by_id.end() ? (*rows)[i] : *its->second, row, levels); !more.empty()) add(name_of(row), std::move(more));
  }
}

void Unknown::put_back(Value& written) const {
  const auto give = [this](const std::string& name, Value& to) { if (const auto its = inner.find(name); its != inner.end()) its->second.put_back(to); };
  if (Map* m = written.as<Map>()) {
    if (!inner.empty()) for (Map::Row& row : *m) give(row.key, row.value);
    for (const Map::Row& f : fields) if (!m->find(f.key)) m->add(f.key, f.value);
  } else if (List* l = written.as<List>(); l && !inner.empty()) {
    for (Value& row : *l) give(name_of(row), row);
  }
}

void Unknown::drop(const std::function<bool(const Map::Row&)>& known) {
  Map left;
  for (Map::Row& f : fields) if (!known(f)) left.add(f.key, std::move(f.value));
  fields = std::move(left);
}
void Unknown::forget(const std::string& name) {
  drop([&](const Map::Row& f) { return lower(f.key) == name; });
  std::erase_if(inner, [&](const auto& one) { return lower(one.first) == name; });
  for (auto& [key, its] : inner) its.forget(name);
}
