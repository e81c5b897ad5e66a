/*
 * Turns a grid path into a chain of movements. searchTarget stores what findPath returns and takes
 * the first step; the end of a step only raises a flag, which the timer sees in moveSchedule
 * before it starts the next. After the last step the figure is halted and the kind's arrived is
 * called.
 */
#include "Classes/map/PathWalker.h"

#include "Classes/battle/Pathing.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kStepAction = 1;

}  // namespace

std::vector<Point> PathWalker::searchGrid(Point target, bool exactEnd) const {
  const auto whole = [](float coordinate) { return static_cast<int>(coordinate); };
  std::vector<Point> points;
  for (const PathingData& step : Pathing::getPath(whole(position().x), whole(position().y), 0, {},
                                                  whole(target.x), whole(target.y), true, exactEnd, 0))
    points.push_back(step.point);
  return points;
}

void PathWalker::searchTarget(Point point) {
  // Ends the step under way, so that its moveStepEnd cannot be taken for the end of a step on the
  // new path.
  stopAction(kStepAction);
  shortPath_ = findPath(point);
  nextStep_ = 0;
  if (shortPath_.empty()) {
    halt();
    return foundNoPath();
  }
  setisGetEndPoint(false);
  starMove();
  moveStep();
}

void PathWalker::starMove() { schedule(call(this, &PathWalker::moveSchedule), 0.1f); }
void PathWalker::finishMove() { unschedule(call(this, &PathWalker::moveSchedule)); }

void PathWalker::moveSchedule() {
  if (getisMoveStepFinish()) moveStep();
}

void PathWalker::moveStep() {
  if (nextStep_ >= shortPath_.size()) return;
  const Point point = shortPath_[nextStep_++];
  setmoveUnitPos(point);
  setisMoving(true);
  setisMoveStepFinish(false);
  // Set as the last step begins, not when it ends; moveStepEnd reads it to tell the end of the
  // path from a stop between steps.
  setisGetEndPoint(nextStep_ == shortPath_.size());
  // A step to where the figure already stands has no direction to face.
  if (point != position()) faceToUnitPos(point);
  run(act::sequence(act::moveTo(getMoveTime(point), point), act::call(call(this, &PathWalker::moveStepEnd)))
          ->tagged(kStepAction));
}

void PathWalker::moveStepEnd() {
  setisMoveStepFinish(true);
  if (!getisGetEndPoint()) return;
  // Halting comes first, since it stops all actions and the timer: a new walk begun in arrived
  // would otherwise be ended at once.
  halt();
  arrived();
}

void PathWalker::halt() {
  stopActions();
  getsprite()->stopActions();
  finishMove();
  setisMoving(false);
}
