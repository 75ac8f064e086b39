// Lists that waiting functions keep for themselves: in the room of those that have ended, so that they take no memory either.
#pragma once
#include "engine/base/tasks.h"

template <class T> struct FrameRoom {
  using value_type = T;
  FrameRoom() = default;
  template <class U> FrameRoom(const FrameRoom<U>&) {}
  T* allocate(std::size_t count) { return static_cast<T*>(Frames::take(count * sizeof(T))); }
  void deallocate(T* first, std::size_t count) { Frames::give(first, count * sizeof(T)); }
  bool operator==(const FrameRoom&) const { return true; }
};
template <class T> using Passing = std::vector<T, FrameRoom<T>>;
