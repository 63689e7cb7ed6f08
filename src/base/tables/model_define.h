#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Which class the numbers of ModelType stand for.
struct ModelDefineTable : ConfigTable {
  Column<std::string> name{this, "name"};
  ModelDefineTable() { parse("model_define"); }
};
TABLE(ModelDefineTable, modelDefine)

}  // namespace vyn
