#pragma once
#include "Dev/Link/ZNetClient.h"

// The inspection link of this game: a console first sees the session's InspectMe, and the HUD shows what it edits.
class ZNetClient_Vorqa : public ZNetClient {
public:
    void OnVariableChanged(const ZNetObject& target, const ZNetVar& var) override;
    const List<const TypeDesc*>& GetCallableTypes() override;
    AnyValue GetInspectObject() override;
};
