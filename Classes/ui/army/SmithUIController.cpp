/*
 * Makes no window: past NOT_BUILT, create returns a null pointer.
 */
#include "Classes/ui/army/SmithUIController.h"

#include "engine/base/Log.h"

SmithUIController* SmithUIController::create() { NOT_BUILT(); return {}; }
