#include <cmath>

#include "base/data/lists.h"
#include "base/figures/hero_animation.h"
#include "base/tables/misc.h"
#include "base/widgets/frames.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/gauge.h"
#include "game/coop/occult/occult_rules.h"
#include "game/coop/occult/occult_tables.h"
#include "game/coop/occult/occult_windows.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

Point placeOnMap(int id) {
  return {static_cast<float>(tables::creatsCampaign->x(id)),
          static_cast<float>(tables::creatsCampaign->y(id))};
}

// A place and all before it. A path that leads back to the start ends there.
std::vector<int> wayBackFrom(int id) {
  std::vector<int> way;
  for (; id != 0 && !isInTable(way, id); id = tables::creatsCampaign->getParentCampaignId(id)) {
    way.push_back(id);
  }
  return way;
}

// The places that a member passes, without the first.
std::vector<int> wayBetween(int from, int to) {
  const auto leadsTo = [](int first, int second) {
    return isInTable(tables::creatsCampaign->unlockId(first), second);
  };
  if (leadsTo(from, to) || leadsTo(to, from)) return {to};
  const std::vector<int> back = wayBackFrom(from), ahead = wayBackFrom(to);
  const auto fork = std::ranges::find_first_of(back, ahead);
  if (fork == back.end()) return {to};
  std::vector<int> way(back.begin() + 1, fork + 1);
  way.insert(way.end(), std::make_reverse_iterator(std::ranges::find(ahead, *fork)), ahead.rend());
  return way;
}

std::string nameOfMember(const Value& playerID) {
  return inOneLine(model<Occult>().getPlayerInfoByID(playerID.integer())["player_name"].text());
}

std::string standingText(const Value& stat) {
  const int sent = stat["dispatched"].toInt();
  return sent > 0 ? tr("OCCULT_STANDING", stat["alive"].toInt(), sent) : tr("OCCULT_FRESH");
}

bool hasChest(int id) {
  return tables::creatsCampaign->specialReward(id) != 0 && model<Occult>().isCampaignPass(id) &&
         !model<Occult>().campaign(id)["is_awarded"];
}

// A face with the life that is left.
void showWounded(LayoutHost& cell, Hero& hero, const Value& status) {
  const double whole = std::max(1.0, hero.getTotalAttr(AttributeType::HP));
  const double life = status["hp"].number(whole) / whole;
  setAvatarBorder(hero, *cell.node("face"), {.gray = life <= 0, .hideHouse = true});
  cell.node<Gauge>("hp_bar")->setPercent(static_cast<float>(100 * std::clamp(life, 0.0, 1.0)));
}

}  // namespace

LayoutHost& addPiece(Node& parent, const char* layout, Point position) {
  BaseNode& piece = addLayout(parent, layout);
  piece.setPosition(position);
  return piece;
}

// -- The map

WINDOW(OccultSubMapWindow)

void OccultSubMapWindow::willOpen(const Value&) {
  const int chapter = occult_.chapter();
  addTopSidebar(*this, {.title = tables::creatsChapterSelect->chapterName(chapter),
                        .rule = "OCCULT_RULE",
                        .ruleTitle = "OCCULT_TITLE"});
  node<PageFrame>("background")->setBackdrop(tables::creatsChapterSelect->chapterMap(chapter));
  for (int id : tables::creatsCampaign->getCampaignIds(chapter, occult_.getRoomCampaignType())) {
    addPlace(id);
  }
  for (int64_t member : occult_.memberIDs()) addCompanion(member);
  addChat(occult_);
  countdown(
      "time",
      occult_.roomInfo["start_time"].integer() + std::llround(tables::misc->creatsCampaignDuration),
      {.style = DurationStyle::TwoUnits, .ended = [this] { occult_.getInfo(); }});
  onTap("btn_log", [this] {
    occult_.getCampaignLogList(
        ifOk([this](const Value& reply) { openWindow("occult_campaign_log", reply); }));
  });
  onTap("btn_exit",
        [this] { askPlayer(tr("OCCULT_EXIT_QUESTION"), [this] { occult_.exitRoom(); }); });
  follow(occult_);
}

// A team fight's outcome is fetched only now, so that the map doesn't end before it is watched.
void OccultSubMapWindow::didOpen(const Value&) {
  hasOpened_ = true;
  loadState(ifOk([this] {
    if (occult_.isDirectedToMap()) occult_.playStorys();
  }));
}

void OccultSubMapWindow::loadState(Done loaded) {
  if (hasOpened_) return occult_.getInfo(std::move(loaded));
  loaded();
}

void OccultSubMapWindow::addPlace(int id) {
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  LayoutHost& place = addPiece(*node("places"), "windows/occult/place", placeOnMap(id));
  place.setName(format("place_%d", places_.size() + 1));
  place.setAnchor(0.5f, 0.25f);
  place.setTexts({{"name", table.campaignName(id)}});
  if (const int modelID = table.model(id)) {
    HeroAnimation& guard = place.node("guard")->add(
        make<HeroAnimation>(0, modelID, tables::model->creatsUiScale(modelID)));
    guard.flipX(true);
    guard.idle();
  }
  onTap(place, [this, id] { visitPlace(id); });
  places_[id] = &place;
  for (int next : table.unlockId(id)) addPath(id, next);
}

// Stepping stones from one isle's edge to the next one's.
void OccultSubMapWindow::addPath(int from, int to) {
  constexpr float isle = 62, step = 27;
  const Point start = placeOnMap(from), span = placeOnMap(to) - start;
  const float length = std::hypot(span.x, span.y);
  Node& path = node("paths")->add(make<Node>());
  for (float gone = isle; gone < length - isle; gone += step) {
    path.add(make<Sprite>(tables::creatsChapterSelect->chapterLine(occult_.chapter())))
        .setPosition(start + span * (gone / length));
  }
  paths_.emplace(from, &path);
}

void OccultSubMapWindow::addCompanion(int64_t playerID) {
  const int place = occult_.positionOf(playerID);
  LayoutHost& token =
      addPiece(*node("tokens"), "windows/occult/token", standAt(place, tokens_.size()));
  token.setAnchor(0.5f, 0.5f);
  token.setShown({{"own", playerID == selfPlayer().playerID}});
  setAvatarClip(*token.node("face"), occult_.getPlayerInfoByID(playerID)["avatar_id"].toInt());
  tokens_.push_back({playerID, &token, place});
}

Point OccultSubMapWindow::standAt(int id, size_t token) const {
  const float fromMiddle =
      static_cast<float>(token) - static_cast<float>(occult_.memberIDs().size() - 1) / 2;
  return placeOnMap(id) + Point{fromMiddle * 46, -64};
}

void OccultSubMapWindow::showState() {
  for (const auto& [id, place] : places_) showPlace(*place, id);
  for (const auto& [from, path] : paths_) path->setOpacity(occult_.isCampaignPass(from) ? 255 : 80);
  const double percent = 100 * std::clamp(occult_.progress, 0.0, 1.0);
  setTexts({{"progress", format("%d%%", std::lround(percent))}});
  showCompanions();
  moveTokens();
}

void OccultSubMapWindow::showPlace(LayoutHost& place, int id) {
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  const Value& campaign = occult_.campaign(id);
  const bool isPassed = occult_.isCampaignPass(id);
  const bool isFought = std::ranges::any_of(
      campaign["fights"], [](const Value& fight) { return fight["player_id"].integer() != 0; });
  const std::string& icon = isPassed ? table.icon1(id) : table.icon(id);
  if (!icon.empty()) place.picture("icon")->setPicture(icon);
  place.setShown({{"icon", !icon.empty()},
                  {"guard", campaign && !isPassed},
                  {"lock", !campaign},
                  {"fought", isFought},
                  {"chest", hasChest(id)}});
}

void OccultSubMapWindow::showCompanions() {
  list("companions")->show(occult_.memberIDs(), [this](LayoutHost& card, int64_t id) {
    const Value& stat = occult_.heroStat[std::to_string(id)];
    const bool isOnline = stat["player_info"]["is_online"].toInt(1) == 1;
    setPlayerAvatar(
        *card.node("avatar"),
        {.avatarId = occult_.getPlayerInfoByID(id)["avatar_id"].toInt(), .isGray = !isOnline});
    card.setTexts({{"name", nameOfMember(id)},
                   {"heroes", isOnline ? standingText(stat["hero_stat"]) : tr("OCCULT_AWAY")}});
    card.onTap("card", [this, id] {
      occult_.getMemberStatInfo({{"player_id", id}}, ifOk([this](const Value& reply) {
                                  openWindow("occult_companion_info", reply);
                                }));
    });
  });
}

void OccultSubMapWindow::moveTokens() {
  for (size_t index = 0; index < tokens_.size(); ++index) {
    Token& token = tokens_[index];
    const int place = occult_.positionOf(token.playerID);
    if (place == token.place || !places_.contains(place)) continue;
    std::vector<Action> steps;
    for (int id : wayBetween(std::exchange(token.place, place), place)) {
      steps.push_back(ease(Ease::SineInOut, moveTo(0.45, standAt(id, index))));
    }
    token.node->stopActions();
    token.node->run(sequence(std::move(steps)));
  }
}

void OccultSubMapWindow::visitPlace(int id) {
  if (!occult_.campaign(id)) return toast(tr("OCCULT_NO_WAY"));
  const Value place{{"campaign_id", id}};
  // The push that announced the map's end may have been lost.
  const auto reload = [this] { occult_.getInfo(); };
  const Done arrived = occult_.applying(
      ifOk([this, place] { openWindow("occult_campaign_detail", place); }, reload));
  if (occult_.positionOf(selfPlayer().playerID) == id) {
    occult_.getCampaignInfo(place, arrived);
  } else {
    occult_.changePos(place, arrived);
  }
}

// -- A place

WINDOW(OccultCampaignDetailWindow)

void OccultCampaignDetailWindow::willOpen(const Value& params) {
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  id_ = params["campaign_id"].toInt();
  const int event = table.eventId(id_), gift = table.specialReward(id_);
  setTexts({{"title", table.campaignName(id_)},
            {"des", table.campaignDes(id_)},
            {"event_name", tr("OCCULT_WHEN_PASSED", tables::creatsEvent->eventDesc(event))},
            {"event_des", table.eventDes(id_).empty() ? tables::creatsEvent->eventContent(event)
                                                      : table.eventDes(id_)}});
  setShown({{"event", event != 0}, {"chest", gift != 0}});
  if (gift != 0) showRewards(*node("rewards"), rewardsOfGift(gift), {.align = 0});
  onTap("btn_award", [this] {
    occult_.getCampaignAward({{"campaign_id", id_}}, occult_.applying({}));
  });
  follow(occult_);
}

void OccultCampaignDetailWindow::showState() {
  list("fights")->showCount(
      tables::creatsCampaign->getFightIds(id_).size(),
      [this](LayoutHost& row, size_t index) { showFight(row, static_cast<int>(index) + 1); });
  button("btn_award")->setEnabled(hasChest(id_));
  setTexts(
      {{"btn_award", tr(occult_.campaign(id_)["is_awarded"] ? "OCCULT_TAKEN" : "OCCULT_TAKE")}});
}

void OccultCampaignDetailWindow::showFight(LayoutHost& row, int subID) {
  const Value &campaign = occult_.campaign(id_), &fight = campaign["fights"][subID - 1];
  const bool isWon = campaign["is_win"][subID - 1].toInt() != 0;
  const int64_t fighter = fight["player_id"].integer();
  const bool isTaken = !isWon && fighter != 0 && fighter != selfPlayer().playerID;
  row.setShown({{"won", isWon}, {"taken", isTaken}, {"ways", !isWon && !isTaken}});
  row.setTexts({{"taken", tr("OCCULT_FIGHTING", nameOfMember(fighter))}});
  for (float x = 0; const Value& entry : occultMonsters(id_, subID, fight["monster_status"])) {
    Hero& monster = *entry.as<Hero>();
    LayoutHost& face = addPiece(*row.node("monsters"), "windows/occult/face", {x, 0});
    showWounded(face, monster, monster.notes["healthStatus"]);
    x += face.contentSize().width;
  }
  row.onTap("btn_single", [this, subID] { fightAlone(subID); });
  row.onTap("btn_team", [this, subID] {
    occult_.teamFightInvite({{"campaign_id", id_}, {"sub_id", subID}},
                            ifOk([this] { openWindow("occult_cooperate_waiting"); }));
  });
}

void OccultCampaignDetailWindow::fightAlone(int subID) {
  const Value fight{{"campaignType", CampaignType::OCCULT},
                    {"campaignID", id_},
                    {"battleID", tables::creatsCampaign->getFightId(id_, subID)},
                    {"sub_id", subID},
                    {"chapter_id", occult_.chapter()}};
  occult_.prepareSingleFight(
      {{"campaign_id", id_}, {"sub_id", subID}},
      occult_.applying(ifOk([this, fight] { openWindow("occult_select_team", fight); })));
}

namespace {

// "occult_companion_info" {player_id, heros, hero_status}: whom a member has sent onto the map.
class OccultCompanionInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts(
        {{"title", nameOfMember(params["player_id"])},
         {"sent", tr("OCCULT_SENT", params["heros"].size(), model<Occult>().dispatchLimit())}});
    list("heroes")->show(params["heros"].items(), [wounds = params["hero_status"]](
                                                      LayoutHost& cell, const Value& record) {
      showWounded(cell, *Hero::from(record), wounds[record["partner_id"].text()]);
    });
  }
};
WINDOW(OccultCompanionInfoWindow)

// "occult_campaign_log" {log_list: [{id, player_id, campaign_id}]}, the latest first.
class OccultCampaignLogWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    list("lines")->show(params["log_list"].items(), [](LayoutHost& row, const Value& line) {
      const CreatsDiaryTable& diary = *tables::creatsDiary;
      const int id = line["id"].toInt(), place = line["campaign_id"].toInt();
      row.label("kind")->setStyle(diary.logType(id) == 1 ? "good" : "bad");
      row.setTexts(
          {{"kind", diary.logDes(id)},
           {"text", id == diary.Passed ? tables::creatsCampaign->logDes(place)
                                       : format(diary.content(id), nameOfMember(line["player_id"]),
                                                tables::creatsCampaign->campaignName(place))}});
    });
  }
};
WINDOW(OccultCampaignLogWindow)

}  // namespace
}  // namespace vyn
