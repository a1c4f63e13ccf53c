// The server's news run through their strip one after the other. Those that come while the switch is off wait for the
// next ones.
#pragma once

#include "host/ref.h"

class Node;

class PreviewNews {
 public:
  void InitUI(const Ref<Node>& strip, const Ref<Node>& button);  // the button switches them
  void OnOpenWindow();
  void UpdateHorseMsgBtnState() const;
  void SwitchHorseMsg();
  void StartHorseRaceLamp();
  void OnUpdate(double delta);  // each frame

 private:
  void HorseRaceLampMsg();

  bool isOpenHorseMsg = true;  // the player wants the news; the HUD has a switch for them, too
  bool isUpdateing = false;    // they are running
  Ref<Node> horseStrip, horseLabel, button_;
  double curLabelX = 0;  // where a message begins
  double endX = 0;       // and where it has left the strip
};
