#include "base/phone/identity.h"
#include "base/pictures/effect.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/missions/mission_tables.h"
#include "game/social/friends/social_system.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// Welcome Back: for players who return after a long absence, and for those who called them back.
namespace vyn {
namespace {

constexpr const char* recallWindow = "activity_recall";

int targetOf(int mission) { return nth(tables::activityRecall->req(mission), 2); }

std::vector<ActivityCount> countsOfMissions() {
  const ActivityRecallTable& table = *tables::activityRecall;
  std::vector<ActivityCount> counts;
  for (int id : table.ids()) {
    counts.push_back({.place = "mission_info.counts." + std::to_string(id),
                      .deed = table.goal.deed(id),
                      .kind = table.goal.kind(id),
                      .id = table.goal.id(id),
                      .max = targetOf(id)});
  }
  return counts;
}

AwardSteps recallSteps(const ActivityFacts& facts) {
  const ActivityRecallTable& table = *tables::activityRecall;
  const bool hasReturned = facts["base_info"]["recall_time"].integer() > 0;
  AwardSteps steps;
  for (int id : table.getIds(hasReturned ? table.ForReturned : table.ForFriends)) {
    if (table.show(id) > facts.lev) continue;
    steps.push_back({.id = id,
                     .shop = recallWindow,
                     .text = table.desc(id),
                     .gifts = {table.gift(id)},
                     .progress = entryAt(facts["mission_info"]["counts"], id).integer(),
                     .target = targetOf(id),
                     .taken = entryAt(facts["mission_info"]["is_awarded"], id).integer(),
                     .afterwards = [id](Value& details) {
                       setField(details, "mission_info.is_awarded." + std::to_string(id), 1);
                     }});
  }
  return steps;
}

const Registered<Activity> welcomeBack{
    {.id = Activities::Recall,
     .details = {{"mission_info", {{"counts", Value::record()}, {"is_awarded", Value::record()}}}},
     .countsOfTable = countsOfMissions,
     .steps = recallSteps,
     .entries = {{.text = "RECALL_ENTER", .feature = recallWindow}}}};

class Recall : public EventModel {
 public:
  Recall() : EventModel(Activities::Recall) {}
  Detail<int64_t> recallTime{*this, "base_info.recall_time"};
  // Who has called the player back, once the player has said so.
  Detail<int64_t> recalledPlayer{*this, "base_info.recalled_player"};
  Request<int64_t> sure{
      *this, mid::RECALL_PLAYER_SURE, {"recalled_player"}, [this](Ask& ask, int64_t player) {
        ask.onOk([this, player](const Value&) {
          change([player](Value& info) { setField(info, "base_info.recalled_player", player); });
        });
      }};
};
MODEL(Recall)

// "activity_recall": what there is to see again, missions, and the question who called. A player
// who wasn't away sees only missions. The `callback` gets the activity's record at the end.
class ActivityRecallWindow : public BaseWindow {
  enum Page { Guide, Missions, Search };

 public:
  void willOpen(const Value& params) override {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
    callback_ = params["callback"];
    constexpr int welcoming = 10001001;
    node("card_container")
        ->addChild(make<EffectLoader>(tables::skinDynamic->path(welcoming), EffectLoader::HomeCard,
                                      0.76f * tables::skinDynamic->homeCardScale(welcoming)));
    onTap("rule_btn", [this] {
      openWindow("new_text_rule",
                 {{"title_name", "ACTIVITY_RECALL_RULE_TITLE"}, {"rule", "ACTIVITY_RECALL_RULE"}});
    });
    onTap("search_btn", [this] { search(); });
    tabs("pages")->setTabs({tr("RECALL_GUIDE"), tr("RECALL_MISSIONS"), tr("RECALL_SEARCH")},
                           [this](size_t page) {
                             page_ = static_cast<Page>(page);
                             showState();
                           });
    follow(recall_);
  }
  void willClose(const Value&) override { callback_(recall_.record()); }

  void showState() override {
    // In the next round, whoever had returned is like all others.
    const bool hasReturned = recall_.recallTime() > 0;
    if (!hasReturned) page_ = Missions;
    for (Page page : {Guide, Search}) tabs("pages")->setTabVisible(page, hasReturned);
    tabs("pages")->highlight(page_);
    countdown("down_time_txt", recall_.period().end, {.style = DurationStyle::ThreeUnits});
    setShown({{"guide", page_ == Guide},
              {"awards", page_ == Missions},
              {"search_container", page_ == Search}});
    showRedPoint(tabs("pages")->tab(Missions),
                 hasReadyStep(stepsOf(Activities::Recall, recallWindow)));
    if (page_ == Guide) showGuide();
    if (page_ == Missions) showMissions();
    if (page_ == Search) showSearch();
  }

 private:
  // -- Things to see again

  void showGuide() {
    constexpr int partners = 3, levelOfPartners = 100;
    std::vector<int> pages = tables::activityRecallGuide->ids();
    std::ranges::sort(pages);
    if (selfPlayer().lev < levelOfPartners) std::erase(pages, partners);
    list("guide")->show(pages, [this](LayoutHost& cell, int page) {
      cell.picture("bg_pos")->setPicture(tables::activityRecallGuide->bg(page));
      cell.picture("word")->setPicture(tables::activityRecallGuide->word(page));
      cell.onTap("container", [this, page] { goTo(page); });
    });
  }

  void goTo(int page) {
    constexpr int wren = 10001001;
    switch (page) {
      case 1:
        if (const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(wren)) {
          openWindow("hero_main", {{"heros", Value::list({hero})}, {"current", 1}});
        }
        return;
      case 2:
        return openFeature("library_bg");
      case 3:
        return openFeature("super_partner");
    }
  }

  // -- Missions

  void showMissions() {
    showClaims(*this, {.rows = [] { return claimsOf(Activities::Recall, recallWindow); },
                       .claim = [this](const Claim& row,
                                       Done done) { recall_.claim(row.id, std::move(done)); },
                       .list = "awards",
                       .decorate =
                           [](LayoutHost& cell, const Claim& row) {
                             cell.setShown({{"claim", !row.isClaimed},
                                            {"gauge", !row.isClaimed},
                                            {"taken", row.isClaimed}});
                           }});
  }

  // -- Who has called?

  void showSearch() {
    const int64_t confirmed = recall_.recalledPlayer();
    setShown({{"typed", confirmed <= 0},
              {"search_btn", confirmed <= 0},
              {"inputed_btn", confirmed > 0}});
    setTexts({{"edit_desc", confirmed > 0 ? std::to_string(confirmed) : ""}});
    Value::List shown;
    if (confirmed <= 0 && !found_.empty()) shown.push_back(found_);
    list("people")->show(shown, [this](LayoutHost& cell, const Value& person) {
      setPlayerInfoContainer(cell, person, {.region = "region_txt"});
      // The player's id contains the region as it was before any merger.
      if (person.has("region"))
        cell.setTexts({{"region_txt", regionText(person["region"].toInt())}});
      SocialSystem::setOnlineState(*cell.label("online_time_text"), person);
      cell.onTap("sure_btn", [this, id = person["player_id"].integer()] { recall_.sure(id); });
    });
  }

  // The last person found stays until somebody else is found. Players can't name themselves.
  void search() {
    selfPlayer().searchPlayer(
        {{"msg", node<EditBox>("typed")->text()}}, ifOk([this](const Value& reply) {
          const auto caller = std::ranges::find_if(reply.items(), [](const Value& person) {
            return person["player_id"].integer() != selfPlayer().playerID;
          });
          if (caller == reply.items().end()) return toast(tr("SEARCH_NONE_TEXT"));
          found_ = *caller;
          showState();
        }));
  }

  Recall& recall_ = model<Recall>();
  Page page_ = Guide;
  Value found_, callback_;
};
WINDOW(ActivityRecallWindow)

}  // namespace
}  // namespace vyn
