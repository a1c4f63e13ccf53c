#include "game/common/controls/list.h"

#include <algorithm>
#include <map>
#include <memory>
#include <utility>

#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"

int GetReadingDirection() {
  return Is_FlipX ? GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_LEFT : GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT;
}

namespace {

constexpr auto kParamField = "listParam";
using HeldParam = std::shared_ptr<ListParam>;

std::string GetFile(const ListParam& param, int kind) {
  if (param.fileOf) return param.fileOf(kind);
  return param.files.empty() ? param.file : param.files.at(kind);
}

// The extent of a row's file along the list.
double GetFileHeight(const ListParam& param, int kind) {
  const Size size = GetFileSize(GetFile(param, kind));
  return param.direction == GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_DOWN ? size.height : size.width;
}

// When a row that has shown another entry is filled, the lists in it start at the top.
bool isRowTaken = false;

struct RowFilling {
  explicit RowFilling(bool isTaken) : before(std::exchange(isRowTaken, isTaken)) {}
  ~RowFilling() { isRowTaken = before; }
  const bool before;
};

// Each filling starts with the row as its layout makes it, so nothing that an earlier entry set remains.
void ShowRow(const ListParam& param, int index, const Ref<Node>& row) {
  const RowFilling filling(row->getTag() != index);
  row->Restore();
  if (!param.click) row->callbackButton = {};
  row->setTag(index);
  const auto show = param.show;  // it may repaint the same area
  const int count = param.count();
  // There may be fewer entries than when the list was refreshed.
  if (param.cell.empty()) return index < count ? show(index, row) : void();
  for (int i = 0; i < param.columns; ++i) {
    const Ref<Node> cell = CellAt(row, param.cell, i + 1, param.columns);
    const int entry = index * param.columns + i;
    cell->setVisible(entry < count);
    if (entry < count) show(entry, cell);
  }
}

// The entry of a button in a row: that of the cell around it, otherwise the one that its ID gives.
int GetEntry(const ListParam& param, const Ref<Node>& row, const Ref<Node>& button) {
  const int first = row->getTag() * param.columns;
  if (param.cell.empty()) return row->getTag();
  for (int i = 0; i < param.columns; ++i) {
    const Ref<Node> cell = CellAt(row, param.cell, i + 1, param.columns);
    for (Ref<Node> node = button; node; node = node->getParent()) {
      if (node == cell) return first + i;
    }
  }
  return first + std::clamp(GetButtonNumber(*button), 1, param.columns) - 1;
}

Ref<Node> CreateRow(const HeldParam& held, int kind) {
  const std::string file = GetFile(*held, kind);
  const Ref<Node> row = file.empty() ? Node::create() : Node::createNodeFromFile(file);
  if (!held->click) return row;
  row->callbackButton = [held, row = row.get()](const Ref<Node>& button, YXButtonEvent event) {
    if (event != YXButtonEventClick && event != YXButtonEventTouchDown) return;
    const auto handler = event == YXButtonEventClick ? held->click : held->press;
    const int entry = GetEntry(*held, row->shared_from_this(), button);
    if (handler && entry < held->count()) handler(entry, button);
  };
  return row;
}

}  // namespace

Ref<GUIScrollSlider> CreateList(const Ref<Node>& area, ListParam param) {
  const auto held = std::make_shared<ListParam>(std::move(param));
  const auto list = GUIScrollSlider::create();
  list->setAnchorPoint({0, 0});
  list->setContentSize(area->getContentSize());
  list->setDirection(held->direction);
  list->callbackItemsCountForSlider = [held] {
    return (BoundLevel(held->count()) + held->columns - 1) / held->columns;
  };
  list->callbackItemPrototype = [held](int index) { return held->kind ? held->kind(index * held->columns) : 0; };
  list->callbackItemHeightForPrototype = [held, ofFiles = std::map<int, double>()](int kind) mutable {
    if (held->height) return held->height(kind);
    if (!held->heights.empty()) return held->heights.at(kind);
    const auto known = ofFiles.find(kind);
    return known == ofFiles.end() ? ofFiles[kind] = GetFileHeight(*held, kind) : known->second;
  };
  list->callbackCreateItemForPrototype = [held](int kind) { return CreateRow(held, kind); };
  list->callbackSliderUpdate = [held](const Ref<GUIScrollSlider>&, int index, const Ref<Node>& row) {
    ShowRow(*held, index, row);
  };
  list->SetField(kParamField, held);
  area->addChild(list);
  return list;
}

Ref<GUIScrollSlider> ShowList(const Ref<Node>& area, ListParam param) {
  Ref<GUIScrollSlider> list;
  for (const auto& child : std::vector(area->getChildren())) {
    const HeldParam* held = child->GetField<HeldParam>(kParamField);
    if (!held) continue;
    // Rows of another layout can't be reused.
    if ((*held)->file == param.file && (*held)->files == param.files && !(*held)->click == !param.click) {
      list = RefCast<GUIScrollSlider>(child);
      **held = std::move(param);
    } else {
      child->removeFromParent();
    }
    break;
  }
  if (!list) list = CreateList(area, std::move(param));
  list->KeepForReuse();
  list->setVisible(true);
  list->setContentSize(area->getContentSize());  // that may have changed with what it holds
  list->refresh(isRowTaken);
  return list;
}
