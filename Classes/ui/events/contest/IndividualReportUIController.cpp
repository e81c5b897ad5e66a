/*
 * Lists the player's battles from the reply it is created with, sending no request of its own.
 * init copies the entries in reverse into entries_, and fillRow reads them from there by row
 * number, so the list does not depend on the caller's reply staying alive.
 */
#include "Classes/ui/events/contest/IndividualReportUIController.h"

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/events/contest/ContestRules.h"

using Report = IndividualReportUIController;

Report* Report::createWithJson(const Json::Value& reply) { return make<Report>(reply); }

bool Report::init(const Json::Value& reply) {
  if (!initUICtrl()) return false;
  closeButtonMenu()->setVisible(false);
  // This button takes over from the window's usual close button, which is hidden above.
  addBackButton(this, call(this, &Report::closeMenu));
  addTitle(tr("pointsRaceReport"));
  addFrame(this, Style::Field, {910, 500}, {480, 20}, {.anchor = {0.5f, 0}});
  addLabel(this, divisionText(json::at(reply, "d", "area")), {480, 545},
           {.size = 30, .color = kPaleBlue, .fit = 860});
  // Each entry goes in at the front, so keys "1", "2", "3" end up as rows 3, 2, 1. This must be
  // done before the list is made, as it takes its row count from here.
  for (const Json::Value& entry : json::at(reply, "d", "battlelog")) entries_.insert(entries_.begin(), entry);
  if (entries_.empty())
    addLabel(this, tr("noBattleReport"), {480, 320}, {.size = 30, .color = kPaleBlue, .fit = 860});
  addList(this, {20, 30, 920, 480}, {920, 72}, std::ssize(entries_), call(this, &Report::fillRow));
  return true;
}

void Report::fillRow(TableCell* cell, int row) {
  const Json::Value& entry = entries_[row];
  const int score = json::intAt(entry, "score");
  // The sign of the score decides the result, and 0 counts as lost: type 1 with -15 reads as a
  // lost attack.
  const bool attacked = json::intAt(entry, "type") == 1, won = score > 0;
  const char* key = attacked ? (won ? "individualAttwin" : "individualAttlose")
                    : won    ? "individualDefwin"
                             : "individualDeflose";
  addFrame(cell, Style::Notice, {880, 70}, {20, 0}, {.anchor = {0, 0}, .z = 0});
  // The sign is dropped for display, so -15 shows as 15; the 64-bit step is there because the
  // lowest int has no positive counterpart.
  addForeignText(cell, tr(key, json::textAt(entry, "name"), addClamped(std::abs(int64_t{score}), 0)),
                 {40, 45},
                 {.size = 20, .color = won ? kSoftGreen : kSoftRed, .anchor = {0, 0.5f}, .fit = 840});
  // At least 1, so a battle stamped at or ahead of the server's clock still gets a sensible age.
  const int age = std::max(addClamped(serverTime(), -int64_t{json::intAt(entry, "t")}), 1);
  addText(cell, tr("battle.pastTime", agoText(age)), {880, 20},
          {.size = 17, .color = kPaleBlue, .anchor = {1, 0.5f}});
}
