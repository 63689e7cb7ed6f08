#include "game/heroes/detail/attribute_rows.h"

#include "base/names/constants.h"
#include "base/pictures/radar_chart.h"
#include "base/tables/attr.h"
#include "base/text/localizer.h"
#include "game/heroes/detail/hero_page.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/listed_attrs.h"
#include "names/AttributeType.h"

namespace vyn {
namespace {

constexpr float sheetWidth = 500;

std::string roundedUp(double value, double unit = 1) {
  return amountText(std::ceil(std::max(value, 0.0)) / unit);
}

AttributeRow growthRow(const Hero& hero, const char* title, int type) {
  const double growth = hero.getAttrGlow(type);
  const double share = nth(tables::bookShelfTable->attribute(hero.bookshelfLev), type) / 100 +
                       hero.getFavorAttrGrowth() + hero.getHouseAttrGrowthByType(type);
  return {tr(title), engine::numberText(growth),
          share == 0 ? "" : format("+%.2f(%0.1f%%)", growth * share, share * 100)};
}

AttributeRow attributeRow(int type, double total, double bonus) {
  // What spirit gear adds to its own attributes counts in parts of DECIMAL_BASE.
  const bool isOfSpirits =
      type >= AttributeType::HUNQI_AD_AP_BONUS && type <= AttributeType::HUNQI_JIAKANG_BONUS;
  const double unit = isOfSpirits ? DECIMAL_BASE / 100 : 1;
  return {tables::attr->name(type), roundedUp(total - bonus, unit),
          bonus > 0 ? "+" + roundedUp(bonus, unit) + tables::attr->suffix(type) : ""};
}

Ref<Node> roleChart(const Hero& hero) {
  const Ref<BaseNode> chart = loadCell("windows/hero/detail/chart");
  drawColorPentagon(*chart->node("canvas"), {hero.getAttrRates(), {112, 100}, 110});
  const int id = hero.getFirstTableID();
  const double score = model<HeroRecommend>().getHeroRecommendScore(id).value_or(0);
  chart->label("recommend_score_txt")
      ->setText(tr("RECOMMEND_SCORE_TEXT") + ":" + engine::numberText(score));
  chart->onTap("recommend_btn", [id] { model<HeroRecommend>().toRecommendDetailWindow(id); });
  return chart;
}

Ref<Node> sheetHeading(const std::string& title) {
  const Ref<BaseNode> heading = loadCell("windows/hero/book/book_title");
  heading->label("title")->setText(title);
  return heading;
}

Ref<Node> sheetParagraph(const std::string& text, const char* style) {
  const Ref<Label> words = createLabel(text, style);
  words->setWrapWidth(sheetWidth - 30);
  words->setAnchor(0, 0);
  words->setPosition(15, 4);
  const Ref<Node> block = make<Node>();
  block->setContentSize({sheetWidth, words->contentSize().height + 8});
  block->addChild(words);
  return block;
}

}  // namespace

std::vector<AttributeRow> attributeRowsOf(const Hero& hero) {
  std::vector<AttributeRow> rows{
      growthRow(hero, "HERO_BUTTON_LILIANGCHENGZHANG", AttributeType::STRENGTH),
      growthRow(hero, "HERO_BUTTON_ZHILICHENGZHANG", AttributeType::WISE),
      growthRow(hero, "HERO_BUTTON_MINJIECHENGZHANG", AttributeType::AGILE)};
  std::vector<AttributeRow> ofBooks;
  const ListedAttrs listed = listedAttrsOf(hero);
  for (int type = 1; type <= AttributeType::TOTAL_NUM; ++type) {
    if (listed.withoutBooks[type] > 0) {
      rows.push_back(attributeRow(type, listed.total[type], listed.bonus[type]));
    }
    if (const double learned = listed.ofBooks[type]; learned > 0) {
      ofBooks.push_back({tables::attr->name(type), roundedUp(learned)});
    }
  }
  if (!ofBooks.empty()) rows.push_back({tr("HERO_MAIN_TEXT_58")});
  rows.insert(rows.end(), ofBooks.begin(), ofBooks.end());
  return rows;
}

std::vector<Ref<Node>> attributeSheet(const Hero& hero) {
  std::vector<Ref<Node>> sheet{sheetHeading(tr("HERO_MAIN_TEXT_41")), roleChart(hero),
                               sheetHeading(tr("HERO_MAIN_TEXT_42")),
                               sheetParagraph(hero.getDes(), "body")};
  if (!hero.getTalkText().empty()) sheet.push_back(sheetParagraph(hero.getTalkText(), "note"));
  sheet.push_back(sheetHeading(tr("HERO_MAIN_TEXT_43")));
  for (const AttributeRow& row : attributeRowsOf(hero)) {
    if (row.base.empty()) {
      sheet.push_back(sheetHeading(row.title));
      continue;
    }
    const Ref<BaseNode> line = loadCell("windows/hero/shuxing_item");
    line->setTexts({{"txt_title", row.title}, {"txt_ini", row.base}, {"txt_add", row.bonus}});
    sheet.push_back(line);
  }
  return sheet;
}

}  // namespace vyn
