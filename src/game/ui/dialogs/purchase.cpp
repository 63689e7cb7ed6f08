#include "game/ui/dialogs/purchase.h"

#include "base/names/window_names.h"
#include "base/pictures/placing.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/widgets/controls.h"
#include "base/windows/add_layout.h"
#include "base/windows/features.h"
#include "base/windows/message_box.h"
#include "base/windows/tied.h"
#include "base/windows/toast.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/ready_window.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {
namespace {

// `looks` are params of the alert. `lacksCrystals` tells the shop what brought the player there.
void offerRecharge(const std::string& why, const Value& looks, bool lacksCrystals) {
  confirm(
      splitText(why, '\n'),
      [lacksCrystals] {
        openFeature(WindowName::vipRecharge, {{"windowState", lacksCrystals}});
      },
      looks);
}

bool isCovered(const Reward& part) { return part.id == 0 || ownedCount(part.id) >= part.count; }

// Whether the player can pay. If not, leads to where there is more.
bool hasEnough(const std::vector<Reward>& cost, const Value& looks) {
  const auto lacking = std::ranges::find_if_not(cost, isCovered);
  if (lacking == cost.end()) return true;
  if (lacking->id == CRYSTAL_ICON) {
    offerRecharge(tr("ZUANSHI_ABSENCE"), looks, true);
  } else if (lacking->id == MANA_ICON) {
    confirm(tr("JINBI_ABSENCE"), [] { openFeature(WindowName::goldenHand); });
  } else {
    toast(tr("COST_NOT_ENOUGH", lacking->name()));
  }
  return false;
}

const std::string& pictureOf(const Reward& part) {
  if (!part.picture.empty()) return part.picture;
  return part.id < 0 ? tables::asset->transparentIcon(part.id) : tables::item->icon(part.id);
}

// Several prices side by side would be too wide, so they stand in two lines.
void showCost(Node& place, const std::vector<Reward>& cost) {
  const size_t lines = cost.size() > 1 ? 2 : 1;
  Node& grid = place.add(make<Node>());
  const float height = place.contentSize().height, lineHeight = height / static_cast<float>(lines);
  float left = 0, right = 0;
  for (size_t i = 0; i < cost.size(); ++i) {
    PriceLabel& price = grid.add(make<PriceLabel>(pictureOf(cost[i])));
    price.setName("cost_" + std::to_string(i + 1));
    price.setStyle(isCovered(cost[i]) ? "value" : "bad");
    price.setFontSize(lines > 1 ? 22 : 28);
    price.setText(num2ThousandsStr(cost[i].count));
    const float icon = price.fontSize() * 1.55f + 6;
    price.setPosition(left + icon, height - (static_cast<float>(i % lines) + 0.5f) * lineHeight);
    right = std::max(right, price.bounds().right());
    if (i % lines == lines - 1) left = right + 16;
  }
  grid.setContentSize({right, height});
  grid.setAnchor(0.5f, 0.5f);
  grid.setPosition(middleOf(place));
  grid.setScale(std::min(1.0f, place.contentSize().width / right));
}

// Shows cost and goods below the text, which moves up.
void showSides(BaseWindow& box, const Deal& deal) {
  const Ref<Node> words = box.node("container");
  const Point foot = words->position();
  LayoutHost& sides = addLayout(*words->parent(), "windows/dialogs/deal");
  const Ref<Node> ground = sides.node("background");
  const float height = ground->contentSize().height;
  sides.setName("deal");
  sides.setAnchor(0.5f, 0);
  sides.setPosition(foot);
  heighten(box, height);
  words->setPosition(foot + Point{0, height});
  showCost(*sides.node("cost"), deal.cost);
  showRewards(*sides.node("brings"), deal.brings);
  if (!deal.cost.empty() && !deal.brings.empty()) return;
  sides.setShown({{"arrow", false}});
  Node& alone = *sides.node(deal.cost.empty() ? "brings" : "cost");
  alone.setPosition(ground->contentSize().width / 2, alone.position().y);
}

}  // namespace

void offer(Object& asker, Deal deal, std::function<void()> goOn) {
  std::erase_if(deal.cost, [](const Reward& part) { return part.count == 0; });
  std::erase_if(deal.brings,
                [](const Reward& part) { return part.id == 0 && part.picture.empty(); });
  const auto hasRoom = [deal] { return deal.comesByMail || checkBagRoom(deal.brings); };
  if (!hasRoom()) return;
  // The offer of more money gets the look of the question.
  Value looks{{"colorMode", deal.colorMode == 0 ? colorModeOf(asker) : deal.colorMode}};
  if (deal.settings.has("align")) looks.set("align", deal.settings["align"]);
  if (deal.checksFundsFirst && !hasEnough(deal.cost, looks)) return;
  Value params = looks;
  for (const auto& [name, value] : deal.settings.fields()) params.set(name, tied(asker, value));
  if (!deal.cost.empty() || !deal.brings.empty()) {
    params.set("addNewComponent",
               [deal](const Value& box) { showSides(*box.as<BaseWindow>(), deal); });
  }
  params.set("until", deal.until);
  const Value words = deal.words.isNothing() ? Value(tr("DEAL_QUESTION")) : deal.words;
  const auto pay = [deal, looks, hasRoom, goOn = std::move(goOn)] {
    if ((!deal.check || deal.check()) && hasRoom() && hasEnough(deal.cost, looks)) goOn();
  };
  const Value answer = tied(asker, pay);
  if (deal.window != "common_alert") {
    params.set("txt", words).set("rcallback", answer).set("rcallBefore", 0).set("title", tr("TIP"));
  }
  const Ref<BaseWindow> box = deal.window == "common_alert" ? confirm(words, answer, params)
                                                            : openWindow(deal.window, params);
  // Tomorrow it may cost less, or nothing.
  if (box) box->closeWhenStale();
}

bool checkFunds(const std::vector<Reward>& cost, int colorMode) {
  return hasEnough(cost, {{"colorMode", colorMode}});
}

int colorModeOf(const Object& asker) {
  const auto* window = dynamic_cast<const BaseWindow*>(&asker);
  return window ? window->colorMode() : 0;
}

int64_t packsThatFit(const Reward& pack) {
  return bagRoomFor(pack.id) / std::max<int64_t>(pack.count, 1);
}

bool checkBagRoom(const std::vector<Reward>& brings) {
  const auto fits = [](const Reward& part) { return packsThatFit(part) > 0; };
  if (brings.empty() || std::ranges::any_of(brings, fits)) return true;
  toast(tr("SHOP_BACKPACK_IS_FULL"));
  return false;
}

Reward coins(const std::string& money, int64_t count) {
  if (const std::optional<int> id = tables::asset->getIdByBackendName(money)) return {*id, count};
  if (money.ends_with(".png")) return {.count = count, .picture = money};
  return {.count = count,
          .picture = tables::ecoType->getEcoPath(money),
          .title = tables::ecoType->getDes(money)};
}

std::string priceText(const std::vector<Reward>& cost) {
  std::vector<std::string> parts;
  for (const Reward& part : cost) {
    std::string money = part.id > 0 ? "" : part.name();
    if (!money.empty()) money[0] = static_cast<char>(std::tolower(money[0]));
    if (part.count == 1 && money.ends_with('s')) money.pop_back();
    parts.push_back(part.id > 0 ? part.text() : num2ThousandsStr(part.count) + " " + money);
  }
  return joinText(parts, ", ");
}

void tellSoldOut(const std::string& why, int colorMode) {
  offerRecharge(withVipHint(why), {{"colorMode", colorMode}}, false);
}

std::string withVipHint(const std::string& text) {
  return selfPlayer().getVipLimit() > 0 ? text + "\n" + tr("HIGHER_VIP_ALLOWS_MORE") : text;
}

}  // namespace vyn
