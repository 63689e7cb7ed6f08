// The administration, which changes one kind of money into another.

#include "game/campus/event_centre/building_window.h"
#include "game/ui/preloaded.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Its param adminInfo has how often each pair was changed.
class EventAdmin : public Preloaded<BuildingWindow> {
 public:
  EventAdmin() : Preloaded({.type = EventCentreBuildingType::ADMIN, .asksWhenOver = false}) {}

 private:
  enum class Status { Idle, Ready, PickingSource, PickingTarget };
  static constexpr int palette[] = {currencyType::CRYSTAL, currencyType::MAGIC_ENERGY,
                                    currencyType::MAGIC_LIQUID, currencyType::MAGIC_DUST,
                                    currencyType::MANA};

  void willOpen(const Value& params) override {
    applyCounts(params["adminInfo"]);
    label("title")->setText(tables::eventCentreTable->name(type()));
    for (int currency : palette) {
      fill(nodeOf("icon", currency), currency);
      onTap(nodeOf("item", currency), [this, currency] { pick(currency); });
    }
    onTap("item1", [this] { beginPicking(Status::PickingSource); });
    onTap("item2", [this] { beginPicking(Status::PickingTarget); });
    onTap("exchange_btn", [this] { exchange(); });
    runUpgradeCycle();
  }

  void didOpen(const Value&) override { say(tr("ADMIN_OPEN_TIP"), 2); }

  void reloadState(Done loaded) override {
    centre_.getAdminInfo(ifOk([this, loaded](const Value& reply) {
      applyCounts(reply);
      loaded();
    }));
  }
  void showState() override { show(status_); }

  void applyCounts(const Value& reply) {
    made_ = reply["info"].isRecord() ? reply["info"] : Value();
  }

  static std::string nodeOf(const char* kind, int currency) {
    return format("%s3%d", kind, conversionSourceLevel(currency));
  }

  void say(const std::string& text, double seconds = 1.5) {
    label("dialog_txt")->setText(text);
    const Ref<Node> bubble = node("dialog");
    bubble->setVisible(true);
    bubble->stopActions();
    bubble->run(sequence(delay(seconds), hide()));
  }

  void fill(const std::string& slot, int currency) {
    const Ref<Node> place = node(slot);
    place->removeAllChildren();
    if (currency == 0) return;
    Sprite& icon = place->add(make<Sprite>(CentreMoney::of(currency)->icon));
    icon.setAnchor(0, 0);
    icon.setContentSize(place->contentSize());
  }

  void showLevel() override { show(status_); }

  void show(Status status) {
    status_ = status;
    const bool picksSource = status == Status::PickingSource;
    const bool picks = picksSource || status == Status::PickingTarget;
    setShown({{"bg3", picks},
              {"frame", picks},
              {"bg2", status == Status::Ready},
              {"hint", status == Status::Idle}});
    node("frame")->setPosition(node(picksSource ? "item1" : "item2")->position());
    for (int currency : palette) {
      node(nodeOf("item", currency))->setVisible(picksSource || isConversionTarget(currency));
      node(nodeOf("unlock", currency))
          ->setVisible(picksSource && lev() < conversionSourceLevel(currency));
    }
    fill("from_icon", from_);
    fill("to_icon", to_);
    if (status == Status::Ready) showNumbers();
  }

  int made() const { return made_[conversionPairKey(from_, to_)].toInt(); }
  int row() const { return ConversionTable::rowOf(to_, made()); }
  int fromNum() const { return tables::conversionTable->from(row(), from_); }
  int toNum() const { return tables::conversionTable->resource(row()); }

  void showNumbers() {
    const int left = std::max(ConversionTable::limit - made(), 0);
    setTexts({{"conversion_tip", tr("ADMIN_CONVERSION", left, ConversionTable::limit)},
              {"from_num", fromNum()},
              {"to_num", toNum()}});
    setShown({{"from_num", left > 0}, {"to_num", left > 0}});
  }

  void beginPicking(Status which) {
    if (building().upgrade.isRunning()) return say(tr("ADMIN_WHEN_LEVUP"));
    show(which);
  }

  void pick(int currency) {
    const bool isSource = status_ == Status::PickingSource;
    const int needed = conversionSourceLevel(currency);
    if (isSource && lev() < needed) return say(tr("ADMIN_UNLOCK_TIP", needed));
    if (currency == (isSource ? to_ : from_)) return say(tr("ADMIN_SAME_FROM_TO"));
    (isSource ? from_ : to_) = currency;
    show(from_ == 0 ? Status::PickingSource : to_ == 0 ? Status::PickingTarget : Status::Ready);
  }

  void exchange() {
    const CentreMoney& source = *CentreMoney::of(from_);
    if (made() >= ConversionTable::limit) return say(tr("ADMIN_COUNT_NOT_ENOUGH"));
    if (source.stock(selfPlayer()) < fromNum()) return say(tr("COST_NOT_ENOUGH", tr(source.name)));
    const auto count = [this, pair = conversionPairKey(from_, to_), to = to_, gain = toNum()] {
      made_.set(pair, made_[pair].toInt() + 1);
      show(status_);
      dispatchEvent(event::REFRESH_MAGIC_RES);
      openWindow("recycle_award", {{"resolve_types", Value::list({to})},
                                   {"resolve_nums", Value::list({gain})},
                                   {"resolve_crits", Value::list()}});
    };
    centre_.adminConversion(from_, to_, ifOk(count));
  }

  int topLevel() const override { return 5; }

  void offerUpgrade() override {
    if (lev() >= topLevel()) return say(tr("ADMIN_HIGHEST_LEV"));
    from_ = to_ = 0;
    show(Status::Idle);
    BuildingWindow::offerUpgrade();
  }

  Value made_;
  Status status_ = Status::Idle;
  int from_ = 0, to_ = 0;  // of currencyType
};

}  // namespace

WINDOW(EventAdmin)

}  // namespace vyn
