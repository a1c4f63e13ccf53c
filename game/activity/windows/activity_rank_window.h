// What the rankings of the activities have in common (1102, 1121): one list for the chosen range, the player's own row
// above it, and the way to the rewards. Each list is kept as long as the window is open.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/rank/data_rank.h"
#include "host/ui/window.h"

class ConfigRow;
class GUIScrollSlider;

class ActivityRankWindow : public WindowBase {
 public:
  void InitUI() override;
  void GoBack() override;  // the page beneath paints itself anew

 protected:
  struct Place {
    int rank = 0;
    Ref<RankRow> data;    // absent: nobody holds the place
    Ref<ConfigRow> tier;  // for a free place: its reward tier, whose condition the row shows
  };
  struct Texts {
    std::string name, members, server, score, desc;
  };

  // ---- What differs ----
  virtual void ShowPlace(const Place& place, const Ref<Node>& row) const = 0;
  // The player's own place; `own` may be empty.
  virtual void ShowOwn(const Ref<RankRow>& own, const Ref<Node>& row) const = 0;
  virtual void OpenRewards() = 0;
  virtual const char* GetFirstTab() const { return "loc_rank_server"; }  // the name of range 1
  virtual std::vector<Place> SortRankData() const;
  virtual std::optional<int> GetRankType() const { return {}; }  // players or alliances, where both are ranked

  // ---- Ranges: 1 the player's server, 2 all ----
  void Begin(std::int64_t actId, int leftTab, int range, bool isOpenSecond, RankReply fetched);
  void SelectLeftTab(int leftTab);  // fetches its list anew
  void UpdateUI();
  int GetRange() const { return range_; }
  const RankReply& GetFetched() const;
  std::int64_t GetActivityKind() const;

  // Sets everything that a row shows. Without data it is an unoccupied place.
  static void PaintRow(const Ref<Node>& row, const std::string& skin, const Ref<RankRow>& data, const Texts& texts);

 private:
  void UpdateTopTabUI(int range);
  void ShowTopTabs();
  void Request();
  void OnRow(const Place& place, const Ref<Node>& button);

  struct Board : RankReply {
    bool hasCome = false;  // false: the answer is awaited
  };

  std::int64_t actId_ = 0;
  int leftTab_ = 1, range_ = 1;
  bool isOpenSecond_ = false;
  std::map<std::pair<int, int>, Ref<Board>> fetched_;  // by left tab and range
  std::vector<Place> places_;
  Ref<GUIScrollSlider> list_;
};
