#include <deque>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/skill.h"
#include "base/text/localizer.h"
#include "base/time/minute_clock.h"
#include "base/windows/tied.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/heroes/detail/skills/skill_point_offer.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/state/attributes/course_table.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

// A skill in one of the hero's slots, or that of a skin.
struct ListedSkill {
  int id = 0, slot = 0, skinItem = 0;
  friend bool operator==(const ListedSkill&, const ListedSkill&) = default;
};

std::vector<ListedSkill> listedSkillsOf(const Hero& hero) {
  constexpr int awakeningFrom = 90, secondAwakeningFrom = 100;  // the server's last level
  const int tableID = hero.getTableID(), lastLevel = selfPlayer().maxTeamLev;
  std::vector<ListedSkill> skills;
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
    const int id = hero.getSkillId(slot);
    const bool isListed =
        tables::skill->isAwakenSkill(id) > 0
            ? (hero.isAwaken() || tables::hero->isCanAwaken(tableID) > 0) &&
                  lastLevel >= awakeningFrom
        : tables::skill->isAwakeTwiceSkill(id) > 0
            ? (hero.isAwakeTwice() || tables::hero->isCanAwakeTwice(tableID) > 0) &&
                  lastLevel >= secondAwakeningFrom
            : id != 0;
    if (isListed) skills.push_back({id, slot});
  }
  for (int item : getFilteredSkinItemIds(hero)) {
    if (const int id = tables::skinSkill->getSkillID(item); id > 0) skills.push_back({id, 0, item});
  }
  return skills;
}

// The hero's skills, the points that raise them, and the courses that add to them.
class SkillPage : public HeroPage {
 public:
  explicit SkillPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/skills", HeroPart::Skills | HeroPart::Courses) {}

  void leaveHero() override {
    skills_.clear();
    rows_.clear();
    floats_.clear();
    isNewHero_ = true;
  }

 private:
  void build() override {
    isNewHero_ = false;
    label("point_full")->setText("(" + tr("SKILL_POINT_FULL") + ")");
    onTap("course_modify_btn", [this] {
      const Value changed =
          tied(*this, [this] { screen_.refresh(HeroPart::Courses | HeroPart::Growth); });
      openFeature("course", {{"hero", &hero()}, {"callback", changed}});
    });
    listen(event::ECONOMY_AFTER, *this, [this](const Event&) { showRows(); });
    every(0.1, [this] { showPoints(); });
    every(0.2, [this] { floatNextLine(); });
  }

  void refresh(unsigned parts) override {
    if (parts & HeroPart::Courses) showCourses();
    if (!(parts & HeroPart::Skills)) return;
    // The rows stay while they can, since a finger may be holding one.
    if (std::vector<ListedSkill> skills = listedSkillsOf(hero()); skills != skills_) {
      skills_ = std::move(skills);
      addRows();
    }
    showRows();
    node("price_activity")
        ->setVisible(SkillTraining::getSkillUpgradeDiscount() ==
                     SkillUpgradeDiscount::FIVE_DISCOUNT);
  }

  void addRows() {
    ListView& list = *node<ListView>("skill_list");
    rows_.clear();
    list.clear();
    for (const ListedSkill& skill : skills_) {
      const Ref<BaseNode>& row = rows_.emplace_back(loadCell("windows/hero/skill_item"));
      row->setName("skill_" + std::to_string(rows_.size()));
      row->label("name")->setText(tables::skill->name(skill.id));
      setSkillBorder(*row->node("icon"), skill.id);
      onTap(*row->node("icon"),
            [this, skill, &icon = *row->node("icon")] { showTip(skill, icon); });
      if (skill.slot != 0) holdToRaise(*row, skill);
      list.push(row);
    }
    list.setBounce(rows_.size() >= 5);
    list.scrollTo(0);
    // An awakened hero's list shows that it goes on below.
    if (std::exchange(isNewHero_, false) && hero().isAwaken()) {
      list.scrollTo(std::min(120.f, list.lastPosition()));
      list.stopActions();
      list.run(sequence(delay(0.2), call([&list] { list.scrollTo(0, 0.15); })));
    }
  }

  void showRows() {
    showPoints();
    for (size_t index = 0; index < rows_.size(); ++index) showRow(*rows_[index], skills_[index]);
  }

  void showRow(BaseNode& row, const ListedSkill& skill) {
    const int level = skill.slot != 0 ? hero().getSkillLevel(skill.slot) : 0;
    const int extra = level > 0 ? hero().getExtraSkillLevel() : 0;
    const bool needsAwakening = tables::skill->isAwakenSkill(skill.id) > 0;
    const bool needsSecond = tables::skill->isAwakeTwiceSkill(skill.id) > 0;
    const bool isUsable = skill.slot == 0
                              ? hero().getSkinId() == tables::item->skinModel(skill.skinItem)
                          : needsAwakening ? hero().isAwaken()
                                           : !needsSecond || hero().isAwakeTwice();
    const bool isTrained = isUsable && level > 0;
    row.setShown({{"skill_hide", !isUsable},
                  {"jiesuo", !isTrained},
                  {"lev", isTrained},
                  {"gold_text", isTrained},
                  {"level_extra", isTrained && extra > 0},
                  {"jiadian", isUsable && skill.slot != 0}});
    row.button("jiadian")->setEnabled(SkillTraining::isBelowLimit(hero(), skill.slot));
    if (!isTrained) {
      return row.label("jiesuo")->setText(tr(skill.slot == 0  ? "skin_skill"
                                             : needsAwakening ? "AWAKE_SKILL_LOCK_TIP"
                                             : needsSecond    ? "AWAKE_TWICE_SKILL_LOCK_TIP"
                                                           : format("HERO_JIESUO_%d", skill.slot)));
    }
    const int64_t price = SkillTraining::priceOf(hero(), skill.slot);
    row.setTexts({{"lev", levelText(level - SKILL_EXTRA[skill.slot], "lv. ")},
                  {"level_extra", format("+%d", extra)},
                  {"gold_text", price}});
    row.label("gold_text")->setStyle(selfPlayer().mana < price ? "bad" : "body");
  }

  void showPoints() {
    SelfPlayer& player = selfPlayer();
    const int64_t points = player.getSkillPoint(), next = player.getNextSkillRecoverDuration();
    const bool isFull = points >= player.getSkillPointLimit();
    setTexts({{"jinengdian", std::max<int64_t>(points, 0)},
              {"point_time", "( " + minuteClock(next) + " )"}});
    setShown({{"point_time", !isFull}, {"point_full", isFull}});
  }

  void showCourses() {
    constexpr float side = 50;
    const std::map<int, CourseRecord> courses = hero().getEqupedCoursesInfo();
    const bool isOpen = isFuncOpen(FunctionID::ID_COURSE);
    node("course_modify_btn")->setVisible(isOpen);
    label("course_text")
        ->setText(!isOpen ? "" : tr(courses.empty() ? "COURSE_NOT_EQUIP_TIP" : "COURSE_TEXT"));
    ListView& list = *node<ListView>("course_scroll");
    list.clear();
    for (const auto& [id, course] : courses) {
      const Ref<Node> icon = make<Node>();
      icon->setContentSize({side, side});
      setSpriteBorder(*icon, tables::objectBook->icon(id), {.quality = course.quality});
      list.push(icon);
    }
  }

  void showTip(const ListedSkill& skill, const Node& icon) {
    const Ref<BaseWindow> tips = openAnew(
        "skill_tips",
        {{"id", skill.id},
         {"skillLev", hero().getSkillLevel(skill.slot)},
         {"extraSkillLevel", hero().getExtraSkillLevel()},
         {"tipIndex", skill.slot},
         {"skills", skill.slot == 0 ? std::vector<int>()
                                    : tables::hero->getSkillTable(hero().getTableID(), skill.slot)},
         {"courseId", hero().getSkillCourseId(skill.id)},
         {"hero", &hero()}});
    if (tips) adaptToWorldPosition(icon, *tips);
  }

  // -- Raising

  void holdToRaise(BaseNode& row, const ListedSkill& skill) {
    constexpr double tick = 0.2;
    const double fastAfter = tables::misc->getValue("skill_interval").number();
    auto step = [this, &row, skill] {
      if (mayHoldOn_ && !rows_.empty()) mayHoldOn_ = addSkillLevel(row, skill);
    };
    auto released = [this] {
      mayHoldOn_ = true;
      dispatchEvent(event::ECONOMY_AFTER);
      screen_.refresh(HeroPart::Actions);
    };
    onHold(*row.node("jiadian"), step,
           {.tick = tick,
            .firstStep = 6,
            .fastFrom = static_cast<int>(fastAfter / tick + 1.001),
            .fastTick = std::max(tables::misc->getValue("skill_speed_up").number(), 0.02),
            .release = released});
  }

  // Returns whether a held button may go on.
  bool addSkillLevel(BaseNode& row, const ListedSkill& skill) {
    closeWindow("guide");
    if (!SkillTraining::isBelowLimit(hero(), skill.slot)) {
      toast(tr("SKILL_UP_LIMIT"));
      return false;
    }
    const int64_t points = selfPlayer().getSkillPoint();
    moveGuideOn(points);
    if (points <= 0) {
      offerSkillPoints(screen_);
      return false;
    }
    if (!requireFunction(FunctionID::ID_SKILL_UP) ||
        !checkFunds({{MANA_ICON, SkillTraining::priceOf(hero(), skill.slot)}})) {
      return false;
    }
    model<SkillTraining>().levelUp(hero(), skill.slot);
    playSound("hero_upskill");
    playSKillUpEffect(*row.node("icon"), skill.id);
    screen_.refresh(HeroPart::Power);
    showRows();
    // The step may have come to an end with this level.
    if (WindowManager::get().isWindowOpen("guide")) screen_.playGuide();
    return true;
  }

  void moveGuideOn(int64_t points) {
    using enum GuideStoryType::Value;
    StoryData& story = StoryData::get();
    switch (story.getGuideID()) {
      case GUIDE_SKILL_THREE:
        story.setGuideID(GUIDE_SKILL_FOUR);
        break;
      case GUIDE_SKILL_FOUR:
        if (points <= 6) story.setGuideID(GUIDE_SKILL_FIVE);
        break;
      case GUIDE_SKILL_FIVE:
        if (points <= 1) story.setGuideID(GUIDE_SKILL_SIX);
        break;
      case GUIDE_SKILL_SEVEN:
        if (points > 0) break;
        story.setGuideID(GUIDE_SKILL_END);
        story.persist();
        screen_.isPlaySkillEndGuide = true;
        return;
      default:
        return;
    }
    screen_.playGuide();
  }

  void playSKillUpEffect(Node& icon, int skillID) {
    if (const auto effect = playEffect(icon, HeroMainEffect::LevelUp)) effect->setScale(0.45f);
    floatsFrom_ = fromWorld(icon.toWorld({0, icon.contentSize().height / 2}));
    for (std::string& line : skillGainLines(skillID)) floats_.push_back(std::move(line));
  }

  void floatNextLine() {
    if (floats_.empty()) return;
    Label& line = add(createLabel(floats_.front(), "outlined"), 20);
    floats_.pop_front();
    line.setStyle("bright");
    line.setPosition(floatsFrom_);
    line.run(sequence(together(moveBy(0.6, {0, 70}), fadeOut(0.6)), removeSelf()));
  }

  std::vector<ListedSkill> skills_;
  std::vector<Ref<BaseNode>> rows_;
  std::deque<std::string> floats_;  // wait for their turn to rise
  Point floatsFrom_;
  bool mayHoldOn_ = true, isNewHero_ = false;
};

}  // namespace

Ref<HeroPage> makeSkillPage(HeroMainWindow& screen) { return make<SkillPage>(screen); }

}  // namespace vyn
