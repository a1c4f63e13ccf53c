// The body of the leaderboards of one hero or one kind of equipment: the best ones of the server and of the world,
// their owners, and the player's own below them ("own_anim").
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/panels/rank_rows.h"
#include "game/rank/data_rank.h"

class WindowBase;

struct ModelRankParam {
  std::map<std::int64_t, std::map<std::int64_t, RankRows>>* lists = nullptr;  // in the store
  std::function<void(std::int64_t rankId, std::int64_t modelId, std::function<void()> callback)> fetch;
  std::string file;  // of a row
  std::function<void(const Ref<Node>& node, const RankRow& row, bool isOwn)> show;
  std::function<void(const RankRow& row, const Ref<Node>& button)> click;  // on a button of the row
};

class ModelRank {
 public:
  void Install(WindowBase& window, ModelRankParam param);
  void Open(std::int64_t rankId, std::int64_t modelId, int rankType);
  void SelectTab(int tab);

 private:
  std::int64_t GetRankId(int tab) const;    // 0 for a tab that has no leaderboard
  const RankRows* FindRows(int tab) const;  // null until they are fetched
  Ref<RankRow> GetRow(int tab, int index) const;
  Ref<RankRow> GetOwnRow() const;  // an empty one when the player has no place

  ModelRankParam param_;
  std::vector<std::int64_t> rankIdList_;  // one for each tab: the leaderboards of the same kind
  std::int64_t modelId_ = 0;
  RankBoard board_;
};
