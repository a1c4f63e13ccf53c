/*
 * Turns what the player does on the shared maps into requests, and brings the data here in line
 * once the server has answered. Nearly all the work sits in the reply handlers: they store what
 * came back, much of it in gSLGData, book the cost with Pay, post events for the windows and run
 * the caller's callback. Before a reply nothing is booked; just the counter of asked map views
 * moves on sending. Answers about the map view may arrive out of order, so they are numbered, and
 * StoreView takes less from a late one.
 */
#include "game/slg/slg_requests.h"

#include <tuple>
#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/func_unlock.h"
#include "game/slg/data_slg.h"
#include "game/slg/heal_cost.h"
#include "game/slg/windows/window_635_slg_map_military.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

void PayDiamonds(double count) {
  Pay({.diamonds = count});
  PostEvent(EVENT_TYPE::e_event_resource_diamond_reduce);
}

// Used both for the check in HealSLGTroop and for the booking in RequestSLGTreatment, so the two
// can't differ. A count of 5 means 5 diamonds with `diamond` set, otherwise 5 medical kits.
Price GetPrice(const SLGTreatmentRequest& request) {
  if (request.diamond) return {.diamonds = static_cast<double>(request.count)};
  return {.items = {{kMedicalKit, request.count}}};
}

// An item without a row in ct_item yields 0, so an unknown id costs no diamonds and brings no
// energy instead of failing.
double GetItemNumber(std::int64_t itemId, std::string_view column) {
  const auto row = TD.getTable("ct_item").row(itemId);
  return row ? row->doubleValue(column) : 0;
}

// An answer that a later one has overtaken still brings units and marches that the server won't send again, but no
// longer says what is in sight.
void StoreView(SLGChangeViewReply& reply, bool isOvertaken) {
  // Noted before the updates, which are handed the reply's own lists, so that the events at the
  // end depend on what arrived and not on what the updates leave behind.
  const bool hasMarches = !reply.march.empty(), hasPlayers = !reply.player.empty();
  UpdateSLGAlliance(reply.alliance);
  UpdatePartSLGUnit(std::move(reply.unit));
  UpdateSLGPlayer(reply.player);
  UpdateSLGMarch(reply.march);
  // The list of marches in sight and the number of moves are a snapshot of one moment. Taken from
  // a late answer, they would put an older state over the newer one that is already stored.
  if (!isOvertaken) {
    UpdateSLGMarchCompare(reply.marchId);
    gSLGData.migrateCount = reply.migrateCount;
  }
  PostEvent(EVENT_TYPE::e_event_type_slg_delete_unit_pos_cache);
  PostEvent(EVENT_TYPE::e_event_type_slg_update_part_units);

  if (!isOvertaken) {
    // The lookup has to be built first, because the next line moves the ids out of the reply.
    gSLGData.checkCurUnitIdMap = {reply.unitId.begin(), reply.unitId.end(), reply.unitId.size()};
    gSLGData.checkCurUnitIds = std::move(reply.unitId);
    PostEvent(EVENT_TYPE::e_event_type_slg_check_cur_units);
    // Both collections are filled just for the event above. A handler has to use or copy them
    // while it runs; afterwards they are empty.
    gSLGData.checkCurUnitIds.clear();
    gSLGData.checkCurUnitIdMap.clear();
  }

  PostEvent(EVENT_TYPE::e_event_type_slg_remove_march);
  if (hasMarches) PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
  if (hasPlayers) PostEvent(EVENT_TYPE::e_event_type_slg_player_update);
  // Cleared last, so that the handlers of all the events above can still tell that the player
  // moved his own city. A late answer clears it too.
  gSLGData.isSelfMoveCity = false;
}

// With isMsg, `resp` is ignored: the current state is asked for first, and the window opens when
// it arrives, so without a reply it stays closed. Otherwise the window opens at once with the
// state the caller already has. If the map isn't unlocked yet, nothing is asked or opened.
void OpenWithState(int window, bool isMsg, const Ref<AutoJoinState>& resp) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap, true)) return;
  if (!isMsg) {
    OpenWindow(window, MilitaryListParam{resp});
    return;
  }
  RequestSLGAllAutoJoin([window](const Ref<AutoJoinState>& state) {
    OpenWindow(window, MilitaryListParam{state, true});
  });
}

}  // namespace

// ---- The map ----

void RequestSLGChangeView(const SLGViewArea& area, int layer, std::function<void()> callback) {
  // The map and a rising number are fixed at the moment of sending, so that the handler can
  // compare them with what holds when the answer comes.
  const auto store = [mapId = gSLGData.mapId, view = ++gSLGData.askedViews,
                      callback = std::move(callback)](SLGChangeViewReply* reply) {
    if (!reply || mapId != gSLGData.mapId) return;  // the player has gone to another map
    // Say views 7 and 8 are asked for and 8 is answered first: answeredView becomes 8. When 7
    // arrives, 7 < 8 marks it as overtaken: its units and marches are still stored, but
    // answeredView stays 8 and its callback doesn't run.
    const bool isOvertaken = view < gSLGData.answeredView;
    if (!isOvertaken) gSLGData.answeredView = view;
    StoreView(*reply, isOvertaken);
    if (!isOvertaken && callback) callback();
  };
  SendRequestQuietly(SLGChangeViewRequest{area, layer}, store);
}

void RequestSLGMoveCity(const SLGMoveCityRequest& request, std::int64_t itemCount,
                        std::function<void(const SLGMoveCityReply& reply)> callback) {
  SendRequest(request, [request, itemCount, callback = std::move(callback)](const SLGMoveCityReply& reply) {
    // Stored before the callback, which can therefore read the new number from gSLGData as well as
    // from the reply.
    gSLGData.migrateCount = reply.migrateCount;
    if (request.useDiamond) {
      // In diamonds, the item serves only as a price tag: at an item_price of 200 and an itemCount
      // of 2, 400 diamonds are booked and no item is taken. Without diamonds, an itemId or
      // itemCount of 0 means that nothing is booked.
      PayDiamonds(GetItemNumber(request.itemId, "item_price") * static_cast<double>(itemCount));
    } else if (request.itemId > 0 && itemCount > 0) {
      Pay({.items = {{request.itemId, itemCount}}});
    }
    if (callback) callback(reply);
  });
}

void RequestSLGSendPlaceBoss(const SLGPlaceBossRequest& request, std::function<void()> callback) {
  // Reads the three values afresh at each call: once on sending, kept as `sent`, and again when
  // the reply arrives. If another boss has been prepared in between, the tuples differ and its
  // data stays; clearing without the comparison would lose it.
  const auto boss = [] { return std::tuple(gSLGData.bossActId, gSLGData.actBossCfgId, gSLGData.prepareMoveBossPos); };
  SendRequestQuietly(request, [boss, sent = boss(), callback = std::move(callback)](const auto&) {
    if (boss() == sent) {  // and not yet the next one
      gSLGData.bossActId.reset();
      gSLGData.actBossCfgId.reset();
      gSLGData.prepareMoveBossPos.reset();
    }
    if (callback) callback();
  });
}

void RequestSLGFreeMove(bool choose, TileCallback callback) {
  SendRequestQuietly(SLGFreeMoveRequest{choose}, [callback = std::move(callback)](const SLGPointReply& reply) {
    // Done whatever `choose` was, so declining uses up the offer here just as accepting does.
    gSLGData.freeMigrate = false;
    if (callback) callback(reply.point);
  });
}

void RequestSetRallyPoint(const TilePoint& point, TileCallback callback) {
  SendRequestQuietly(SLGRallyPointRequest{point}, [callback = std::move(callback)](const SLGPointReply& reply) {
    if (callback) callback(reply.point);
  });
}

// ---- Troops and marches ----

void RequestSLGCreateTeam(int troopId, const SLGTroopForm& form, bool dry,
                          std::function<void(const Ref<SLGTroopData>& troop)> callback) {
  SendRequest(SLGCreateTeamRequest{troopId, form, dry}, [dry, callback = std::move(callback)](SLGTroopReply& reply) {
    const Ref<SLGTroopData> troop = reply.troop;
    // A trial's troop goes to the callback alone. Storing it would put a formation that was merely
    // tried out in place of the real one.
    if (!dry) UpdateOneSLGTroop(troop);
    if (callback) callback(troop);
  });
}

void RequestSLGMarch(const SLGMarchRequest& request, std::function<void(const SLGMarchReply& reply)> callback) {
  // Stores and books nothing, so a real march and a question about its duration (calcDuration) can
  // share this path.
  SendRequest(request, [callback = std::move(callback)](const SLGMarchReply& reply) {
    if (callback) callback(reply);
  });
}

void RequestSLGSpeed(std::int64_t marchId, std::int64_t itemId, bool useDiamond, std::int64_t needDiamond,
                     std::function<void(bool success)> callback) {
  // needDiamond isn't sent; it is only the amount booked here, so the caller must pass what the
  // server will charge. A reply can also say that the speed-up failed: then nothing is booked, but
  // the callback still runs, with false.
  SendRequest(SLGSpeedRequest{marchId, itemId, useDiamond}, [=](const SLGSpeedReply& reply) {
    const bool success = reply.success;
    if (success && useDiamond) PayDiamonds(static_cast<double>(needDiamond));
    if (success && !useDiamond) Pay({.items = {{itemId, 1}}});
    if (callback) callback(success);
  });
}

void RequestSLGRetreat(std::int64_t marchId, std::int64_t useDiamond, bool free, std::function<void()> callback) {
  // The server is told only which march to call back. `useDiamond` and `free` decide just what is
  // booked here: with 50 and not free, 50 diamonds; with 0 and not free, one recall item; when
  // free, nothing.
  SendRequest(SLGRetreatRequest{marchId}, [=](const EmptyReply&) {
    if (!free && useDiamond != 0) PayDiamonds(static_cast<double>(useDiamond));
    if (!free && useDiamond == 0) Pay({.items = {{kRecallItem, 1}}});
    if (callback) callback();
  });
}

void RequestSLGTreatment(const SLGTreatmentRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, [request, callback = std::move(callback)](const SLGTroopReply& reply) {
    // The troop and the payment are settled before the event, so that windows which redraw on it
    // show the healed units and what is left.
    UpdateOneSLGTroop(reply.troop);
    Pay(GetPrice(request));
    PostEvent(EVENT_TYPE::e_event_type_slg_team_healing_success);
    if (callback) callback();
  });
}

void HealSLGTroop(const SLGTreatmentRequest& request, std::function<void()> close) {
  // When the price can't be covered, no request goes out and the window stays open. `close` is
  // called without a check, so unlike the optional callbacks it must hold a function.
  if (!Cover(GetPrice(request))) return;
  RequestSLGTreatment(request, [close = std::move(close)] {
    close();
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_slg_heal_desc_5"));
  });
}

void RequestSLGBuyEnergy(std::int64_t itemId, std::int64_t useCount, const std::vector<int>& index, bool useDiamond,
                         std::function<void()> callback) {
  RequestUseItem(itemId, useCount, index, useDiamond, [itemId, callback = std::move(callback)] {
    // There may be no energy record yet; an empty one is created so that the gain has something to
    // be added to.
    if (!gSLGData.energyData) gSLGData.energyData.emplace();
    gSLGData.energyData->Gain(static_cast<std::int64_t>(GetItemNumber(itemId, "item_para1")));
    PostEvent(EVENT_TYPE::e_event_type_slg_update_energy);
    if (callback) callback();
  });
}

// ---- Rallies ----

void RequestSLGMilitary() {
  SendRequestQuietly(SLGMilitaryRequest{}, [](const SLGMilitaryReply& reply) {
    // The reply is a SLGMilitaryChange with one more field, so the change goes through the common
    // update and the remaining join rewards are stored separately. The event follows when both are
    // in place.
    UpdateSLGMilitary(reply, true);
    gSLGData.remainJoinReward = reply.remainJoinReward;
    PostEvent(EVENT_TYPE::e_event_type_slg_update_military);
  });
}

void RequestSLGRefuseJoin(std::int64_t rallyId, std::int64_t joinId) {
  SendRequestQuietly(SLGRefuseJoinRequest{rallyId, joinId});
}

void RequestSLGAllAutoJoin(AutoJoinCallback callback) {
  SendRequestQuietly(SLGAutoJoinRequest{}, [callback = std::move(callback)](const AutoJoinState& state) {
    // The receiver gets a copy of its own, which a window can hold on to after the reply is gone.
    // The state isn't kept in gSLGData, so whoever needs it later asks again.
    if (callback) callback(MakeRef<AutoJoinState>(state));
  });
}

void RequestSLGSendAutoJoin(const SLGSetAutoJoinRequest& request, AutoJoinCallback callback) {
  SendRequestQuietly(request, [callback = std::move(callback)](const AutoJoinState& state) {
    if (callback) callback(MakeRef<AutoJoinState>(state));
  });
}

void RequestQuitAutoAssemble(std::int64_t activityId, TileCallback callback) {
  SendRequestQuietly(
      SLGQuitAutoAssembleRequest{activityId}, [callback = std::move(callback)](const SLGPosReply& reply) {
        if (callback) callback(reply.pos);
      });
}

void RequestSetAssemblePower(const SLGAssemblePowerRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, IfRead(std::move(callback)));
}

void OpenMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp) { OpenWithState(kMilitaryListWindow, isMsg, resp); }
void OpenAutoMilitaryView(bool isMsg, const Ref<AutoJoinState>& resp) { OpenWithState(kAutoJoinWindow, isMsg, resp); }

// ---- Reports, search ----

void RequestSLGMonsterReport(bool isDelete, std::function<void()> callback) {
  SendRequestQuietly(
      SLGReportsRequest{isDelete}, [isDelete, callback = std::move(callback)](const SLGReportsReply& reply) {
        // The reply doesn't say how it was asked for, so isDelete travels with the handler and
        // decides for every kind whether its list is merged or its read reports are dropped. The
        // events wait until all five kinds are done, since the mail window shows them in one list.
        UpdateSLGMonsterReport(reply.monsterReport, isDelete);
        UpdateSLGResourceReport(reply.resourceReport, isDelete);
        UpdateSLGAssembleMonsterReport(reply.assembleMonsterReport, isDelete);
        UpdateSLGInvadeReport(reply.invasionReport, isDelete);
        UpdateSLGPvpReport(reply.pvpReport, isDelete);
        UpdateSLGPvpReportDetailUrlPrefix(reply.pvpReportDetailUrlPrefix);
        PostEvent(EVENT_TYPE::e_event_type_mail_update);
        PostEvent(EVENT_TYPE::e_event_mail_data_modify);
        if (callback) callback();
      });
}

void RequestSLGReportReward(std::int64_t reportId, bool isDelete,
                            std::function<void(const Ref<Award>& award)> callback) {
  SendRequestQuietly(
      SLGReportRewardRequest{reportId, isDelete}, [callback = std::move(callback)](const SLGReportRewardReply& reply) {
        // The callback runs before the event because booking the award is the caller's part;
        // listeners of the event then find that done.
        if (callback) callback(reply.award);
        PostEvent(EVENT_TYPE::e_event_type_mail_update);
      });
}

void RequestReportRemoveOne(int reportType, std::int64_t reportId, std::function<void()> callback) {
  SendRequestQuietly(SLGRemoveReportRequest{reportType, reportId}, [=](const auto&) {
    // The numbers are those of SLGReportEntry::reportType: type 3 with id 9001, for instance,
    // takes 9001 out of pvpReport. An id that isn't there changes nothing. Type 2, gathering, has
    // no case, so no report is erased, though the callback still runs. No event is posted, so
    // redrawing is up to the callback.
    switch (reportType) {
      case 0: gSLGData.monsterReport.erase(reportId); break;
      case 1: gSLGData.assembleMonsterReport.erase(reportId); break;
      case 3: gSLGData.pvpReport.erase(reportId); break;
      case 4: gSLGData.invadeReport.erase(reportId); break;
    }
    if (callback) callback();
  });
}

void RequestSLGReportIsRead(const SLGReadReportRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, IfRead(std::move(callback)));
}

void RequestSLGSearch(int type, int level, TileCallback callback) {
  SendRequestQuietly(SLGSearchRequest{type, level}, [callback = std::move(callback)](const SLGPosReply& reply) {
    if (callback) callback(reply.pos);
  });
}

// ---- Buildings and marks ----

void RequestGetSupportList(const SLGSupportRequest& request,
                           std::function<void(const Ref<SLGSupportData>& reply)> callback) {
  SendRequestQuietly(request, [callback = std::move(callback)](const SLGSupportData& reply) {
    if (callback) callback(MakeRef<SLGSupportData>(reply));
  });
}

void RequestRemoveSupport(const SLGRemoveSupportRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, IfRead(std::move(callback)));
}

void RequestGetBuildOccupyTime(const SLGOccupyTimeRequest& request,
                               std::function<void(const SLGOccupyTimeReply& reply)> callback) {
  // Handed on without a wrapper: nothing of the reply is stored here, and the callback is all that
  // receives it.
  SendRequestQuietly(request, std::move(callback));
}

void RequestSetPointFlag(const SLGPointFlagRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, IfRead(std::move(callback)));
}

void RequestSLGKVKBuildingReinforce(const SLGReinforceRequest& request, std::function<void()> callback) {
  SendRequestQuietly(
      request, [unitId = request.objId, destroy = request.destroy, callback = std::move(callback)](const auto&) {
        // `destroy` picks both the kind of update and the message, so it is captured along with
        // the unit when the request is sent.
        UpdateKVKBuildingReinforce(unitId, destroy);
        GlobleFunc.ShowNormalMessageOnMessageLayer(
            tr(destroy ? "loc_building_destory_success" : "loc_building_reinforce_success"));
        if (callback) callback();
      });
}

// ---- Rewards of several servers' maps ----

void RequestReciveSLGKVKTaskReward(const SLGTaskRewardRequest& request,
                                   std::function<void(const Ref<Award>& award)> callback) {
  SendRequestQuietly(request, [callback = std::move(callback)](const SLGTaskRewardReply& reply) {
    // The award is already booked when the callback gets it, so the callback must not book it
    // again, unlike that of RequestSLGReportReward. A reply without a task leaves the stored one
    // as it was.
    HandleRewardData(reply.award);
    if (reply.task) UpdateSLGKVKTask(*reply.task);
    if (callback) callback(reply.award);
  });
}

void RequestGetKingWarItem(const KingWarItemRequest& request,
                           std::function<void(const KingWarItemReply& reply)> callback) {
  SendRequestQuietly(request, std::move(callback));
}

void RequestAllocationKingWarItem(const KingWarAllocationRequest& request, std::function<void()> callback) {
  SendRequestQuietly(request, [callback = std::move(callback)](const KingWarAllocationReply& reply) {
    HandleRewardData(reply.award);
    // The callback isn't run here but passed on with the award, so the function that shows the
    // award decides when it runs.
    UpdateActivityRewardAndOpenView(reply.award, callback);
  });
}
