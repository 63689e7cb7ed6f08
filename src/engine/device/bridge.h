#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/background.h"
#include "engine/core/value.h"

namespace engine {

// What only the phone's own side can do: accounts, the store, tracking, sharing. Callers look at
// the platform first, since each phone has methods of its own.
class Bridge {
 public:
  virtual ~Bridge() = default;
  // Android takes a list in the method's order, iOS a record; functions in it are called later, on
  // the game's thread. Returns the result, or nothing when the method is missing or failed.
  virtual std::optional<Value> call(const std::string& method, const Value& arguments = {}) = 0;
};

// A desktop has none, so that every call fails.
Bridge& bridge();
void setBridge(std::unique_ptr<Bridge> other);

// What both phones share. Functions are passed as numbers.
class PhoneBridge : public Bridge {
 public:
  ~PhoneBridge() override { mailbox_->close(); }
  // The phone's side calls a function by its number, from any thread. The argument is a record or a
  // list as JSON, a plain text, or empty.
  void callBack(int function, const std::string& argument);

 protected:
  Value withNumberForFunction(const Value& argument);

 private:
  Ref<Mailbox> mailbox_ = make<Mailbox>();
  std::vector<Value> functions_;
};

// Static methods of the host activity, called through `invoke`, which the phone's main provides.
class AndroidBridge : public PhoneBridge {
 public:
  // Types in the host's notation: "(IZLjava/lang/String;)V".
  struct Method {
    std::string_view name, signature;
  };
  using Invoke =
      std::function<std::optional<Value>(const std::string& method, const std::string& signature,
                                         const std::vector<Value>& arguments)>;
  AndroidBridge(std::vector<Method> methods, Invoke invoke)
      : methods_(std::move(methods)), invoke_(std::move(invoke)) {}
  std::optional<Value> call(const std::string& method, const Value& arguments) override;

 private:
  std::vector<Method> methods_;
  Invoke invoke_;
};

// Class methods that take one record.
class IOSBridge : public PhoneBridge {
 public:
  using Invoke =
      std::function<std::optional<Value>(const std::string& method, const Value& arguments)>;
  explicit IOSBridge(Invoke invoke) : invoke_(std::move(invoke)) {}
  std::optional<Value> call(const std::string& method, const Value& arguments) override;

 private:
  Invoke invoke_;
};

}  // namespace engine
