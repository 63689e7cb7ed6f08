#include "dev/model_tools.h"

#include <cmath>
#include <filesystem>

#include "base/console.h"
#include "base/figures/hero_animation.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "base/text/text.h"
#include "engine/files/files.h"

namespace vyn {

void PointExporter::save() {
  console("save model points");
  savePoints();
}

bool PointExporter::savePoints(const std::string& file) {
  std::string text =
      "ID\t左点X\t左点Y\t右点X\t右点Y\t头点X\t头点Y\t胸部点X\t胸部点Y\t受击点X\t受击点Y\t"
      "脚点X\t脚点Y\t攻击点数量\t攻击点坐标X\t攻击点坐标Y\n"
      "ID\tPleftX\tPleftY\tPrightX\tPrightY\tPheadX\tPheadY\tPchestX\tPchestY\t"
      "PshoujiX\tPshoujiY\tPfootX\tPfootY\tPattackNum\tPattackXs\tPattackYs\n";
  for (int id : tables::model->modelIDs()) {
    console("table id : " + std::to_string(id));
    text += generateRow(id);
  }
  if (writeFile(std::filesystem::absolute(file).string(), text)) return true;
  console("error in writing record");
  return false;
}

std::string PointExporter::generateRow(int modelID) {
  const Ref<HeroAnimation> figure = make<HeroAnimation>(0, modelID, 1, true);
  std::vector<int> numbers{modelID}, xs, ys;
  for (Point point : {figure->leftPoint(), figure->rightPoint(), figure->headPoint(),
                      figure->chestPoint(), figure->attackedPoint(), figure->footPoint()}) {
    numbers.insert(numbers.end(), {static_cast<int>(point.x), static_cast<int>(point.y)});
  }
  numbers.push_back(figure->numberOfAttackAnimations());
  for (Point point : figure->attackPoints()) {
    xs.push_back(static_cast<int>(std::floor(point.x)));
    ys.push_back(static_cast<int>(std::floor(point.y)));
  }
  return joinText(numbers, "\t") + "\t" + joinText(xs, "|") + "\t" + joinText(ys, "|") + "\n";
}

static std::string folderOfLanguage(const std::string& language) {
  const std::string folder = "resources/" + language + "/";
  const bool isThere = std::ranges::any_of(files().searchFolders(), [&](const std::string& root) {
    return std::filesystem::is_directory(root + folder);
  });
  return isThere ? folder : "";
}

int SpineCheck::check(const std::string& language) {
  const std::string folder = folderOfLanguage(language);
  int missing = 0;
  auto checkFile = [&](const std::string& kind, const std::string& name, const std::string& user) {
    if (name.empty() || files().exists(folder + name)) return;
    console(kind + " data doesn't exist: " + folder + name + "    " + user);
    ++missing;
  };
  auto checkAll = [&](const SkeletonColumn& column, const std::vector<int>& ids, const char* of) {
    for (int id : ids) {
      const SkeletonFiles names = column(id);
      checkFile("json", names.skeleton, of + std::to_string(id));
      checkFile("atlas", names.atlas, of + std::to_string(id));
    }
  };

  console("start check model resource");
  checkAll(tables::model->resource, tables::model->modelIDs(), "modelID:");
  const SkillTable& skills = *tables::skill;
  const std::pair<std::string, const SkeletonColumn*> effects[] = {
      {"selfResource", &skills.selfResource},
      {"areaResource", &skills.areaResource},
      {"unitResource", &skills.unitResource},
      {"hurtResource", &skills.hurtResource}};
  for (const auto& [name, column] : effects) {
    console("start check " + name);
    checkAll(*column, skills.ids(), "skillID:");
  }
  console("check finished");
  return missing;
}

}  // namespace vyn
