// Scroll views, edit boxes, radial fills, videos and skeletal figures.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "host/ui/scroll_area.h"

// A vertical scroll view without a bar. Its children stand in the inner area, whose upper end shows first.
class ScrollView : public ScrollArea {
 public:
  ScrollView() : ScrollArea(false) {}
  static Ref<ScrollView> create(const Size& size);

  void setInnerContainerSize(const Size& size);  // at least as large as the view; as far scrolled as before
  const Size& getInnerContainerSize() const { return inner_; }
  void jumpToTop() { offset_ = 0; }

  bool CanScroll() const override { return isScrollEnabled() && GetEnd() > 0; }
  void ScrollBy(const Point& delta) override;

 protected:
  Point GetScroll() const override { return {0, offset_ - GetEnd()}; }

 private:
  double GetEnd() const { return inner_.height - getContentSize().height; }  // the largest offset

  Size inner_;
  double offset_ = 0;  // from the top
};

enum class EditBoxEvent { Began, Changed, Return };

// What the device shows for typing. It keeps nothing out of the text.
struct Keyboard {
  bool isDecimal = false;     // digits and a decimal point
  bool suggestsWords = true;  // and remembers those that are typed
  bool hasDoneKey = false;    // in place of "return"
};

class EditBox : public Node {
 public:
  static Ref<EditBox> create(const Size& size);

  void setPlaceHolder(const std::string& hint) { placeHolder_ = hint; }
  const std::string& getPlaceHolder() const { return placeHolder_; }
  void setPlaceholderFontColor(std::uint32_t rgba) { placeHolderColor_ = rgba; }
  std::uint32_t getPlaceholderFontColor() const { return placeHolderColor_; }
  void setMaxLength(int codePoints) { maxLength_ = codePoints; }  // 0: no limit
  void setNumeric(bool numeric) { numeric_ = numeric; }           // accepts only digits
  void setKeyboard(const Keyboard& keyboard) { keyboard_ = keyboard; }
  const Keyboard& getKeyboard() const { return keyboard_; }
  void setText(const std::string& text) { setString(text); }
  const std::string& getText() const { return getString(); }

  std::function<void(EditBoxEvent event, const Ref<EditBox>& box)> callbackEdit;

  // The player types: begins, changes the text, and ends with return. What is beyond the limit is cut.
  void Type(const std::string& text);
  // The same step by step.
  void BeginEditing() { Tell(EditBoxEvent::Began); }
  void ChangeText(const std::string& text);
  void PressReturn() { Tell(EditBoxEvent::Return); }

 private:
  void Tell(EditBoxEvent event);

  std::string placeHolder_;
  std::uint32_t placeHolderColor_ = 0xffffffff;
  int maxLength_ = 0;
  bool numeric_ = false;
  Keyboard keyboard_;
};

// A picture of which a sector shows, clockwise from the top: 0 nothing, 100 all of it.
class RadialFill : public Node {
 public:
  static Ref<RadialFill> create(const std::string& picture);
  void setPercentage(double percentage);
  double getPercentage() const { return percentage_; }

 private:
  double percentage_ = 0;
};

class VideoPlayer : public Node {
 public:
  enum Event { PLAYING = 0, PAUSED = 1, STOPPED = 2, COMPLETED = 3 };

  static Ref<VideoPlayer> create() { return MakeRef<VideoPlayer>(); }
  void setFileName(const std::string& file) { file_ = file; }
  const std::string& getFileName() const { return file_; }
  void play();
  void pause();
  void resume();
  void stop();

  // How the device's player shows it.
  int style = 0;  // 1: without controls of its own
  bool fullScreen = false, keepAspectRatio = false, userInput = true;
  bool swallowTouches = true;

  double length = 3;  // seconds; the stand-in's videos are short
  std::function<void(int event)> callbackVideo;

 private:
  void Tell(int event);

  std::string file_;
  bool playing_ = false;
};

// A skeletal figure from a json and an atlas file.
class SkeletonAnimation : public Node {
 public:
  static Ref<SkeletonAnimation> create(const std::string& json, const std::string& atlas, double scale = 1);
  void setAnimation(int track, const std::string& name, bool loop);

  std::string json, atlas;
};
