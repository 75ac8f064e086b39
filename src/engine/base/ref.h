// Remembering a thing that may vanish.
#pragma once
#include <functional>
#include <type_traits>
#include <utility>

/// A member named `anchor` in every thing that others remember. Main thread only.
class Anchor {
 public:
  Anchor() = default;
  Anchor(const Anchor&) {}  // a copy is another thing
  Anchor& operator=(const Anchor&) { return *this; }
  ~Anchor() { end(); }

  /// Empties every Ref to it, for good.
  void end() {
    ended = true;
    if (!life) return;
    life->here = false;
    if (--life->holders == 0) delete life;
    life = nullptr;
  }
  bool gone() const { return ended; }

 private:
  template <class T> friend class Ref;
  struct Life {
    int holders = 1;
    bool here = true;
  };
  mutable Life* life = nullptr;  // made for the first who asks
  bool ended = false;
};

/// A thing, or nothing once it is gone. T may be only declared where the Ref is. Two Refs are equal when they were given
/// the same thing, also after its end, so a Ref can be a key.
template <class T> class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T& t) {
    if (t.anchor.gone()) return;
    if (!t.anchor.life) t.anchor.life = new Anchor::Life;
    thing = &t;
    life = t.anchor.life;
    ++life->holders;
  }
  Ref(T* t) { if (t) *this = Ref(*t); }
  template <class D> requires(!std::is_same_v<D, T> && std::is_convertible_v<D*, T*>)
  Ref(const Ref<D>& o) : thing(o.thing), life(o.life) { if (life) ++life->holders; }
  Ref(const Ref& o) : thing(o.thing), life(o.life) { if (life) ++life->holders; }
  Ref(Ref&& o) noexcept : thing(o.thing), life(std::exchange(o.life, nullptr)) {}
  Ref& operator=(Ref o) noexcept { std::swap(thing, o.thing); std::swap(life, o.life); return *this; }
  ~Ref() { if (life && --life->holders == 0) delete life; }

  T* get() const { return life && life->here ? thing : nullptr; }
  operator T*() const { return get(); }  // `if (Player* p = target)`
  T* operator->() const { return get(); }
  friend bool operator==(const Ref& a, const Ref& b) { return a.life == b.life; }
  template <class D> requires std::is_convertible_v<D*, const T*> friend bool operator==(const Ref& a, D* b) { return a.get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.get(); }

 private:
  template <class D> friend class Ref;
  friend struct std::hash<Ref<T>>;
  T* thing = nullptr;
  Anchor::Life* life = nullptr;
};
template <class T> struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& r) const { return std::hash<const void*>()(r.life); }
};
