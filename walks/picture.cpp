#include "walks/picture.h"

#include "base/vyn.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/director.h"

namespace vyn {

void savePicture(Screen& screen, const std::string& file) {
  director().draw(screen.canvas());  // asks for the pictures
  pictures().settle();
  director().draw(screen.canvas());
  if (!screen.save(file)) throw Error(file + " can't be written");
}

}  // namespace vyn
