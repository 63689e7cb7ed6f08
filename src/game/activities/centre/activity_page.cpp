#include "game/activities/centre/activity_page.h"

#include "base/tables/gift.h"
#include "base/time/period.h"
#include "base/windows/add_layout.h"
#include "base/windows/tied.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_centre.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_time.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/draws/event_draw.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/event.h"

namespace vyn {
namespace {

// What the page shows. Its timers and listeners end with it.
class PageView : public BaseNode {
 public:
  PageView(int activity, bool hasPicture) : activity_(activity) {
    loadRes("windows/activities/centre/page");
    setName("page");
    const ActivitiesTable& table = *tables::activities;
    setTexts({{"name", table.name(activity)},
              {"subtitle", table.title(activity)},
              {"rules", table.desc(activity)}});
    if (hasPicture) showPicture();
    update();
    scrollToOpenAward(*list("awards"), activity);
    listen(event::MAIN_TOP_ACTIVITIES, *this, [this](const Event&) { update(); });
    activityList().onChange(*this, [this] { update(); });
    // Updates together with the mark in the list.
    listen(event::MAIN_SCENE_BOTTOM_NOTIFY, *this, [this](const Event&) { markEntries(); });
  }

  void update() {
    const Value record = activityList().getActivityInfo(activity_);
    if (!record) return;
    const ActivityTime time = ActivityTime::of(record);
    showTime(time);
    isOver_ = time.isFinished();
    showStatus(record["details"]);
    const bool hasFoot = showEntries(record) || !label("status")->text().empty();
    const bool hasAwards = !stepsOf(activity_).empty();
    drawTogether(0);
    const float room = arrange(hasAwards, hasFoot);
    showAwardList(*this, activity_, [this] { changed(); });
    const float free = room - (hasAwards ? list("awards")->length() : 0);
    constexpr float max = 180;  // or the panel would be small beside its picture
    drawTogether(std::clamp(free, 0.f, max) / 2);
  }

 private:
  // An event's own picture has a small animation on top.
  void showPicture() {
    Node& shown = *picture("picture");
    picture("picture")->setPicture(ActivityPage::pictureOf(activity_));
    const std::string moving = format("skeletons/events/%d", activity_);
    if (!tables::activities->res(activity_).empty() || !files().exists(moving + ".atlas")) return;
    Skeleton& figure = shown.add(make<Skeleton>(moving));
    figure.setPosition(shown.contentSize().width / 2, shown.contentSize().height / 2);
    figure.play("texiao", true);
  }

  void changed() {
    update();
    withActivityCentre([this](ActivityCentre& centre) { centre.updateRightCell(activity_); });
  }

  void showTime(const ActivityTime& time) {
    stopCountdown("time");
    if (time.isForever || time.isFinished()) return setTexts({{"time", time.createTimeTxt()}});
    const bool hasBegun = time.start <= serverTime().getServerTime();
    countdown("time", hasBegun ? time.end : time.start,
              {.text = hasBegun ? "ACTIVITY_TIME_LEFT" : "ACTIVITY_TIME_TO_GO",
               .style = DurationStyle::TwoUnits,
               .ended = [this] { after(0, [this] { update(); }); }});
  }

  void showStatus(const Value& details) {
    std::vector<std::string> lines;
    for (const Activity* row : Activity::rowsOf(activity_)) {
      if (row->status && !isOver_) lines.push_back(row->status(details));
    }
    if (isOver_ && isOwedSomething()) lines.push_back(tr("ACTIVITY_LEFT_BY_MAIL"));
    std::erase(lines, "");
    setTexts({{"status", joinText(lines, "\n")}});
  }

  // Whether awards were reached but not claimed, or draws are left. The server sends them by mail.
  bool isOwedSomething() const {
    ActivityFacts facts = ActivityFacts::of(activityList().getActivityInfo(activity_));
    facts.now = facts.record["end_time"].integer() - 1;
    const EventDraw* draw = EventDraw::of(activity_);
    if (draw && draw->leftAtEnd(facts) > 0) return true;
    return std::ranges::any_of(awardStepsOf(facts), [](const AwardStep& step) {
      return step.comesByMail() && step.state() == AwardStep::Ready;
    });
  }

  // Places the buttons from right to left. The first one is the main action, and green. An entry
  // without a caption shows the rules, behind a round "?". After the event's end, only info entries
  // stay. Returns whether there are any buttons.
  bool showEntries(const Value& record) {
    Node& row = *node("entries");
    std::vector<const ActivityEntry*> entries;
    for (const Activity* row : Activity::rowsOf(activity_)) {
      for (const ActivityEntry& entry : row->entries) {
        if (!hasFeature(entry.feature) || (isOver_ && !entry.isInfoOnly)) continue;
        if (entry.text.empty()) {
          showRules(entry);
        } else if (!entry.isShown || entry.isShown(record["details"])) {
          entries.push_back(&entry);
        }
      }
    }
    // The buttons stay while they are the same, so that a reload doesn't remove a touched one.
    if (std::exchange(entries_, entries) != entries) buildEntries(row);
    markEntries();
    return !entries.empty();
  }

  void markEntries() {
    const ActivityFacts facts = ActivityFacts::of(activityList().getActivityInfo(activity_));
    for (const ActivityEntry* entry : entries_) {
      const Ref<Node> mark = node("entries")->find(entry->feature)->find("red_point");
      mark->setVisible(isEntryMarked(*entry, facts));
    }
  }

  void showRules(const ActivityEntry& entry) {
    if (button("help")->visible()) return;
    button("help")->setVisible(true);
    button("help")->setPosition(label("name")->bounds().right() + 30, label("name")->position().y);
    onTap("help", [this, &entry] { enter(entry); });
  }

  // Four and more would be too small to read in one row.
  bool hasTwoRows() const { return entries_.size() > 3; }

  void buildEntries(Node& row) {
    row.removeAllChildren();
    const size_t perRow = hasTwoRows() ? (entries_.size() + 1) / 2 : entries_.size();
    float width = 0, widest = 0, y = 0;
    for (size_t place = 0; const ActivityEntry* entry : entries_) {
      BaseNode& holder = addLayout(row, "windows/activities/centre/entry");
      holder.setTexts({{"button", tr(entry->text)}});
      holder.onTap("button", [this, entry] { enter(*entry); });
      if (place == 0 && !entry->isInfoOnly) holder.button("button")->setStyle("green");
      holder.button("button")->setName(entry->feature);
      if (place++ == perRow) {
        width = 0;
        y = secondRow;
      }
      width += holder.contentSize().width;
      widest = std::max(widest, width);
      holder.setPosition(-width, y);
    }
    const float room = node("awards")->contentSize().width;
    row.setScale(std::min(room / std::max(widest, room), hasTwoRows() ? 0.85f : 1));
  }

  void enter(const ActivityEntry& entry) {
    const Value record = activityList().getActivityInfo(activity_);
    const ActivityTime time = ActivityTime::of(record);
    if (!entry.isInfoOnly && !time.isForever && !Period{time.start, time.end}.require()) return;
    Value params = entry.params;
    params.set("table_id", activity_).set("count", activityList().positionOf(activity_));
    params.set("activity", record).set("details", record["details"]);
    openFeature(entry.feature, params.set("callback", tied(*this, [this] { changed(); })));
  }

  // The awards get the height that the rules and the foot leave. Next to several buttons there is
  // no room for the status, so it moves above them. Returns the height between rules and foot.
  float arrange(bool hasAwards, bool hasFoot) {
    Label& status = *label("status");
    const bool isCrowded = entries_.size() > 1 && !status.text().empty();
    const float raised = hasTwoRows() ? 46 : 0;
    status.setPosition(status.position().x, isCrowded ? 126 + raised : 76);
    status.setShrinkWidth(isCrowded ? 524 : 310);
    const Label& rules = *label("rules");
    const float top = rules.position().y - rules.contentSize().height - 12;
    const float bottom = raised + (isCrowded ? 148 : hasFoot ? 116 : 48);
    Node& awards = *node("awards");
    awards.setVisible(hasAwards);
    awards.setPosition(awards.position().x, bottom);
    const Size size{awards.contentSize().width, std::max(top - bottom, 120.f)};
    if (size != awards.contentSize()) awards.setContentSize(size);
    return top - bottom;
  }

  // Moves what is above the awards down and what is below them up, each by `way`.
  void drawTogether(float way) {
    const float change = way - std::exchange(drawnTogether_, way);
    if (change == 0) return;
    const auto raise = [this](const char* name, float by) {
      node(name)->setPosition(node(name)->position() + Point{0, by});
    };
    for (const char* head : {"name", "help", "time", "subtitle", "rules"}) raise(head, -change);
    for (const char* foot : {"panel", "awards", "status", "entries"}) raise(foot, change);
    for (const char* between : {"panel", "awards"}) {
      const Size size = node(between)->contentSize();
      node(between)->setContentSize({size.width, size.height - 2 * change});
    }
  }

  bool isOver_ = false;
  float drawnTogether_ = 0;
  static constexpr float secondRow = 62;  // of the buttons, above the first
  const int activity_;
  std::vector<const ActivityEntry*> entries_;
};

}  // namespace

bool ActivityPage::exists(int activity) {
  const bool asksForPhone = activity == Activities::FBDianZan;
  return tables::activities->has(activity) && tables::activities->isShow(activity) % 2 != 0 &&
         !(asksForPhone && isDesktop());
}

// Without a background the parent is further right, and the picture fills the space beside it.
void ActivityPage::show(bool noBackground) {
  hide();
  view_ = make<PageView>(activity_, noBackground);
  view_->setPosition(noBackground ? -noBackgroundX : 0, 0);
  parent_->addChild(view_);
}

void ActivityPage::hide() {
  if (const Ref<Node> view = std::exchange(view_, {})) view->removeFromParent();
}

void ActivityPage::update() {
  if (view_) view_.as<PageView>()->update();
}

static std::string ownPicture(const std::string& named, const char* kind, int activity,
                              const char* otherwise) {
  if (!named.empty()) return named;
  const std::string own = format("images/events/%s/%d.png", kind, activity);
  return files().exists(own) ? own : otherwise;
}

std::string ActivityPage::signOf(int activity) {
  return ownPicture(tables::activities->icon(activity), "sign", activity,
                    "images/activities/sign_parcel.png");
}

std::string ActivityPage::pictureOf(int activity) {
  return ownPicture(tables::activities->res(activity), "page", activity,
                    "images/activities/page_lanterns.png");
}

void ActivityPage::rewardFormat(Node& container, int gift, float gap) {
  const GiftTable& table = *tables::gift;
  std::vector<Reward> rewards = rewardsOfGift(gift);
  std::erase_if(rewards, [](const Reward& reward) { return reward.id < 0; });
  for (const Reward& money :
       {Reward{SKIN_FRAGMENT_ICON, table.skinFragment(gift)},
        Reward{CRYSTAL_ICON, table.crystal(gift)}, Reward{MANA_ICON, table.mana(gift)}}) {
    if (money.count > 0) rewards.push_back(money);
  }
  showRewards(container, rewards, {.gap = gap, .align = 0});
}

}  // namespace vyn
