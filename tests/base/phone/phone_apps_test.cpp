#include "base/phone/phone_apps.h"

#include <gtest/gtest.h>

#include "tests/fakes/phone_calls.h"

namespace vyn {
namespace {

TEST(PhoneApps, AreAskedAsEachPhoneWantsIt) {
  auto share = [] { fbShare({"link", "Title", "Words", "http://game", "http://picture"}); };
  const std::string who = "setUserInfo[\"1225000\",\"Ann\",\"12\"]\n";
  struct {
    std::function<void()> deed;
    std::string onAndroid, onIPhone;
  } cases[] = {
      {share,
       "fbShare[1,\"Words\",\"http://game\",\"Title\",\"http://picture\",\"1225000\",\"link\"]\n",
       "startFBShareWithPlayerID{\"desc\":\"Words\",\"imgurl\":\"http://picture\",\"link\":"
       "\"http://game\",\"player_id\":\"1225000\",\"title\":\"Title\",\"type\":\"link\"}\n"},
      {[] { sdkPickupGallery([] {}); }, "vynPickupGallery[1,1]\n", ""},
      {[] { sdkTakePhoto([] {}); }, "vynTakePhoto[1,1]\n", ""},
      {showAiHelp, who + "showAiView[\"1\",\"\"]\n", ""},
      {showAiHelpQuery, who + "showAiView[\"1\",\"hihi\"]\n", ""},
      {showAiHelpActivity, who + "showOP[\"1\"]\n", ""},
      {showAiHelpFAQ, who + "showFAQs[]\n", ""}};
  const Value player{{"playerID", 1225000}, {"playerName", "Ann"}, {"region", 12}};
  for (const auto& [deed, onAndroid, onIPhone] : cases) {
    EXPECT_EQ(callsOn(Host::Android, player, deed), onAndroid);
    EXPECT_EQ(callsOn(Host::IPhone, player, deed), onIPhone);
    EXPECT_EQ(callsOn(Host::Linux, player, deed), "");
  }
}

}  // namespace
}  // namespace vyn
