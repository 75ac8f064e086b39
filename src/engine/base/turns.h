// One after another: whoever changes something over several waits takes a turn at it.
#pragma once
#include <algorithm>
#include <deque>
#include "engine/base/tasks.h"

/// `const auto mine = co_await turns.turn();` holds it as long as the variable lives. They come in the order in which they were
/// asked for; who ended while he waited is passed over.
class Turns {
  using Place = std::shared_ptr<std::atomic<bool>>;  // true once it is his turn
  using Row = std::shared_ptr<std::deque<Place>>;

 public:
  class Turn {
   public:
    Turn(Row row, Place place) : row(std::move(row)), place(std::move(place)) {}
    Turn(Turn&&) = default;
    ~Turn() {
      if (!row) return;
      std::erase(*row, place);
      if (!row->empty()) *row->front() = true;
    }

   private:
    friend class Turns;
    Row row;
    Place place;
  };
  struct Wait {
    Turn turn;
    bool await_ready() const { return *turn.place; }
    template <class P> void await_suspend(std::coroutine_handle<P> f) { f.promise().owner->sleep(f, turn.place); }
    Turn await_resume() { return std::move(turn); }
  };
  Wait turn() {
    row->push_back(std::make_shared<std::atomic<bool>>(row->empty()));
    return {Turn(row, row->back())};
  }

 private:
  Row row = std::make_shared<std::deque<Place>>();
};
