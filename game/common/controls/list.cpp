#include "game/common/controls/list.h"

#include <utility>

Ref<GUIScrollSlider> CreateList(const Ref<Node>& area, ListParam param) {
  const auto list = GUIScrollSlider::create();
  list->setAnchorPoint({0, 0});
  list->setContentSize(area->getContentSize());
  list->setDirection(param.direction);
  list->callbackItemsCountForSlider = std::move(param.count);
  list->callbackItemPrototype = std::move(param.kind);
  list->callbackItemHeightForPrototype = [heights = std::move(param.heights)](int kind) { return heights.at(kind); };
  list->callbackCreateItemForPrototype = [file = std::move(param.file), click = std::move(param.click)](int) {
    const Ref<Node> row = Node::createNodeFromFile(file);
    if (click) {
      row->callbackButton = [click, row = row.get()](const Ref<Node>& button, YXButtonEvent event) {
        if (event == YXButtonEventClick) click(row->getTag(), button);
      };
    }
    return row;
  };
  list->callbackSliderUpdate = [show = std::move(param.show)](const Ref<GUIScrollSlider>&, int index,
                                                              const Ref<Node>& row) {
    row->setTag(index);
    show(index, row);
  };
  area->addChild(list);
  return list;
}
