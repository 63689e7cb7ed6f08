#include "engine/device/host.h"

#include <SDL.h>
#include <filesystem>

#include "engine/core/fence.h"
#include "engine/core/service.h"
#include "engine/files/files.h"

namespace engine {

Host& host() { return Service<Host>::get<DesktopHost>(); }
void setHost(std::unique_ptr<Host> other) { Service<Host>::set(std::move(other)); }

bool isIOS() { return host().platform() == Host::IPhone || host().platform() == Host::IPad; }
bool isAndroid() { return host().platform() == Host::Android; }
bool isDesktop() { return host().platform() <= Host::MacOS; }

void Host::restartOrExit() {
  if (!restart_game()) exitProgram();
}

void Host::openURL(const std::string& address) {
  if (address.starts_with("https://") || address.starts_with("http://")) {
    browse(address);
  } else {
    reportError("'" + address + "' isn't a web address, so it wasn't opened");
  }
}

DesktopHost::DesktopHost(Settings settings) : settings_(std::move(settings)) {
  settings_.folder = (std::filesystem::absolute(settings_.folder) / "").lexically_normal();
  for (const std::string& folder : {writableFolder(), supportFolder(), documentFolder()}) {
    if (!makeFolder(folder)) reportError("can't create the folder " + folder);
  }
}

int DesktopHost::platform() const {
#if defined(_WIN32)
  return Windows;
#elif defined(__APPLE__)
  return MacOS;
#else
  return Linux;
#endif
}

bool DesktopHost::restart_game() {
  wish_ = Wish::Restart;
  return true;
}

void DesktopHost::keepScreenOn(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

void DesktopHost::copyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void DesktopHost::browse(const std::string& webAddress) {
  if (SDL_OpenURL(webAddress.c_str()) != 0) reportError("can't open a browser for " + webAddress);
}

}  // namespace engine
