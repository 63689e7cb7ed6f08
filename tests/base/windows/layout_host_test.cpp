#include "base/windows/layout_host.h"

#include "base/widgets/price_button.h"
#include "base/windows/widget.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/layout.h"
#include "tests/base/windows/window_test.h"

namespace vyn {
namespace {

class LayoutHostTest : public WindowTest {
 protected:
  Ref<BaseNode> host(const std::string& lines) {
    forgetLayouts();
    layout("host", lines);
    Ref<BaseNode> host = make<BaseNode>();
    host->setName("host");
    host->loadRes("windows/host");
    return host;
  }
};

// Draws a label and returns the colours of its letters and what lies around them.
std::vector<Color> colorsOf(Node& node) {
  Canvas canvas({400, 100});
  node.visit(canvas, {}, {});
  std::vector<Color> colors;
  for (const Vertex& vertex : canvas.vertices()) {
    if (colors.empty() || colors.back() != vertex.color) colors.push_back(vertex.color);
  }
  return colors;
}

TEST_F(LayoutHostTest, ANameSaysHowItsNodeIsTreated) {
  const Color white{255, 255, 255, 255}, shadow{0, 0, 0, 170}, red{255, 0, 0, 255};
  const struct {
    std::string written, name;
    std::vector<Color> drawn;  // back to front
  } cases[] = {
      {"plain", "plain", {white}},
      {"a$$b", "a", {white}},
      {"desc$Text$shadow", "desc", {shadow, white}},
      {"both$Text$ff0000ff,2$shadow", "both", {shadow, red, white}},
      {"thin$Text$ff0000ff,0$shadow", "thin", {white}},
      {"odd$Text$zz,2", "odd", {white}},
  };
  for (const auto& one : cases) {
    Ref<BaseNode> host = this->host("text " + one.written + " \"x\" at 50,50");
    ASSERT_TRUE(host->nodeByName(one.name)) << one.written;
    EXPECT_EQ(colorsOf(*host->label(one.name)), one.drawn) << one.written;
  }
}

TEST_F(LayoutHostTest, FindsNodesByName) {
  Ref<BaseNode> host = this->host(
      "node background size 300,200\n"
      "  text cost \"5\"\n"
      "  node inner\n"
      "    text cost \"6\"\n");
  EXPECT_EQ(host->contentSize(), (Size{300, 200}));
  EXPECT_EQ(host->label("cost")->text(), "6");  // the later one has the name
  host->setTexts({{"cost", 7}});
  EXPECT_EQ(host->label("cost")->text(), "7");
  EXPECT_FALSE(host->nodeByName("x"));
  auto sentence = [&](auto deed) -> std::string {
    try {
      deed();
    } catch (const Error& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_EQ(sentence([&] { host->node("x"); }), "host: no node 'x'");
  EXPECT_EQ(sentence([&] { host->button("cost"); }), "host: node 'cost' is a Label, not a Button");
}

TEST_F(LayoutHostTest, APriceIsANumber) {
  Ref<BaseNode> host = this->host("textbutton buy \"Buy\" price_name cost size 200,70\n");
  host->setTexts({{"cost", "1200"}});
  EXPECT_EQ(host->node<PriceButton>("buy")->price().text(), "1,200");
  EXPECT_THROW(host->setTexts({{"cost", "1,200"}}), Error);
}

TEST_F(LayoutHostTest, ACellLoadsItsLayoutOnce) {
  Ref<BaseNode> host = this->host("text cost \"5\"\n");
  const Ref<Node> first = host->nodeByName("cost");
  host->loadRes("windows/host");
  EXPECT_EQ(host->nodeByName("cost"), first);
  host->clearRes();
  EXPECT_FALSE(host->nodeByName("cost"));
  host->loadRes("windows/host");
  EXPECT_NE(host->nodeByName("cost"), first);
}

TEST_F(LayoutHostTest, AMultiplexShowsOneLayerAndKeepsTheOthers) {
  Ref<Node> first = make<Node>(), second = make<Node>();
  Ref<LayerMultiplex> layers = make<LayerMultiplex>(std::vector{first, second});
  EXPECT_TRUE(first->parent() && !second->parent());
  layers->switchTo(2);
  EXPECT_TRUE(!first->parent() && second->parent());
  EXPECT_THROW(layers->switchTo(3), Error);
}

TEST_F(LayoutHostTest, TheMiddleOfANodeCountsFromItsAnchor) {
  Ref<Node> node = make<Node>();
  node->setContentSize({100, 40});
  node->setPosition(10, 10);
  EXPECT_EQ(centerPosition(*node), (Point{60, 30}));
  node->setAnchor(0.5f, 0.5f);
  EXPECT_EQ(centerPosition(*node), (Point{10, 10}));
}

}  // namespace
}  // namespace vyn
