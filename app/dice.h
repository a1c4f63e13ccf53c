// Chance, the same for the same seed on every machine.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <random>

class Dice {
 public:
  explicit Dice(std::uint32_t seed) : random_(seed) {}

  int Roll(int count) { return static_cast<int>(random_() % count); }  // from 0 up to, but not including, the count
  bool OneIn(int count) { return Roll(count) == 0; }
  template <class List> const auto& Pick(const List& list) { return list[Roll(static_cast<int>(std::size(list)))]; }
  template <class T> T Pick(std::initializer_list<T> list) { return list.begin()[Roll(static_cast<int>(list.size()))]; }

 private:
  std::mt19937 random_;
};
