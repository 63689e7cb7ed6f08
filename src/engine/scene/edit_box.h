#pragma once

#include <string>
#include <string_view>

#include "engine/core/callback.h"
#include "engine/scene/clip.h"
#include "engine/scene/keys.h"
#include "engine/scene/label.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"

namespace engine {

class Touch;

// What happens while a text is edited. After Ended comes Return, whether the player pressed that
// key or touched something else.
enum class EditEvent { Began, Changed, Ended, Return };

// One line of text that the player can edit. A tap begins it; the return key, the back key and a
// touch elsewhere end it. A text that is too long for the box moves with the caret.
class EditBox : public Node {
 public:
  explicit EditBox(Size size = {}, std::string_view picture = {});

  const std::string& text() const { return text_; }
  void setText(std::string_view text);  // sends no event
  void onEdit(std::function<void(EditEvent)> listener) {
    listener_.set(*this, std::move(listener));
  }
  // As if the player had tapped it.
  void edit();
  bool isEditing() const { return isEditing_; }

  // Shown while there is no text.
  void setPlaceholder(std::string_view text);
  void setPlaceholderColor(Color color);
  void setFontSize(float size);
  void setTextColor(Color color);
  // As in Sprite: borders of the picture that keep their width.
  void setSlice(float left, float bottom, float right, float top);
  // How many letters the player may enter; 0 sets no limit.
  void setMaxLength(int letters) { maxLength_ = static_cast<size_t>(letters); }
  // What the keyboard of a phone offers.
  void setNumberPad(bool numbers) { keyboard_.numbers = numbers; }
  void setCapitalFirst(bool capital) { keyboard_.capitalFirst = capital; }
  // Shows dots instead of letters, and gives nothing to the clipboard.
  void setPassword(bool password);

  void setContentSize(Size size) override;
  void onExit() override;

 private:
  friend class Input;
  void beginEditing();
  void endEditing();
  void pressKey(Key key, bool selecting);
  void type(std::string_view text);
  void compose(std::string_view text);
  std::string selectedText() const;
  Keyboard keyboard() const;

  void touched(Touch& touch);
  void replaceSelection(std::u32string_view letters);
  void moveCaret(size_t to, bool selecting);
  size_t letterAt(Point world) const;
  void show();

  std::u32string letters_, composed_;
  std::string text_;
  size_t caret_ = 0, mark_ = 0;  // what lies between them is selected
  size_t maxLength_ = 0;
  Keyboard keyboard_;
  bool isEditing_ = false;
  Callback<EditEvent> listener_;
  Timer blink_;

  Ref<Sprite> picture_;
  Ref<ClipNode> window_;
  Ref<Node> line_;  // stands in the window and moves with a long text
  Ref<Label> label_, placeholder_;
  Ref<ColorLayer> caretMark_, selectionMark_, composedMark_;
};

}  // namespace engine
