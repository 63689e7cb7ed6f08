#pragma once

#include <cstdint>
#include <cstring>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// What travels: replies, window params, event fields. It holds what JSON can, and besides
// functions and game objects.
//
// Reading never fails. A missing field gives nothing, and nothing reads as 0, "" or an empty list;
// whether a field is there is a question of its own (has). A number that came as a text reads as
// that number, since servers send both.
//
// Copies are cheap and independent: lists and records are shared until one side changes.
//
// What a value gives by reference lives as long as the value. The compiler knows it (lifetimebound)
// and refuses to keep a part of a temporary one: for (... : reply()["list"]).
class Value {
 public:
  enum class Type : uint8_t {
    Nothing,
    Boolean,
    Integer,
    Real,
    ShortText,
    Text,
    List,
    Record,
    Function,
    Object
  };
  using List = std::vector<Value>;
  using Field = std::pair<std::string, Value>;
  using Record = std::vector<Field>;  // sorted by name, each name once
  using Function = std::function<Value(const Value& arguments)>;

  Value() noexcept : type_(Type::Nothing) {}
  Value(std::nullptr_t) noexcept : Value() {}
  Value(bool value) noexcept : type_(Type::Boolean) { put(int64_t{value}); }
  template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
  Value(T value) noexcept : type_(Type::Integer) {
    put(static_cast<int64_t>(value));
  }
  Value(double value) noexcept : type_(Type::Real) { put(value); }
  Value(std::string_view text);
  Value(const std::string& text) : Value(std::string_view(text)) {}
  Value(const char* text) : Value(std::string_view(text)) {}
  Value(List list);
  template <class T, std::enable_if_t<!std::is_same_v<T, Value>, int> = 0>
  Value(const std::vector<T>& items) : Value(List(items.begin(), items.end())) {}
  // {{"num", 1}, {"name", "Ann"}}; where a name comes twice the last one counts.
  Value(std::initializer_list<std::pair<std::string_view, Value>> fields);
  // Any callable that takes the arguments or nothing, and returns a value or nothing. A constructor
  // from a Function would take a Value too, which can be called itself.
  template <class F, std::enable_if_t<
                         std::is_invocable_v<F, const Value&> || std::is_invocable_v<F>, int> = 0>
  Value(F callable) : Value(fromFunction(wrap(std::move(callable)))) {}
  template <class T, std::enable_if_t<std::is_base_of_v<engine::Object, T>, int> = 0>
  Value(const Ref<T>& object) : Value(static_cast<engine::Object*>(object.get())) {}
  Value(engine::Object* object);

  Value(const Value& other) noexcept;
  Value(Value&& other) noexcept;
  Value& operator=(Value other) noexcept;
  ~Value() {
    if (shares()) letGo();
  }

  static Value list(std::initializer_list<Value> items = {}) { return Value(List(items)); }
  static Value record() { return fromFields({}); }
  // Takes fields in any order.
  static Value fromFields(Record fields);

  Type type() const { return type_ == Type::ShortText ? Type::Text : type_; }
  bool isNothing() const { return type_ == Type::Nothing; }
  bool isText() const { return type() == Type::Text; }
  bool isNumber() const { return type_ == Type::Integer || type_ == Type::Real; }
  bool isList() const { return type_ == Type::List; }
  bool isRecord() const { return type_ == Type::Record; }
  bool isFunction() const { return type_ == Type::Function; }
  // A yes or no that may be absent, and that servers also send as 1 or 0. Whether a number is there
  // at all is a question for has().
  explicit operator bool() const {
    return type_ > Type::Real || (type_ != Type::Nothing && whole() != 0);
  }

  // Numbers. A text must be a number as a whole; true is 1. Anything else gives `otherwise`.
  int64_t integer(int64_t otherwise = 0) const;
  // The same as an int, clamped to two billion either way, which leaves room to count on.
  int toInt(int otherwise = 0) const;
  double number(double otherwise = 0) const;
  // The number, or nothing where there is none.
  std::optional<double> maybeNumber() const;
  // Texts. A number gives its shortest decimal form.
  std::string text() const;
  // The text itself without a copy; empty for anything that isn't a text.
  std::string_view view() const [[clang::lifetimebound]];

  // Lists and records. Positions count from 0.
  size_t size() const;  // of items or fields; 0 for anything else
  bool empty() const { return size() == 0; }
  const Value& operator[](size_t position) const [[clang::lifetimebound]];
  const Value& operator[](int position) const [[clang::lifetimebound]] {
    return (*this)[static_cast<size_t>(position)];
  }
  const Value& operator[](std::string_view name) const [[clang::lifetimebound]];
  const Value& operator[](const char* name) const [[clang::lifetimebound]] {
    return (*this)[std::string_view(name)];
  }
  bool has(std::string_view name) const { return !(*this)[name].isNothing(); }
  const List& items() const [[clang::lifetimebound]];     // empty for anything that isn't a list
  const Record& fields() const [[clang::lifetimebound]];  // empty for anything that isn't a record
  List::const_iterator begin() const { return items().begin(); }
  List::const_iterator end() const { return items().end(); }
  // The items as plain numbers or texts.
  std::vector<int> integers() const;
  std::vector<std::string> texts() const;

  // Changes. An empty Value becomes a record by set() or edit(), and a list by add().
  Value& set(std::string_view name, Value value);  // Value() removes the field
  Value& edit(std::string_view name);  // the field to change in place, made when missing
  Value& edit(size_t position);        // the item to change in place
  Value& add(Value item);
  void remove(std::string_view name);
  void remove(size_t position);

  // Calls a function. Anything else does nothing, so an absent callback needs no test.
  Value operator()(const Value& arguments = {}) const;
  // The object as a T; empty when there is none or it is of another class.
  template <class T>
  Ref<T> as() const {
    return Ref<T>(dynamic_cast<T*>(object()));
  }
  engine::Object* object() const;

  // Equal numbers are equal whatever their kind; functions and objects by identity.
  friend bool operator==(const Value& a, const Value& b);

 private:
  struct Shared;
  template <class T>
  struct Holder;

  static constexpr size_t shortest = 14;

  bool shares() const { return type_ >= Type::Text; }
  void letGo() noexcept;
  template <class T>
  void put(T plain) noexcept {
    static_assert(sizeof(T) <= 8);
    std::memcpy(bytes_, &plain, sizeof(T));
  }
  template <class T>
  T take() const noexcept {
    T plain;
    std::memcpy(&plain, bytes_, sizeof(T));
    return plain;
  }
  int64_t whole() const { return take<int64_t>(); }
  template <class T>
  const T& held() const;
  template <class T>
  T& own();  // the content to change, copied first when others share it
  template <class T>
  void hold(T content, Type type);

  static Value fromFunction(Function function);
  static Function wrap(Function function) { return function; }
  template <class F>
  static Function wrap(F callable) {
    return [callable = std::move(callable)](const Value& arguments) mutable -> Value {
      (void)arguments;
      if constexpr (std::is_invocable_v<F, const Value&>) {
        if constexpr (std::is_void_v<std::invoke_result_t<F, const Value&>>) {
          callable(arguments);
          return {};
        } else {
          return callable(arguments);
        }
      } else if constexpr (std::is_void_v<std::invoke_result_t<F>>) {
        callable();
        return {};
      } else {
        return callable();
      }
    };
  }

  // A plain number, a pointer to what is shared, or a short text with its length in the last byte.
  alignas(8) char bytes_[15];
  Type type_;
};
static_assert(sizeof(Value) == 16);

// Returns nothing for a text that isn't JSON.
std::optional<Value> parseJson(std::string_view text);
// Functions and objects are left out.
std::string toJson(const Value& value);

}  // namespace engine
