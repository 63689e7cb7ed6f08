#include "walks/words.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/files/paths.h"

namespace vyn {

std::vector<std::string> splitUnquoted(std::string_view text, char mark) {
  std::vector<std::string> pieces;
  std::string piece;
  auto endPiece = [&] {
    piece.erase(piece.find_last_not_of(' ') + 1);
    if (!piece.empty()) pieces.push_back(std::move(piece));
    piece.clear();
  };
  int depth = 0;
  bool isQuoted = false;
  for (char letter : text) {
    if (letter == '"') isQuoted = !isQuoted;
    if (!isQuoted) depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    if (letter == mark && !isQuoted && depth == 0) {
      endPiece();
    } else if (letter != ' ' || !piece.empty()) {
      piece += letter;
    }
  }
  endPiece();
  return pieces;
}

// Not through files(): the tests are listed before any run has begun.
std::vector<NoteLine> linesBesideTables(std::string_view fileName) {
  namespace fs = std::filesystem;
  const fs::path tables = fs::path(engine::contentFolder()) / "tables";
  std::set<fs::path> paths;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(tables)) {
    if (entry.path().filename() == fileName) paths.insert(entry.path());
  }
  std::vector<NoteLine> lines;
  for (const fs::path& path : paths) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
      if (line.empty() || line[0] == '#') continue;
      lines.push_back({path.parent_path().lexically_relative(tables), line});
    }
  }
  return lines;
}

}  // namespace vyn
