// Bodies in the order in which they joined.
#pragma once
#include <memory>
#include <vector>
#include "engine/base/ref.h"

/// May be walked while others join or leave: who joins during a walk waits for the next one, who has left is passed over.
template <class T> class Roster {
 public:
  T& join(std::unique_ptr<T> thing) { return *rows.emplace_back(std::move(thing)); }

  /// Takes a thing out of the world: every Ref to it is empty at once, its memory stays until the turn ends.
  void let_go(T& thing) {
    if (thing.anchor.gone()) return;
    thing.anchor.end();
    ++leaving;
  }
  /// Frees those who left. Called once a turn, when nobody is at work on a body.
  void end_turn() {
    if (!leaving) return;
    leaving = 0;
    std::erase_if(rows, [](const std::unique_ptr<T>& r) { return r->anchor.gone(); });
  }
  /// By its place, while none has left.
  T& operator[](size_t at) { return *rows[at]; }
  size_t size() const { return rows.size() - leaving; }
  bool empty() const { return size() == 0; }

  class Walk {
   public:
    Walk(const Roster& of, size_t end) : of(of), end(end) { pass(); }
    T& operator*() const { return *of.rows[at]; }
    Walk& operator++() { ++at; pass(); return *this; }
    bool operator!=(std::nullptr_t) const { return at < end; }

   private:
    void pass() { while (at < end && of.rows[at]->anchor.gone()) ++at; }
    const Roster& of;
    size_t at = 0, end;
  };
  Walk begin() const { return {*this, rows.size()}; }
  std::nullptr_t end() const { return nullptr; }

 private:
  std::vector<std::unique_ptr<T>> rows;
  size_t leaving = 0;
};
