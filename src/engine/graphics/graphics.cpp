#include "engine/graphics/graphics.h"

#include <GLES2/gl2.h>
#include <cmath>
#include <cstring>

#include "engine/core/fence.h"
#include "engine/graphics/picture_reader.h"

namespace engine {
namespace {

Graphics* theCurrent = nullptr;
int contexts = 0;

void setBlend(Blend blend) {
  switch (blend) {
    case Blend::Normal:
      return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Add:
      return glBlendFunc(GL_ONE, GL_ONE);
    case Blend::Multiply:
      return glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Erase:
      return glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
  }
}

void setScissor(const Rect& area, float flippedHeight) {
  auto whole = [](float edge) { return static_cast<GLint>(std::lround(edge)); };
  GLint left = whole(area.x), bottom = whole(area.y), top = whole(area.top());
  GLint height = top - bottom;
  if (flippedHeight > 0) bottom = whole(flippedHeight) - top;
  glScissor(left, bottom, whole(area.right()) - left, height);
}

// Limits drawing to a clip. Drawing a mask changes nothing but its bit of the stencil.
void setClip(const Canvas::Clip& clip, float flippedHeight) {
  setScissor(clip.area, flippedHeight);
  if (clip.bits || clip.setsBit) {
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, clip.wanted | clip.setsBit, clip.bits);
    glStencilMask(clip.setsBit);
    glStencilOp(GL_KEEP, GL_KEEP, clip.setsBit ? GL_REPLACE : GL_KEEP);
  } else {
    glDisable(GL_STENCIL_TEST);
  }
  GLboolean colors = clip.setsBit ? GL_FALSE : GL_TRUE;
  glColorMask(colors, colors, colors, colors);
}

// The pixels with their outermost ones repeated around them; clear ones while there are none.
std::vector<uint8_t> withMargin(const Texture& texture) {
  constexpr int margin = AtlasPage::margin;
  int width = texture.width(), height = texture.height();
  std::vector<uint8_t> result(static_cast<size_t>((width + 2 * margin) * (height + 2 * margin)) *
                              4);
  if (texture.pixels().empty()) return result;
  uint8_t* to = result.data();
  for (int y = -margin; y < height + margin; ++y) {
    const uint8_t* row =
        &texture.pixels()[static_cast<size_t>(std::clamp(y, 0, height - 1) * width) * 4];
    for (int x = -margin; x < width + margin; ++x, to += 4) {
      std::memcpy(to, row + std::clamp(x, 0, width - 1) * 4, 4);
    }
  }
  return result;
}

}  // namespace

Graphics* Graphics::current() { return theCurrent; }

Graphics::Graphics() {
  initContext();
  theCurrent = this;
}

Graphics::~Graphics() { theCurrent = nullptr; }

void Graphics::initContext() {
  context_ = ++contexts;
  shaders_ = Shaders();
  shaders_.buildUsual();
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glEnable(GL_BLEND);
  glEnable(GL_SCISSOR_TEST);
}

void Graphics::forget(AtlasPage& page) {
  AtlasPage::GpuState& on = page.gpuState;
  if (on.context != context_) return;
  glDeleteTextures(1, &on.texture);
  if (on.frameBuffer) glDeleteFramebuffers(1, &on.frameBuffer);
  if (on.stencil) glDeleteRenderbuffers(1, &on.stencil);
  on = {};
}

void Graphics::create(AtlasPage& page) {
  page.gpuState = {};
  page.gpuState.context = context_;
  glGenTextures(1, &page.gpuState.texture);
  glBindTexture(GL_TEXTURE_2D, page.gpuState.texture);
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  }
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  }
  // Pictures fill their places themselves, and clearing a large page would hold up the frame. Only
  // what is drawn into has to begin clear.
  const bool isTarget = page.use() == AtlasPage::Use::Target;
  const std::vector<uint8_t> clear(isTarget ? static_cast<size_t>(page.width() * page.height()) * 4
                                            : 0);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, page.width(), page.height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
               isTarget ? clear.data() : nullptr);
  if (page.use() == AtlasPage::Use::Shared) {
    std::vector<uint8_t> white(4 * 4 * 4, 255);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 4, 4, GL_RGBA, GL_UNSIGNED_BYTE, white.data());
  }
  for (Texture* texture : page.textures()) texture->setGpuState(Texture::GpuState::Nothing);
}

void Graphics::handOver(Texture& texture) const {
  using GpuState = Texture::GpuState;
  GpuState wanted = texture.ready() ? GpuState::Picture : GpuState::Blank;
  if (texture.gpuState() >= wanted) return;
  bool shared = texture.page()->use() == AtlasPage::Use::Shared;
  if (shared) {
    constexpr int margin = AtlasPage::margin;
    glTexSubImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(texture.corner().x) - margin,
                    static_cast<GLint>(texture.corner().y) - margin, texture.width() + 2 * margin,
                    texture.height() + 2 * margin, GL_RGBA, GL_UNSIGNED_BYTE,
                    withMargin(texture).data());
  } else if (wanted == GpuState::Picture) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.width(), texture.height(), GL_RGBA,
                    GL_UNSIGNED_BYTE, texture.pixels().data());
  }
  texture.setGpuState(wanted);
}

bool Graphics::prepare(AtlasPage& page) {
  auto isRead = [&] {
    return page.use() != AtlasPage::Use::Single ||
           std::ranges::all_of(page.textures(), [](Texture* texture) { return texture->ready(); });
  };
  if (!isRead()) return false;
  if (page.gpuState.context != context_) create(page);
  glBindTexture(GL_TEXTURE_2D, page.gpuState.texture);
  if (page.gpuState.complete) return true;
  page.gpuState.complete = true;
  for (Texture* texture : page.textures()) handOver(*texture);
  return isRead();  // with a new context a picture has to be read again
}

void Graphics::bind(AtlasPage& target) {
  if (target.gpuState.context != context_) create(target);
  AtlasPage::GpuState& on = target.gpuState;
  if (!on.frameBuffer) {
    glGenFramebuffers(1, &on.frameBuffer);
    glGenRenderbuffers(1, &on.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, on.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, target.width(), target.height());
    glBindFramebuffer(GL_FRAMEBUFFER, on.frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, on.texture, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, on.stencil);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, on.frameBuffer);
  glViewport(0, 0, target.width(), target.height());
  glScissor(0, 0, target.width(), target.height());
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glStencilMask(0xff);
}

void Graphics::drawInto(const Ref<AtlasPage>& target, Canvas canvas) {
  waiting_.push_back({target, std::move(canvas)});
}

void Graphics::wipe(const Ref<AtlasPage>& target) { waiting_.push_back({target, std::nullopt}); }

void Graphics::drawDeferred() {
  while (!waiting_.empty()) {
    Drawing& next = waiting_.front();
    if (next.canvas && !next.canvas->complete()) return;
    bind(*next.target);
    glClearColor(0, 0, 0, 0);
    glClear(next.canvas ? GL_STENCIL_BUFFER_BIT : GL_COLOR_BUFFER_BIT);
    // Pictures lie in memory from the top down, a drawing from the bottom up.
    if (next.canvas) drawBatches(*next.canvas, true);
    waiting_.pop_front();
  }
}

void Graphics::draw(const Canvas& canvas) {
  pictureReader().deliver();
  drawDeferred();
  auto width = static_cast<GLsizei>(canvas.size().width);
  auto height = static_cast<GLsizei>(canvas.size().height);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, width, height);
  glScissor(0, 0, width, height);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glStencilMask(0xff);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  drawBatches(canvas, false);
}

void Graphics::drawBatches(const Canvas& canvas, bool upsideDown) {
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  auto upload = [](GLenum buffer, const auto& list) {
    glBufferData(buffer, static_cast<GLsizeiptr>(list.size() * sizeof list[0]), list.data(),
                 GL_STREAM_DRAW);
  };
  upload(GL_ARRAY_BUFFER, canvas.vertices());
  upload(GL_ELEMENT_ARRAY_BUFFER, canvas.indices());
  for (GLuint attribute : {0u, 1u, 2u}) glEnableVertexAttribArray(attribute);

  for (const Canvas::Batch& batch : canvas.batches()) {
    const Canvas::Clip& clip = canvas.clip(batch);
    setClip(clip, upsideDown ? canvas.size().height : 0);
    if (batch.page) {
      drawBatch(canvas, batch, upsideDown);
    } else {
      glClear(GL_STENCIL_BUFFER_BIT);
    }
  }
}

void Graphics::setMask(const Shaders::Shader& shader, const Canvas::Mask& mask,
                       const Affine& fromCard) {
  const AtlasPage& page = *mask.texture->page();
  Affine toPage = Affine{1 / static_cast<float>(page.width()),  0, 0,
                         1 / static_cast<float>(page.height()), 0, 0};
  Affine place = toPage * mask.toPage * fromCard;
  Rect area = toPage(mask.area);
  glUniform3f(shader.maskAcross, place.a, place.c, place.tx);
  glUniform3f(shader.maskDown, place.b, place.d, place.ty);
  glUniform4f(shader.maskArea, area.x, area.y, area.right(), area.top());
  glUniform1f(shader.inverted, mask.inverted ? 1 : 0);
  glUniform1f(shader.threshold, mask.threshold);
}

void Graphics::drawBatch(const Canvas& canvas, const Canvas::Batch& batch, bool upsideDown) {
  const Canvas::Clip& clip = canvas.clip(batch);
  const Material& material = canvas.material(batch);
  Size size = canvas.size();
  bool masked = clip.mask.texture && !clip.setsBit;
  const Shaders::Shader& shader = clip.setsBit
                                      ? shaders_.forStencil()
                                      : shaders_.forMaterial(material, {masked, batch.shrinks});
  glUseProgram(shader.program);
  glUniform1f(shader.threshold, clip.threshold);
  // Asks for its pictures also while the mask isn't there yet.
  const bool isThere = prepare(*batch.page);
  if (masked) {
    if (!clip.mask.texture->ready()) return;
    glActiveTexture(GL_TEXTURE1);
    prepare(*clip.mask.texture->page());
    glActiveTexture(GL_TEXTURE0);
    setMask(shader, clip.mask, upsideDown ? Affine{1, 0, 0, -1, 0, size.height} : Affine());
  }
  if (!isThere) return;
  float flip = upsideDown ? -1.f : 1.f;
  glUniform4f(shader.toScreen, 2 / size.width, 2 * flip / size.height, -1, -flip);
  glUniform2f(shader.pageScale, 1 / static_cast<float>(batch.page->width()),
              1 / static_cast<float>(batch.page->height()));
  glUniformMatrix4fv(shader.material, 1, GL_FALSE, material.mix[0].data());
  glUniform4fv(shader.setting, 1, material.setting.data());
  setBlend(batch.blend);
  auto part = [&](GLuint attribute, GLint numbers, GLenum type, size_t offset) {
    glVertexAttribPointer(attribute, numbers, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<void*>(batch.firstVertex * sizeof(Vertex) + offset));
  };
  part(0, 2, GL_FLOAT, offsetof(Vertex, at));
  part(1, 2, GL_FLOAT, offsetof(Vertex, picture));
  part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_SHORT,
                 reinterpret_cast<void*>(batch.firstIndex * sizeof(uint16_t)));
}

Pixels Graphics::pixels(int width, int height) const {
  Pixels upsideDown{width, height, std::vector<uint8_t>(static_cast<size_t>(width * height) * 4)};
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.bytes.data());
  Pixels pixels = upsideDown;
  size_t row = static_cast<size_t>(width) * 4;
  for (size_t y = 0; y < static_cast<size_t>(height); ++y) {
    std::memcpy(&pixels.bytes[y * row],
                &upsideDown.bytes[(static_cast<size_t>(height) - 1 - y) * row], row);
  }
  for (size_t i = 3; i < pixels.bytes.size(); i += 4)
    pixels.bytes[i] = 255;  // the screen is opaque
  return pixels;
}

}  // namespace engine
