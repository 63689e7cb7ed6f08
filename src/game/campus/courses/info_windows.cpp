#include "base/tables/skill.h"
#include "base/widgets/mixed_rows.h"
#include "engine/widgets/gauge.h"
#include "game/campus/courses/book_feeder.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/library/library.h"
#include "game/shops/gift_push/gift_push.h"

namespace vyn {

// The window "course_info": all courses of a `hero`, and what can be done with each. Its `callback`
// is called when it has closed.
class CourseInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = heroParam(params);
    callback_ = params["callback"];
    setTexts({{"hero_name", hero_->getName()}});
    Library::updateCardContainer(*hero_, *node("card_container"));
    onTap("recommend_btn", [this] { openRecommendedCourses(*this, hero_); });
    follow(course_);
  }

  void showState() override { refresh(); }

  void didClose(const Value&) override { callback_(); }

  void refresh() {
    setTexts({{"power", hero_->getCoursesForce()}});
    std::vector<Ref<Node>> rows;
    for (const auto& [id, course] : hero_->getCoursesInfo()) rows.push_back(courseRow(id, course));
    if (hero_->canApplyCourse()) rows.push_back(applyRow());
    showNodes(*node<ListView>("courses"), std::move(rows));
  }

  Ref<Node> courseRow(int id, const CourseRecord& course) {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/course/course_info/course_item");
    row->setName(format("course_%d", id));
    row->setTexts({{"name", tables::objectBook->name(id)},
                   {"desc", tables::objectBook->des(id, course.quality)},
                   {"percent", format("%d%%", course.progress)}});
    fitDescription(*row);
    showCourseIcon(*row->node("icon"), id, course.quality);

    const bool learned = isLearned(course);
    row->setShown({{"ring_back", !learned}, {"add", learned}});
    row->node<engine::Gauge>("ring")->setPercent(static_cast<float>(course.progress));
    if (learned && course.add_skill != 0) {
      row->node("add")->removeAllChildren();
      setSkillBorder(*row->node("add"), hero_->getSkillId(course.add_skill), 1);
    }
    row->onTap("add", [this, id] { chooseSlot(id); });

    const bool canRise = learned && course.quality < tables::objectBookColor->maxColorLev();
    row->button("upgrade_btn")->setEnabled(canRise);
    row->setShown({{"arrow", canRise}});
    row->onTap("upgrade_btn", [this, id] {
      openWindow("course_upgrade",
                 {{"hero", hero_}, {"course_id", id}, {"callback", [this] { refresh(); }}});
    });
    row->onTap("forget_btn", [this, id] { offerForgetting(id); });
    return row;
  }

  static void fitDescription(LayoutHost& row) {
    constexpr float room = 52;
    const float more = row.label("desc")->contentSize().height - room;
    if (more <= 0) return;
    for (Node* grown : {static_cast<Node*>(&row), row.node("ground").get()}) {
      grown->setContentSize({grown->contentSize().width, grown->contentSize().height + more});
    }
    row.node("content")->setPosition(0, more);
  }

  Ref<Node> applyRow() {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/course/course_info/apply_item");
    row->onTap("apply_btn", [this] {
      openWindow("course_list", {{"hero", hero_}, {"callback", [this] { refresh(); }}});
    });
    return row;
  }

  void chooseSlot(int id) {
    auto attach = [this, id](const Value& slot) {
      if (slot.toInt() == lookUp(hero_->getCoursesInfo(), id).add_skill) return;
      course_.addSkill(courseParams(hero_->getHeroID(), id).set("skill_index", slot),
                       ifOk([this, id, slot] {
                         if (std::optional<CourseRecord> course = hero_->getCourseInfo(id)) {
                           course->add_skill = slot.toInt();
                           hero_->setCourseInfo(*course, id);
                         }
                         refresh();
                       }));
    };
    openWindow("course_select_skill", {{"hero", hero_}, {"callback", attach}});
  }

  void offerForgetting(int id) {
    const auto forget = [this, id] {
      course_.forgetCourse(courseParams(hero_->getHeroID(), id), ifOk([this] { refresh(); }));
    };
    const CourseRecord course = lookUp(hero_->getCoursesInfo(), id);
    if (!isLearned(course)) return askToGiveUp(*this, hero_, id, forget);
    askToForget(*this, course, true, forget);
  }

  Course& course_ = model<Course>();
  Ref<Hero> hero_;
  Value callback_;
};
WINDOW(CourseInfoWindow)

// The window "course_upgrade": books raise the `hero`'s course `course_id` to its next colour. Its
// `callback` is called when it has closed.
class CourseUpgradeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = heroParam(params);
    heroID_ = hero->getHeroID();
    courseID_ = params["course_id"].toInt();
    callback_ = params["callback"];
    setTexts({{"title", tables::objectBook->name(courseID_)}});
    books_.setCourse(hero, courseID_);
    books_.build(*node("material_scroll"));
  }

  void showState() override {
    showCourse();
    books_.showCounts();
  }

  void didClose(const Value&) override { callback_(); }

  void showCourse() {
    const ObjectBookColorTable& colors = *tables::objectBookColor;
    const int next = std::min(books_.color() + 1, colors.maxColorLev());
    showCourseIcon(*node("icon_container1"), courseID_, next - 1);
    showCourseIcon(*node("icon_container2"), courseID_, next);
    const int64_t step = colors.proficiency(next);
    showCourseProgress(*this, std::min(books_.exp() - colors.totalProficiency(next - 1), step),
                       step);
    tellOffers();
  }

  // Once this hero has come far with a course, its other courses don't lower the figure.
  void tellOffers() {
    constexpr int condition = GiftCondition::COURSE_PROGRESS;
    GiftPush& offers = model<GiftPush>();
    Value& countedHero = offers.specialInfo[condition];
    if (countedHero == Value(heroID_) && offers.getSceneCondition(condition) > 0.85) {
      return offers.setSceneCondition(condition, 0);
    }
    countedHero = heroID_;
    offers.cleanSceneCondition(condition);
    const double max = std::max(tables::objectBookColor->maxTotalProficiency(), 1);
    offers.setSceneCondition(condition, books_.confirmedExp() / max);
  }

  int64_t heroID_ = 0;
  int courseID_ = 0;
  Value callback_;
  BookFeeder books_{*this, {.changed = [this] { showCourse(); }, .showsFedCount = true}};
};
WINDOW(CourseUpgradeWindow)

// The window "course_add_skill": which learned course the `hero`'s slot `idx`, with the skill
// `skill_id`, is to carry. The `callback` gets the hero's courses as they are afterwards.
class CourseAddSkillWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = heroParam(params);
    idx_ = params["idx"].toInt();
    callback_ = params["callback"];
    showSkill(params["skill_id"].toInt());
    std::vector<int> learned;
    for (const auto& [id, course] : hero_->getCoursesInfo()) {
      if (!isLearned(course)) continue;
      learned.push_back(id);
      if (course.add_skill == idx_) defaultCourseId_ = selectCourseId_ = id;
    }
    list("courses")->show(learned, [this](LayoutHost& cell, int id) {
      showCourseIcon(*cell.node("icon"), id, hero_->getCourseLevelByID(id));
      showCourseChosen(cell, id == selectCourseId_);
      cell.onTap(cell, [this, id] { choose(id); });
    });
    button("sure_btn")->setEnabled(false);
    if (selectCourseId_ != 0) choose(selectCourseId_);
    onTap("sure_btn", [this] { attach(); });
  }

  void showSkill(int skillID) {
    setSkillBorder(*node("skill_icon"), skillID, 1);
    setTexts({{"skill_name", tables::skill->name(skillID)}});
    ListView& page = *node<ListView>("skill_desc");
    const Ref<Label> text =
        createLabel(skillText(skillID, hero_->getSkillLevelByID(skillID)), "small");
    text->setWrapWidth(page.contentSize().width);
    const Ref<Node> row = make<Node>();
    row->setContentSize({page.contentSize().width, text->contentSize().height});
    row->add(text).setAnchor(0, 0);
    page.push(row);
  }

  void choose(int id) {
    selectCourseId_ = id;
    button("sure_btn")->setEnabled(id != defaultCourseId_);
    list("courses")->refresh();
    setTexts({{"course_name", tables::objectBook->name(id)},
              {"course_desc", tables::objectBook->des(id, hero_->getCourseLevelByID(id))}});
  }

  void attach() {
    model<Course>().addSkill(
        courseParams(hero_->getHeroID(), selectCourseId_).set("skill_index", idx_),
        ifOk([this](const Value& reply) {
          callback_(reply["partner_courses"]);
          close();
        }));
  }

  Ref<Hero> hero_;
  Value callback_;
  int idx_ = 0, defaultCourseId_ = 0, selectCourseId_ = 0;
};
WINDOW(CourseAddSkillWindow)

}  // namespace vyn
