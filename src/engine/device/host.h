#pragma once

#include <memory>
#include <string>

namespace engine {

// The device that the game runs on: a phone or a desktop. The program's main() sets it; the default
// is a desktop. Every call comes from the game's thread.
class Host {
 public:
  // These numbers are sent to servers.
  enum Platform { Windows = 0, Linux = 1, MacOS = 2, Android = 3, IPhone = 4, IPad = 5 };

  virtual ~Host() = default;
  virtual int platform() const = 0;
  virtual bool isDebug() const = 0;
  // "com.example.game": it can stand in a path.
  virtual std::string getPackageName() const = 0;
  // The installed version, three numbers joined by dots; empty when nobody knows it.
  virtual std::string getVersionName() const = 0;

  // Each exists and ends with "/".
  virtual std::string writableFolder() const = 0;
  virtual std::string supportFolder() const = 0;
  virtual std::string documentFolder() const = 0;
  // Keeps a folder out of the device's backups.
  virtual void addSkipBackupAttributeToItemAtPath(const std::string& folder) = 0;

  virtual void exitProgram() = 0;
  // Restarts the game from its first scene. Returns false where the device can't.
  virtual bool restart_game() = 0;
  void restartOrExit();

  // Opens a web page in the browser. Any other kind of address is refused.
  void openURL(const std::string& address);
  // Puts a text on the clipboard, for the player to use elsewhere.
  virtual void copyText(const std::string& text) = 0;
  virtual void keepScreenOn(bool on) = 0;
  // One notification of each kind waits on the device, also while the game isn't running.
  virtual void scheduleLocalNotification(const std::string& package, int kind,
                                         const std::string& title, const std::string& text,
                                         double seconds) = 0;
  virtual void unscheduleLocalNotification(const std::string& package, int kind) = 0;

 protected:
  virtual void browse(const std::string& webAddress) = 0;
};

Host& host();
void setHost(std::unique_ptr<Host> other);
bool isIOS();
bool isAndroid();
bool isDesktop();

// A computer on which the game is developed. It keeps everything below one folder, and has no
// notifications.
class DesktopHost : public Host {
 public:
  struct Settings {
    std::string folder = "save/";
    std::string package = "game.vyn";
    std::string version = "1.0.0";
    bool debug = false;
  };
  DesktopHost() : DesktopHost(Settings()) {}
  explicit DesktopHost(Settings settings);

  // What the program's loop looks at after each frame.
  enum class Wish { None, Exit, Restart };
  Wish wish() const { return wish_; }

  int platform() const override;
  bool isDebug() const override { return settings_.debug; }
  std::string getPackageName() const override { return settings_.package; }
  std::string getVersionName() const override { return settings_.version; }
  std::string writableFolder() const override { return settings_.folder + "writable/"; }
  std::string supportFolder() const override { return settings_.folder + "support/"; }
  std::string documentFolder() const override { return settings_.folder + "documents/"; }
  void addSkipBackupAttributeToItemAtPath(const std::string&) override {}
  void exitProgram() override { wish_ = Wish::Exit; }
  bool restart_game() override;
  void copyText(const std::string& text) override;
  void keepScreenOn(bool on) override;
  void scheduleLocalNotification(const std::string&, int, const std::string&, const std::string&,
                                 double) override {}
  void unscheduleLocalNotification(const std::string&, int) override {}

 protected:
  void browse(const std::string& webAddress) override;

 private:
  Settings settings_;
  Wish wish_ = Wish::None;
};

}  // namespace engine
