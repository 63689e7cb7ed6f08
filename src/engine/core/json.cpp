#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <charconv>
#include <cmath>

#include "engine/core/text.h"
#include "engine/core/value.h"

namespace engine {
namespace {

// Builds values bottom up: finished ones wait on a stack until their list or record ends.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
 public:
  bool Null() { return push({}); }
  bool Bool(bool value) { return push(value); }
  // The library's own way from digits to a number reads beyond its tables where one is tiny, such
  // as 0.000000000000000000000001e-325.
  bool RawNumber(const char* digits, rapidjson::SizeType size, bool) {
    const char* end = digits + size;
    int64_t whole = 0;
    const auto [stop, fault] = std::from_chars(digits, end, whole);
    if (fault == std::errc() && stop == end) return push(whole);
    const std::optional<double> number = toNumber({digits, size});
    return number && push(*number);
  }
  bool String(const char* text, rapidjson::SizeType size, bool) {
    return push(std::string_view(text, size));
  }
  bool Key(const char* text, rapidjson::SizeType size, bool) {
    names_.emplace_back(text, size);
    return true;
  }
  bool StartObject() { return ++depth_ <= deepest; }
  bool EndObject(rapidjson::SizeType size) {
    --depth_;
    Value::Record record;
    record.reserve(size);
    size_t name = names_.size() - size;
    for (size_t i = values_.size() - size; i < values_.size(); ++i, ++name) {
      record.emplace_back(std::move(names_[name]), std::move(values_[i]));
    }
    values_.resize(values_.size() - size);
    names_.resize(names_.size() - size);
    return push(Value::fromFields(std::move(record)));
  }
  bool StartArray() { return ++depth_ <= deepest; }
  bool EndArray(rapidjson::SizeType size) {
    --depth_;
    auto first = values_.end() - size;
    Value::List list(std::make_move_iterator(first), std::make_move_iterator(values_.end()));
    values_.erase(first, values_.end());
    return push(Value(std::move(list)));
  }

  Value result() { return std::move(values_.back()); }

 private:
  bool push(Value value) {
    values_.push_back(std::move(value));
    return true;
  }

  // Nothing sensible nests deeper, and every later walk through the value is recursive.
  static constexpr int deepest = 256;

  int depth_ = 0;
  std::vector<Value> values_;
  std::vector<std::string> names_;
};

template <class Writer>
void write(Writer& writer, const Value& value) {
  switch (value.type()) {
    case Value::Type::Boolean:
      writer.Bool(static_cast<bool>(value));
      break;
    case Value::Type::Integer:
      writer.Int64(value.integer());
      break;
    case Value::Type::Real: {
      double number = value.number();
      // A reader may take "5.0" for a fraction where a count was meant.
      bool isWhole = std::floor(number) == number && std::fabs(number) < 0x1p53;
      if (isWhole) {
        writer.Int64(static_cast<int64_t>(number));
      } else {
        if (std::isfinite(number)) {
          writer.Double(number);
        } else {
          writer.Null();
        }
      }
      break;
    }
    case Value::Type::Text:
      writer.String(value.view().data(), static_cast<rapidjson::SizeType>(value.view().size()));
      break;
    case Value::Type::List:
      writer.StartArray();
      for (const Value& item : value) write(writer, item);
      writer.EndArray();
      break;
    case Value::Type::Record:
      writer.StartObject();
      for (const auto& [name, field] : value.fields()) {
        if (field.isFunction() || field.object()) continue;
        writer.Key(name.data(), static_cast<rapidjson::SizeType>(name.size()));
        write(writer, field);
      }
      writer.EndObject();
      break;
    default:
      writer.Null();
  }
}

// An emoji may be escaped as a surrogate pair. Cutting a name between the two leaves a lone
// "\ud83d", and that one name would make the whole text unreadable.
std::string withoutLoneHalves(std::string text) {
  const auto halfAt = [&text](size_t at) {
    unsigned highByte = 0;
    if (at + 6 <= text.size() && text.compare(at, 2, "\\u") == 0) {
      std::from_chars(&text[at + 2], &text[at + 4], highByte, 16);
    }
    return highByte >= 0xD8 && highByte < 0xE0 ? highByte : 0;
  };
  for (size_t at = 0; (at = text.find('\\', at)) != text.npos;) {
    const unsigned half = halfAt(at);
    const bool isPair = half != 0 && half < 0xDC && halfAt(at + 6) >= 0xDC;
    if (half != 0 && !isPair) text.replace(at + 2, 4, "fffd");
    at += isPair ? 12 : 2;
  }
  return text;
}

}  // namespace

std::optional<Value> parseJson(std::string_view text) {
  std::string own(text);  // which the library unpacks texts in
  rapidjson::InsituStringStream stream(own.data());
  rapidjson::Reader reader;
  Builder builder;
  constexpr unsigned flags = rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag;
  if (reader.Parse<flags>(stream, builder)) return builder.result();
  const bool hasLoneHalf =
      reader.GetParseErrorCode() == rapidjson::kParseErrorStringUnicodeSurrogateInvalid;
  return hasLoneHalf ? parseJson(withoutLoneHalves(std::string(text))) : std::nullopt;
}

std::string toJson(const Value& value) {
  rapidjson::StringBuffer buffer;
  rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
  write(writer, value);
  return {buffer.GetString(), buffer.GetSize()};
}

}  // namespace engine
