#pragma once

#include <string>

namespace vyn {

// What the start of the game finds out about its servers and itself.
struct Program {
  std::string serverUrl;       // the web API; while empty, the misc table's address counts
  std::string resDownloadUrl;  // where single files of the game are fetched
  std::string back_domain;     // the servers' own domain
  int serverID = 0;
  std::string versionUpdateURL = "https://lanternreach.example/store";  // its page in the store
  std::string version;                                                  // of the resources: "1.2.3"
};
Program& program();

}  // namespace vyn
