// The light that flies from the middle of a window to the entry of a function that has just opened.
#pragma once

#include "host/ref.h"

class Node;
struct Point;

// `light` is the window's own, made for its first flight. The goal is a place on the screen.
void FlyUnlockLight(const Ref<Node>& root, Ref<Node>& light, const Point& goal);
