#include "Classes/ui/shop/DVBuffUICrol.h"

#include "engine/base/Log.h"

DVBuffUICrol* DVBuffUICrol::create() { NOT_BUILT(); return {}; }
