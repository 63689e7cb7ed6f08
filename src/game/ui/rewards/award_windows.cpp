#include "game/ui/rewards/award_windows.h"

#include "base/models/events.h"
#include "base/node_limits.h"
#include "base/tables/attr.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "engine/core/text.h"
#include "engine/scene/action.h"
#include "engine/scene/input.h"
#include "engine/scene/keys.h"
#include "engine/scene/label.h"
#include "engine/widgets/list_view.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/gain_sound.h"
#include "game/ui/rewards/merge_duplicates.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr Color paleGold{255, 245, 157, 255}, lineOutline{43, 36, 64, 255};
constexpr RewardLine alertLine{{460, 80}, 64, {70, 40}, 26, paleGold, {125, 40}, true};
constexpr RewardLine onlyLine{{460, 100}, 96, {70, 50}, 26, paleGold, {141, 50}, true};

// If the server names no item, one of these amounts says what was gained.
Reward alertReward(const Value& award) {
  Reward reward{award["table_id"].toInt(), award["item_num"].integer()};
  if (award["spirit_id"].integer() > 0) reward.spirit = award;
  if (reward.id > 0) return reward;
  constexpr std::pair<const char*, int> amounts[] = {{"skin_fragment", SKIN_FRAGMENT_ICON},
                                                     {"exp", EXP_ICON},
                                                     {"charge", VIP_EXP_ICON},
                                                     {"lucky_star", LUCKY_STAR_ICON}};
  for (auto [field, icon] : amounts) {
    if (award[field].integer() > 0)
      return {icon, award["item_num"].integer(award[field].integer())};
  }
  reward.picture = tables::ecoType->getEcoPath(award["type"].text());
  for (const auto& [field, amount] : award.fields()) {
    if (reward.picture.empty()) reward.picture = tables::ecoType->getEcoPath(field);
  }
  if (const auto money = tables::asset->getIdByBackendName(award["type"].text());
      money && reward.picture.empty()) {
    reward.picture = tables::asset->transparentIcon(*money);
  }
  if (reward.id == -1) reward.id = 0;  // here -1 means any money, not crystals
  return reward;
}

// Its picture alone, a green arrow, wouldn't say what has grown.
bool isTeamExp(const Value& award) {
  // A hero or a piece of spirit equipment has experience of its own.
  const bool isThing = award["table_id"].toInt() > 0 || award["spirit_id"].integer() > 0;
  return !isThing && (award["exp"].integer() > 0 || award["type"].text() == "exp");
}

// "Attack + 12%": an inscription's only attribute.
std::string inscriptionText(int item) {
  const auto& attributes = tables::item->attrs(item);
  if (attributes.empty()) return "";
  const auto [id, value] = *attributes.begin();
  const AttrTable& table = *tables::attr;
  const double shown = std::abs(table.isPercent(id) ? std::floor(value * 100) : value);
  return table.name(id) + " + " + numberText(shown) + (table.suffix(id) == "%" ? "%" : "");
}

}  // namespace

void AlertAwardWindow::willOpen(const Value& params) {
  playSound("gain_window_sound");
  callback_ = params["callback"];
  isMarch_ = params["type"].text() == "march";
  showTitle(params["name"].text());
  tapWithKey(Key::Return, *node("close"));

  Value awards = params["awards"];
  for (const Value& spirit : params["spiritAwards"]) awards.add(spirit);
  awards_ = mergeDuplicates(awards);
  // The list is only as high as it needs to be, so that a few lines are centred.
  const Ref<ListView> list = node<ListView>("list_award");
  const Size room = list->contentSize();
  const float needed = static_cast<float>(awards_.size()) * lineHeight();
  list->setContentSize({room.width, std::min(room.height, needed)});
  list->setRows({.count = [this] { return awards_.size(); },
                 .length = [this](size_t) { return lineHeight(); },
                 .fill = [this](size_t index, const Ref<Node>&) { return makeLine(index); }});
  reveal_ = every(tables::misc->awardShowTime, [this] { showNextLine(); });
}

void AlertAwardWindow::showTitle(const std::string& name) {
  const std::string_view shown = name == tr("INSCRIPTION_MAKE_TITLE")   ? "title_make"
                                 : name == tr("INSCRIPTION_REDO_TITLE") ? "title_redo"
                                 : name.empty() || name == tr("ALERT_AWARD_NAME")
                                     ? "title_get_award"
                                     : "title_get_item";
  for (const char* title : {"title_get_award", "title_get_item", "title_make", "title_redo"}) {
    node(title)->setVisible(title == shown);
  }
  label("title_get_item")->setText(name);
}

float AlertAwardWindow::lineHeight() const {
  return (awards_.size() == 1 ? onlyLine : alertLine).size.height;
}

Ref<Node> AlertAwardWindow::makeLine(size_t index) {
  Ref<Node> line = awards_.size() == 1 ? makeOnlyLine(awards_[0])
                                       : makeRewardLine(alertReward(awards_[index]), alertLine);
  const Ref<Label> text = line->childByName("text").as<Label>();
  text->setOutline(lineOutline, 2);
  if (isTeamExp(awards_[index])) text->setText(tr("AWARD_TEAM_EXP") + " " + text->text());
  line->setAnchor(0.5f, 0.5f);
  line->setVisible(index < shown_);
  return line;
}

Ref<Node> AlertAwardWindow::makeOnlyLine(const Value& award) {
  Ref<Node> line = makeRewardLine(alertReward(award), onlyLine);
  node("list_award")->touch().setEnabled(false);
  const int item = award["table_id"].toInt();
  if (tables::item->inscriptId(item) == 0) return line;

  if (award["workType"] == Value(1)) showTitle(tr("INSCRIPTION_MAKE_TITLE"));
  if (award["workType"] == Value(2)) showTitle(tr("INSCRIPTION_REDO_TITLE"));
  constexpr Point half{0, 15};
  line->childByName("text")->setPosition(onlyLine.textAt + half);
  Label& attribute = line->add(make<Label>(inscriptionText(item), 22));
  attribute.setName("attribute");
  attribute.setTextColor(paleGold);
  attribute.setOutline(lineOutline, 2);
  attribute.setAnchor(0, 0.5f);
  attribute.setPosition(onlyLine.textAt - half);
  return line;
}

void AlertAwardWindow::showNextLine() {
  if (shown_ == 0) playGainSound(awards_[0]);
  // A line that is still out of view is made when it is scrolled in.
  if (Ref<Node> line = node<ListView>("list_award")->shown(shown_++)) {
    line->setVisible(true);
    line->setScale(0);
    line->run(sequence(scaleTo(0.1, 1.1f), scaleTo(0.1, 1)));
  }
  scrollToShown(0.2);
  if (shown_ == awards_.size()) reveal_.cancel();
}

// Until the last line that has popped up is in view.
void AlertAwardWindow::scrollToShown(double seconds) {
  const Ref<ListView> list = node<ListView>("list_award");
  const float end = static_cast<float>(shown_) * lineHeight();
  list->scrollTo(std::max(0.f, end - list->contentSize().height), seconds);
}

void AlertAwardWindow::didOpen(const Value&) {
  Node& skip = add(make<Node>(), 1000);
  skip.setName("skip");
  skip.setContentSize(director().visibleSize());
  skip.setPosition(fromWorld({0, 0}));
  const auto skipShow = [this, &skip] {
    skip.removeFromParent();
    showAllLines();
  };
  engine::onTap(skip, skipShow, {.scale = PressScale()});
  tapWithKey(Key::Return, skip);
  input().allowTaps();
}

void AlertAwardWindow::showAllLines() {
  reveal_.cancel();
  shown_ = awards_.size();
  node<ListView>("list_award")->refresh();
  scrollToShown(0);
}

void AlertAwardWindow::willClose(const Value&) {
  if (isMarch_) events().send({event::GOT_MARCH_AWARD, {}});
}

void AlertAwardWindow::didClose(const Value&) {
  callback_();
  dispatchEvent(event::ALERT_AWARD_CLOSE);
}

// -- The small panels

void RewardPanelWindow::willOpen(const Value& params) {
  playSound("ui_tips");
  if (style_.takesTouches) addBlockLayer({.color = {0, 0, 0, 0}});
  callback_ = params["callback"];
  constexpr size_t maxLines = 20;  // more than the stage is high
  const std::vector<Reward> all = style_.rewards(params);
  const auto rewards = firstOf(all, maxLines);
  const Size line = style_.line.size;
  const float height = static_cast<float>(rewards.size()) * line.height;
  const Size panel{line.width + 52, height + 84};
  setContentSize(panel);
  node("container")->setContentSize(panel);
  node("bg_line")->setPosition(panel.width / 2, height + 42);
  const Ref<Label> title = label("tips_txt");
  title->setPosition(panel.width / 2, height + 62);
  if (params.has("title")) title->setText(params["title"].text());
  if (auto color = convertHex2RGB(params["title_color"].text())) title->setTextColor(*color);

  float y = height;
  for (const Reward& reward : rewards) {
    y -= line.height;
    node("item_container")->add(makeRewardLine(reward, style_.line)).setPosition(0, y);
  }
}

void RewardPanelWindow::didClose(const Value&) { callback_(); }

namespace {

constexpr Color gold{255, 239, 148, 255};

// The picture of the money in an entry without an item. Its name is the type, or that of a field.
std::string moneyPicture(const Value& award) {
  constexpr std::pair<const char*, const char*> pictures[] = {
      {"energy", "images/tili.png"},
      {"crystal", "images/zuanshi.png"},
      {"mana", "images/jinbi.png"},
      {"march_coin", "images/icon/eco/march_coin.png"},
      {"exp", "images/icon/eco/exp.png"},
      {"guild_coin", "images/icon/eco/guild_coin.png"},
      {"arena_coin", "images/icon/eco/shell.png"},
      {"friendship_coin", "images/icon/eco/friendship_coin.png"},
      {"dust", "images/icon/eco/magic_dust.png"},
      {"liquid", "images/icon/eco/magic_liquid.png"},
      {"king_coin", "images/icon/eco/king_coin.png"},
      {"lucky_star", "images/icon/lucky_star_icon.png"},
      {"lucky_coin", "images/icon/lucky_coin.png"},
      {"spirit_stone", "images/icon/eco/spirit_stone.png"}};
  for (auto [field, picture] : pictures) {
    if (award[field].integer() > 0 || award["type"].text() == field) return picture;
  }
  return "";
}

std::vector<Reward> awardsIn(const Value& params) { return rewardsOf(params["awards"]); }

std::vector<Reward> giftAwardsIn(const Value& params) {
  std::vector<Reward> rewards = awardsIn(params);
  for (size_t i = 0; i < rewards.size(); ++i) {
    if (rewards[i].id > 0) continue;
    rewards[i] = {.count = rewards[i].count, .picture = moneyPicture(params["awards"][i])};
  }
  return rewards;
}

std::vector<Reward> tipsIn(const Value& params) {
  if (!params.has("gift_id")) return awardsIn(params);
  const int gift = params["gift_id"].toInt();
  std::vector<Reward> rewards = rewardsOfGift(gift);
  const auto guildCoin = tables::asset->getIdByBackendName("guild_coin");
  for (Reward& reward : rewards) {
    if (reward.id == guildCoin) reward.count += tables::gift->badgeByVip(gift, selfPlayer().vip);
  }
  return rewards;
}

struct CommonAwardWindow : RewardPanelWindow {
  CommonAwardWindow()
      : RewardPanelWindow({{{300, 70}, 60, {30, 35}, 18, gold, {75, 35}}, awardsIn}) {}
};
struct GiftAwardWindow : RewardPanelWindow {
  GiftAwardWindow()
      : RewardPanelWindow({{{290, 50}, 45, {27, 25}, 21, gold, {68, 25}}, giftAwardsIn}) {}
};
struct GiftTipsWindow : RewardPanelWindow {
  GiftTipsWindow()
      : RewardPanelWindow({{{290, 70}, 60, {35, 35}, 22, gold, {95, 35}}, tipsIn, false}) {}
};

}  // namespace

WINDOW(AlertAwardWindow)
WINDOW(CommonAwardWindow)
WINDOW(GiftAwardWindow)
WINDOW(GiftTipsWindow)

}  // namespace vyn
