#include <climits>

#include "base/pictures/placing.h"
#include "engine/graphics/material.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/incubus/incubus.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/modes/trials/trial_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"

// Where the player picks a trial: the hall with all of the day's, its two wings, and the cloud
// city.
namespace vyn {
namespace {

const TrialInfo& trialToday(int type) { return lookUp(model<WorldMap>().trialInfos, type); }
bool isTrialOpen(int type) { return trialToday(type).isOpen == 1; }

void greyOut(Node& picture) { picture.setMaterial(Material::gray(0.2f, 0.3f, 0.5f, 0.1f)); }

bool hasTries(int type, const TrialInfo& info) {
  const int left = type == CampaignType::INCUBUS ? model<Incubus>().times : info.leftTimes;
  return info.isOpen == 1 && left > 0;
}

std::string triesText(int type, const TrialInfo& info) {
  if (type == CampaignType::INCUBUS) {
    return info.isOpen == 1 ? tr("INCUBUS_TRIES", model<Incubus>().times)
                            : functionOpenTip(FunctionID::ID_DEFENCE);
  }
  return info.isOpen == 1 ? tr("MAP_TRIES", info.leftTimes, info.maxTimes) : tr("TRIAL_CLOSED");
}

std::string daysOfTrial(int type) {
  const std::vector<std::string> names = split(tr("WEEKDAYS"), ',');
  std::vector<std::string> days;
  for (int day : tables::trialConfig->openDates(type)) days.push_back(names.at(day - 1));
  return joinText(days, ", ");
}

// To its levels, or to the days on which it opens.
void enterTrial(BaseWindow& hall, int type, bool isOpen) {
  if (!isOpen) {
    return hall.openWindow("trialtips",
                           {{"trialType", type}, {"openStr", tr("OPEN_TIPS", daysOfTrial(type))}});
  }
  model<WorldMap>().loadTrialInfos(hall.always([&hall, type] {
    const TrialInfo& info = trialToday(type);
    Value stars = Value::record();
    for (int stage : tables::trialConfig->trials(type)) {
      stars.set(std::to_string(stage), {{"star", model<WorldMap>().starOf(stage)}});
    }
    const Value trial{{"id", info.id},
                      {"leftTimes", info.leftTimes},
                      {"isOpen", info.isOpen},
                      {"maxTimes", info.maxTimes},
                      {"lastID", info.lastID}};
    hall.openWindow("select_cloud_difficult",
                    {{"trialID", type}, {"campaigns", stars}, {"trial", trial}});
  }));
}

// The doors of the time-travel table whose type lies in a range.
class TimeTravelWindow : public BaseWindow {
 public:
  explicit TimeTravelWindow(int first = 0, int last = INT_MAX) : first_(first), last_(last) {}

 private:
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.title = tr("TRIAL_HALL_" + name()),
                          .rule = "TRIAL_RULE",
                          .ruleTitle = "TRIAL_HALL_time_travel"});
  }

  // The doors are there also without an answer.
  void loadState(Done loaded) override {
    model<WorldMap>().loadTrialInfos(always([this, loaded] {
      if (!has(CampaignType::INCUBUS) || !isFuncOpen(FunctionID::ID_DEFENCE)) return loaded();
      model<Incubus>().loadIncubusInfos(always([loaded] { loaded(); }));
    }));
  }

  bool has(int type) const {
    return type >= first_ && type <= last_ &&
           (type != CampaignType::INCUBUS || hasFeature("unlimitchallenge"));
  }

  void showState() override {
    std::vector<int> doors = rows_.ids();
    std::erase_if(doors, [this](int id) { return !has(rows_.trialType(id)); });
    std::stable_partition(doors.begin(), doors.end(),
                          [this](int id) { return infoOf(id).isOpen == 1; });
    CellList& row = *list("doors");
    row.show(doors, [this](LayoutHost& cell, int id) { showDoor(cell, id); });
    row.setContentSize({std::min(row.length(), 1200.f), row.contentSize().height});
  }

  TrialInfo infoOf(int id) const {
    const int type = rows_.trialType(id);
    if (type == CampaignType::INCUBUS) return {.isOpen = isFuncOpen(FunctionID::ID_DEFENCE)};
    if (type != CampaignType::CHALLENGE) return trialToday(type);
    const auto& challenges = model<WorldMap>().challengeInfos;
    return challenges.empty() ? TrialInfo() : challenges.begin()->second;
  }

  void showDoor(LayoutHost& cell, int id) {
    const int type = rows_.trialType(id);
    const TrialInfo info = infoOf(id);
    const bool isChallenge = type == CampaignType::CHALLENGE, isOpen = info.isOpen == 1;
    const bool isDefence = type == CampaignType::INCUBUS, isTrial = !isChallenge && !isDefence;
    cell.setTexts({{"name", isTrial ? tables::trialConfig->name(type) : rows_.trialName(id)},
                   {"days", isTrial ? daysOfTrial(type) : rows_.trialTime(id)},
                   {"desc", isChallenge ? tables::challenge->challengeTypedes(info.id)
                            : isDefence ? tr("INCUBUS_DOOR")
                                        : tables::trialConfig->desc(type)},
                   {"tries", triesText(type, info)}});
    cell.label("tries")->setStyle(hasTries(type, info) ? "good" : "bad");
    if (!isOpen && isTrial) cell.setTexts({{"enter", tr("TRIAL_WHEN")}});
    Sprite& isle = addPicture(*cell.node("isle"), rows_.trialIcon(id), {0.5f, 0.5f}, {});
    if (!isOpen) greyOut(isle);
    std::vector<Reward> drops;
    for (int item : isChallenge ? tables::challenge->itemDisplay(info.id)
                    : isDefence ? tables::incubusTable->awardShow(1)
                                : tables::trialConfig->showItems(type)) {
      drops.push_back({item});
    }
    showRewards(*cell.node("drops"), drops);
    cell.onTap("enter", [this, type, isOpen] {
      if (type == CampaignType::INCUBUS) return openFeature("unlimitchallenge");
      if (type != CampaignType::CHALLENGE) return enterTrial(*this, type, isOpen);
      if (isOpen) return openWindow("difficult_choice");
      toast(tr("TRIAL_CLOSED"));
    });
  }

  const TimeTravelTable& rows_ = *tables::timeTravel;
  const int first_, last_;
};
WINDOW(TimeTravelWindow)

struct TrialWindow : TimeTravelWindow {
  TrialWindow() : TimeTravelWindow(CampaignType::WEI, CampaignType::WU) {}
};
WINDOW(TrialWindow)

struct TimeTrialWindow : TimeTravelWindow {
  TimeTrialWindow() : TimeTravelWindow(CampaignType::MOMIAN, CampaignType::WUMIAN) {}
};
WINDOW(TimeTrialWindow)

// Three isles, each grey on the days when its trial is closed.
class CloudCityWindow : public BaseWindow {
  void loadState(Done loaded) override {
    model<WorldMap>().loadTrialInfos(always([loaded] { loaded(); }));
  }

  void showState() override {
    float x = 0;
    for (int n = 1; n <= cloudTrials; ++n) {
      const int type = firstCloudTrial + n - 1;
      const bool isOpen = isTrialOpen(type);
      const std::string name = format("isle_%d", n);
      Node& sky = *node("detail_container");
      if (const Ref<Node> old = sky.find(name)) old->removeFromParent();
      Sprite& isle = addPicture(sky, isleOfTrial(type), {0, 0}, {x, -20});
      isle.setName(name);
      if (!isOpen) greyOut(isle);
      onTap(isle, [this, type, isOpen] { enterTrial(*this, type, isOpen); });
      setTexts({{format("name_%d", n), tables::trialConfig->name(type)}});
      x += isle.contentSize().width + 39;
    }
  }
};
WINDOW(CloudCityWindow)

// What a closed trial {trialType} is, and when it opens {openStr}.
class TrialTipsWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int type = params["trialType"].toInt();
    setTexts({{"title", tables::trialConfig->name(type)},
              {"desc", tables::trialConfig->desc(type)},
              {"days", params["openStr"]}});
  }
};
WINDOW(TrialTipsWindow)

const Registered<HomeButton> trialsButton{{.id = "time_travel",
                                           .place = "trials",
                                           .text = "TRIAL_HALL_time_travel",
                                           .picture = "images/icon/function/trials.png",
                                           .function = FunctionID::ID_TRIALS}};
const Registered<Feature> wayToTrials{{.name = "time_travel", .function = FunctionID::ID_TRIALS}};
const Registered<HomeButton> cloudCityButton{{.id = "cloud_city",
                                              .text = "TRIAL_CLOUD_CITY",
                                              .picture = "images/icon/function/cloud_city.png",
                                              .function = FunctionID::ID_CLOUD_CITY}};
const Registered<Feature> wayToCloudCity{
    {.name = "cloud_city", .function = FunctionID::ID_CLOUD_CITY}};

const Registered<ReopenAfterBattle> cloudCityAfterBattle{{.names = {"cloud_city"}}};
const Registered<ReopenAfterBattle> hallsAfterBattle{
    {.names = {"time_travel", "trial", "time_trial"},
     .open = [](const SuspendedWindow& hall, const Value&) { openWindow(hall.name); }}};

}  // namespace
}  // namespace vyn
