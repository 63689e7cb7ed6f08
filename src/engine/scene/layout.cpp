#include "engine/scene/layout.h"

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

// A line that has been read, and is built again and again.
struct Line {
  std::string place;  // "windows/arena.layout:12", for messages
  const LayoutKind* kind = nullptr;
  std::string name, text;
  std::string settings;  // as written
  std::vector<LayoutSetting::Step> steps;
  bool hasPosition = false;
  std::vector<Line> children;
};

struct Layout {
  std::vector<Line> lines;
  bool isBeingBuilt = false;
};

struct Layouts {
  std::map<std::string, Layout, std::less<>> read;                 // by path
  std::optional<std::map<std::string, Line, std::less<>>> styles;  // by name, once they are read
  Translator translate;
};
Layouts& layouts() { return singleton<Layouts>(); }

const LayoutKind plainKind("node", [] { return make<Node>(); });
const LayoutKind includeKind("include", loadLayout);

const Line& styleNamed(std::string_view name);

void readSettings(Line& line, std::string_view written) {
  LayoutParser parser(written);
  size_t styled = 0;  // styles come first wherever they stand, so that own settings win
  for (std::string_view name = parser.word(); !name.empty(); name = parser.word()) {
    if (name == "style") {
      Line style;
      style.kind = line.kind;
      readSettings(style, styleNamed(parser.word()).settings);
      line.steps.insert(line.steps.begin() + static_cast<ptrdiff_t>(styled), style.steps.begin(),
                        style.steps.end());
      styled += style.steps.size();
      line.hasPosition |= style.hasPosition;
      continue;
    }
    const LayoutSetting& setting = line.kind->setting(name);
    try {
      line.steps.push_back(setting.read(parser));
    } catch (const Error& error) {
      throw Error(std::string(name) + " expects " + error.what());
    }
    line.hasPosition |= name == "at";
  }
}

// A label arranges its letters again for each setting, so it gets them after the last one.
void giveTextLast(Line& line) {
  line.steps.push_back([text = std::exchange(line.text, {})](Node& node) {
    dynamic_cast<Label&>(node).setText(LayoutSetting::shown(text));
  });
}

void readLine(Line& line, std::string_view written) {
  LayoutParser parser(written);
  std::string_view kind = parser.word();
  if (!parser.atText()) line.name = parser.word();
  if (line.name.empty()) throw Error("a name has to follow the kind of node");
  line.kind = &LayoutKind::named(kind);
  if (parser.atText()) {
    if (!line.kind->hasText()) throw Error("the kind " + std::string(kind) + " takes no text");
    parser.readAll(line.text);
  }
  line.settings = parser.rest();
  readSettings(line, line.settings);
  if (kind == "text" && !line.text.empty()) giveTextLast(line);
}

std::vector<Line> readLines(std::string_view path, std::string_view text,
                            const std::function<void(const Line&)>& understood = {}) {
  Line root;
  // The lines that the next one can belong to, with their indents.
  std::vector<std::pair<int, Line*>> above{{-1, &root}};
  for (int number = 1; !text.empty(); ++number) {
    std::string_view written = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(written.size() + 1, text.size()));
    size_t start = written.find_first_not_of(" \t\r");
    if (start == written.npos || written[start] == '#') continue;
    int indent = static_cast<int>(start);
    while (above.back().first >= indent) above.pop_back();
    Line& line = above.back().second->children.emplace_back();
    above.emplace_back(indent, &line);
    line.place = std::string(path) + ":" + std::to_string(number);
    line.kind = &plainKind;  // until the line names its kind
    try {
      readLine(line, written);
      if (understood) understood(line);
    } catch (const Error& error) {
      reportError(line.place + ": " + error.what(), "");
    }
  }
  return std::move(root.children);
}

const Line& styleNamed(std::string_view name) {
  auto& styles = layouts().styles;
  if (!styles) {
    constexpr std::string_view path = "styles.layout";
    styles.emplace();
    // One by one, since a style may build on those above it.
    readLines(path, files().read(path).value_or(""), [&](const Line& line) {
      if (!styles->emplace(line.name, line).second)
        throw Error("a style of this name is already defined");
    });
  }
  const auto found = styles->find(name);
  if (found == styles->end()) throw Error("unknown style \"" + std::string(name) + '"');
  return found->second;
}

// An error ends one step of one line, and the rest is built.
template <class Step>
void attempt(const Line& line, Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    reportError(line.place + ": " + error.what());
  }
}

Ref<Node> build(const Line& line, Node& parent) {
  Ref<Node> node;
  attempt(line, [&] { node = line.kind->make(line.text); });
  if (!node) node = make<Node>();
  node->setName(line.name);
  attempt(line, [&] { parent.addChild(node); });
  for (const auto& step : line.steps) attempt(line, [&] { step(*node); });
  if (!line.hasPosition) {
    Size space = parent.contentSize();
    node->setPosition(node->anchor().x * space.width, node->anchor().y * space.height);
  }
  for (const Line& child : line.children) build(child, *node);
  return node;
}

}  // namespace

Ref<Node> loadLayout(std::string_view path) {
  Trail here("layout", path);
  auto known = layouts().read.find(path);
  if (known == layouts().read.end()) {
    std::optional<std::string> text = files().read(path);
    if (!text) throw Error("the layout " + std::string(path) + " is missing");
    known = layouts().read.emplace(path, Layout{readLines(path, *text)}).first;
  }
  Layout& layout = known->second;
  if (layout.isBeingBuilt) throw Error("layout " + std::string(path) + " includes itself");

  Ref<Node> root = make<Node>();
  root->setContentSize(director().designSize());
  std::vector<Ref<Node>> nodes;
  layout.isBeingBuilt = true;
  for (const Line& line : layout.lines) nodes.push_back(build(line, *root));
  layout.isBeingBuilt = false;
  if (!nodes.empty()) root->setContentSize(nodes.front()->contentSize());
  return root;
}

void Node::setStyle(std::string_view name) {
  for (const auto& step : styleNamed(name).steps) step(*this);
}

void forgetLayouts() {
  layouts().read.clear();
  layouts().styles.reset();
}

void setLayoutTranslator(Translator translator) { layouts().translate = std::move(translator); }

std::string LayoutSetting::shown(const std::string& text) {
  const Translator& translate = layouts().translate;
  return text.starts_with('@') && translate ? translate(text.substr(1)) : text;
}

Ref<Node> LayoutKind::make(const std::string& text) const {
  return make_(LayoutSetting::shown(text));
}

}  // namespace engine
