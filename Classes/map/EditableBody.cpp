#include "Classes/map/EditableBody.h"

EditableBody::EditableBody() = default;
EditableBody::~EditableBody() = default;
bool EditableBody::touchBegan(Touch* touch) { return true; }
void EditableBody::touchEnded(Touch* touch) {}
void EditableBody::touchCancelled(Touch* touch) {}
