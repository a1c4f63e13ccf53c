// A text of any length in an area of a layout: it scrolls when it is higher than the area.
#pragma once

#include <optional>
#include <string>

#include "host/ui/widgets.h"

// Shows the text in the area, replacing the previous one. The piece is the layout file that holds the label. The margin
// is the free space above and below the text together; half of it is above, unless `top` says how much.
Ref<ScrollView> ShowScrollText(const Ref<Node>& area, const std::string& pieceFile, const std::string& labelPath,
                               const std::string& text, double margin = 20, std::optional<double> top = {});
