#pragma once

#include <vector>

#include "engine/device/bridge.h"

namespace vyn {

// The static methods that the Android host activity offers to the game.
inline std::vector<engine::AndroidBridge::Method> androidMethods() {
  return {
      // Start and login
      {"getChannel", "()I"},
      {"getAPKExpansionFile", "()Ljava/lang/String;"},
      {"vynNewLogin", "(III)V"},
      {"vynAutoLogin", "(II)V"},
      {"vynSelectServer", "(I)V"},
      // Store and photos
      {"vynPurchases", "(IIZIZLjava/lang/String;Ljava/lang/String;)V"},
      {"vynNewPurchase", "(IIZILjava/lang/String;ZLjava/lang/String;Ljava/lang/String;)V"},
      {"vynNPurchase", "(IIZILjava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V"},
      {"vynPurchaseFinish", "(Ljava/lang/String;)V"},
      {"vynPickupGallery", "(II)V"},
      {"vynTakePhoto", "(II)V"},
      // Tracking
      {"tracking",
       "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
       "Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"},
      {"fbTracking",
       "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
       "Ljava/lang/String;Ljava/lang/String;)V"},
      {"fbPraise", "(Ljava/lang/String;Ljava/lang/String;)V"},
      // Sharing and customer service
      {"fbShare",
       "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;"
       "Ljava/lang/String;Ljava/lang/String;)V"},
      {"setUserInfo", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"},
      {"showAiView", "(Ljava/lang/String;Ljava/lang/String;)V"},
      {"showOP", "(Ljava/lang/String;)V"},
      {"showFAQs", "()V"},
  };
}

}  // namespace vyn
