// What a newer program has written into a file beside the fields that this one knows. It goes back to its place whenever the file is
// written, so that who returns to an older program loses nothing by it.
//
//   from_value(file, camp);
//   const Unknown more(file, to_value(camp));
//   Value now = to_value(camp);
//   more.put_back(now);
#pragma once
#include <functional>
#include <map>
#include "engine/base/value.h"

class Unknown {
 public:
  Unknown() = default;
  /// `read`: all that was understood of it, as it is written. `levels`: so many lists and maps within each other are looked through.
  Unknown(const Value& file, const Value& read, int levels = 64);
  bool empty() const { return fields.empty() && inner.empty(); }
  /// A row of a list is known by its "id". One without has its own back as long as it doesn't change.
  void put_back(Value& written) const;
  /// Those that this program knows, and has dropped because they were damaged.
  void drop(const std::function<bool(const Map::Row&)>& known);
  /// That of whoever is deleted: his name may be a new one's.
  void forget(const std::string& name);

 private:
  void add(const std::string& name, Unknown its) { if (!its.empty()) inner[name] = std::move(its); }
  Map fields;
  std::map<std::string, Unknown> inner;  // by fields, names, or a list's rows as they are written
};
