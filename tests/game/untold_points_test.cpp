#include "base/widgets/price_button.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "names/Activities.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// An event's shop, and the field that tells how many points there are for it.
struct PointShop {
  const char* walk;
  int activity;
  const char* points;
};
void PrintTo(const PointShop& shop, std::ostream* out) { *out << shop.walk; }

class UntoldPointsTest : public VeteranTest, public testing::WithParamInterface<PointShop> {};

TEST_P(UntoldPointsTest, LeaveItToTheServerWhatCanBeBought) {
  const PointShop& shop = GetParam();
  walkTo(shop.walk);
  const auto tell = [this, &shop](const Value& points) {
    activityList().changeDetails(shop.activity,
                                 [&](Value& known) { setField(known, shop.points, points); });
    play("wait 0.1");
  };
  const auto isLit = [] {
    const Ref<PriceButton> button = node("goods[1]/buy").as<PriceButton>();
    return button->isEnabled() && !button->isTooExpensive();
  };
  tell(0);
  EXPECT_FALSE(isLit());
  tell({});
  EXPECT_TRUE(isLit());
}

const PointShop pointShops[] = {
    {"activity_consume_exchange", Activities::CollegeConsume, "base_info.point"},
    {"activity_sq_turntable_shop", Activities::SunTurntable, "score"},
    {"activity_exchange_shop", Activities::SpringDial, "lucky_star"},
    {"brannoc_stars", Activities::BrannocFestival, "lucky_star"},
    {"super_rich_shop", Activities::SuperRich, "base_info.stamps"},
    {"gold_shop", Activities::FourthAnniversary, "mine_info.point"},
    {"card_match_shop", Activities::CARD_MATCH, "scores"}};
INSTANTIATE_TEST_SUITE_P(Shops, UntoldPointsTest, testing::ValuesIn(pointShops),
                         [](const auto& shop) { return std::string(shop.param.walk); });

}  // namespace
}  // namespace vyn
