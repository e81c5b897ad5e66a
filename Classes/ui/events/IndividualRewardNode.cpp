/*
 * Looks up the contest's reward page through the OpenWindow template, so code with a reply needs
 * no pointer.
 */
#include "Classes/ui/events/IndividualRewardNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

IndividualRewardNode* IndividualRewardNode::shared() { return OpenWindow<IndividualRewardNode>::shared(); }
void IndividualRewardNode::reloadData(const Json::Value& reply) { NOT_BUILT(); }
void IndividualRewardNode::addReward(const Json::Value& reply) { NOT_BUILT(); }
