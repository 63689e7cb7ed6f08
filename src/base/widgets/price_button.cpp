#include "base/widgets/price_button.h"

#include "base/models/events.h"
#include "base/registered.h"
#include "base/tables/gift.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "engine/files/files.h"
#include "engine/scene/input.h"
#include "engine/scene/layout_kind.h"
#include "engine/scene/shapes.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr float iconGap = 5;

std::optional<int64_t> inWallet(const std::string& money) {
  for (const Wallet& wallet : Registered<Wallet>::all()) {
    if (const std::optional<int64_t> amount = wallet.amount(money)) return amount;
  }
  return {};
}

// "Look ahead (2)" does the same as "Look ahead (3)", which may be tapped quickly.
std::string withoutNumbers(std::string text) {
  std::erase_if(text, [](unsigned char sign) { return std::isdigit(sign) || sign == ','; });
  return text;
}

}  // namespace

std::string pictureOfMoney(const std::string& money) {
  const std::string path =
      money.empty() || money.ends_with(".png") ? money : tables::ecoType->getEcoPath(money);
  if (path.empty() && !money.empty()) throw Error("unknown currency '" + money + "'");
  // A price in a hero's pieces shows the hero's face cut like a piece.
  constexpr std::string_view faces = "images/avatars/";
  if (!path.starts_with(faces)) return path;
  const std::string piece = std::string(faces) + "price/" + path.substr(faces.size());
  return files().exists(piece) ? piece : path;
}

PriceButton::PriceButton(std::string_view caption) : TextButton(caption) {}

Label& PriceButton::price() {
  if (!label_) {
    icon_ = make<Sprite>();
    icon_->setAnchor(0.5f, 0.5f);
    icon_->setVisible(false);
    addChild(icon_);
    label_ = make<Label>();
    label_->setName("price");
    label_->setStyle("caption");
    label_->setVisible(false);
    addChild(label_);
  }
  return *label_;
}

void PriceButton::setTitle(std::string_view text) {
  TextButton::setTitle(text);
  arrange();
}

void PriceButton::setContentSize(Size size) {
  usualFont_ = 0;
  TextButton::setContentSize(size);
  arrange();
}

void PriceButton::setMoney(const std::string& money) {
  price();
  money_ = money;
  if (const std::string path = pictureOfMoney(money); !path.empty()) icon_->setPicture(path);
}

void PriceButton::setPrice(int64_t price, std::optional<int64_t> owned) {
  price_ = price;
  owned_ = owned;
  this->price().setText(price == 0 ? tr("FREE") : sign_ + num2ThousandsStr(price));
  label_->setVisible(true);
  icon_->setVisible(price != 0 && !money_.empty());
  judge();
  arrange();
  if (std::exchange(isListening_, true)) return;
  listen(event::ECONOMY_AFTER, *this, [this](const Event&) { judge(); });
  // Energy regenerates without a reply.
  listen(event::TICK_UPDATE, *this, [this](const Event&) {
    if (isTooExpensive_) judge();
  });
}

void PriceButton::hidePrice() {
  if (!label_) return;
  price_ = 0;
  label_->setVisible(false);
  icon_->setVisible(false);
  judge();
  arrange();
}

// Grey like a disabled one, but it takes touches as before. One that is disabled stays so.
void PriceButton::judge() {
  const std::optional<int64_t> owned = owned_ ? owned_ : inWallet(money_);
  const bool isTooExpensive = owned && *owned < price_;
  if (isTooExpensive) {
    label_->setStyle("too_dear");
  } else {
    label_->setTextColor({});
  }
  if (isTooExpensive && isEnabled()) {
    const bool takesTouches = touch().isEnabled();
    setEnabled(false);
    touch().setEnabled(takesTouches);
  } else if (!isTooExpensive && isTooExpensive_ && touch().isEnabled()) {
    setEnabled(true);
  }
  isTooExpensive_ = isTooExpensive;
}

void PriceButton::arrange() {
  const bool hadPrice = usualFont_ > 0;
  if (!label_ || (!hadPrice && !label_->visible())) return;
  const Size size = contentSize();
  if (!hadPrice) usualFont_ = title().fontSize();
  const Point middle{size.width / 2, size.height / 2 + 3};  // the face lies above the button's lip
  const float room = size.width - 26;
  const bool hasPrice = label_->visible(), hasCaption = !title().text().empty();
  const bool isLow = size.height < 58 || size.width >= 4 * size.height;
  const bool isStacked = hasPrice && hasCaption && !isLow;
  const float half = std::max(std::round(size.height * 0.3f), 18.f);

  title().setFontSize(isStacked ? std::min(usualFont_, half) : usualFont_);
  title().setShrinkWidth(room);
  title().setPosition(middle);
  captionWidth_ = title().contentSize().width;
  if (!hasPrice) return;

  label_->setFontSize(isStacked ? half : usualFont_);
  const float side = std::round(label_->fontSize() * 1.3f);
  const float icon = icon_->visible() ? side + iconGap : 0;
  icon_->setContentSize({side, side});
  label_->setShrinkWidth((isStacked || !hasCaption ? room : room * 0.55f) - icon);
  const float price = icon + label_->contentSize().width;
  Point place{middle.x - price / 2, middle.y};  // the left end of the price
  if (isStacked) {
    const float step = size.height * 0.19f;
    title().setPosition(middle + Point{0, step});
    place.y -= step;
  } else if (hasCaption) {
    const float gap = usualFont_ / 2;
    title().setShrinkWidth(room - gap - price);
    captionWidth_ = title().contentSize().width;
    const float left = middle.x - (captionWidth_ + gap + price) / 2;
    title().setPosition(left + captionWidth_ / 2, middle.y);
    place.x = left + captionWidth_ + gap;
  }
  icon_->setPosition(place + Point{side / 2, 0});
  label_->setPosition(place.x + icon + label_->contentSize().width / 2, place.y);
}

std::string PriceButton::words() {
  const bool hasPrice = label_ && label_->visible();
  return withoutNumbers(title().text() + (hasPrice ? " for " + label_->text() : ""));
}

// The caption may have changed by its own name.
void PriceButton::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  if (label_ && title().contentSize().width != captionWidth_) arrange();
  TextButton::drawAll(canvas, toScreen, inherited);
  const std::string words = this->words();
  if (words != std::exchange(words_, words)) input().noteContentChange(*this);
}

OldPrice::OldPrice(const std::string& money) : PriceLabel(money) {
  setStyle("note");
  line_ = Ref<Node>(&add(make<ColorLayer>(color(), Size{0, 0})));
}

void OldPrice::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  const auto [width, height] = contentSize();
  line_->setColor(color());
  line_->setContentSize({width + 8, std::max(2.f, drawnFontSize() / 10)});
  line_->setPosition(-4, height / 2 - 2);
  PriceLabel::drawAll(canvas, toScreen, inherited);
}

static const LayoutKind textButtonKind(
    "textbutton", [](const std::string& caption) { return make<PriceButton>(caption); },
    {{"font", &TextButton::setFontSize},
     {"caption_name", [](Button& button, const Word& name) { button.title().setName(name.text); }},
     {"price", &PriceButton::setMoney},
     {"price_sign", &PriceButton::setPriceSign},
     {"price_name",
      [](PriceButton& button, const Word& name) { button.price().setName(name.text); }}},
    "button");

static const LayoutKind oldPriceKind(
    "oldprice", [](const std::string& money) { return make<OldPrice>(money); }, {}, "text");

}  // namespace vyn
