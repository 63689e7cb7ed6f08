#include "base/storage/settings.h"
#include "base/version.h"
#include "engine/device/host.h"
#include "engine/widgets/check_box.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/window.h"

namespace vyn {

// The window "settings": sound and music, and the number by which others know the player.
class SettingsWindow : public BaseWindow {
  void willOpen(const Value&) override {
    Settings& settings = db::record<Settings>();
    addSwitch("music", settings.backgroundMusicOn, [&settings](bool on) {
      model<HeroVoice>().setNatureVolume(on);  // a hero may be speaking
      settings.persist();
    });
    addSwitch("sound", settings.soundEffectOn, [&settings](bool on) {
      settings.setSoundEffect(on);
      settings.persist();
    });

    const std::string id = std::to_string(selfPlayer().playerID);
    setTexts({{"player_id", tr("SETTINGS_PLAYER_ID", id)},
              {"version", tr("SETTINGS_VERSION", version())}});
    onTap("copy", [id] {
      host().copyText(id);
      toast(tr("SETTINGS_COPIED"));
    });
    onTap("reminders", [this] { openWindow("reminders"); });
    onTap("help", [this] { openWindow("faq"); });
    onTap("rate", [this] { openWindow("comment"); });
    if (selfPlayer().isComment != 0) leaveAlone("help", "rate");
    onTap("restart",
          [this] { confirm(tr("SETTINGS_RESTART_ASK"), [] { host().restartOrExit(); }); });
    onTap("quit", [this] { confirm(tr("EXIT_GAME_PROMPT"), [] { host().exitProgram(); }); });
    if (!isDesktop()) leaveAlone("restart", "quit");  // a phone has its own way out
  }

  // Hides one of two buttons that share a line; the other moves to the middle.
  void leaveAlone(std::string_view button, std::string_view hidden) {
    node(hidden)->setVisible(false);
    node(button)->setPosition(background()->contentSize().width / 2, node(button)->position().y);
  }

  void addSwitch(std::string_view name, int value, std::function<void(bool on)> change) {
    const Ref<CheckBox> box = node<CheckBox>(name);
    box->setOn(value != 0);
    box->onChange(std::move(change));
  }
};
WINDOW(SettingsWindow)

}  // namespace vyn
