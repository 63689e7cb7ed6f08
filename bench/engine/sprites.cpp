#include <GLES2/gl2.h>
#include <cstdlib>

#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/graphics/screen.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

// 10,000 moving sprites of one sheet, against the same squares written straight into a buffer.
namespace {
using namespace engine;

constexpr int sprites = 10000, side = 8, sheetSide = 64;
constexpr float width = 1280, height = 720;

Point placeOf(int sprite, int step) {
  return {static_cast<float>((sprite * 37 + step) % 1270),
          static_cast<float>((sprite * 91 + step) % 710)};
}

Ref<Texture> sheet() {
  return make<Texture>(sheetSide, sheetSide, std::vector<uint8_t>(sheetSide * sheetSide * 4, 200));
}

Rect frameOf(int sprite) { return {static_cast<float>(sprite % 8 * side), 0, side, side}; }

// The least that must be done to show them.
class Squares {
 public:
  Squares() {
    program_ = glCreateProgram();
    attach(GL_VERTEX_SHADER, R"(
      attribute vec2 place, picturePlace; attribute vec4 color;
      varying vec2 point; varying vec4 tint;
      void main() {
        gl_Position = vec4(place.x / 640.0 - 1.0, place.y / 360.0 - 1.0, 0.0, 1.0);
        point = picturePlace / 64.0;
        tint = vec4(color.rgb * color.a, color.a);
      })");
    attach(GL_FRAGMENT_SHADER, R"(
      precision highp float;
      uniform sampler2D picture; varying vec2 point; varying vec4 tint;
      void main() { gl_FragColor = texture2D(picture, point) * tint; })");
    glBindAttribLocation(program_, 0, "place");
    glBindAttribLocation(program_, 1, "picturePlace");
    glBindAttribLocation(program_, 2, "color");
    glLinkProgram(program_);
    glGenBuffers(2, buffers_);
    glGenTextures(1, &texture_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, sheetSide, sheetSide, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 sheet()->pixels().data());
  }

  void draw(int step) {
    vertices_.clear();
    indices_.clear();
    for (int i = 0; i < sprites; ++i) {
      Point at = placeOf(i, step);
      Rect area = frameOf(i);
      auto first = static_cast<uint16_t>(vertices_.size());
      vertices_.push_back({at, {area.x, area.top()}, {}});
      vertices_.push_back({{at.x + side, at.y}, {area.right(), area.top()}, {}});
      vertices_.push_back({{at.x, at.y + side}, {area.x, area.y}, {}});
      vertices_.push_back({{at.x + side, at.y + side}, {area.right(), area.y}, {}});
      for (int corner : {0, 1, 2, 2, 1, 3})
        indices_.push_back(static_cast<uint16_t>(first + corner));
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glUseProgram(program_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)),
                 vertices_.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(indices_.size() * sizeof(uint16_t)), indices_.data(),
                 GL_STREAM_DRAW);
    for (GLuint attribute : {0u, 1u, 2u}) glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, picture)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, color)));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices_.size()), GL_UNSIGNED_SHORT, nullptr);
    glFinish();
  }

 private:
  void attach(GLenum kind, const char* text) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program_, shader);
  }

  GLuint program_, buffers_[2], texture_;
  std::vector<Vertex> vertices_;
  std::vector<uint16_t> indices_;
};

double measure() {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  Screen screen(static_cast<int>(width), static_cast<int>(height));
  director().setContentScale(1);
  Ref<Node> root = make<Node>();
  Ref<Texture> texture = sheet();
  for (int i = 0; i < sprites; ++i) {
    root->add(make<Sprite>(Frame{texture, frameOf(i), false, {}, {side, side}}));
  }
  Squares squares;
  int step = 0;
  double ratio = timesAsLong(
      [&] {
        ++step;
        for (int i = 0; i < sprites; ++i) {
          root->children()[static_cast<size_t>(i)]->setPosition(placeOf(i, step));
        }
        Canvas& canvas = screen.canvas();
        root->visit(canvas, {}, {});
        screen.present();
        glFinish();
      },
      [&] { squares.draw(++step); });
  endRun();
  return ratio;
}

Bench figure("10,000 moving sprites in the tree against plain squares", 2, measure);

}  // namespace
