#include "game/corps/windows/window_701_corps_create.h"

#include <algorithm>
#include <random>

#include "game/chat/data_chat.h"
#include "game/common/controls/edit_box.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/window_702_corps_select_badge.h"
#include "game/corps/windows/window_711_corps_confirm.h"
#include "game/corps/windows/window_737_corps_select_country.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/items/price.h"
#include "game/panels/corps_panel.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

int GetWidth(const std::string& text) { return GetStringCharCount(text).width; }

std::int64_t ChooseEmblemPart(const char* type, std::int64_t fallback) {
  static std::mt19937 random{std::random_device{}()};
  const auto& parts = TD.getTable("ct_corps").rowsStr("Type", type);
  if (parts.empty()) return fallback;
  return parts[std::uniform_int_distribution<std::size_t>(0, parts.size() - 1)(random)]->intValue("ID");
}

// What is wrong with a text: beside the box, and as a message.
struct Problem {
  const char *shown = nullptr, *message = nullptr;
};

// What the player has set besides name and notice.
struct Choice {
  int selectJoinNeed = 1;  // 2: on application
  int selecCupNeed = 1;    // from 1, in the list of join_cup_need
  std::string selectLanguageCode;
  std::int64_t emblemMidId = 0, emblemFrontId = 0, curCountryId = 0;
};

class Window_Corps_Create : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_create_corps.ani", Size{520, 320});
    const Ref<ConfigRow> trophies = TD.getTable("ct_corps_config").row(CORPS_CONST_KEY::join_cup_need);
    needCupsMax = trophies ? Count(split(trophies->strValue("value"), ",")) : 1;
    nameMaxLength = GetCorpsLimit(CORPS_CONST_KEY::name_max_length);
    noticeMaxLength = GetCorpsLimit(CORPS_CONST_KEY::notice_max_length);
    static constexpr std::pair<const char*, const char*> kLabels[] = {
        {"name_label", "loc_guild_name"},
        {"notice_label", "loc_guild_desc"},
        {"kind_label", "loc_guild_kind"},
        {"cup_label", "loc_guild_cup_needed"},
        {"flag_label", "loc_guild_flag"},
        {"country_label", "loc_choose_corps_country"},
        {"language_label", "loc_choose_corps_language"}};
    for (const auto& [path, key] : kLabels) root->At(path)->setString(tr(key));
    SetButtonText(ButtonAt(root, "xiugai"), tr("loc_guild_edit"));
    name_ = CreateEditBox(
        *this, root->At("name_bg"), root->At("name_num_label"),
        {.maxLength = nameMaxLength,
         .keyboard = kPlainKeyboard,
         .changed = [this] { NameChanged(); },
         .returned = [this] { CheckCorpsName(); }});
    name_->setPlaceHolder(tr("loc_guild_create_type_in_name"));
    notice_ = CreateEditBox(*this, root->At("notice_bg"), root->At("notice_num_label"),
                            {.maxLength = noticeMaxLength, .changed = [this] { ShowNotice(); }});
    notice_->setPlaceHolder(tr("loc_guild_initial_desc"));
    root->OnClick([this](const Ref<Node>& button) { Click(*button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    isCreate = ReadParam<AllianceSettingsParam>(param)->isCreate;
    root->setSkin(ClientVersion.getIsOverSeas() ? "overseas" : "china");
    isCreate ? Clear() : CopySelfCorpsInfo();
    checkedName_ = name_->getText();
    isNameExist = false;
    UpdateUI();
  }

  void OnClose() override { WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow); }

 private:
  void Clear() {
    name_->setText("");
    notice_->setText(tr("loc_guild_initial_desc"));
    choice_ = {.selectLanguageCode = GetLanguageCode(),
               .emblemMidId = ChooseEmblemPart("Middle", 101),
               .emblemFrontId = ChooseEmblemPart("Foreground", 201)};
    const bool isInland = ClientVersion.getChannelName() == "fxnplor";
    const Ref<ConfigRow> country = GetCorpsCountryConfigByIp(isInland ? "CN" : DataLibrary.GetIpCountry());
    choice_.curCountryId = country ? country->intValue("ID") : 1;
  }

  void CopySelfCorpsInfo() {
    const AllianceRecord& corps = *gCorpsData.corpsInfo;
    name_->setText(corps.name.ToWire());
    notice_->setText(corps.notice.ToWire());
    choice_ = {.selectJoinNeed = corps.examine ? 2 : 1,
               .selecCupNeed = corps.medalLimitIndex + 1,  // may lie beyond the list
               .selectLanguageCode = corps.languageCode,
               .emblemMidId = corps.flagBack,
               .emblemFrontId = corps.flagFront,
               .curCountryId = corps.countryId == 0 ? 1 : corps.countryId};
  }

  // ---- What it shows ----

  void UpdateUI() {
    root->At("title/title_label")->setString(tr(isCreate ? "loc_guild_creat_title" : "loc_guild_setting"));
    root->At("tips_label")->setString(tr(isCreate ? "loc_guild_tips1" : "loc_guild_setting_tips"));
    unschedule("closeable");
    SetCloseableMask(true);
    ShowName();
    ShowNotice();
    ShowJoinNeed();
    ShowCupNeed();
    ShowLanguage();
    ShowEmblem();
    ShowCorpsCountry(root->At("country/icon"), choice_.curCountryId);
    const Ref<Node> button = ButtonAt(root, "chuangjian");
    SetButtonLook(button, isCreate ? "yellow_xc1" : "blue_xc1");
    createCostDiamond = GetCorpsConstValue(CORPS_CONST_KEY::create_cost_diamond).value_or(0);
    const bool canPay = GetPlayerResource(RESOURCE_CODE::DIAMOND) >= createCostDiamond;
    SetButtonText(button, isCreate ? tr("loc_guild_create") + "{T=rich/btn_consume_12_diamond.png}" +
                                         (canPay ? "{C=#ffffff}" : "{C=#ff0000}") + ToText(createCostDiamond)
                                   : tr("loc_confirm"));
  }

  void ShowState(const char* node, const Problem& problem) {
    root->At(node)->setSkin(problem.shown ? "error" : "right");
    root->At(node)->At("error_label")->setString(problem.shown ? tr(problem.shown) : "");
  }
  void ShowName() {
    root->At("name_num_label")->setString(ToText(GetWidth(name_->getText())) + "/" + ToText(nameMaxLength));
    ShowState("name_state", CheckName());
  }
  void ShowNotice() {
    root->At("notice_num_label")->setString(ToText(GetWidth(notice_->getText())) + "/" + ToText(noticeMaxLength));
    ShowState("notice_state", CheckNotice());
  }
  void ShowJoinNeed() {
    const int need = choice_.selectJoinNeed;
    root->At("kind_value_label")
        ->setString(need < std::ssize(CORPS_JOIN_COND) ? tr(std::string(CORPS_JOIN_COND[need])) : "");
  }
  void ShowCupNeed() { root->At("cup_value_label")->setString(GetCupNeedNumByIdx(choice_.selecCupNeed)); }
  void ShowLanguage() { root->At("language_label_2")->setString(GetCorpsLanguageName(choice_.selectLanguageCode)); }
  void ShowEmblem() {
    UpdateCorpsFlag(root->At("emblem"),
                    MakeRef(AllianceRecord{.flagBack = choice_.emblemMidId, .flagFront = choice_.emblemFrontId}));
  }

  // ---- Name and notice ----

  Problem CheckName() const {
    const std::string name = name_->getText();
    constexpr Problem kSpecial = {"loc_guild_create_tip_name_special", "loc_guild_create_tip_name_special_tips"};
    if (GetWidth(name) == 0) return {"loc_guild_create_tip_no_name", "loc_guild_create_tip_no_name"};
    if (GetWidth(name) > nameMaxLength) {
      return {"loc_guild_create_tip_name_too_long", "loc_guild_create_tip_name_too_long"};
    }
    if (WordFilter.IsHaveInvalidWord(name, "")) {
      return {"loc_guild_create_tip_name_illegal", "loc_guild_create_tip_name_illegal_tips"};
    }
    if (WordFilter.IsHaveUnaviliableWord(name) || WordFilter.IsHaveEmoji(name)) return kSpecial;
    if (isNameExist) return {"loc_guild_create_tip_name_repeat", "loc_guild_create_tip_name_repeat"};
    return {};
  }

  Problem CheckNotice() const {
    const std::string notice = notice_->getText();
    if (GetWidth(notice) > noticeMaxLength) {
      return {"loc_guild_create_tip_desc_too_long", "loc_guild_create_tip_desc_too_long"};
    }
    if (WordFilter.IsHaveInvalidWord(notice, "")) {
      return {"loc_guild_create_tip_desc_illegal", "loc_guild_create_tip_desc_illegal_tips"};
    }
    return {};
  }

  // The box reports the end of typing like a change; only a different text is a new name.
  void NameChanged() {
    if (name_->getText() != checkedName_) isNameExist = false;
    checkedName_ = name_->getText();
    ShowName();
  }

  void CheckCorpsName() {
    const std::string name = name_->getText();
    if (name.empty()) return;
    const std::function<void(bool)> show = WhileOpen([this](bool isRepeated) {
      isNameExist = isRepeated;
      ShowName();
    });
    SendRequestQuietly(CorpsNameRequest{name}, [show](const CorpsNameReply& reply) { show(reply.repeated); });
  }

  bool IsTextRight() const {
    for (const Problem& problem : {CheckName(), CheckNotice()}) {
      if (problem.message) return WarnKey(problem.message), false;
    }
    return true;
  }

  // ---- Controls ----

  void Click(const Node& button) {
    const std::string& type = button.buttonType();
    const bool isCups = button.buttonID() == "2";
    if (type == "guanbi") GoBack();
    if (type == "shang" || type == "xia") isCups ? StepCups(type == "xia") : StepJoinNeed();
    if (type == "xiugai") EditEmblem();
    if (type == "qiehuan") ChangeCountry();
    if (type == "chuangjian") isCreate ? tryCreateCorps() : modifyCorpsInfo();
    if (type == "yuyan") ShowCorpsLanguageTips();
  }

  void StepJoinNeed() {  // of two, either way leads to the other
    choice_.selectJoinNeed = 3 - choice_.selectJoinNeed;
    ShowJoinNeed();
  }
  void StepCups(bool isNext) {
    int& need = choice_.selecCupNeed;
    need += isNext ? 1 : -1;
    if (need < 1) need = needCupsMax;
    if (need > needCupsMax) need = isNext ? 1 : needCupsMax;
    ShowCupNeed();
  }

  void EditEmblem() {
    OpenWindow(AllianceBadgeParam{
        .isCreate = isCreate,
        .curMidId = choice_.emblemMidId,
        .curIconId = choice_.emblemFrontId,
        .callback = WhileOpen([this](std::int64_t midId, std::int64_t frontId) {
          choice_.emblemMidId = midId;
          choice_.emblemFrontId = frontId;
          ShowEmblem();
        })});
  }

  void ChangeCountry() {
    OpenWindow(AllianceCountryParam{
        .curCountryId = choice_.curCountryId,
        .callback = WhileOpen([this](std::int64_t countryId) {
          choice_.curCountryId = countryId;
          ShowCorpsCountry(root->At("country/icon"), countryId);
        }),
    });
  }

  void ShowCorpsLanguageTips() {
    std::vector<std::string> codes = {gCorpsData.allLanguage};
    for (const auto& row : SortRows(TD.getTable("ct_local_title").rowsInt("is_open", 1), "order")) {
      codes.push_back(row->strValue("type"));
    }
    const Ref<Node> menu = Node::createNodeFromFile("btn_sort_pulldown_select_language_corps.ani");
    const std::function<void(const std::string&)> choose = WhileOpen([this](const std::string& code) {
      choice_.selectLanguageCode = code;
      ShowLanguage();
    });
    const auto list = CreateList(
        menu->At("slider"),
        {.count = [codes] { return Count(codes); },
         .file = "btn_sort_pulldown_select_language_corps_word.ani",
         .heights = {19},
         .show =
             [codes, current = choice_.selectLanguageCode](int index, const Ref<Node>& row) {
               row->setSkin(codes[index] == current ? "select" : "ordinary");
               row->At("name_label")->setString(GetCorpsLanguageName(codes[index]));
             },
         .click =
             [codes, choose](int index, const Ref<Node>& button) {
               if (button->buttonType() != "queren") return;
               choose(codes[index]);
               PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
             }});
    list->refresh();
    const auto current = std::ranges::find(codes, choice_.selectLanguageCode);
    if (current != codes.end()) list->jumpToRow(static_cast<int>(current - codes.begin()));
    const Point place = root->At("align")->convertToWorldSpace({0, 0});
    OpenWindow(FloatingWindowParam{.node = menu, .position = Point{place.x, place.y - 4}, .tipsBg = menu->At("board")});
  }

  // ---- Founding ----

  void tryCreateCorps() {
    if (!IsTextRight()) return;
    if (IsHasCorps()) return WarnKey("loc_guild_create_tip_in_guild_already");
    const auto payment = Cover({.diamonds = createCostDiamond});
    if (!payment) return;
    const PlayerText name = name_->getText(), notice = notice_->getText();
    OpenWindow(AllianceConfirmParam{
        .confirmType = CORPS_CONFIRM_TYPE::createCorps,
        .titleText = tr("loc_guild_create_title"),
        .confirmText = tr("loc_guild_create_for_sure", {name}),
        .callback = WhileOpen([=, this] { Found(name, notice, *payment); })});
  }

  void Found(const PlayerText& name, const PlayerText& notice, const Payment& payment) {
    const std::function<void()> close = WhileOpen([this] { GoBack(); });
    const CorpsFoundRequest request{
        .name = name,
        .notice = notice,
        .examine = choice_.selectJoinNeed == 2,
        .medalLimitIndex = choice_.selecCupNeed - 1,
        .flagBack = choice_.emblemMidId,
        .flagFront = choice_.emblemFrontId,
        .languageCode = choice_.selectLanguageCode,
        .countryId = choice_.curCountryId};
    SendRequest(request, [close, payment](const CorpsFoundReply* reply) {
      if (!reply || !reply->alliance) return;
      SetCorpsInfo(reply->alliance);
      gCorpsData.selfTitle = CORPS_JOB_TYPE::leader;
      payment.Book();
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_create_successful", {GetOwnName()}));
      EnterFoundedCorps();
      close();
    });
  }

  // A new alliance has neither rallies nor notices to ask for.
  static void EnterFoundedCorps() {
    RequestChatData({.channel = ChatType::alliance});
    {
      // He belongs to it even if one of these requests is refused.
      const auto enter = std::make_shared<host::Waiter>([] {
        if (!IsHasCorps()) return;
        OpenWindow(kAllianceWindow);
        PostEvent(EVENT_TYPE::e_event_type_is_has_corps_change);
      });
      const host::WaiterScope scope(enter);
      RequestCorpsInfo(gCorpsData.corpsId, [enter](const Ref<AllianceRecord>&) { enter->Complete(); });
    }
    if (IsCorpsBattleOn()) RequestCorpsBattleData();
  }

  // ---- Settings ----

  void modifyCorpsInfo() {
    if (!IsTextRight()) return;
    const CorpsSettingsRequest request{
        .allianceName = name_->getText(),
        .notice = notice_->getText(),
        .examine = choice_.selectJoinNeed == 2,
        .medalLimitIndex = choice_.selecCupNeed - 1,
        .languageCode = choice_.selectLanguageCode,
        .countryId = choice_.curCountryId};
    const std::function<void()> close = WhileOpen([this] { GoBack(); });
    SendRequest(request, WhileMember([request, close](const EmptyReply&) {
                  AllianceRecord& corps = *gCorpsData.corpsInfo;
                  corps.name = request.allianceName;
                  corps.notice = request.notice;
                  corps.examine = request.examine;
                  corps.medalLimitIndex = request.medalLimitIndex;
                  corps.languageCode = request.languageCode;
                  corps.countryId = request.countryId;
                  GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_setting_edit_suc"));
                  PostEvent(EVENT_TYPE::e_event_type_corps_modify_info_success);
                  close();
                }));
  }

  bool isCreate = false, isNameExist = false;
  int nameMaxLength = 0, noticeMaxLength = 0, needCupsMax = 1;
  double createCostDiamond = 0;
  Choice choice_;
  std::string checkedName_;
  Ref<EditBox> name_, notice_;
};

const RegisterWindow<Window_Corps_Create> kCreate(AllianceSettingsParam::kWindow);

}  // namespace
