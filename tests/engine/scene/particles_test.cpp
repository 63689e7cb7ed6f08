#include "engine/scene/particles.h"

#include "engine/scene/director.h"
#include "tests/engine/picture_folder.h"

namespace engine {
namespace {

class ParticlesTest : public PictureFolder {
 protected:
  Ref<Particles> particles(const std::string& more = "") {
    writeWhite("dot.png", 4, 4);
    write("dust.plist", "<plist><dict>" + more + R"(
        <key>textureFileName</key><string>dot.png</string>
        <key>maxParticles</key><integer>100</integer>
        <key>particleLifespan</key><real>1</real>
        <key>duration</key><real>2</real>
        <key>angleVariance</key><real>180</real>
        <key>speed</key><real>50</real>
        <key>startParticleSize</key><real>8</real>
        <key>finishParticleSize</key><real>-1</real>
        <key>startColorAlpha</key><real>1</real>
        <key>finishColorAlpha</key><real>1</real></dict></plist>)");
    Ref<Particles> particles = make<Particles>("dust.plist");
    Ref<Scene> scene = make<Scene>();
    scene->add(particles).setPosition(200, 200);
    director().replaceScene(scene);
    director().advance(0);
    return particles;
  }
  static void play(double seconds) {
    for (int frame = 0; frame < seconds * 50; ++frame) director().advance(0.02);
  }
  static Canvas seen() {
    Canvas canvas({400, 400});
    director().draw(canvas);
    return canvas;
  }
};

TEST_F(ParticlesTest, ComeEvenlyAndGoAtTheirEnd) {
  Ref<Particles> dust = particles();
  dust->setRemovedAtEnd(true);
  play(0.5);
  EXPECT_NEAR(dust->count(), 50, 2);
  play(1.4);
  EXPECT_NEAR(dust->count(), 100, 3);
  EXPECT_TRUE(dust->parent());
  play(1.3);
  EXPECT_EQ(dust->count(), 0u);
  EXPECT_FALSE(dust->parent());
}

TEST_F(ParticlesTest, TheSameSeedBringsTheSameFlight) {
  Ref<Particles> dust = particles();
  std::vector<Point> flights[2];
  for (auto& flight : flights) {
    dust->setSeed(7);
    dust->restart();
    play(0.5);
    Canvas canvas = seen();
    for (const Vertex& vertex : canvas.vertices()) flight.push_back(vertex.at);
  }
  ASSERT_GT(flights[0].size(), 100u);
  EXPECT_EQ(flights[0], flights[1]);
}

TEST_F(ParticlesTest, CircleAtTheirRadius) {
  Ref<Particles> dust = particles(R"(<key>emitterType</key><integer>1</integer>
      <key>maxRadius</key><real>100</real><key>minRadius</key><real>100</real>)");
  play(0.5);
  Canvas canvas = seen();
  ASSERT_GT(canvas.vertices().size(), 100u);
  for (size_t i = 0; i < canvas.vertices().size(); i += 4) {
    Point middle = (canvas.vertices()[i].at + canvas.vertices()[i + 3].at) * 0.5f;
    EXPECT_NEAR((middle - Point{200, 200}).length(), 100, 0.01);
  }
}

}  // namespace
}  // namespace engine
