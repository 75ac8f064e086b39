// How often a bench's thread has asked for memory. One source of a program includes it.
#pragma once
#include <cstdlib>
#include <new>

static thread_local long taken = 0;
void* operator new(std::size_t size) {
  ++taken;
  if (void* p = std::malloc(size)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, std::size_t) noexcept { std::free(p); }
