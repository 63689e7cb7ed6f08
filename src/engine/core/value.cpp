#include "engine/core/value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/core/text.h"

namespace engine {

struct Value::Shared {
  int holders = 1;
  virtual ~Shared() = default;
};

template <class T>
struct Value::Holder : Value::Shared {
  explicit Holder(T first) : content(std::move(first)) {}
  T content;
};

template <class T>
void Value::hold(T content, Type type) {
  put(static_cast<Shared*>(new Holder<T>(std::move(content))));
  type_ = type;
}

template <class T>
const T& Value::held() const {
  return static_cast<const Holder<T>*>(take<Shared*>())->content;
}

template <class T>
T& Value::own() {
  auto* mine = static_cast<Holder<T>*>(take<Shared*>());
  if (mine->holders > 1) {
    auto* copy = new Holder<T>(mine->content);
    --mine->holders;
    put(static_cast<Shared*>(copy));
    mine = copy;
  }
  return mine->content;
}

void Value::letGo() noexcept {
  auto* shared = take<Shared*>();
  if (--shared->holders == 0) delete shared;
}

Value::Value(std::string_view text) {
  if (text.size() <= shortest) {
    std::ranges::copy(text, bytes_);
    bytes_[shortest] = static_cast<char>(text.size());
    type_ = Type::ShortText;
  } else {
    hold(std::string(text), Type::Text);
  }
}

Value::Value(List list) { hold(std::move(list), Type::List); }

Value::Value(std::initializer_list<std::pair<std::string_view, Value>> fields) : Value() {
  Record record;
  record.reserve(fields.size());
  for (const auto& [name, value] : fields) {
    record.emplace_back(std::string(name), value);
  }
  *this = fromFields(std::move(record));
}

Value::Value(engine::Object* object) : Value() {
  if (object) hold(Ref<engine::Object>(object), Type::Object);
}

Value::Value(const Value& other) noexcept : type_(other.type_) {
  std::memcpy(bytes_, other.bytes_, sizeof(bytes_));
  if (shares()) ++take<Shared*>()->holders;
}

Value::Value(Value&& other) noexcept : type_(other.type_) {
  std::memcpy(bytes_, other.bytes_, sizeof(bytes_));
  other.type_ = Type::Nothing;
}

Value& Value::operator=(Value other) noexcept {
  std::swap(bytes_, other.bytes_);
  std::swap(type_, other.type_);
  return *this;
}

Value Value::fromFunction(Function function) {
  Value made;
  if (function) made.hold(std::move(function), Type::Function);
  return made;
}

Value Value::fromFields(Record fields) {
  auto byName = [](const Field& a, const Field& b) { return a.first < b.first; };
  if (!std::is_sorted(fields.begin(), fields.end(), byName)) {
    std::ranges::stable_sort(fields, byName);
  }
  // Of equal names the last one counts; a field without a value isn't there.
  size_t kept = 0;
  for (size_t i = 0; i < fields.size(); ++i) {
    bool last = i + 1 == fields.size() || fields[i + 1].first != fields[i].first;
    if (!last || fields[i].second.isNothing()) continue;
    if (kept != i) fields[kept] = std::move(fields[i]);
    ++kept;
  }
  fields.resize(kept);
  Value value;
  value.hold(std::move(fields), Type::Record);
  return value;
}

std::optional<double> Value::maybeNumber() const {
  switch (type_) {
    case Type::Boolean:
    case Type::Integer:
      return static_cast<double>(whole());
    case Type::Real:
      return take<double>();
    case Type::ShortText:
    case Type::Text:
      return toNumber(view());
    default:
      return std::nullopt;
  }
}

double Value::number(double otherwise) const { return maybeNumber().value_or(otherwise); }

int64_t Value::integer(int64_t otherwise) const {
  if (type_ == Type::Integer || type_ == Type::Boolean) return whole();
  if (isText()) {
    std::string_view text = view();
    int64_t exact = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), exact);
    if (error == std::errc() && end == text.data() + text.size()) return exact;
  }
  std::optional<double> number = maybeNumber();
  if (!number || std::isnan(*number)) return otherwise;
  constexpr double max = 9223372036854774784.0;  // the largest double below 2^63
  return static_cast<int64_t>(std::clamp(*number, -max, max));
}

int Value::toInt(int otherwise) const {
  constexpr int64_t max = 2'000'000'000;
  return maybeNumber() ? static_cast<int>(std::clamp(integer(otherwise), -max, max)) : otherwise;
}

std::string Value::text() const {
  switch (type_) {
    case Type::Integer:
      return std::to_string(whole());
    case Type::Real:
      return numberText(take<double>());
    default:
      return std::string(view());
  }
}

std::string_view Value::view() const {
  if (type_ == Type::ShortText) return {bytes_, static_cast<size_t>(bytes_[shortest])};
  if (type_ == Type::Text) return held<std::string>();
  return {};
}

const Value::List& Value::items() const {
  static const List none;
  return isList() ? held<List>() : none;
}

const Value::Record& Value::fields() const {
  static const Record none;
  return isRecord() ? held<Record>() : none;
}

size_t Value::size() const { return isRecord() ? fields().size() : items().size(); }

namespace {

const Value nothing;

template <class Fields>
auto placeOf(Fields& fields, std::string_view name) {
  return std::lower_bound(fields.begin(), fields.end(), name,
                          [](const Value::Field& field, std::string_view wanted) {
                            return std::string_view(field.first) < wanted;
                          });
}

}  // namespace

const Value& Value::operator[](size_t position) const {
  const List& list = items();
  return position < list.size() ? list[position] : nothing;
}

const Value& Value::operator[](std::string_view name) const {
  const Record& record = fields();
  auto place = placeOf(record, name);
  return place != record.end() && place->first == name ? place->second : nothing;
}

std::vector<int> Value::integers() const {
  std::vector<int> numbers;
  numbers.reserve(items().size());
  for (const Value& item : items()) numbers.push_back(item.toInt());
  return numbers;
}

std::vector<std::string> Value::texts() const {
  std::vector<std::string> texts;
  texts.reserve(items().size());
  for (const Value& item : items()) texts.push_back(item.text());
  return texts;
}

// A server that knows only one kind of container writes an empty map as a list, or the other way
// round. So what is empty becomes what it is used as.
Value& Value::edit(std::string_view name) {
  if (isNothing() || (isList() && empty())) *this = record();
  if (!isRecord())
    throw Error("can't set the field '" + std::string(name) + "': the value isn't a record");
  Record& record = own<Record>();
  auto place = placeOf(record, name);
  if (place == record.end() || place->first != name) {
    place = record.emplace(place, std::string(name), Value());
  }
  return place->second;
}

Value& Value::edit(size_t position) {
  if (position >= items().size())
    throw Error("index " + std::to_string(position) + " is out of range: the list has " +
                std::to_string(items().size()) + " items");
  return own<List>()[position];
}

Value& Value::set(std::string_view name, Value value) {
  if (value.isNothing()) {
    remove(name);
  } else if (value.isList() || value.isRecord() || (*this)[name] != value) {
    edit(name) = std::move(value);  // which copies a shared record
  }
  return *this;
}

Value& Value::add(Value item) {
  if (isNothing() || (isRecord() && empty())) *this = list();
  if (!isList()) throw Error("can't add an item: the value isn't a list");
  own<List>().push_back(std::move(item));
  return *this;
}

void Value::remove(std::string_view name) {
  if (!isRecord()) return;
  Record& record = own<Record>();
  auto place = placeOf(record, name);
  if (place != record.end() && place->first == name) record.erase(place);
}

void Value::remove(size_t position) {
  if (position >= items().size()) return;
  List& list = own<List>();
  list.erase(list.begin() + static_cast<std::ptrdiff_t>(position));
}

Value Value::operator()(const Value& arguments) const {
  if (!isFunction()) return {};
  Value self = *this;  // the call may drop the last holder
  return self.held<Function>()(arguments);
}

engine::Object* Value::object() const {
  return type_ == Type::Object ? held<Ref<engine::Object>>().get() : nullptr;
}

bool operator==(const Value& a, const Value& b) {
  if (a.type_ == Value::Type::Integer && b.type_ == Value::Type::Integer)
    return a.whole() == b.whole();
  if (a.isNumber() && b.isNumber()) return a.number() == b.number();
  if (a.type() != b.type()) return false;
  switch (a.type()) {
    case Value::Type::Nothing:
      return true;
    case Value::Type::Boolean:
      return a.whole() == b.whole();
    case Value::Type::Text:
      return a.view() == b.view();
    // Unchanged copies share their content, so comparing addresses is enough.
    case Value::Type::List:
      return &a.items() == &b.items() || a.items() == b.items();
    case Value::Type::Record:
      return &a.fields() == &b.fields() || a.fields() == b.fields();
    case Value::Type::Object:
      return a.object() == b.object();
    default:
      return a.take<Value::Shared*>() == b.take<Value::Shared*>();
  }
}

}  // namespace engine
