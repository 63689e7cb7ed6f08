#include "engine/files/property_list.h"

#include "engine/core/fence.h"
#include "engine/core/text.h"
#include "engine/files/files.h"

namespace engine {
namespace {

// Goes through the tags from front to back.
class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {}

  Value document() {
    Tag tag = nextTag();
    while (tag.name != "plist") tag = nextTag();  // after the lines that name the format
    return value(nextTag());
  }

 private:
  struct Tag {
    std::string_view name;  // "dict", or "/dict" where it ends
    bool empty = false;     // <dict/>
  };

  [[noreturn]] void fail(const std::string& what) const {
    auto line =
        std::count(text_.begin(), text_.begin() + static_cast<std::ptrdiff_t>(at_), '\n') + 1;
    throw Error("line " + std::to_string(line) + ": " + what);
  }

  std::string_view until(std::string_view mark) {
    size_t end = text_.find(mark, at_);
    if (end == text_.npos) fail("a '" + std::string(mark) + "' is missing");
    std::string_view passed = text_.substr(at_, end - at_);
    at_ = end + mark.size();
    return passed;
  }

  Tag nextTag() {
    until("<");
    if (text_.substr(at_).starts_with("!--")) {
      until("-->");
      return nextTag();
    }
    std::string_view tag = until(">");
    bool empty = tag.ends_with('/');
    if (empty) tag.remove_suffix(1);
    return {tag.substr(0, tag.find_first_of(" \t\r\n")), empty};
  }

  std::string textOf(std::string_view tag) {
    std::string text = unescaped(until("<"));
    if (until(">") != "/" + std::string(tag))
      fail("the tag <" + std::string(tag) + "> isn't closed");
    return text;
  }

  static std::string unescaped(std::string_view raw) {
    static constexpr std::pair<std::string_view, char> marks[] = {
        {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};
    std::string text;
    while (!raw.empty()) {
      size_t length = 1;
      char letter = raw.front();
      for (auto [mark, meaning] : marks) {
        if (raw.starts_with(mark)) letter = meaning, length = mark.size();
      }
      text += letter;
      raw.remove_prefix(length);
    }
    return text;
  }

  Value value(const Tag& tag) {
    if (tag.name == "dict") return tag.empty ? Value::record() : record();
    if (tag.name == "array") return tag.empty ? Value::list() : list();
    if (tag.name == "true" || tag.name == "false") {
      if (!tag.empty) textOf(tag.name);
      return tag.name == "true";
    }
    std::string text = tag.empty ? "" : textOf(tag.name);
    if (tag.name == "string" || tag.name == "date" || tag.name == "data") return text;
    if (tag.name == "real") return toNumber(text).value_or(0);
    if (tag.name == "integer") return Value(toNumber(text).value_or(0)).integer();
    fail("unknown tag <" + std::string(tag.name) + ">");
  }

  Value record() {
    goDeeper();
    Value::Record fields;
    for (Tag tag = nextTag(); tag.name != "/dict"; tag = nextTag()) {
      if (tag.name != "key") fail("expected a <key>, not <" + std::string(tag.name) + ">");
      std::string key = textOf("key");
      fields.emplace_back(std::move(key), value(nextTag()));
    }
    --depth_;
    return Value::fromFields(std::move(fields));
  }

  Value list() {
    goDeeper();
    Value::List items;
    for (Tag tag = nextTag(); tag.name != "/array"; tag = nextTag()) items.push_back(value(tag));
    --depth_;
    return items;
  }

  void goDeeper() {
    if (++depth_ > 100) fail("nested more than 100 levels deep");
  }

  std::string_view text_;
  size_t at_ = 0;
  int depth_ = 0;
};

}  // namespace

Value parsePropertyList(std::string_view text) { return Reader(text).document(); }

Value readPropertyList(std::string_view path) {
  try {
    std::optional<std::string> text = files().read(path);
    if (!text) throw Error("the file is missing");
    return parsePropertyList(*text);
  } catch (const Error& error) {
    reportError(std::string(path) + ": " + error.what());
    return {};
  }
}

}  // namespace engine
