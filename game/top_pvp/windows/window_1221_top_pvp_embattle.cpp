#include "game/top_pvp/windows/window_1221_top_pvp_embattle.h"

#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/controls/slot_drag.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/formation_records.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/top_arena_records.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr int kSlots = 6, kMost = 5, kTeams = 3;

using Slots = std::map<std::int64_t, std::int64_t>;  // hero by slot

struct Candidate {
  Ref<HeroRecord> hero;
  std::int64_t fight = 0, quality = 0;
  int team = 0, slot = 0;  // where he stands; 0: nowhere
  bool isBlocked = false;  // another hero of his model stands in a team
};

class WindowTopPvpEmbattle : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_hero_army_arraying_chiefcommander.ani");
    root->setSkin("battle");
    root->At("title/title_label")->setString(tr("loc_troops_setting_title"));
    root->At("desc_label")->setString(tr("loc_troops_setting_set_tips"));
    root->At("front_label")->setString(tr("loc_arena_deploy_front"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(heroes_); },
         .file = "popup_arraying_hero_line_arena.ani",
         .heights = {50},
         .columns = 2,
         .cell = "hero_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowCandidate(At(index), cell); },
         .click =
             [this](int index, const Ref<Node>&) {
               if (!drag_.WasDragged() && CanEdit()) TapCandidate(Candidate(At(index)));
             },
         .press =
             [this](int index, const Ref<Node>&) {
               if (At(index).team == 0) Pick(0, At(index).hero);
             }});
    list_->callbackSliderCanScroll = [this] { return !drag_.IsDragged(); };
    slotButtons_ = FindButtons(root, "xiazhen");
    while (Count(slotButtons_) < kSlots) slotButtons_.push_back(root->At("slot" + ToText(Count(slotButtons_) + 1)));
    for (int slot = 1; slot <= kSlots; ++slot) GetSlotButton(slot)->setTag(slot);
    drag_.Install(
        *this,
        {.list = root->At("slider"),
         .slots = kSlots,
         .box = [this](int slot) { return GetSlotButton(slot); },
         .begun =
             [this](int from) {
               if (from == 0 && IsFull()) GetSlot(GetFreeSlot())->setSkin("prohibit");
             },
         .dropped = [this](int from, int to, bool isOverList) { Drop(from, to, isOverList); },
         .ended =
             [this] {
               if (const int free = GetFreeSlot()) GetSlot(free)->setSkin("activation");
             },
         .staysOffList = true});
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpEmbattleParam>(param);
    team_ = std::clamp(param_.formIndex, 1, kTeams);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_player_garrison_update) UpdateUI();
    return true;
  }

 private:
  const Candidate& At(int index) const { return heroes_[index]; }
  Ref<Node> GetSlot(int slot) const { return GetButtonFace(GetSlotButton(slot)); }
  const Ref<Node>& GetSlotButton(int slot) const { return slotButtons_[slot - 1]; }
  bool CanEdit() const {
    if (param_.stateNum != TopPvpClock::kTeams) WarnKey("loc_toparena_course_text5");
    return param_.stateNum == TopPvpClock::kTeams;
  }

  // ---- The shown team ----

  const Slots& GetTeam() const {
    static const Slots kNone;
    const auto team = topArena_->form.find(team_);
    return team == topArena_->form.end() ? kNone : team->second.hero;
  }
  Ref<HeroRecord> GetHero(int slot) const {  // also empty for one whom the player no longer owns
    const auto hero = GetTeam().find(slot);
    return hero == GetTeam().end() || hero->second <= 0 ? Ref<HeroRecord>() : GetHeroDataByHeroId(hero->second);
  }
  int CountHeroes() const {
    int count = 0;
    for (int slot = 1; slot <= kSlots; ++slot) count += GetHero(slot) ? 1 : 0;
    return count;
  }
  bool IsFull() const { return CountHeroes() >= kMost; }
  // 0: none. The place of a hero whom the player no longer owns comes last.
  int GetFreeSlot() const {
    int left = 0;
    for (int slot = kSlots; slot >= 1; --slot) {
      if (!GetHero(slot)) left = slot;
    }
    for (int slot = 1; slot <= kSlots; ++slot) {
      const auto hero = GetTeam().find(slot);
      if (hero == GetTeam().end() || hero->second <= 0) return slot;
    }
    return left;
  }

  void Save(Slots heroes) {
    std::erase_if(heroes, [](const auto& slot) { return slot.second <= 0; });
    const TeamRecord form{.hero = std::move(heroes)};  // heroes fight without soldiers
    RequestTopPvpTeam(param_.actId, team_, form, WhileShown(this, [](auto& window) { window.UpdateUI(); }));
  }

  // ---- What it shows ----

  void UpdateUI() {
    if (const auto record = GetTopArena(param_.actId)) topArena_ = record;
    const bool hasTabs = topArena_->stage != "GROUPING" && topArena_->stage != "MASS_ELECTION";
    const char* name = "loc_toparena_lineup";
    ShowTabs(root, "tag", {tr(name, {1}), tr(name, {2}), tr(name, {3})}, team_);
    for (int team = 1; team <= kTeams; ++team) {
      const Ref<Node> tab = ButtonAt(root, "tag", team);
      ShowButton(tab, hasTabs);
      GetButtonMark(tab)->setVisible(
          param_.promoted && param_.stateNum == TopPvpClock::kTeams && TopPvpCheckTeamRed(*topArena_, team));
    }
    std::int64_t fight = 0;
    for (int slot = 1; slot <= kSlots; ++slot) fight += ShowSlot(slot);
    root->At("number_label")
        ->setString(tr("loc_troops_setting_hero_num") + ToText(CountHeroes()) + "/" + ToText(kMost));
    root->At("fight_label")
        ->setString(tr("loc_troops_setting_ce") + GlobleFunc.FormatThousand(static_cast<double>(fight)));
    ListHeroes();
    list_->refresh();
  }

  std::int64_t ShowSlot(int slot) {
    const Ref<Node> node = GetSlot(slot);
    const auto hero = GetHero(slot);
    node->setSkin(hero ? "ordinary" : "activation");
    node->At("empty_label")->setString(tr("loc_troops_setting_wait_for_set"));
    if (!hero) return 0;
    UpdateHeroHpBar(node->At("hp_hero"), hero->modelId, hero);
    UpdateHeroModelIcon(node->At("hero_icon"), hero, "rightTop");
    return GetHeroFight(hero);
  }

  void ListHeroes() {
    heroes_.clear();
    std::map<std::int64_t, std::pair<int, int>> places;  // team and slot by hero
    std::vector<std::int64_t> models;
    for (int team = 1; team <= kTeams; ++team) {
      const auto found = topArena_->form.find(team);
      if (found == topArena_->form.end()) continue;
      for (const auto& [slot, heroId] : found->second.hero) {
        places[heroId] = {team, static_cast<int>(slot)};
        if (const auto hero = GetHeroDataByHeroId(heroId)) models.push_back(hero->modelId);
      }
    }
    for (const auto& hero : gHeroData.heroes) {
      const auto row = TD.getTable("ct_hero").row(hero->modelId);
      Candidate candidate{.hero = hero, .fight = GetHeroFight(hero), .quality = row ? row->intValue("quality") : 0};
      if (const auto place = places.find(hero->heroId); place != places.end()) {
        std::tie(candidate.team, candidate.slot) = place->second;
      } else {
        candidate.isBlocked = std::ranges::count(models, hero->modelId) > 0;
      }
      heroes_.push_back(candidate);
    }
    std::ranges::stable_sort(heroes_, {}, [](const Candidate& entry) {
      const HeroRecord& hero = *entry.hero;
      return std::tuple(
          entry.team == 0, -entry.fight, -entry.quality, -hero.star, -hero.level, -hero.stage, hero.modelId);
    });
  }

  static void ShowCandidate(const Candidate& entry, const Ref<Node>& cell) {
    const bool isFree = entry.team == 0 && !entry.isBlocked;
    ShowHeroHeadIcon(
        cell, {.heroModelId = entry.hero->modelId,
               .star = entry.hero->star,
               .level = entry.hero->level,
               .skinName = isFree ? "ordinary" : "into_battle",
               .weaponLvl = entry.hero->weaponLvl});
    cell->At("state_label")
        ->setString(
            isFree ? "" : tr(entry.team > 0 ? "loc_troops_setting_already_set" : "loc_troops_setting_cannot_set"));
  }

  // ---- What the player does ----

  void OnButton(const Ref<Node>& button, YXButtonEvent event) {
    const std::string& type = button->buttonType();
    const int tab = GetButtonNumber(*button), slot = button->getTag();
    if (event == YXButtonEventTouchDown && type == "xiazhen") Pick(slot, GetHero(slot));
    if (event != YXButtonEventClick) return;
    if (type == "guanbi") {
      GoBack();
    } else if (type == "tag" && tab == team_) {
      FaceAt(root, "tag", tab)->setSkin("select");  // the touch may have changed its look
    } else if (type == "tag" && tab >= 1 && tab <= kTeams) {
      team_ = tab;
      UpdateUI();
    } else if (type == "xiazhen") {
      if (!drag_.WasDragged() && GetHero(slot) && CanEdit()) TakeOff(slot);
    }
  }

  void TapCandidate(const Candidate& entry) {
    if (entry.team == team_) return TakeOff(entry.slot);
    if (entry.team > 0 || entry.isBlocked) return WarnKey("loc_troops_setting_same_hero");
    if (IsFull()) return WarnKey("loc_troops_setting_no_space");
    PutOn(GetFreeSlot(), entry.hero->heroId);
  }

  void PutOn(int slot, std::int64_t heroId) {
    Slots heroes = GetTeam();
    heroes[slot] = heroId;
    Save(std::move(heroes));
  }

  void TakeOff(int slot) {
    if (CountHeroes() <= 1) return WarnKey("loc_troops_setting_no_hero");
    Slots heroes = GetTeam();
    heroes.erase(slot);
    Save(std::move(heroes));
  }

  void Pick(int from, const Ref<HeroRecord>& hero) {
    if (!hero || drag_.IsPicked() || param_.stateNum != TopPvpClock::kTeams) return;
    picked_ = hero;
    drag_.Pick(from, [hero] {
      const Ref<Node> picture = Node::create();
      UpdateHeroModelIcon(picture, hero, "rightTop");
      return picture;
    });
  }

  void Drop(int from, int to, bool isOverList) {
    if (from > 0 && to > 0 && from != to) {
      Slots heroes = GetTeam();
      std::swap(heroes[from], heroes[to]);
      Save(std::move(heroes));
    } else if (from > 0 && to == 0 && isOverList) {
      TakeOff(from);
    } else if (from == 0 && to > 0) {
      const auto entry = std::ranges::find(heroes_, picked_, &Candidate::hero);
      if (entry == heroes_.end() || entry->team > 0 || entry->isBlocked) return WarnKey("loc_troops_setting_same_hero");
      if (IsFull() && !GetHero(to)) return WarnKey("loc_troops_setting_no_space");
      PutOn(to, picked_->heroId);
    }
  }

  TopPvpEmbattleParam param_;
  int team_ = 1;
  Ref<TopArenaRecord> topArena_ = MakeRef<TopArenaRecord>();
  std::vector<Candidate> heroes_;
  Ref<GUIScrollSlider> list_;
  std::vector<Ref<Node>> slotButtons_;
  SlotDrag drag_;
  Ref<HeroRecord> picked_;
};

const RegisterWindow<WindowTopPvpEmbattle> kEmbattle(TopPvpEmbattleParam::kWindow);

}  // namespace
