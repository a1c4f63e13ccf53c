/*
 * Fills a list with the buffs of one title, each row showing a translated name and a signed
 * amount.
 */
#include "game/capital/windows/title_buffs.h"

#include "game/capital/data_capital.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"

namespace {

std::string GetAmount(const CapitalBuff& buff) {
  constexpr int kLowers = 1, kPercent = 1, kNumber = 2;
  // The sign comes from the operator and not from the number: 2.5 with operator 1 and type 1 gives
  // "-2.5%". An unknown type shows no amount.
  const std::string amount = (buff.operator_ == kLowers ? "-" : "+") + ToText(buff.buffNum);
  switch (buff.buffNumType) {
    case kPercent: return amount + "%";
    case kNumber: return amount;
    default: return "";
  }
}

}  // namespace

void ShowTitleBuffs(const Ref<Node>& area, const std::string& rowFile, int jobIndex) {
  const auto buffs = GetCapitalBuffById(jobIndex);
  // The lambdas hold copies of buffs, so they stay valid after this function has returned.
  ShowList(area, {.count = [buffs] { return Count(buffs); },
                  .file = rowFile,
                  .heights = {25},
                  .show =
                      [buffs](int index, const Ref<Node>& row) {
                        const CapitalBuff& buff = buffs[index];
                        row->At("name_label")->setString(tr("loc_kvk_2_position_buff_" + ToText(buff.buffId)));
                        row->At("number_label")->setString(GetAmount(buff));
                      }});
}
