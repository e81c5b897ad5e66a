/*
 * Gives the script entry point a body that only runs NOT_BUILT.
 */
#include "Classes/core/ScriptBindings.h"

#include "engine/base/Log.h"

void openGameScripts() { NOT_BUILT(); }
