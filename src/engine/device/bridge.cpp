#include "engine/device/bridge.h"

#include <algorithm>

#include "engine/core/service.h"

namespace engine {
namespace {

class NoBridge : public Bridge {
 public:
  std::optional<Value> call(const std::string&, const Value&) override { return std::nullopt; }
};

// "IZT" for "(IZLjava/lang/String;)V": one letter for each argument.
std::string kindsOf(std::string_view signature) {
  constexpr std::string_view text = "Ljava/lang/String;";
  std::string kinds;
  for (size_t i = 1; i < signature.find(')'); ++i) {
    bool isText = signature.substr(i).starts_with(text);
    kinds += isText ? 'T' : signature[i];
    if (isText) i += text.size() - 1;
  }
  return kinds;
}

// Only a record or a list is JSON. An account or a token is a text, also one that looks like a
// number.
Value handedBack(const std::string& argument) {
  if (argument.empty()) return {};
  const Value parsed = parseJson(argument).value_or(Value());
  return parsed.isRecord() || parsed.isList() ? parsed : Value(argument);
}

}  // namespace

Bridge& bridge() { return Service<Bridge>::get<NoBridge>(); }
void setBridge(std::unique_ptr<Bridge> other) { Service<Bridge>::set(std::move(other)); }

Value PhoneBridge::withNumberForFunction(const Value& argument) {
  if (!argument.isFunction()) return argument;
  functions_.push_back(argument);
  return functions_.size();
}

void PhoneBridge::callBack(int function, const std::string& argument) {
  mailbox_->slot()->post([this, function, argument] {
    auto place = static_cast<size_t>(function) - 1;
    if (place >= functions_.size())
      throw Error("the phone called a callback that was never passed to it");
    Value called = functions_[place];  // it may hand over more functions meanwhile
    called(handedBack(argument));
  });
}

std::optional<Value> AndroidBridge::call(const std::string& name, const Value& arguments) {
  auto method = std::ranges::find_if(methods_, [&](const Method& one) { return one.name == name; });
  if (method == methods_.end()) throw Error("the Android host has no method '" + name + "'");
  std::string kinds = kindsOf(method->signature);
  if (kinds.size() != arguments.size()) {
    throw Error(name + " takes " + std::to_string(kinds.size()) + " arguments, not " +
                std::to_string(arguments.size()));
  }
  std::vector<Value> passed;
  for (size_t i = 0; i < kinds.size(); ++i) {
    const Value& argument = arguments[i];
    switch (kinds[i]) {
      case 'T':
        passed.push_back(argument.text());
        break;
      case 'Z':
        passed.push_back(static_cast<bool>(argument));
        break;
      default:
        passed.push_back(withNumberForFunction(argument).integer());
    }
  }
  return invoke_(name, std::string(method->signature), passed);
}

std::optional<Value> IOSBridge::call(const std::string& method, const Value& arguments) {
  Value passed = Value::record();
  for (const auto& [name, value] : arguments.fields())
    passed.set(name, withNumberForFunction(value));
  return invoke_(method, passed);
}

}  // namespace engine
