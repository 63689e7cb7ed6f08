#include "dev/model_tools.h"

#include "base/tables/media.h"
#include "base/text/text.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using ModelToolsTest = GameTest;

TEST_F(ModelToolsTest, MeasuresWhatTheTableOfPointsSays) {
  const int model = tables::model->modelIDs().front();
  const std::vector<std::string> cells = splitText(PointExporter::generateRow(model), '\t');
  ASSERT_EQ(cells.size(), 16u);
  EXPECT_NEAR(std::stoi(cells[6]), tables::modelPoints->PheadY(model), 1);
  EXPECT_NEAR(std::stoi(cells[10]), tables::modelPoints->PshoujiY(model), 1);
  EXPECT_EQ(std::stoi(cells[13]), tables::modelPoints->attackNum(model));
}

TEST_F(ModelToolsTest, WhatWasMeasuredFillsTheTable) {
  const std::string folder = freshTestFolder();
  ASSERT_TRUE(PointExporter::savePoints(folder + "tables/model_points.tsv"));
  const int model = tables::model->modelIDs().front();
  const double head = tables::modelPoints->PheadY(model);
  files().setSearchFolders({folder});
  EXPECT_NEAR(ModelPointsTable().PheadY(model), head, 1);
}

TEST_F(ModelToolsTest, EverySkeletonThatTheTablesNameIsThere) { EXPECT_EQ(SpineCheck::check(), 0); }

}  // namespace
}  // namespace vyn
