// A line-up that shows a new hero before the server has answered, so that the player can place the next one at once.
//
//   const auto answered = gOreData.attackList.Save(heroes);
//   const UndoIfRefused undo([answered] { answered(false); });
//   SendRequest(request, undo.Unless([answered](const EmptyReply*) { answered(true); }));
//
// Each save sends the whole line-up, so what shows is the last one that is on its way, and without one what the server
// has accepted last.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

// Hero by camp building; 0: nobody. It has to outlive the answers.
class FormationAhead : public std::map<std::int64_t, std::int64_t> {
 public:
  using Heroes = std::map<std::int64_t, std::int64_t>;
  using Heroes::Heroes;
  using Heroes::operator=;  // for one that nobody is changing

  // Shows heroes that are about to be sent. The result takes whether the server has accepted them.
  std::function<void(bool isAccepted)> Save(const Heroes& heroes);
  // To be called when the server is asked for the line-up. The result takes its answer, unless the player has changed
  // the line-up in the meantime.
  std::function<void(const Heroes& heroes)> Fetch();
  void Take(const Heroes& heroes) { Fetch()(heroes); }  // what the server tells by itself
  void Drop(std::int64_t heroId);                       // a hero who is gone: no late answer brings him back

 private:
  void Show();

  Heroes accepted_;                                // while saves are on their way
  std::vector<std::shared_ptr<Heroes>> underWay_;  // in the order of sending
  int saves_ = 0;                                  // that were accepted
};
