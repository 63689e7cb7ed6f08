#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "game/events/anniversaries/fourth/painting/paint_grid.h"
#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using Cell = CellPicture::Cell;

// Kept when the window closes.
struct EditedPicture {
  int number = FourthAnniPaintingTable::pictures;
};

// A developers' tool: shows a picture of the painting board as letters, lets the user paint colours
// over them, and writes those as rows of its table.
class FourthAnniPaintingTestWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("btn", [this] { write(); });
    onTap("btn_next", [this] {
      int& picture = singleton<EditedPicture>().number;
      picture = picture > 1 ? picture - 1 : FourthAnniPaintingTable::pictures;
      showPicture();
    });
    node<PaintGrid>("blocks")->onCell([this](Cell cell) {
      drawing_.paint(cell, color_);
      node<PaintGrid>("blocks")->show(drawing_);
    });
    showPicture();
  }

  static std::string letterOf(int color) {
    return std::string(1, static_cast<char>('A' + color - 1));
  }

  void showPicture() {
    constexpr float cellSize = 15;
    const CellPicture picture =
        tables::fourthAnniPaintingTable->picture(singleton<EditedPicture>().number);
    Node& letters = *node("paint");
    letters.removeAllChildren();
    for (int column = 1; column <= CellPicture::columns; ++column) {
      for (int row = 1; row <= CellPicture::rows; ++row) {
        const int color = picture[{column, row}];
        if (color == 0) continue;
        Label& letter = letters.add(make<Label>(letterOf(color), 14));
        letter.setTextColor({0, 0, 0});
        letter.setAnchor(0.5f, 0.5f);
        letter.setPosition(cellSize * (static_cast<float>(column) - 0.5f),
                           cellSize * (static_cast<float>(CellPicture::rows - row) + 0.5f));
      }
    }
    drawing_ = {};
    node<PaintGrid>("blocks")->show(drawing_);
    addPalette(*this, "erase", [this](int color) { color_ = color; });
  }

  // The columns, then how many cells have each colour.
  void write() {
    const std::string file =
        host().documentFolder() + "resources/zh_tw/web/windows/anniversary4th/painting/output.tsv";
    std::string text;
    for (const Value& column : drawing_.asMap()) text += column.text() + "\n";
    text += "\n";
    for (int color = 0; color <= CellPicture::colors; ++color) {
      text +=
          "color" + std::to_string(color) + "    " + std::to_string(drawing_.count(color)) + "\n";
    }
    const bool isWritten = writeFile(file, text);
    toast((isWritten ? "Written: " : "This file can't be written: ") + file);
  }

  CellPicture drawing_;
  int color_ = 1;
};

WINDOW(FourthAnniPaintingTestWindow)

}  // namespace
}  // namespace vyn
