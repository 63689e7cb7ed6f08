#include "game/start/startup_view.h"

#include "base/names/constants.h"
#include "base/phone/identity.h"
#include "base/text/format.h"
#include "base/windows/base_scene.h"
#include "engine/files/files.h"
#include "engine/scene/action.h"
#include "engine/scene/clip.h"
#include "engine/scene/particles.h"
#include "engine/scene/shapes.h"
#include "engine/scene/skeleton.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr Color dark{43, 36, 64};

// The picture of the channel in which this copy was handed out; empty when it has none.
std::string pictureOfChannel() {
  const std::string path = "images/startup_" + std::to_string(getChannel()) + ".png";
  return files().exists(path) ? path : "";
}

Ref<Node> makeCover() {
  const std::string ofChannel = pictureOfChannel();
  if (!ofChannel.empty()) return make<Sprite>(ofChannel);
  if (LANGUAGE_VERSION == LanguageVersion::CN) return make<Sprite>("images/startup.png");
  Ref<Skeleton> moving = make<Skeleton>("skeletons/ui_effect/fengmian/fengmian");
  moving->play("texiao", true);
  return moving;
}

Ref<Label> makeLabel(float fontSize) {
  Ref<Label> label = make<Label>("", fontSize);
  label->setAnchor(0.5f, 0.5f);
  label->setTextColor({255, 248, 228});
  label->setOutline(dark, 2);
  label->setShadow({43, 36, 64, 140}, {0, -2}, 2);
  label->setAlign(Align::Center);
  return label;
}

}  // namespace

StartupView::StartupView()
    : message_(makeLabel(32)),
      version_(makeLabel(18)),
      progressText_(makeLabel(24)),
      speed_(makeLabel(24)),
      dots_(make<Node>()),
      bar_(make<Node>()),
      filling_(make<Gauge>("images/update_progress.png")),
      alert_(make<StartupAlert>()) {
  const Size size = stageSize();
  setName("startup");
  setContentSize(size);
  showCover();

  message_->setPosition(size.width / 2, 150);
  message_->addChild(dots_);
  addChild(message_);
  for (int i = 0; i < 3; ++i) {
    Ref<Sprite> dot = make<Sprite>("images/update_p.png");
    dot->setPosition(static_cast<float>(i) * (dot->contentSize().width + 5), 0);
    dots_->addChild(dot);
  }

  Ref<Sprite> groove = make<Sprite>("images/update_progress_bg.png");
  groove->setSlice(27, 0, 27, 0);
  groove->setContentSize({606, 20});
  bar_->setContentSize(groove->contentSize());
  bar_->setAnchor(0.5f, 0.5f);
  bar_->setPosition(size.width / 2, 104);
  bar_->addChild(groove);
  filling_->setAnchor(0.5f, 0.5f);
  filling_->setPosition(303, 10);
  bar_->addChild(filling_);
  progressText_->setPosition(303, -26);
  bar_->addChild(progressText_);
  speed_->setAnchor(1, 0.5f);
  speed_->setPosition(606, -26);
  bar_->addChild(speed_);
  addChild(bar_);
  hideProgress();

  version_->setAnchor(1, 0);
  version_->setPosition(size.width - 10, 10);
  addChild(version_);
  alert_->setPosition(size.width / 2, size.height / 2);
  addChild(alert_, 1);
}

void StartupView::showCover() {
  const Point middle{contentSize().width / 2, contentSize().height / 2};
  Ref<Node> cover = make<ClipNode>(contentSize());
  addChild(cover, -1);
  // The sky's colours, for the moment until the picture has been read.
  cover->addChild(make<GradientLayer>(Color{62, 52, 112}, Color{253, 212, 158}, contentSize()));
  Ref<Node> picture = makeCover();
  picture->setAnchor(0.5f, 0.5f);
  picture->setPosition(middle);
  cover->addChild(picture);
  for (const char* drifting :
       {"effects/yuanparticle_texture.plist", "effects/huabanparticle_texture.plist"}) {
    Ref<Particles> particles = make<Particles>(drifting);
    particles->setPosition(contentSize().width, contentSize().height + 80);
    cover->addChild(particles);
  }
  Ref<Skeleton> logo = make<Skeleton>("effects/common_effect_logo_spin", 0.55f);
  logo->setPosition(contentSize().width * 0.86f, contentSize().height * 0.9f);
  logo->play("texiao", true);
  addChild(logo);
}

Ref<StartupView> StartupView::takeOver() {
  Ref<Scene> running = director().runningScene();
  Ref<StartupView> shown = running ? running->find("startup").as<StartupView>() : nullptr;
  return shown ? shown : make<StartupView>();
}

void StartupView::setMessage(std::string_view text, bool withDots) {
  message_->setText(text);
  dots_->setPosition(message_->contentSize().width + 12, 5);
  dotsShown_ = 0;
  counting_.cancel();
  countDots();
  if (withDots) {
    counting_ = every(1, [this] {
      ++dotsShown_;
      countDots();
    });
  }
}

void StartupView::countDots() {
  int number = 0;
  for (const Ref<Node>& dot : dots_->children()) dot->setVisible(number++ < dotsShown_ % 4);
}

void StartupView::setVersion(const std::string& version) {
  version_->setText(format("v%s", version));
}

void StartupView::setProgress(double part, std::string_view text, std::string_view speed) {
  bar_->setVisible(true);
  filling_->setPercent(static_cast<float>(part * 100));
  progressText_->setText(text);
  speed_->setText(speed);
}

void StartupView::hideProgress() { bar_->setVisible(false); }

}  // namespace vyn
