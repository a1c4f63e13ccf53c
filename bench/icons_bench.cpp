// What lists do for every cell that comes into sight.
#include <benchmark/benchmark.h>

#include "bench/limit.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

void PaintHundredItems(benchmark::State& state) {
  Limit(state, 200us);
  TD.Reset(true);
  std::vector<Ref<Node>> icons;
  for (int i = 0; i < 100; ++i) icons.push_back(Node::createNodeFromFile("ui_package_prop.ani"));
  const auto& rows = TD.getTable("ct_item").m_rows;
  std::size_t next = 0;
  for (auto _ : state) {
    // The icons are made once and painted again in each pass. The next row carries on from pass to
    // pass and wraps around: with 250 rows, the third pass would paint rows 200 to 249 and then 0
    // to 49.
    for (const auto& icon : icons) UpdateItemIcon(icon, {.row = rows[next++ % rows.size()], .count = 1200}, true);
  }
}

BENCHMARK(PaintHundredItems)->Unit(benchmark::kMicrosecond);

}  // namespace
