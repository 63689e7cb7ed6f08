#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// Counted objects and the three ways to know one: a Ref keeps it alive, a Weak asks whether it
// still lives, and a Tie ends with it. All objects belong to the game's one thread.
namespace engine {

// An error, described in a plain sentence. It ends the callback in which it happened, not the game.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& sentence);
  // What was being worked on, innermost first.
  const std::string& trail() const { return trail_; }

 private:
  std::string trail_;
};

// "engine::Label" for a Label: for log lines and for the class name of a scene.
std::string className(const std::type_info& type);
// Apart from Ref, so that using a Ref stays small enough to be inlined.
[[noreturn]] void throwMissing(const std::type_info& type);

class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  void retain() { ++references_; }
  void release() {
    if (--references_ == 0) delete this;
  }
  int references() const { return references_; }

  // Ends what was tied to this object so far: its timers, listeners and awaited replies.
  // The object itself lives on and can be tied to again.
  void cutTies();

 protected:
  virtual ~Object();

 private:
  friend class Witness;
  friend class Tie;

  int references_ = 1;
  std::shared_ptr<Object*> life_;  // made when the first Weak asks for it
  std::shared_ptr<Object*> ties_;  // made when the first Tie asks for it
};

// Keeps an object alive. Using an empty one throws an Error instead of reading a null pointer.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object_(object) {
    if (object_) object_->retain();
  }
  Ref(T& object) : Ref(&object) {}
  Ref(const Ref& other) : Ref(other.object_) {}
  Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(const Ref<U>& other) : Ref(other.get()) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(Ref<U>&& other) noexcept : object_(other.leave()) {}
  ~Ref() {
    if (object_) object_->release();
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }

  T* get() const { return object_; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!object_) throwMissing(typeid(T));
    return *object_;
  }
  explicit operator bool() const { return object_ != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.object_ == b.object_; }
  friend bool operator==(const Ref& a, const T* b) { return a.object_ == b; }

  // The same object as another class; empty when it isn't one.
  template <class U>
  Ref<U> as() const {
    return Ref<U>(dynamic_cast<U*>(object_));
  }

  // Takes over the reference that a new object is born with.
  static Ref adopt(T* born) {
    Ref ref;
    ref.object_ = born;
    return ref;
  }
  // Gives the reference away without letting go of the object.
  T* leave() { return std::exchange(object_, nullptr); }

 private:
  T* object_ = nullptr;
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
  return Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}

class Witness {
 protected:
  static std::shared_ptr<Object*> of(Object* object);
};

// Knows an object without keeping it alive.
template <class T>
class Weak : Witness {
 public:
  Weak() = default;
  Weak(T* object) : life_(of(object)) {}
  Weak(const Ref<T>& object) : Weak(object.get()) {}

  bool alive() const { return life_ && *life_; }
  explicit operator bool() const { return alive(); }
  Ref<T> lock() const { return Ref<T>(alive() ? static_cast<T*>(*life_) : nullptr); }
  Ref<T> operator->() const { return lock(); }

 private:
  std::shared_ptr<Object*> life_;
};

// Holds as long as the object lives and hasn't cut its ties. What waits for later (a timer, a
// listener, a reply) keeps one and stays silent once it has broken.
class Tie {
 public:
  Tie() = default;
  explicit Tie(Object& owner);
  bool holds() const { return owner_ && *owner_; }
  // The owner, kept alive while the callback runs; empty once the tie has broken.
  Ref<Object> owner() const { return Ref<Object>(holds() ? *owner_ : nullptr); }

 private:
  std::shared_ptr<Object*> owner_;
};

}  // namespace engine
