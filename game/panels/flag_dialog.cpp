/*
 * Lets the player choose a symbol, type a short text and confirm, then hands both to the derived
 * class as a mark. Opening resets the choice and the text before ShowPlace reads the place from
 * the parameter, and its answer decides later whether confirming sets a mark. The symbol number
 * counts from 1, and 0 means that none is chosen.
 */
#include "game/panels/flag_dialog.h"

#include <algorithm>

#include "game/common/controls/edit_box.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "host/net/describe_record.h"
#include "host/ui/node.h"

DESCRIBE_RECORD(MarkPointParam, (), (curPointId))

namespace {

constexpr int kLimit = 20;  // the text's limit, in characters as in width
constexpr const char* kSymbols[] = {"point", "boots", "shield", "triangle", "square", "heart", "circle"};

}  // namespace

void FlagDialog::InitUI() {
  InitPopup(file_);
  root->At("title/title_label")->setString(tr("loc_corps_war_set_mark"));
  root->At("symbol_label")->setString(tr("loc_corps_war_choose_logo"));
  root->At("text_label")->setString(tr("loc_corps_war_type_text"));
  SetButtonText(ButtonAt(root, "queren"), tr("loc_corps_war_button_mark"));
  box_ = CreateEditBox(
      *this, root->At("board_node"), root->At("sample_label"), {.maxLength = kLimit, .changed = [this] { CutText(); }});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") GoBack();
    if (button->buttonType() == "queren") SetFlag();
    if (button->buttonType() != "symbol") return;
    flag_ = GetButtonNumber(*button);
    ShowSymbols();
  });
}

void FlagDialog::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  flag_ = 0;
  box_->setString("");
  CutText();
  ShowSymbols();
  hasPlace_ = ShowPlace(param);
}

void FlagDialog::ShowSymbols() {
  // The number is also the index in kSymbols plus 1: number 3 is "shield".
  for (int i = 1; i <= std::ssize(kSymbols); ++i) {
    const Ref<Node> symbol = FaceAt(root, "symbol", i);
    symbol->setSkin(i == flag_ ? "select" : "ordinary");
    symbol->At("symbol")->setSkin(kSymbols[i - 1]);
  }
}

void FlagDialog::CutText() {
  const TextWidth width = GetStringCharCount(box_->getString(), kLimit);
  // The text is written back only if it differs from its prefix, so a text that just fits isn't
  // set again from its own change callback. A width of 23 is cut and shown as 20/20.
  if (width.width >= kLimit && box_->getString() != width.prefix) box_->setString(width.prefix);
  root->At("number_label")->setString(ToText(std::min(width.width, kLimit)) + "/" + ToText(kLimit));
}

void FlagDialog::SetFlag() {
  const std::string text = box_->getString();
  // The missing symbol is reported before the missing text, and both leave the dialog open.
  // Without a place, the dialog closes and no mark is set.
  if (flag_ == 0) return WarnKey("loc_corps_war_no_mark_tips");
  if (text.empty()) return WarnKey("loc_corps_war_no_massage_tips");
  if (hasPlace_) SetMark({flag_, text});
  GoBack();
}

bool PointFlagDialog::ShowPlace(const WindowParam& param) {
  // Points count from 1. For 0 or less nothing is shown, and the false result keeps SetMark from
  // being called with such a number.
  pointId_ = ReadParam<MarkPointParam>(param)->curPointId;
  if (pointId_ > 0) ShowPoint(pointId_);
  return pointId_ > 0;
}
