#include "game/battle/rules/rows.h"

#include <charconv>
#include <cmath>

#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "names/BuffType.h"

namespace vyn {
namespace {

// Kept like a table: until the run ends.
template <class Row>
const Row& cachedRow(int id, Row (*read)(int)) {
  static constinit Lazy<std::unordered_map<int, Row>> rows;
  auto found = rows->find(id);
  return found != rows->end() ? found->second : rows->emplace(id, read(id)).first->second;
}

bool namesBothFiles(const SkeletonFiles& files) {
  return !files.skeleton.empty() && !files.atlas.empty();
}

SkillRow readSkillRow(int id) {
  const SkillTable& t = *tables::skill;
  return {.id = id,
          .father = t.father(id),
          .type = t.type(id),
          .skillType = t.skillType(id),
          .manualType = t.manualType(id),
          .rule = TargetRule::named(t.selectType(id)),
          .pretime = t.pretime(id),
          .interval = t.interval(id),
          .timeout = t.timeout(id).value_or(0),
          .selfDelay = t.selfDelay(id),
          .distance = t.distance(id),
          .scope = t.scope(id),
          .unitNum = t.unitNum(id),
          .attackIndex = t.attackIndex(id),
          .beMiss = t.beMiss(id) == 1,
          .isFixedTarget = t.isFixedTarget(id),
          .ignoreDefence = t.ignoreDefence(id),
          .forceBreak = t.forceBreak(id),
          .ad = t.ad(id),
          .adStep = t.adStep(id),
          .ap = t.ap(id),
          .apStep = t.apStep(id),
          .init = t.init(id),
          .step = t.step(id),
          .mp = t.mp(id),
          .mpStep = t.mpStep(id),
          .reMP = t.reMP(id),
          .xixue = t.xixue(id),
          .harmSaveSkill = t.harmSaveSkill(id),
          .xixueSaveSkill = t.xixueSaveSkill(id),
          .attachAttr = t.attachAttr(id),
          .attrToHarm = t.attrToHarm(id),
          .attachStep = t.attachStep(id),
          .attachLimit = t.attachLimit(id),
          .buffs = t.buffs(id),
          .speed = t.speed(id),
          .y = t.y(id),
          .yx = t.yx(id),
          .unitEffectType = t.unitEffectType(id),
          .aTime = t.aTime(id),
          .accelerate = t.accelerate(id),
          .isRotate = t.isRotate(id),
          .isResetToXY = t.isResetToXY(id),
          .isResetTarget = t.isResetTarget(id),
          .collisionNum = t.collisionNum(id),
          .collisionTimeout = t.collisionTimeout(id),
          .collisionWeaken = t.collisionWeaken(id),
          .hitMove = t.hitMove(id),
          .hitMoveTime = t.hitMoveTime(id),
          .move = t.move(id),
          .moveTime = t.moveTime(id),
          .enterSpeed = t.enterSpeed(id),
          .enterDuration = t.enterDuration(id),
          .enterDelayDuration = t.enterDelayDuration(id),
          .children = t.children(id),
          .randomOrb = t.randomOrb(id),
          .summonMonster = t.summonMonster(id),
          .orb = t.orb(id),
          .buffOrb = t.buffOrb(id),
          .buffOrbSkill = t.buffOrbSkill(id),
          .summonPos = static_cast<double>(t.summonPos(id)),
          .hasSelfEffect = !t.selfResource(id).empty(),
          .hasUnitEffect = namesBothFiles(t.unitResource(id)),
          .hasAreaEffect = namesBothFiles(t.areaResource(id)),
          .hasHurtEffect = namesBothFiles(t.hurtResource(id)),
          .sound = t.sound(id),
          .hitSound = t.hitSound(id)};
}

unsigned readBuffFlags(int id) {
  const DBuffTable& t = *tables::dbuff;
  const std::pair<bool, unsigned> flags[] = {
      {t.moveUnable(id), BuffFlag::MoveUnable},
      {t.adUnable(id), BuffFlag::AdUnable},
      {t.apUnable(id), BuffFlag::ApUnable},
      {t.adUnable(id) && t.noSkip(id), BuffFlag::ExcuteAdCircle},
      {t.apUnable(id) && t.noSkip(id), BuffFlag::ExcuteApCircle},
      {t.attackFriend(id), BuffFlag::AttackFriend},
      {t.isAdBreakImmortal(id), BuffFlag::AdBreakImmortal},
      {t.yx(id) > 0, BuffFlag::Moves},
      {t.isAdImmortal(id), BuffFlag::AdImmortal},
      {t.isApImmortal(id), BuffFlag::ApImmortal},
      {t.affected(id), BuffFlag::Affected},
      {t.pause(id), BuffFlag::Pause},
      {t.type(id) == BuffType::REVIVIE, BuffFlag::Revives}};
  unsigned all = 0;
  for (auto [isSet, flag] : flags) all |= isSet ? flag : 0;
  return all;
}

BuffRow readBuffRow(int id) {
  const DBuffTable& t = *tables::dbuff;
  return {.id = id,
          .type = t.type(id),
          .removeSkill = t.removeSkill(id),
          .flags = readBuffFlags(id),
          .canMiss = t.canMiss(id),
          .isCover = t.isCover(id),
          .canCopy = t.canCopy(id),
          .time = t.time(id),
          .timeStep = t.timeStep(id),
          .attr = t.attr(id),
          .init = t.init(id).value,
          .step = t.step(id),
          .isRate = t.init(id).isRate,
          .baseHarm = t.baseHarm(id),
          .stepBase = t.stepBase(id),
          .ap = t.ap(id),
          .dmpRateInit = t.dmpRateInit(id),
          .dmpRateStep = t.dmpRateStep(id),
          .dHarm = t.dHarm(id),
          .stepHarm = t.stepHarm(id),
          .harmToHP = t.harmToHP(id),
          .dHarmType = t.dHarmType(id),
          .isDHarmLast = t.isDHarmLast(id),
          .yx = t.yx(id),
          .way = {t.x(id), t.y(id)}};
}

// The model table has seconds, but returns the usual number of ticks for an empty cell.
int ticksOfLength(double length) {
  if (length == FigureRow::usualTicks) return FigureRow::usualTicks;
  constexpr double rounding = 1e-9;
  return static_cast<int>(std::ceil(length * battleConst::frames - rounding));
}

FigureRow readFigureRow(int id) {
  const ModelTable& model = *tables::model;
  const ModelPointsTable& points = *tables::modelPoints;
  const double scale = model.scale(id) > 0 ? model.scale(id) : 1;
  FigureRow row{.width = (points.PrightX(id) - points.PleftX(id)) * scale,
                .attackedPoint = {points.PshoujiX(id) * scale, points.PshoujiY(id) * scale},
                .attackPoints = {},
                .attackTicks = {},
                .hurtTicks = ticksOfLength(model.hurtDuration(id)),
                .summonTicks = ticksOfLength(model.summonDuration(id)),
                .deathSound = model.deathSound(id)};
  for (int index = 1; index <= points.attackNum(id); ++index) {
    row.attackPoints.push_back(
        {nth(points.PattackXs(id), index) * scale, nth(points.PattackYs(id), index) * scale});
  }
  constexpr int maxAttacks = 10;
  for (int index = 1; index <= std::max(points.attackNum(id), maxAttacks); ++index) {
    row.attackTicks.push_back(ticksOfLength(model.duration(id, index)));
  }
  return row;
}

}  // namespace

TargetRule TargetRule::named(std::string_view name) {
  static constexpr std::pair<std::string_view, Group> groups[] = {
      {"AB", AB}, {"A", A}, {"B", B}, {"C", C}, {"D", D}};
  for (auto [letters, group] : groups) {
    if (!name.starts_with(letters)) continue;
    TargetRule rule{group};
    std::from_chars(name.data() + letters.size(), name.data() + name.size(), rule.number);
    return rule;
  }
  return {};
}

bool FigureRow::hasAttack(int index) const {
  return index >= 1 && (attackPoints.empty() || index <= std::ssize(attackPoints));
}

int FigureRow::ticksOfAttack(int index) const {
  const bool isKnown = index >= 1 && index <= static_cast<int>(attackTicks.size());
  return isKnown ? nth(attackTicks, index) : usualTicks;
}

const SkillRow& skillRow(int id) { return cachedRow(id, readSkillRow); }

const BuffRow& buffRow(int id) { return cachedRow(id, readBuffRow); }

const FigureRow& figureRow(int modelID) { return cachedRow(modelID, readFigureRow); }

}  // namespace vyn
