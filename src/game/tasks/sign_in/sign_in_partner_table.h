#pragma once

#include "base/data/config_table.h"

namespace vyn {

// How the sign-in shows the hero or the skin of the month, by its id.
struct SignInPartnerTable : ConfigTable {
  Column<std::string> icon{this, "icon"};
  Column<double> x{this, "x"}, y{this, "y"};  // from the picture's usual place
  Column<int> isSkin{this, "is_skin"};
  SignInPartnerTable() { parse("sign_in_partner", "partner_id"); }
};

TABLE(SignInPartnerTable, signInPartner)

}  // namespace vyn
