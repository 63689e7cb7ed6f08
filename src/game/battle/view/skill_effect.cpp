#include "game/battle/view/skill_effect.h"

#include "base/data/lists.h"
#include "base/tables/skill.h"
#include "engine/scene/figure_prefetch.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "game/battle/rules/rows.h"

namespace vyn {

SkeletonFiles SkillEffect::filesOf(int skillID, Kind kind) {
  const SkillTable& skills = *tables::skill;
  switch (kind) {
    case Kind::Self:
      return skills.selfResource(skillID);
    case Kind::Area:
      return skills.areaResource(skillID);
    case Kind::Unit:
      return skills.unitResource(skillID);
    case Kind::Hurt:
      return skills.hurtResource(skillID);
  }
  return {};
}

SkillEffect::SkillEffect(const SkeletonFiles& files, float scale)
    : SpineEffect(files.skeleton, files.atlas, scale), key(files.skeleton) {}

void SkillEffect::begin(bool loop) {
  hit_ = {};
  onEvent({});
  onComplete({});
  setVisible(true);
  clearTracks();
  Skeleton::play("texiao", loop);
}

void SkillEffect::playRepeat() { begin(true); }

void SkillEffect::playThen(std::function<void()> hit, bool stops) {
  begin(false);
  hit_ = std::move(hit);
  auto tell = [this] {
    if (auto hit = std::exchange(hit_, {})) hit();
  };
  auto end = [this, tell, stops] {
    const Ref<SkillEffect> alive(this);
    tell();
    if (stops) stop();
  };
  if (!hasAnimation("texiao")) return end();
  onEvent([tell](const std::string& event) {
    if (event == "hit") tell();
  });
  onComplete(end);
}

void SkillEffect::stop() {
  clearTracks();
  setVisible(false);
  if (Ref<EffectCache> cache = std::exchange(cache_, {}).lock()) cache->cacheSpine(*this);
}

Ref<SkillEffect> EffectCache::take(int skillID, SkillEffect::Kind kind) {
  const SkeletonFiles files = SkillEffect::filesOf(skillID, kind);
  if (files.skeleton.empty() || files.atlas.empty()) return {};
  std::vector<SkillEffect*>& idle = idle_[files.skeleton];
  if (idle.empty()) idle.push_back(all_.emplace_back(make<SkillEffect>(files)).get());
  Ref<SkillEffect> effect = idle.back();
  idle.pop_back();
  effect->cache_ = this;
  effect->setTimeScale(timeScale_);
  return effect;
}

void EffectCache::cacheSpine(SkillEffect& effect) {
  effect.removeFromParent();
  effect.resume();
  effect.clearMaterial();
  effect.setScale(1);
  effect.setRotation(0);
  effect.flipX(false);
  idle_[effect.key].push_back(&effect);
}

void EffectCache::warmUp(int skillID) {
  if (skillID <= 0 || isInTable(warm_, skillID)) return;
  warm_.push_back(skillID);
  const auto readAhead = [](const SkeletonFiles& files) {
    if (!files.empty()) engine::prefetchFigures({{files.skeleton, files.atlas}});
  };
  using Kind = SkillEffect::Kind;
  for (Kind kind : {Kind::Self, Kind::Area, Kind::Unit, Kind::Hurt}) {
    readAhead(SkillEffect::filesOf(skillID, kind));
  }
  const SkillRow& skill = skillRow(skillID);
  for (int child : skill.children) warmUp(child);
  for (int variant : skill.randomOrb) warmUp(variant);
  for (int buffID : skill.buffs) readAhead(tables::dbuff->effectResource(buffID));
}

void EffectCache::setTimeScale(float factor) {
  timeScale_ = factor;
  for (const Ref<SkillEffect>& effect : all_) effect->setTimeScale(factor);
}

}  // namespace vyn
