#include "base/text/marked_text.h"

#include "base/console.h"
#include "base/text/colors.h"
#include "base/text/text.h"
#include "engine/device/host.h"
#include "engine/scene/action.h"
#include "engine/scene/clip.h"
#include "engine/scene/shapes.h"
#include "engine/scene/touch.h"

namespace vyn {
namespace {

// A piece between two braces: "#field#text", or a text alone.
struct Piece {
  std::string_view field, text;
};

Piece readPiece(std::string_view piece) {
  const size_t end = piece.starts_with('#') ? piece.find('#', 1) : piece.npos;
  if (end == piece.npos) return {{}, piece};
  return {piece.substr(1, end - 1), piece.substr(end + 1)};
}

std::vector<Piece> readPieces(std::string_view text) {
  std::vector<Piece> pieces;
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of("{}"), text.size());
    pieces.push_back(readPiece(text.substr(0, end)));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

// Nothing for a field that isn't a colour, which is logged.
std::optional<Color> readColor(std::string_view field) {
  const std::optional<Color> color = field.size() == 6 ? hex2color4b(field) : std::nullopt;
  if (!color) console("Wrong color params.");
  return color;
}

// Sets the nodes side by side on one line. The row is as high as the last of them.
class Row {
 public:
  explicit Row(float gap) : gap_(gap) {}
  void add(Ref<Node> node) {
    node->setAnchor(0, 0);
    node->setPosition(width_, 0);
    height_ = node->contentSize().height;
    width_ += node->contentSize().width + gap_;
    row_->addChild(std::move(node));
  }
  Ref<Node> finish(float extraHeight = 0) {
    row_->setContentSize(row_->children().empty() ? Size{} : Size{width_, height_ + extraHeight});
    return row_;
  }

 private:
  Ref<Node> row_ = make<Node>();
  float gap_, width_ = 0, height_ = 0;
};

Ref<Label> pieceLabel(const Piece& piece, Color color, float fontSize) {
  auto label = make<Label>(piece.text, fontSize);
  label->setTextColor(piece.field.empty() ? color : readColor(piece.field).value_or(color));
  return label;
}

// Pieces of one label, each in its colour.
class ColoredLetters {
 public:
  void add(std::string_view text, std::optional<Color> color) {
    const auto count = static_cast<size_t>(utf8len(text));
    if (color) runs_.push_back({letters_, count, *color});
    text_ += text;
    letters_ += count;
  }
  void show(Label& label) const {
    label.setText(text_);
    for (const Run& run : runs_) label.setLetterColor(run.first, run.count, run.color);
  }

 private:
  struct Run {
    size_t first, count;
    Color color;
  };
  std::string text_;
  size_t letters_ = 0;
  std::vector<Run> runs_;
};

}  // namespace

Ref<Node> createMultiColorTxt(std::string_view text, const RowStyle& style) {
  Row row(2);
  for (const Piece& piece : readPieces(text)) {
    Ref<Label> label = pieceLabel(piece, style.color, style.fontSize);
    if (style.shadow) label->setShadow({11, 11, 11, 150}, {1, -1}, 1);
    if (style.outline) label->setOutline(*style.outline, 2);
    row.add(label);
  }
  return row.finish(1);
}

Ref<Node> createMultiLineMultiColorTxt(std::string_view text, const RowStyle& style) {
  auto lines = splitText(text, '\n');
  Ref<Node> all = make<Node>();
  Size size;
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    Node& row = all->add(createMultiColorTxt(*line, style));
    row.setPosition(0, size.height);
    size = {std::max(size.width, row.contentSize().width),
            size.height + row.contentSize().height + 1};
  }
  all->setContentSize(size);
  return all;
}

Ref<Node> createUrlAndColorTxt(std::string_view text, Color color, float fontSize, float maxWidth) {
  Row row(0);
  for (const Piece& piece : readPieces(text)) {
    if (piece.field == "u") {
      row.add(createLinkLabel(std::string(piece.text), fontSize, {0, 73, 255}, {0, 73, 255}, 3,
                              [](const std::string& address) { host().openURL(address); }));
      continue;
    }
    const bool isParagraph = piece.field == "t";
    Ref<Label> label = pieceLabel(isParagraph ? Piece{{}, piece.text} : piece, color, fontSize);
    label->setWrapWidth(maxWidth);
    if (isParagraph) label->setContentSize({maxWidth, 0});
    row.add(label);
  }
  return row.finish();
}

Ref<Node> createLinkLabel(const std::string& text, float fontSize, Color textColor, Color lineColor,
                          float lineWidth, std::function<void(const std::string&)> tapped) {
  Ref<Node> link = make<Node>();
  Label& label = link->add(make<Label>(text, fontSize));
  label.setTextColor(textColor);
  label.setAnchor(0, 0);
  link->setContentSize(label.contentSize());
  link->add(make<DrawNode>(), 100)
      .addLine({0, 0}, {label.contentSize().width, 0}, lineWidth, lineColor);
  if (tapped) onTap(*link, [text, tapped = std::move(tapped)] { tapped(text); });
  return link;
}

void showColoredText(Label& label, std::string_view text) {
  ColoredLetters letters;
  for (const Piece& piece : readPieces(text)) {
    letters.add(piece.text, piece.field.empty() ? std::nullopt : readColor(piece.field));
  }
  letters.show(label);
}

void setColoredText(Label& label, std::string_view text) {
  ColoredLetters letters;
  std::vector<std::optional<Color>> open;
  size_t begin = 0;
  auto endPiece = [&](size_t end) {
    letters.add(text.substr(begin, end - begin), open.empty() ? std::nullopt : open.back());
    begin = end + 1;
  };
  // Without a whole mark the braces are part of the text.
  const size_t mark = text.find("{#");
  const bool isMarked = mark != text.npos && text.find('}', mark) != text.npos;
  for (size_t i = isMarked ? text.find_first_of("{}") : text.npos; i != text.npos;
       i = text.find_first_of("{}", begin)) {
    endPiece(i);
    if (text[i] == '}') {
      if (!open.empty()) open.pop_back();
      continue;
    }
    const size_t end = text.substr(begin).starts_with('#') ? text.find('#', begin + 1) : text.npos;
    open.push_back(end == text.npos ? std::nullopt
                                    : readColor(text.substr(begin + 1, end - begin - 1)));
    if (end != text.npos) begin = end + 1;
  }
  endPiece(text.size());
  letters.show(label);
}

Ref<Label> getColorlabel(const ColorLabel& look, std::string_view text) {
  Ref<Label> label = make<Label>("", look.size);
  label->setTextColor(look.color);
  label->setAlign(look.align, VerticalAlign::Middle);
  if (look.box.width > 0) label->setWrapWidth(look.box.width);
  if (look.box.height > 0) label->setContentSize(look.box);
  setColoredText(*label, text);
  return label;
}

Ref<Label> createAutoFixLabel(std::string_view text, Size box, Color color, float fontSize) {
  constexpr int smallest = 2, largest = 64;
  auto label = make<Label>(text, fontSize > 0 ? fontSize : largest);
  label->setTextColor(color);
  label->setWrapWidth(box.width);
  auto fits = [&](int size) {
    label->setFontSize(static_cast<float>(size));
    return label->contentSize().height <= box.height;
  };
  if (label->contentSize().height <= box.height) return label;
  if (!fits(smallest)) return {};
  int low = smallest, high = fontSize > 0 ? static_cast<int>(fontSize) : largest;
  while (high - low > 1) {
    const int middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  fits(low);
  return label;
}

std::optional<std::vector<TaggedPiece>> splitStrByPairTag(std::string_view text,
                                                          std::string_view open,
                                                          std::string_view close) {
  if (text.empty()) return std::nullopt;
  std::vector<TaggedPiece> pieces;
  auto add = [&](std::string_view piece, int type) {
    if (!piece.empty()) pieces.push_back({std::string(piece), type});
  };
  while (!text.empty()) {
    const size_t begin = text.find(open), end = text.find(close);
    if (begin == text.npos || end == text.npos) {
      add(text, ParseStrType::TEXT);
      break;
    }
    const size_t inside = begin + open.size();
    if (end < inside) return std::nullopt;
    add(text.substr(0, begin), ParseStrType::TEXT);
    add(text.substr(inside, end - inside), ParseStrType::MARK);
    text.remove_prefix(end + close.size());
  }
  return pieces;
}

float rollingWidthPerWorld(float fontSize) {
  // The width of three average letters.
  const Ref<Label> sample = make<Label>("ABCDEFGHIJKLMNopqrstuvwxyz1234567890", fontSize);
  return sample->contentSize().width / 12;
}

void addRollingWorld(Node& container, std::string_view text, double seconds, float fontSize) {
  const Size size = container.contentSize();
  Label& label = container.add(make<ClipNode>(size)).add(make<Label>(text, fontSize));
  label.setAnchor(0, 0.5f);
  label.setPosition(size.width, size.height / 2);
  const float way = std::round(size.width + label.contentSize().width);
  label.run(sequence(moveBy(seconds, {-way, 0}), removeSelf()));
}

}  // namespace vyn
