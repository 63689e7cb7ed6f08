#include "base/names/window_names.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "engine/scene/clip.h"
#include "engine/scene/layout.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/conquer_school/conquer_school.h"
#include "game/modes/conquer_school/school_tables.h"
#include "game/state/progress/story_data.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/ConquerSchoolBuff.h"
#include "names/DefaultImageType.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/RuleStyle.h"
#include "names/SelectSpType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

// What a stage's buff asks of the team that fights its n-th enemy.
void addStageRules(Value& params, int buff, int team) {
  static const std::map<int, int> factions{{ConquerSchoolBuff::WEI, SelectSpType::WEI},
                                           {ConquerSchoolBuff::SHU, SelectSpType::SHU},
                                           {ConquerSchoolBuff::WU, SelectSpType::WU},
                                           {ConquerSchoolBuff::QUN, SelectSpType::QUN}};
  static const std::map<int, std::pair<int, int>> guests{
      {1, {88241005, 10001033}}, {2, {88242005, 10001017}}, {3, {88243005, 10001058}}};
  if (buff == ConquerSchoolBuff::ASSIST) {
    params.set("selectSpType", SelectSpType::ASSIST).set("noPreset", true);
    if (!guests.contains(team)) return;
    params.set("assistID", guests.at(team).first).set("assistHeroID", guests.at(team).second);
  } else if (factions.contains(buff)) {
    params.set("selectSpType", factions.at(buff)).set("banPet", true);
  } else if (buff == ConquerSchoolBuff::KOF) {
    params.set("banPet", true);
  }
}

// The stage that is being conquered, with its enemy teams in a strip that slides.
class ConquerSchoolWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "CONQUER_SCHOOL_RULE_TEXT",
                          .ruleTitle = "CONQUER_SCHOOL_RULE_TITLE",
                          .ruleStyle = RuleStyle::BLUE});
    Node& area = *node("hero_list");
    teamWidth_ = area.contentSize().width;
    area.add(make<ClipNode>(area.contentSize())).add(strip_);
    initButtonEvent();
    handOutAwards();
  }

  void didOpen(const Value&) override {
    if (guideStep() != GuideStoryType::GUIDE_CONQUER_SCHOOL_START) return initTeam();
    background()->setVisible(false);
    vyn::openWindow("story", {{"story_id", 1001}, {"story_state", 1}})
        ->events()
        .listen(event::STORY_COMPLETE, *this, [this](const Event&) {
          StoryData::get().setGuideID(GuideStoryType::GUIDE_CONQUER_SCHOOL_START + 1);
          StoryData::get().persist();
          background()->setVisible(true);
          initTeam();
        });
  }

  void initButtonEvent() {
    const auto guarded = [this](const char* name, std::function<void()> action) {
      onTap(name, [this, action] {
        if (isShowAwards_) return toast(tr("CONQUER_SCHOOL_TIPS_2"));
        action();
      });
    };
    guarded("btn_reset", [this] { offerReset(); });
    guarded("btn_field", [this] { openWindow("conquer_school_field"); });
    guarded("btn_fight", [this] { fight(); });
    guarded("btn_report", [this] { openReports(); });
    onTap("btn_foot", [this] {
      if (school_.checkEnd()) return toast(tr("CONQUER_END"));
      updateNextCampaign();
    });
    onTap("left", [this] { moveToNextTeam(-1); });
    onTap("right", [this] { moveToNextTeam(1); });
  }

  // -- The stage

  int stage() const { return school_.getCurrentID(); }

  bool mayShowState() const override { return !isShowAwards_ && !isAnimation_; }

  void showState() override {
    if (std::exchange(shownStage_, stage()) != stage()) beginStage();
    showTeamChoice();
    node("reward")->removeAllChildren();
    if (const int item = stages_.rewardItem(stage())) {
      setItemAndAddTips(*node("reward"), item, stages_.rewardItemNum(stage()));
    }
    updateShowInfo();
    initLeftTimes();
    initSpecialBuff();
    initMap();
    const bool isPromoted = isPromotionPending(), hasEnded = school_.checkEnd();
    const bool isFought = !isPromoted && !hasEnded;
    button("btn_reset")->setEnabled(!hasEnded);
    setTexts({{"btn_foot", tr(hasEnded ? "CONQUER_DONE" : "CONQUER_NEXT")}});
    setShown({{"awards_bg", isFought},
              {"special_buff", isFought},
              {"team_choice", isFought},
              {"btn_foot", hasEnded && !isPromoted},
              {"hero_list", isPromoted || !hasEnded}});
  }

  void beginStage() {
    const bool showedTeam = !strip_->children().empty();
    strip_->removeAllChildren();
    strip_->setPosition(0, 0);
    initTeamID();
    if (showedTeam) initTeam();
  }

  void updateShowInfo() {
    setTexts(
        {{"current_lev", tr("CONQUER_SCHOOL_BATTLE_LEV", stages_.lev(stage()), stages_.maxLev())},
         {"stage_name", stages_.name(stage())}});
    const int loop = std::min(tables::misc->conquerSchoolMaxLoop, selfPlayer().conquerLoopID);
    for (const Ref<Node>& badge : node("loop_container")->children()) {
      badge->setVisible(badge->name() == format("loop%d", loop));
    }
    node("title_pos")->removeAllChildren();
    if (const int region = stages_.region(stage())) {
      addPicture(*node("title_pos"),
                 format("windows/conquer_school/conquer_main/region_title_%d.png", region),
                 {0.5f, 0.5f}, {});
    }
  }

  void initLeftTimes() {
    const int left = school_.getLeftTimes();
    setTexts({{"btn_fight", left <= 0 ? tr("ARENA_BUY_TIME")
                                      : tr("CONQUER_SCHOOL_TEXT_4", left,
                                           tables::misc->conquerSchoolChallengeNum)}});
  }

  void initSpecialBuff() {
    const ConquerSchoolBuffTable& buffs = *tables::conquerSchoolBuff;
    node("special_buff")->removeAllChildren();
    if (const int buff = stages_.buffID(stage()); buff != 0) {
      addBuff(buff, buffs.buffDesc(buff), 0);
    }
    if (const int stacks = school_.getIsBuffOn(); stacks > 0) {
      const int percent =
          static_cast<int>(std::lround(tables::misc->conquerSchoolHurtParam * stacks * 100));
      addBuff(inspireBuff, format(buffs.buffDesc(inspireBuff), percent, percent), stacks);
    }
  }

  void addBuff(int buff, const std::string& desc, int stacks) {
    const std::string& path = tables::conquerSchoolBuff->buffIcon(buff);
    if (path.empty()) return;
    Node& row = *node("special_buff");
    const float width = row.contentSize().width, x = (width + 5) * row.children().size();
    Node& slot = row.add(make<Node>());
    slot.setName(format("buff_%d", buff));
    slot.setContentSize({width, width});
    slot.setPosition(x, 0);
    if (x == 0) {
      Label& caption = slot.add(createLabel(tr("CONQUER_BONUS"), "outlined"));
      caption.setAnchor(0.5f, 0.5f);
      caption.setPosition(width / 2, -18);
    }
    displaySpriteOnContainer(make<SpriteLoader>(path, DefaultImageType::ITEM_ICON), slot);
    if (stacks > 1) addStacks(slot, stacks);
    slot.touch().listen([desc](Touch& touch) {
      if (touch.phase == Touch::Phase::Moved) return;
      closeWindow("toast", {.immediately = true});
      if (touch.phase != Touch::Phase::Began) return;
      vyn::openWindow("toast", {{"message", desc},
                                {"stays", true},
                                {"textSize", 24},
                                {"position", {{"x", 800}, {"y", 575}}}});
    });
  }

  static void addStacks(Node& slot, int stacks) {
    Sprite& badge =
        addPicture(slot, "images/digit_bg.png", {0.5f, 0.5f}, {slot.contentSize().width - 10, 10});
    badge.setName("digit_bg");
    Label& count = badge.add(createLabel(20, {255, 255, 255}));
    count.setText(std::to_string(stacks));
    count.setName("stacks");
    count.setAnchor(0.5f, 0.5f);
    count.setPosition(badge.contentSize().width / 2, badge.contentSize().height / 2);
  }

  void initMap() {
    Node& ground = *node("map");
    ground.removeAllChildren();
    if (const std::string& path = stages_.campaignMap(stage()); !path.empty()) {
      displaySpriteOnContainer(make<SpriteLoader>(path, DefaultImageType::MAP), ground);
    }
  }

  // -- Its teams

  void initTeamID() {
    const int teams = std::max(school_.getMaxTeamNum(), 1);
    teamID_ = std::min(school_.getLastTeamID(), teams);
    if (teamID_ <= 0) {
      for (teamID_ = 1; teamID_ < teams && !school_.checkTeamCanFight(teamID_);) ++teamID_;
    }
    firstTeam_ = teamID_;
  }

  void showTeamChoice() {
    const int teams = school_.getMaxTeamNum();
    setShown({{"left", teamID_ > 1}, {"right", teamID_ < teams}, {"point_bg", teams > 1}});
    setTexts({{"team_words", tr("CONQUER_TEAM", teamID_, teams)}});
    Node& points = *node("point_container");
    points.removeAllChildren();
    for (int team = 1; team <= teams; ++team) {
      Node& point = points.add(engine::loadLayout("windows/conquer_school/point.layout"));
      point.setPosition(points.contentSize().width / (teams + 1) * team, middleOf(points).y);
      const bool isBeaten = !school_.checkTeamCanFight(team);
      point.find("gray_point")->setVisible(!isBeaten);
      point.find("green_point")->setVisible(isBeaten);
      point.find("gray_point_2")->setVisible(team == teamID_ && !isBeaten);
      point.find("green_point_2")->setVisible(team == teamID_ && isBeaten);
    }
  }

  void initTeam() {
    if (strip_->childByTag(teamID_)) return;
    Node& cell = strip_->add(make<Node>());
    cell.setTag(teamID_);
    cell.setPosition((teamID_ - firstTeam_) * teamWidth_, 0);
    std::vector<int> heroes = stages_.teams(stage())[teamID_];
    std::erase(heroes, 0);
    float x = teamWidth_ / (heroes.size() + 1);
    for (int tableID : heroes) {
      Node& place = cell.add(make<Node>());
      place.setScale(0.75f);
      place.setPosition(std::exchange(x, x + 180), 40);
      place.add(getHeroModel(*Hero::fromTable(tableID))).idle();
    }
  }

  void moveToNextTeam(int step) {
    if (isAnimation_ || teamID_ + step < 1 || teamID_ + step > school_.getMaxTeamNum()) return;
    isAnimation_ = true;
    teamID_ += step;
    initTeam();
    strip_->run(sequence(moveTo(1.5, {(firstTeam_ - teamID_) * teamWidth_, 0}),
                         call([this] { isAnimation_ = false; })));
    showTeamChoice();
  }

  // -- What the player does

  void fight() {
    if (!school_.checkTeamCanFight(teamID_) || school_.checkEnd()) {
      return toast(tr("CONQUER_FIGHT_TIPS_1"));
    }
    if (school_.getLeftTimes() <= 0) return offerChallenge();
    school_.setLastTeamID(teamID_);
    Value params{{"type", SelectTeamType::CONQUER_SCHOOL},
                 {"battleID", stages_.fightIDs(stage())[teamID_]},
                 {"campaignID", stage()},
                 {"conquerSchoolTeamID", teamID_},
                 {"conquerUsedTeam",
                  {{"heroIDs", school_.getUsedHeros()}, {"petIDs", school_.getUsedPets()}}},
                 {"campaignType", CampaignType::CONQUER_SCHOOL}};
    addStageRules(params, stages_.buffID(stage()), teamID_);
    openWindow(WindowName::SelectTeamWnd, params);
  }

  void offerChallenge() {
    const int bought = school_.getBuyConquerTimes();
    if (selfPlayer().privilegeLeftCardDay <= 0) return toast(tr("CONQUER_CANNOT_BUY_TIMES"));
    if (bought >= maxConquerPurchases) return toast(tr("CONQUER_BUY_TIMES_ALL"));
    const int cost = tables::refreshCost->buyConquerCost(bought + 1);
    offer(*this, {.cost = {{CRYSTAL_ICON, cost}}, .words = tr("CONQUER_SCHOOL_BUY", cost)}, [this] {
      school_.buyConquer(ifOk([this] {
        showState();
        toast(tr("CONQUER_BUY_TIMES", maxConquerPurchases - school_.getBuyConquerTimes()));
      }));
    });
  }

  void offerReset() {
    confirm(tr("MAKE_SUER_RESET_LEV"), [this] {
      school_.reset(ifOk([this] {
        toast(tr("CONQUER_SCHOOL_RESET_LEV"));
        updateNextCampaign();
      }));
    });
  }

  void openReports() {
    const Value params{
        {"conquer_loop_id", school_.getLoopID()}, {"campaign_id", stage()}, {"team_id", teamID_}};
    school_.getReportList(params, ifOk([this, params](const Value& reply) {
                            openWindow("conquer_school_report",
                                       Value(params).set("reports", reply["reports"]));
                          }));
  }

  // -- On to the next stage

  bool isPromotionPending() const { return school_.getPromote() && !school_.getAwards().empty(); }

  // Until then the stage that was won is shown.
  void handOutAwards() {
    if (!isPromotionPending()) return;
    isShowAwards_ = !school_.checkEnd();
    // The model moves on even if this window has gone, or they would be shown again.
    const Done goOn = always([this] { showAnimationToNext(); });
    after(0, [&school = school_, goOn] {
      selfPlayer().showRewards(school.getAwards(), {school, [&school, goOn] {
                                                      school.clear();
                                                      goOn();
                                                    }});
    });
  }

  void showAnimationToNext() {
    strip_->cascadeOpacityBelow();
    strip_->run(sequence(fadeOut(1), call([this] {
                           Node& next = *node("btn_foot");
                           setShown({{"hero_list", false}, {"btn_foot", true}});
                           next.cascadeOpacityBelow();
                           next.setOpacity(0);
                           next.run(fadeIn(1));
                         })));
  }

  void updateNextCampaign() {
    isAnimation_ = true;
    isShowAwards_ = false;
    setShown({{"btn_foot", false}});
    strip_->stopActions();
    strip_->removeAllChildren();
    initTeamID();  // a fight may begin before the clouds have come
    passCloud({560, -420}, {900, 30}, 168, [this] {
      strip_->setOpacity(255);
      shownStage_ = 0;
      showState();
      initTeam();
    });
    passCloud({820, 1240}, {400, 600}, -8, [] {});
  }

  void passCloud(Point from, Point to, float turn, std::function<void()> arrived) {
    Sprite& cloud =
        addPicture(*background(), "windows/conquer_school/yun.png", {0.5f, 0.5f}, from, 5);
    cloud.setScale(8);
    cloud.setRotation(turn);
    cloud.setOpacity(0);
    cloud.run(sequence(together(moveTo(1, to), fadeIn(1)), call(arrived),
                       together(moveTo(1, from), fadeOut(1)),
                       call([this] { isAnimation_ = false; }), removeSelf()));
  }

  ConquerSchool& school_ = model<ConquerSchool>();
  const ConquerSchoolCampaignTable& stages_ = *tables::conquerSchoolCampaign;
  const Ref<Node> strip_ = make<Node>();  // its cells are tagged with their team's number
  float teamWidth_ = 0;
  int shownStage_ = 0;
  int teamID_ = 1, firstTeam_ = 1;  // the first one shown stands at the strip's origin
  bool isShowAwards_ = false, isAnimation_ = false;
};
WINDOW(ConquerSchoolWindow)

const Registered<Feature> wayToSchool{
    {.name = "conquer_school", .function = FunctionID::ID_CONQUER_SCHOOL, .load = [](Done done) {
       model<ConquerSchool>().loadConquerSchoolInfo(done, true);
     }}};
const Registered<HomeButton> conquerButton{{.id = "conquer_school",
                                            .place = "school",
                                            .order = 30,
                                            .text = "CONQUER_SCHOOL_TXT",
                                            .picture = "images/icon/function/conquer_school.png",
                                            .function = FunctionID::ID_CONQUER_SCHOOL}};
const Registered<ReopenAfterBattle> schoolAfterBattle{
    {.names = {"conquer_school"},
     .load = [](Done done) { model<ConquerSchool>().loadConquerSchoolInfo(done); }}};

}  // namespace
}  // namespace vyn
