#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "server/server.h"
#include "server/veteran.h"

volatile std::sig_atomic_t isToldToEnd = 0;

// serve [--commands] [--veteran | --no-guide] [PORT [STATE_FOLDER [DOWNLOADS_FOLDER [SECONDS]]]]
// Serves the game on this machine: web requests on PORT, chat on the port after it. Each answer
// takes SECONDS, as if the server were far away. With --commands it obeys what developers type into
// the chat. It ends together with the process that has started it.
int main(int count, char** arguments) {
  const pid_t starter = getppid();
  const bool takesCommands = count > 1 && std::string_view(arguments[1]) == "--commands";
  if (takesCommands) --count, ++arguments;
  const std::string_view beginning = count > 1 && arguments[1][0] == '-' ? arguments[1] : "";
  const bool isVeteran = beginning == "--veteran";
  if (!beginning.empty()) --count, ++arguments;
  int port = count > 1 ? std::atoi(arguments[1]) : 9000;
  server::World::Settings settings;
  settings.folder = count > 2 ? arguments[2] : "save/server";
  settings.downloads = count > 3 ? arguments[3] : engine::contentFolder();
  if (count > 4) settings.replyDelay = std::atof(arguments[4]);
  if (beginning.empty()) {
    settings.initNewPlayer = [](server::World& world) { server::prepare(world, "first_start"); };
  } else if (isVeteran) {
    settings.initNewPlayer = server::makeVeteran;
  }
  engine::files().setSearchFolders({engine::contentFolder()});
  try {
    server::Server server(port, port ? port + 1 : 0, std::move(settings));
    if (isVeteran) server::makeVeteran(server.world());  // a saved one grows with the game
    server.world().player.set("takes_commands", takesCommands);
    std::printf("The game's server answers at %s\n", server.address().c_str());
    std::fflush(stdout);
    // Also by Ctrl+C, or with the terminal, unless it was started to outlast them.
    for (const int told : {SIGTERM, SIGINT, SIGHUP}) {
      if (std::signal(told, SIG_IGN) != SIG_IGN) std::signal(told, [](int) { isToldToEnd = 1; });
    }
    while (isToldToEnd == 0 && getppid() == starter) server.step(1);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "server: %s\n", error.what());
    return 1;
  }
  return 0;
}
