#include "base/windows/layout_host.h"

#include "base/assets/asset_loader.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "base/widgets/cell_list.h"
#include "base/widgets/price_button.h"
#include "base/widgets/tab_bar.h"
#include "base/windows/base_window.h"
#include "engine/core/fence.h"

namespace vyn {
namespace {

// "ffffffff,2": the outline's colour and width. Returns whether the text says both.
bool outline(Label& label, std::string_view written) {
  size_t comma = written.find(',');
  std::optional<Color> color = hex2color4b(written.substr(0, comma), true);
  double width = toNumber(written.substr(comma + 1)).value_or(0);
  if (!color || width <= 0) return false;
  label.setOutline(*color, static_cast<float>(width));
  return true;
}

std::string plainName(const std::type_info& type) {
  std::string name = className(type);
  return name.substr(name.rfind(':') + 1);
}

// Takes what stands before the next "$" off the front.
std::string_view takePart(std::string_view& rest) {
  const std::string_view part = rest.substr(0, rest.find('$'));
  rest.remove_prefix(std::min(part.size() + 1, rest.size()));
  return part;
}

void processText(Label& label, std::string_view rest) {
  std::string_view part = takePart(rest);
  if (part.find(',') != part.npos) {
    if (!outline(label, part)) return;
    part = takePart(rest);
  }
  if (part.find("shadow") != part.npos) label.setShadow();
}

std::string countdownText(const Countdown& options, int64_t left) {
  if (left == 0 && options.atZero == AtZero::Clear) return {};
  if (options.format) return options.format(left);
  const std::string time = formatDuration(static_cast<double>(left), options.style);
  return options.text.empty() ? time : tr(options.text, time);
}

void closeWindowAround(Node& node) {
  for (Ref<Node> above = node; above; above = above->parent()) {
    if (const Ref<BaseWindow> window = above.as<BaseWindow>()) return window->close();
  }
}

}  // namespace

Ref<CellList> LayoutHost::list(std::string_view name) const { return node<CellList>(name); }
Ref<TabBar> LayoutHost::tabs(std::string_view name) const { return node<TabBar>(name); }

Ref<Node> LayoutHost::nodeByName(std::string_view name) const {
  auto found = std::find_if(named_.rbegin(), named_.rend(),
                            [&](const Ref<Node>& node) { return node->name() == name; });
  return found == named_.rend() ? Ref<Node>() : *found;
}

Ref<Node> LayoutHost::needed(std::string_view name) const {
  if (Ref<Node> found = nodeByName(name)) return found;
  throw Error(this->name() + ": no node '" + std::string(name) + "'");
}

void LayoutHost::failAbout(std::string_view name, const std::type_info& found,
                           const std::type_info& wanted) const {
  throw Error(this->name() + ": node '" + std::string(name) + "' is a " + plainName(found) +
              ", not a " + plainName(wanted));
}

void LayoutHost::onTap(std::string_view name, std::function<void()> action, TapOptions options) {
  onTap(*node(name), std::move(action), std::move(options));
}

void LayoutHost::onTap(Node& node, std::function<void()> action, TapOptions options) {
  if (options.sound.empty()) options.sound = "ui_button_click";
  // What the action does may close the window on which it stands.
  auto kept = [this, action = std::move(action)] {
    const Ref<Node> alive = this;
    if (action) action();
  };
  engine::onTap(node, std::move(kept), std::move(options));
}

static std::string shownText(const Value& value) {
  return value.isNumber() && value.number() == std::floor(value.number())
             ? num2ThousandsStr(value.integer())
             : value.text();
}

void LayoutHost::setTexts(const Value& texts) {
  for (const auto& [name, text] : texts.fields()) {
    const Ref<Node> found = needed(name);
    const Ref<PriceButton> owner = found->parent().as<PriceButton>();
    if (const Ref<PriceButton> button = found.as<PriceButton>()) {
      button->setTitle(shownText(text));
    } else if (const Ref<Button> button = found.as<Button>()) {
      button->setTitle(shownText(text));
    } else if (owner && found.get() == &owner->price()) {
      if (!text.maybeNumber())
        throw Error(std::string(name) + " expects a price, not " + text.text());
      owner->setPrice(text.integer());
    } else {
      label(name)->setText(shownText(text));
    }
  }
}

void LayoutHost::setShown(std::initializer_list<std::pair<std::string_view, bool>> nodes) {
  for (const auto& [name, isShown] : nodes) node(name)->setVisible(isShown);
}

void LayoutHost::countdown(std::string_view name, int64_t end, Countdown options) {
  countdown(
      name, [end] { return end - serverTime().getServerTime(); }, std::move(options));
}

void LayoutHost::countdown(std::string_view name, std::function<int64_t()> secondsLeft,
                           Countdown options) {
  stopCountdown(name);
  const Ref<Label> time = label(name);
  auto step = [label = time.get(), options = std::move(options),
               hasRun = std::make_shared<bool>()](int64_t left) {
    const Ref<Label> alive = label;
    label->setText(countdownText(options, left));
    const bool hasEnded = std::exchange(*hasRun, left > 0) && left == 0;
    if (hasEnded && options.ended) options.ended();
    if (left == 0 && options.atZero == AtZero::Close) closeWindowAround(*label);
  };
  countdowns_[std::string(name)] = startCountdown(std::move(secondsLeft), *time, step);
}

void LayoutHost::stopCountdown(std::string_view name) {
  if (const auto running = countdowns_.find(name); running != countdowns_.end()) {
    running->second.cancel();
  }
}

bool LayoutHost::setupContentView(std::string_view path) {
  Ref<Node> layout = loadNodeFromJson(path);
  if (!layout) return false;
  removeContentView();
  contentView_ = layout;
  addChild(layout);
  parseChildren(*layout);
  // It stands on its middle, so that it grows and shrinks there.
  const Size size = layout->contentSize();
  layout->setAnchor(0.5f, 0.5f);
  layout->setPosition(size.width / 2, size.height / 2);
  if (Ref<Node> background = this->background()) setContentSize(background->contentSize());
  cascadeOpacityBelow();
  return true;
}

void LayoutHost::removeContentView() {
  if (contentView_) contentView_->removeFromParent();
  contentView_ = {};
  named_.clear();
}

void LayoutHost::parseChildren(const Node& parent) {
  for (const Ref<Node>& child : parent.children()) {
    if (child->name().find('$') != std::string::npos) processNodeType(*child);
    if (!child->name().empty()) named_.push_back(child);
    parseChildren(*child);
  }
}

void LayoutHost::processNodeType(Node& node) {
  std::string_view rest = node.name();
  std::string name(takePart(rest));
  const std::string_view type = takePart(rest);
  if (type == "Text") {
    if (auto* label = dynamic_cast<Label*>(&node)) processText(*label, rest);
  } else if (type == "sound_button") {
    onTap(node, {});
  }
  node.setName(std::move(name));
}

}  // namespace vyn
