#include "game/home/home_button.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The window "exchange_code": the player types a gift code and gets what it is worth.
class ExchangeCodeWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    label("Text_1")->setText(tr("INPUT_EXCHANGE_CODE") + tr("COLON"));
    onTap("ok_btn", [this] { redeem(node<EditBox>("edit_name_node")->text()); });
  }

 private:
  void redeem(const std::string& code) {
    Ask(*this, mid::REDEEM_CODE, {{"code", code}})
        .grant("awards")
        .then(ifOk([this] { close(); }, [] { toast(tr("INVALID_CODE")); }));
  }
};

WINDOW(ExchangeCodeWindow)

const Registered<HomeButton> homeButton{{.id = "exchange_code",
                                         .bar = HomeBar::Left,
                                         .order = 80,
                                         .text = "HOME_GIFT_CODE",
                                         .picture = "images/icon/function/gift_code.png"}};

}  // namespace
}  // namespace vyn
