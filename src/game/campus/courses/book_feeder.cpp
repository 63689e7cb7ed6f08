#include "game/campus/courses/book_feeder.h"

#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/backpack/item_count.h"

namespace vyn {

static void tellOffersOfFedBook() {
  GiftPush& offers = model<GiftPush>();
  offers.setSceneCondition(GiftCondition::COURSE_ITEMS_FED);
  const bool hasLookedForBooks = offers.getSpecialTag(GiftCondition::COURSE_ROUNDS).contains(2);
  offers.setSpecialTag(GiftCondition::COURSE_ROUNDS, hasLookedForBooks ? 3 : 1);
}

int64_t BookFeeder::Book::left() const { return std::max<int64_t>(itemCount(item) - fed, 0); }

void BookFeeder::build(Node& container) {
  constexpr float gap = 6;
  float x = 0;
  for (int item : tables::misc->objectBoxBooks) {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/course/course_info/book_item");
    cell->setScale(settings_.cellScale);
    cell->setAnchor(0, 0.5f);
    cell->setPosition(x, container.contentSize().height / 2);
    x += cell->contentSize().width * settings_.cellScale + gap;
    setItemBorder(*cell->node("icon"), item);
    container.addChild(cell);
    books_.push_back({item, cell});
  }
  for (Book& book : books_) {
    Node& button = *book.cell->node("use_btn");
    button.touch().listen([this, &book](engine::Touch& touch) {
      if (touch.phase == engine::Touch::Phase::Began) press(book);
    });
    onHold(button, [this, &book] { feed(book); },
           {.fastTick = 0.06, .release = [this, &book] { send(book); }});
  }
  showCounts();
}

void BookFeeder::setCourse(Ref<Hero> hero, int courseID) {
  hero_ = std::move(hero);
  courseID_ = courseID;
}

void BookFeeder::showCounts() {
  for (const Book& book : books_) book.cell->setTexts({{"num_text", book.left()}});
}

Value BookFeeder::course() const { return courseParams(hero_->getHeroID(), courseID_); }

int BookFeeder::confirmedExp() const { return lookUp(hero_->getCoursesInfo(), courseID_).exp; }

int64_t BookFeeder::exp() const {
  int64_t sum = confirmedExp();
  for (const Book& book : books_) {
    if (book.course == course()) sum += int64_t{book.fed} * tables::item->proficiency(book.item);
  }
  return sum;
}

void BookFeeder::press(Book& book) {
  book.isPressRefused =
      settings_.locksAllBooks ? std::ranges::any_of(books_, &Book::isSent) : book.isSent;
  if (book.isPressRefused) return;
  book.course = course();
  if (settings_.refusesPress && confirmedExp() >= tables::objectBookColor->maxTotalProficiency()) {
    book.isPressRefused = true;
    toast(tr("COURSE_EXP_FULL"));
  }
}

void BookFeeder::feed(Book& book) {
  if (book.isPressRefused || book.course != course()) return;
  if (book.left() <= 0) return toast(tr("COURSE_EXP_ITEM_ABSENCE"));
  if (exp() >= tables::objectBookColor->maxTotalProficiency()) {
    playSound("train_exp_max");
    return toast(tr("COURSE_EXP_FULL"));
  }
  const int before = color();
  ++book.fed;
  showCounts();
  settings_.changed();
  if (color() > before) celebrate();
  showFed(book);
  tellOffersOfFedBook();
}

void BookFeeder::showFed(Book& book) {
  if (clickEffect_) clickEffect_->removeFromParent();
  clickEffect_ = createEffect("skeletons/ui_effect/common_effect_exp_click/common_effect_exp_click",
                              settings_.effectScale / settings_.cellScale);
  if (clickEffect_) {
    clickEffect_->setPosition(book.cell->node("icon")->position());
    book.cell->addChild(clickEffect_);
    clickEffect_->play();
  }
  if (!settings_.showsFedCount) return;
  Label& count = *book.cell->label("use_num");
  count.setText(countText(book.fed, "X"));
  count.setVisible(true);
  book.hideFedCount.cancel();
  book.hideFedCount = count.after(0.1, [&count] { count.setVisible(false); });
}

void BookFeeder::celebrate() {
  if (settings_.colorChanged) settings_.colorChanged();
  playSound("train_lv_up");
  if (!levelUpEffect_) {
    levelUpEffect_ = createEffect("skeletons/ui_effect/course/effect_object");
    if (!levelUpEffect_) return;
    window_.node("effect_pos")->addChild(levelUpEffect_);
  }
  levelUpEffect_->play();
}

void BookFeeder::send(Book& book) {
  if (book.isSent || book.fed == 0) return;
  book.isSent = true;
  Value params = book.course;
  params.set("item_id", book.item).set("item_num", book.fed);
  params.set("total_num", itemCount(book.item));
  // After a failure the books are back, and perhaps the old colour too.
  model<Course>().incrCoureseExp(params, window_.always([this, &book] {
    const int shown = color();
    book.fed = 0;
    book.isSent = false;
    showCounts();
    settings_.changed();
    if (color() != shown && settings_.colorChanged) settings_.colorChanged();
  }));
}

}  // namespace vyn
