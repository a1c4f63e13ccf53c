// What something costs the player: whether he can pay it, and the booking of what he has paid. The server takes the
// same on its side.
//
// A button that costs something is three lines, the price, the request and the booking:
//
//   const auto payment = Cover({.diamonds = 50});
//   if (!payment) return;  // a window tells him what is missing
//   RequestHeroReset(heroId, [payment](const Ref<Award>&) { payment->Book(); });
//
// What he lacks of gold, wood, oil or iron he can cover at once. So such a price names two events, by which window 209
// lets the button go on. Its own window takes them in OnDoEvent, as window_414_hero_stage.cpp does:
//
//   const auto payment = Cover({.gold = 500, .resume = {.useDiamond = ..., .useItem = ...}}, useDiamond);
//
// The request then tells the server `useDiamond`, too: otherwise it refuses who covers the rest in diamonds.
//
// Prices that a table gives are added up: Price().Add(row->intValue("cost"), row->doubleValue("price")).
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/items/items.h"

// The events by which the window for missing resources lets the button's owner go on.
struct ResumeEvents {
  int useDiamond = 0;  // the player pays for what is missing in diamonds: Cover(price, true)
  int useItem = 0;     // items have brought it: Cover(price, false)
};

struct Price {
  double gold = 0, wood = 0, oil = 0, iron = 0;
  double diamonds = 0;
  double munition = 0, contribution = 0;
  std::vector<ItemCost> items;
  ResumeEvents resume = {};       // needed with gold, wood, oil and iron
  std::string noSourceText = {};  // a warning for missing items that nothing leads to

  // By the code in a table: a resource's code, with diamonds as 5 or 11, or else an item's ID.
  Price& Add(std::int64_t code, double amount);
  Price& Add(const std::vector<ItemCount>& cost);                 // as SplitItemRewards reads it from a table's text
  Price& Add(const std::map<std::int64_t, std::int64_t>& items);  // counts by item
};

bool CanPay(const Price& price);  // asks and opens nothing

// A price that the player can pay. It is booked once, through any copy: it reduces what the client shows, but never
// below 0.
class Payment {
 public:
  explicit Payment(Price price) : due_(std::make_shared<std::optional<Price>>(std::move(price))) {}
  void Book() const;

 private:
  std::shared_ptr<std::optional<Price>> due_;
};

// Empty when something is missing. The player is then shown where to get items, offered diamonds, or asked to cover
// what is missing of the four resources, after which the events let him go on. useDiamond: he has agreed to pay for the
// missing part in diamonds, at its current size, since items may have covered some of it. If it now costs more than he
// was shown, he is asked again.
std::optional<Payment> Cover(const Price& price, bool useDiamond = false);

// Books the cost of a request that doesn't ask the player, or the cost given in its answer.
void Pay(const Price& price);

// Of something that has a price for the first, the second ... one of a period: what the next `count` cost. The last
// price is also that of all further ones.
std::int64_t SumPrices(const std::vector<std::int64_t>& prices, std::int64_t bought, std::int64_t count);
