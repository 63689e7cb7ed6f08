#include "game/coop/illusion/illusion_tables.h"

#include "tests/fakes/custom_tables.h"

namespace vyn {

using IllusionTables = CustomTables;

TEST_F(IllusionTables, TheNextBossIsTheFirstThatIsNotHidden) {
  write("paradise_campaign",
        "campaign_id next_campaign_id if_hide skill1 skill2 skill3 skill4\n"
        "1 2 0 11 12 ~ 14\n2 3 1\n3 4 0\n4 3 1\n5 6 0\n6 7 1\n7 6 1\n8 9 0\n");
  const IllusionCampaignTable& table = *tables::illusionCampaign;
  for (const auto& [boss, next] : {std::pair{1, 3}, {3, 3}, {5, 0}, {8, 0}, {99, 0}}) {
    EXPECT_EQ(table.nextBoss(boss), next) << boss;
  }
  EXPECT_EQ(table.skillId(1), (std::vector{11, 12, 0, 14}));
}

}  // namespace vyn
