// The player's membership: the record in his account, what his post allows, and the way in.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

enum AlliancePost { kNoPost = -1, kPlainMember, kOfficer, kChairman };
// The "eid" of a reply: the player's post does not allow it; he is a member no longer.
inline constexpr int kNoRight = 4, kSentAway = 6;
enum Admission { kOpenToAll = 1, kByApplication, kClosedToAll };

// What the server says of an alliance as a whole.
class AllianceInfoMode : public Object {
 public:
  CREATE(AllianceInfoMode)
  bool init(const Json::Value& alliance);

  PROPERTY(int, ID, 0)
  PROPERTY(std::string, Name, "")
  PROPERTY(int, Pic, 0)
  PROPERTY(int, Atype, 0)  // Admission
  PROPERTY(int, Np, 0)     // war points needed to join
  PROPERTY(int, Mn, 0)     // members
  PROPERTY(std::string, Desc, "")
  PROPERTY(int, Maxmn, 0)
  PROPERTY(int, Anp, 0)  // its points

  bool takesMembers() const { return Mn_ != Maxmn_ && Atype_ != kClosedToAll; }
  bool acceptsOwnPoints() const;
};

// Writes an alliance, or none, into the own account's record; the base shows its emblem. Without a post the
// one in the record stays. With another alliance all that hung on the last one ends, and that of the new one
// begins: whoever learns that the player has come or gone tells it here.
void setOwnAlliance(const Json::Value& alliance, int post = kNoPost);
// The same for "d" of "alliance.initAlliance", which also tells of the technologies: the own alliance, or a
// list of those that a player without one may join.
void readMembership(const Json::Value& data);
// Brings what has been reckoned with the alliance's technologies up to their present levels.
void useTechnologies();
// The player has been sent away. An open alliance window then shows what can be joined.
void endMembership();

// Whether a job of the alliance that the server ends at `end` can be the one that is shown to end at `shown`.
// A later one was begun by another member: gold would end it at a price that nobody has seen.
bool endsAsShown(int end, int shown);

std::string joinWaitText(int seconds);  // hours and minutes
// Joins the alliance, or opens the application where it wants one. True when the window that showed the
// alliance may close.
bool askToJoin(const Json::Value& alliance, Object* listener);
// Whether the player has a bastion, no alliance yet, and the war points that this one asks for.
bool mayJoin(const Json::Value& alliance);
bool refusedToJoin(const Json::Value& alliance);  // true after the toast that says why not
