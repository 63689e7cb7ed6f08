#pragma once

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "names/mid.h"

namespace vyn {

// The month's awards for logging in every day, and how far the player has got. It comes with the
// login and is reloaded each day.
class SignIn : public BaseModel {
 public:
  void onRegister() override;

  void loadSignInfo(Done done = {}) { once_.load(done.onlyOk()); }  // only on success
  void loadSignInfoEvent(const Value& info);
  void setSignIn(int value);
  bool canSign() const { return isSigned == 0; }
  // Grants the reply's `awards` without showing them: the window does that.
  void sign(Done done);

  int isSigned = 0;  // 1: today
  int signTimes = 0, signMonth = 0;
  Value signAwards;  // one for each day, with its award_item_id and award_item_num
  // The hero or the skin of the month, and the day that brings it.
  int signPartnerID = 0, signPartnerIsSkin = 0, signHeroPos = 0;

 private:
  LoadOnce once_{*this, mid::LOAD_SIGN_INFO,
                 [this](const Value& info) { loadSignInfoEvent(info); }};
};

}  // namespace vyn
