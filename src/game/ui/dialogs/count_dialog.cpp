#include "game/ui/dialogs/count_dialog.h"

#include "base/tables/system_color.h"
#include "base/widgets/price_button.h"
#include "engine/widgets/slider.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/ready_window.h"
#include "game/ui/window.h"

namespace vyn {

void CountPicker::attach(LayoutHost& host, CountRange range, std::function<void(int)> changed) {
  host_ = &host;
  range_ = std::move(range);
  range_.step = std::max(range_.step, 1);
  changed_ = std::move(changed);
  if (Ref<Node> minus = host.nodeByName(nodes.minus)) {
    onHold(
        *minus, [this] { setCount(count_ - range_.step); }, repeat);
  }
  if (Ref<Node> plus = host.nodeByName(nodes.plus)) {
    onHold(
        *plus, [this] { setCount(count_ + range_.step); }, repeat);
  }
  if (host.nodeByName(nodes.max)) host.onTap(nodes.max, [this] { setCount(max()); });
  if (const Ref<Slider> slider = host.nodeByName(nodes.slider).as<Slider>()) {
    slider->setRange(0, 1);
    slider->onChange([this](float share) {
      const double steps = static_cast<double>(max() - range_.min) / range_.step;
      setCount(range_.min + std::llround(share * steps) * range_.step);
    });
  }
  if (const Ref<EditBox> input = host.nodeByName(nodes.count).as<EditBox>()) {
    input->onEdit([this, input = input.get()](EditEvent event) {
      // Text that is being typed isn't corrected, or "15" couldn't be typed where the minimum is
      // above 1.
      if (event == EditEvent::Changed) choose(Value(input->text()).toInt());
      if (event == EditEvent::Ended) showCount();
    });
  }
  setCount(range_.start);
}

int CountPicker::max() const {
  const int max = Value(std::min(range_.max.get(), packsThatFit(range_.brings))).toInt();
  return max < range_.min ? 0 : max - (max - range_.min) % range_.step;
}

void CountPicker::setCount(int64_t count) {
  choose(count);
  showCount();
}

bool CountPicker::check(const std::vector<Reward>& costs) {
  refresh();  // the maximum may have dropped in the meantime
  if (count_ > 0) return true;
  if (checkBagRoom({range_.brings}) && checkFunds(costs, colorModeOf(*host_)))
    toast(tr("BUY_NUM_LESS_THAN_ONE"));
  return false;
}

void CountPicker::choose(int64_t count) {
  count = std::max<int64_t>(count, range_.min);
  count_ = static_cast<int>(std::min<int64_t>(count - (count - range_.min) % range_.step, max()));
  if (changed_) changed_(count_);
  const auto light = [this](const std::string& name, bool goesOn) {
    if (const Ref<Button> button = host_->nodeByName(name).as<Button>()) button->setEnabled(goesOn);
  };
  light(nodes.minus, count_ > range_.min);
  light(nodes.plus, count_ < max());
  light(nodes.max, count_ < max());
}

void CountPicker::showCount() {
  const int max = this->max();
  const std::string count = std::to_string(count_), ofMax = "/" + num2ThousandsStr(max);
  const Ref<Node> shown = host_->nodeByName(nodes.count);
  if (const Ref<EditBox> input = shown.as<EditBox>()) input->setText(count);
  if (const Ref<Label> label = shown.as<Label>()) label->setText(num2ThousandsStr(count_) + ofMax);
  if (const Ref<Label> label = host_->nodeByName(nodes.ofMax).as<Label>()) label->setText(ofMax);
  if (const Ref<Slider> slider = host_->nodeByName(nodes.slider).as<Slider>()) {
    const auto span = static_cast<float>(max - range_.min);
    slider->setValue(span > 0 ? static_cast<float>(count_ - range_.min) / span : 0);
  }
}

void CountWindow::askHowMany(CountDialog dialog, std::function<void(int, Done)> chosen) {
  dialog_ = std::move(dialog);
  chosen_ = std::move(chosen);
  if (!dialog_.title.empty()) setTexts({{"title", dialog_.title}});
  if (!dialog_.okCaption.empty()) setTexts({{"ok", dialog_.okCaption}});
  if (dialog_.colorMode > 0) {
    picture("theme")->setPicture(tables::systemColor->alertBG(dialog_.colorMode));
  }
  node("goods")->setVisible(dialog_.item != 0);
  if (dialog_.item == 0) heighten(*this, -node("goods")->contentSize().height);
  const bool hasPrice = dialog_.price > 0 || dialog_.total;
  if (hasPrice) node<PriceButton>("ok")->setMoney(dialog_.money);
  onTap("ok", [this] { agree(); });
  picker_.attach(*this,
                 {.start = dialog_.start,
                  .min = dialog_.min,
                  .step = dialog_.step,
                  .max = dialog_.max,
                  .brings = hasPrice || dialog_.goesIntoBag ? brings() : Reward()},
                 [this](int count) { showPrice(count); });
  follow(selfPlayer());
}

// Shows how many the player owns, and updates the range.
void CountWindow::showState() {
  if (!chosen_) return;
  if (dialog_.item != 0) showItem();
  picker_.refresh();
}

Reward CountWindow::brings() const { return {dialog_.item, std::max<int64_t>(dialog_.each, 1)}; }

void CountWindow::showItem() {
  const Reward item{dialog_.item, dialog_.each};
  showRewards(*node("icon"), {item});
  const bool isCounted = item.id > 0 && !item.isHero();
  setTexts({{"name", item.name()}, {"owned", isCounted ? tr("HAS_NUM", ownedCount(item.id)) : ""}});
}

int64_t CountWindow::totalOf(int count) const {
  return dialog_.total ? dialog_.total(count) : dialog_.price * count;
}

void CountWindow::showPrice(int count) {
  setTexts({{"note", dialog_.note ? dialog_.note(count) : ""}});
  const int64_t total = totalOf(count);
  if (total > 0) node<PriceButton>("ok")->setPrice(total);
}

void CountWindow::agree() {
  picker_.refresh();
  const int count = picker_.count();
  const std::string refusal = dialog_.refusal ? dialog_.refusal(count) : "";
  if (!refusal.empty()) return toast(refusal);
  const Reward min = coins(dialog_.money, totalOf(dialog_.min));
  if (!picker_.check({min})) return;
  auto choose = [this, count] { chosen_(count, ifOk([this] { close(); })); };
  if (!dialog_.question) return choose();
  offer(*this,
        {.cost = {coins(dialog_.money, totalOf(count))},
         .brings = {{dialog_.item, brings().count * count}},
         .words = dialog_.question(count),
         .colorMode = dialog_.colorMode},
        choose);
}

namespace {

struct CountRequest : Object {
  CountDialog dialog;
  std::function<void(int, Done)> chosen;
};

// The window "count". When opened by its name instead of with askCount(), it takes the params
// `item`, `max`, `price`, `money` and a `callback` that gets the count.
class AskCountWindow : public CountWindow {
  void willOpen(const Value& params) override {
    if (const Ref<CountRequest> request = params["request"].as<CountRequest>()) {
      return askHowMany(request->dialog, request->chosen);
    }
    CountDialog dialog{.item = params["item"].toInt(), .price = params["price"].integer()};
    if (params.has("max")) dialog.max = params["max"].integer();
    if (params.has("money")) dialog.money = params["money"].text();
    askHowMany(dialog, [this, callback = params["callback"]](int count, const Done&) {
      close([callback, count] { callback(count); });
    });
  }
};

WINDOW(AskCountWindow)

}  // namespace

void askCount(Object& asker, CountDialog dialog, std::function<void(int, Done)> chosen) {
  const Tie tie(asker);
  dialog.max = [tie, max = dialog.max.get] { return tie.holds() ? max() : 0; };
  tieTo(tie, dialog.total, dialog.note, dialog.refusal, dialog.question);
  const Ref<CountRequest> request = make<CountRequest>();
  request->dialog = std::move(dialog);
  request->chosen = [tie, chosen = std::move(chosen)](int count, Done done) {
    if (tie.holds()) return chosen(count, done);
    done();
  };
  openWindow("count", {{"request", request}, {"until", request->dialog.until}});
}

void askCount(Object& asker, CountDialog dialog, std::function<void(int)> chosen) {
  askCount(asker, std::move(dialog), [tie = Tie(asker), chosen](int count, const Done&) {
    auto callBack = [tie, chosen, count] {
      if (tie.holds()) chosen(count);
    };
    closeWindow("count", {.closed = callBack});
  });
}

}  // namespace vyn
