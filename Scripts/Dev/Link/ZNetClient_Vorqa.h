#pragma once
#include "Dev/Link/ZNetClient.h"

// The link as this game has it: a console begins at the session's InspectMe, and the HUD follows its edits.
class ZNetClient_Vorqa : public ZNetClient {
public:
    void OnVariableChanged(const ZNetObject& target, const ZNetVar& var) override;
    const List<const TypeDesc*>& GetCallableTypes() override;
    AnyValue GetInspectObject() override;
};
