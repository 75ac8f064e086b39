// Server: what belongs to everybody, such as the market's stalls. The leading program keeps it in a file; the others may hold copies.
//
//   Book<Stalls> stalls{main, "market.json"};
//   stalls.now.rows.push_back(row);
//   stalls.changed();                             // it is written by itself, together with what changes meanwhile; a long one within 25 s
//   if (!co_await stalls.written()) ...           // for who must know: all that has changed until now is on the disk
//   co_await stalls.changed_with({&buyer});       // a sale: the book and these characters, or none of them, however the program ends
//   co_await week.changed_with(prizes);           // two books
//
// A file that can't be read, or holds something else, closes the book: it stays as it is until somebody mends it. Who must not go on
// without says so by closed().
#pragma once
#include "engine/base/record.h"
#include "engine/base/turns.h"
#include "engine/base/unknown.h"
#include "engine/files/store.h"
#include "game/hub/realm/realm.h"

/// All of a book but what stands in it.
class BookFile {
 public:
  BookFile(Main& main, std::string file);
  BookFile(const BookFile&) = delete;
  virtual ~BookFile() = default;
  bool closed() const { return damaged || !realm.leading(); }  // nobody changes it here
  i64 changes() const { return wanted; }          // so many, where it is kept
  void changed();
  void copy();                                    // only for the other programs: what need not outlast a restart
  Task<bool> written();
  /// In the turn in which memory changed; afterwards everybody may be changed and saved as ever. It is answered once all of it is on the
  /// disk: late on a full one, and never with a part of it. `ready` before: whether it is a time for that.
  /// Each is a write of its own: who can ask for one after the other awaits the last, as at the market, or the disk falls behind.
  Later<bool> changed_with(const std::vector<Player*>& who);
  /// The same for another book: the disk has both as they are now, or neither.
  Later<bool> changed_with(BookFile& other);
  bool ready() const;
  /// Before a book that changes with characters is read: carries out what a stop cut short. False when its journal can't be read: whoever
  /// goes on loses a part of that change.
  static bool finish(Main& main, const std::string& file, const std::function<bool(const Value& book)>& sound);
  static std::optional<Store::Files> files_in(const Value& journal, const std::string& file);  // none: it isn't one
  Tasks& tasks;  // the hub's

 protected:
  bool damaged = false;      // its file can't be read
  virtual std::function<std::string()> text() const = 0;  // of what stands there now; asked by a worker
  virtual bool is_one(const Value& value) const = 0;      // of this book's kind, whatever stands in it
  virtual bool read(const Value& value) = 0;              // false: something in it could not be read
  void open();                                            // reads the file where it is kept
  Realm& realm;
  std::string shared;        // under which name; empty: it isn't
  Unknown unknown;

 private:
  static Task<> write(BookFile& book);
  static Task<bool> forgotten(BookFile& book);    // what it knew of an account that is no more
  Main& main;
  const std::string file;
  i64 wanted = 0, done = 0;  // changes: all, and those that the disk has
  i64 together = 0;          // the last one that went with characters
  bool due = false;          // a write that nobody waits for
  double rests_until = 0;    // on the hub's clock
  Turns writing;
};

/// T: a record, or a list or map of them where the file is no more than that.
template <class T> class Book final : public BookFile {
 public:
  static constexpr i64 MOST = 1'000'000'000;  // rows: no limit
  Book(Main& main, std::string file) : BookFile(main, std::move(file)) { open(); }
  /// The other programs have copies from now on, and hear of each change.
  void share(std::string name, std::function<void()> copied) {
    shared = name;
    realm.share(std::move(name), [this] { return damaged ? Value() : to_value(now); }, [this, copied = std::move(copied)](const Value& copy) {
      if (copy.none()) return;  // the leading program can't read its own
      now = {};
      take(copy);
      copied();
    });
  }
  T now{};

 private:
  std::function<std::string()> text() const override {
    return [copy = now, more = unknown] {
      Value all = to_value(copy);
      more.put_back(all);
      return to_json(all, true);
    };
  }
  bool is_one(const Value& value) const override { return holds<T>(value, true); }
  bool take(const Value& value) {
    if constexpr (Record<T>) return from_value(value, now);
    else return from_value(value, now, MOST);
  }
  bool read(const Value& value) override {
    const bool good = take(value);
    if (good) unknown = Unknown(value, to_value(now));  // else all of it stays beside
    return good;
  }
  /// Whether something that belongs to an E stands there: another book's file has nothing of it but numbers, such as the next one to give.
  /// An empty file may be any.
  template <class E> static bool holds(const Value& v, bool whole_file = false) {
    if constexpr (Record<E>) {
      const Map& rows = v.map();
      E any{};
      bool number = false, more = false, has_more = false;
      E::fields(any, [&]<class F>(const char* name, const F&, auto&&...) {
        constexpr bool IS_NUMBER = record::is_number<F> || record::is_optional<F>;
        has_more |= !IS_NUMBER;
        (IS_NUMBER ? number : more) |= rows.find(name) != nullptr;
      });
      return more || (number && !(whole_file && has_more)) || (whole_file && v.as<Map>() && rows.empty());
    } else if constexpr (record::is_map<E>) {
      const Map* rows = v.as<Map>();
      const auto fits = [](const Map::Row& row) { return holds<typename E::mapped_type>(row.value); };
      return rows && (rows->empty() || std::any_of(rows->begin(), rows->end(), fits));
    } else if constexpr (record::is_list<E> || record::is_array<E>) {
      const List* rows = v.as<List>();
      const auto fits = [](const Value& row) { return holds<typename E::value_type>(row); };
      return rows && (rows->empty() || std::any_of(rows->begin(), rows->end(), fits));
    } else {
      E any{};
      return from_value(v, any);
    }
  }
};

/// What one must look through a whole book for, such as its ten best: kept until the book changes. Only where the book is kept.
///
///   Excerpt<std::vector<Row>> best{scores, [this] { return first_ten(scores.now); }};
///   best();
template <class T> class Excerpt {
 public:
  Excerpt(const BookFile& book, std::function<T()> look) : book(book), look(std::move(look)) {}
  const T& operator()() {
    if (const i64 now = book.changes(); std::exchange(as_of, now) != now) found = look();
    return found;
  }

 private:
  const BookFile& book;
  const std::function<T()> look;
  i64 as_of = -1;
  T found{};
};
