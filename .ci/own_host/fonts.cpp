// Every letter is as wide as the font's size, and no line wraps.
#include "host/ui/text.h"

Size host::MeasureText(std::string_view text, std::string_view, double fontSize, double) {
  return {static_cast<double>(PlainText(text).size()) * fontSize, fontSize};
}
