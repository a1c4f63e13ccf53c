/*
 * Fills the panel that describes an alliance and runs the list of its members. For the list,
 * Create binds the callbacks once, and each Show fetches the members anew, splits them by title
 * and rebuilds rows_, from which the slider draws and resolves taps by index. The folded groups
 * are kept in closed_ apart from the rows, so they survive a rebuild; a tap on a bar changes that
 * set and calls Show again. Whether maxNum is present decides the sorting, the counts and how the
 * leader is drawn.
 */
#include "game/panels/corps_panel.h"

#include <algorithm>
#include <limits>
#include <tuple>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/icons/player_head.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

// ---- An alliance ----

std::string GetCorpsLanguageName(const std::string& languageCode) {
  // This code stands for all languages and is tested before the table is searched.
  if (languageCode == gCorpsData.allLanguage) return tr("loc_corps_language_all");
  const auto& rows = TD.getTable("ct_local_title").rowsStr("type", languageCode);
  // An empty code counts as not set whatever the table returns for it, and so does a code without
  // a row.
  return languageCode.empty() || rows.empty() ? tr("loc_corps_language_not_set") : rows.front()->strValue("name");
}

void ShowCorpsCountry(const Ref<Node>& picture, std::int64_t countryId) {
  const auto row = TD.getTable("ct_corps_nation").row(countryId == 0 ? 1 : countryId);
  if (row) picture->changeTextureName(row->strValue("pic"));
}

// The alliance must not be null. Language and country are filled in only for the overseas skin of
// the badge.
void ShowCorpsPanel(const Ref<Node>& panel, const Ref<AllianceRecord>& alliance) {
  const Ref<Node> badge = PartAt(panel, "badge");
  // Layouts differ in where they put the language and the flag: a part found in the panel wins,
  // otherwise the one inside the badge is used.
  const auto ofBadge = [&](const char* name) {
    const Ref<Node> beside = FindPart(panel, name);
    return beside ? beside : badge->At(name);
  };
  const bool isAbroad = ClientVersion.getIsOverSeas();
  badge->setSkin(isAbroad ? "overseas" : "china");
  if (isAbroad) {
    ofBadge("language_label")->setString(tr("loc_choose_corps_language"));
    ofBadge("language_label_2")->setString(GetCorpsLanguageName(alliance->languageCode));
    ShowCorpsCountry(ofBadge("icon_flag/icon"), alliance->countryId);
  }
  UpdateCorpsFlag(badge, alliance);
  PartAt(panel, "corps_name_label")->setString(alliance->name);
  PartAt(panel, "fight_label")
      ->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(alliance->totalPower))}));
  PartAt(panel, "member_num_label")->setString(tr("loc_guild_member_num"));
  PartAt(panel, "member_num_label_2")->setString(ToText(alliance->curNum) + "/" + ToText(alliance->maxNum));
  PartAt(panel, "notice_label")->setString(tr("loc_guild_recommended_guild_desc"));

  NodeFlipXAdaptation(panel->At("node_corps"));
}

// ---- Its members ----

namespace {

// The green is the one that ShowLeader writes as markup, here with ff for full opacity at the end.
constexpr std::uint32_t kGreen = 0x5db919ff, kBrown = 0x603f28ff, kGrey = 0xb3afa6ff;

bool IsSelf(const AllianceMemberRecord& member) { return member.memberId == DataPlayer.GetPlayerID(); }

std::string GetPowerText(std::int64_t power) {
  return tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(power))});
}

void ShowMember(const AllianceMemberRecord& member, const Ref<Node>& slot) {
  UpdatePlayerHead(slot->At("player_anim"), member);
  slot->At("name_label")->setString(member.memberName);
  slot->At("name_label")->setTextColor(IsSelf(member) ? kGreen : kBrown);
  slot->At("fight_label")->setString(GetPowerText(member.power));
  const timeutils::LastLogin login = timeutils::GetLastLoginStr(member.lastLoginTime);
  slot->At("time_label")->setString(login.text);
  // The player's own entry is green even if his record doesn't say that he is online.
  slot->At("time_label")->setTextColor(login.online || IsSelf(member) ? kGreen : kGrey);
}

// In seconds; members who are online come first.
std::int64_t GetLogin(const AllianceMemberRecord& member) {
  // A login time of 0 means online and becomes the largest value, which a descending sort puts
  // first. Other times drop from milliseconds to seconds, so 5200 and 5900 both give 5 and the
  // next criterion decides.
  return member.lastLoginTime == 0 ? std::numeric_limits<std::int64_t>::max() : member.lastLoginTime / 1000;
}

}  // namespace

// The callbacks capture this object, so it must stay in place for as long as the slider can call
// them. The param is stored first because the slider is looked up in its window.
void CorpsMemberList::Create(CorpsMemberListParam param) {
  param_ = std::move(param);
  constexpr auto kFile = "popup_member_corps_res_btn.ani";
  // Bars are kind 0 with height 28, and rows of members kind 1 with height 60. Both use the same
  // file, and ShowRow picks the animation that suits the row.
  list_ = CreateList(
      param_.window->At("slider_member"),
      {.count = [this] { return Count(rows_); },
       .files = {kFile, kFile},
       .heights = {28, 60},
       .kind = [this](int index) { return rows_[index].title == 0; },
       .show = [this](int index, const Ref<Node>& row) { ShowRow(rows_[index], row); },
       .click = [this](int index, const Ref<Node>& button) { Click(index, button); }});
}

// Call Create first: this reads param_ and refreshes the slider.
void CorpsMemberList::Show(bool isKeepPosition) {
  std::vector<Ref<AllianceMemberRecord>> assistants, elites, others;
  bool hasLeader = false;
  for (const auto& member : param_.members()) {
    switch (member->title) {
      case CORPS_JOB_TYPE::leader:
        leader_ = member;
        hasLeader = true;
        break;
      case CORPS_JOB_TYPE::assistant: assistants.push_back(member); break;
      case CORPS_JOB_TYPE::elite: elites.push_back(member); break;
      // Any title that isn't named above is listed with the ordinary members.
      default: others.push_back(member);
    }
  }
  // Without a leader among the members his panel and leader_ stay as they were; leader_ is null
  // until the first one has been seen.
  if (hasLeader) ShowLeader();
  rows_.clear();
  AddGroup(CORPS_JOB_TYPE::assistant, std::move(assistants));
  AddGroup(CORPS_JOB_TYPE::elite, std::move(elites));
  AddGroup(CORPS_JOB_TYPE::member, std::move(others));
  list_->refresh(!isKeepPosition);
}

void CorpsMemberList::AddGroup(int title, std::vector<Ref<AllianceMemberRecord>> group) {
  // The bar is added before the check for folding, so a closed or empty group still shows its name
  // and count.
  rows_.push_back({title, GetCountText(title, Count(group)), {}});
  if (closed_.contains(title)) return;
  const bool isOwn = !param_.maxNum;
  // In the player's own alliance the latest login comes first and power breaks ties; elsewhere it
  // is the reverse. A member online with power 100 thus precedes an offline one with 900 at home,
  // but follows him elsewhere. Full ties keep the order received.
  std::ranges::stable_sort(group, [isOwn](const auto& a, const auto& b) {
    // Matters in the last group, which can hold more than one title.
    if (a->title != b->title) return a->title < b->title;
    const std::int64_t loginA = GetLogin(*a), loginB = GetLogin(*b);
    return isOwn ? std::tie(loginA, a->power) > std::tie(loginB, b->power)
                 : std::tie(a->power, loginA) > std::tie(b->power, loginB);
  });
  // Five members give rows of 2, 2 and 1; the minimum keeps the last pair within the group. The
  // title of these rows stays 0, which marks them as members.
  for (std::size_t i = 0; i < group.size(); i += 2) {
    rows_.push_back({.pair = {group.begin() + i, group.begin() + std::min(i + 2, group.size())}});
  }
}

std::string CorpsMemberList::GetCountText(int title, int count) const {
  const auto of = [count](int max) { return ToText(count) + "/" + ToText(max); };
  switch (title) {
    case CORPS_JOB_TYPE::assistant: return of(GetCorpsLimit(CORPS_CONST_KEY::assistant_max));
    case CORPS_JOB_TYPE::elite: return of(GetCorpsLimit(CORPS_CONST_KEY::elite_max));
    default:
      // The number from maxNum is taken as the whole alliance, so the places of assistants, elites
      // and the one leader come off. With 60 in all and limits of 4 and 10, 45 remain, and 12
      // members read "12/45". Without maxNum the count stands alone.
      return param_.maxNum ? of(param_.maxNum() - GetCorpsLimit(CORPS_CONST_KEY::assistant_max) -
                                GetCorpsLimit(CORPS_CONST_KEY::elite_max) - 1)
                           : ToText(count);
  }
}

// Needs leader_ to be set, so Show calls it only after finding a leader. The power is grouped by
// thousands for the player's own alliance and is passed as a plain number for others.
void CorpsMemberList::ShowLeader() const {
  const bool isOwn = !param_.maxNum;
  const Ref<Node>& panel = param_.window;
  UpdatePlayerHead(panel->At("player_anim"), *leader_);
  panel->At("job_label")->setString(tr("loc_guild_job_leader"));
  panel->At("player_name_label")->setString(leader_->memberName);
  panel->At("player_fight_label")
      ->setString(isOwn ? GetPowerText(leader_->power) : tr("loc_player_ce", {leader_->power}));
  const timeutils::LastLogin login = timeutils::GetLastLoginStr(leader_->lastLoginTime);
  const bool isGreen = login.online || (isOwn && IsSelf(*leader_));
  // The colour travels inside the text as markup here, unlike in the rows, which set the label's
  // colour.
  panel->At("time_label")->setString((isGreen ? "{C=#5db919}" : "{C=#ffffff}") + login.text);
}

void CorpsMemberList::ShowRow(const Row& row, const Ref<Node>& node) const {
  // A title other than 0 makes the row a bar, so no group may use 0 as its title.
  node->playLoop(row.title != 0 ? "title" : "res");
  if (row.title != 0) {
    const Ref<Node> bar = GetButtonFace(ButtonAt(node, "title"));
    bar->playLoop("Push");
    // "skin1" is the closed bar, "skin2" the open one.
    bar->setSkin(closed_.contains(row.title) ? "skin1" : "skin2");
    bar->At("name_label")->setString(tr(std::string(CORPS_JOB_NAME.at(row.title))));
    bar->At("number_label")->setString(row.count);
    return;
  }
  for (int i = 0; i < 2; ++i) {
    const Ref<Node> slot = ButtonAt(node, "res", i + 1);
    // Both slots are set each time: the second is hidden when an odd member is left over, and
    // shown again when the row has a full pair.
    ShowButton(slot, i < Count(row.pair));
    if (i < Count(row.pair)) ShowMember(*row.pair[i], GetButtonFace(slot));
  }
}

void CorpsMemberList::Click(int index, const Ref<Node>& button) {
  if (button->buttonType() == "title") {
    const int title = rows_[index].title;
    // Erasing returns 0 if the group was open, and then it is closed; otherwise the erase itself
    // has opened it.
    if (!closed_.erase(title)) closed_.insert(title);
    // Show rebuilds rows_, so the index is worthless afterwards and nothing may follow.
    return Show(true);
  }
  // A copy, because the click handler may lead to another Show, which clears rows_ while the
  // member is still in use.
  const std::vector<Ref<AllianceMemberRecord>> pair = rows_[index].pair;
  const int slot = GetButtonNumber(*button);
  // Slots count from 1, so slot 2 of a row with one member is ignored.
  if (button->buttonType() == "res" && slot >= 1 && slot <= std::ssize(pair)) param_.click(pair[slot - 1], button);
}
