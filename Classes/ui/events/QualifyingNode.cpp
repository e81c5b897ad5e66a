/*
 * Answers a reply for this tab with the NOT_BUILT macro alone.
 */
#include "Classes/ui/events/QualifyingNode.h"

#include "engine/base/Log.h"

void QualifyingNode::reloadData(const Json::Value& reply) { NOT_BUILT(); }
