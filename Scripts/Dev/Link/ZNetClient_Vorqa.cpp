#include "Dev/Link/ZNetClient_Vorqa.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Frame/GameEngine.h"

void ZNetClient_Vorqa::OnVariableChanged(const ZNetObject& target, const ZNetVar& var)
{
    ZNetClient::OnVariableChanged(target, var);
    if (GameEngine::Instance)
        GameEngine::Instance->OnZNetVarChanged(target, var);
}

const List<const TypeDesc*>& ZNetClient_Vorqa::GetCallableTypes()
{
    return ZNetTypeCache::GetRuntimeTypes({TypeOf<GameEngine>().Module}); // the module of the whole game
}

AnyValue ZNetClient_Vorqa::GetInspectObject()
{
    const AnyValue session = AnyValue::Of(Objects::Find(GameEngine::Game.Id()));
    const FieldDesc* field = session && GameEngine::Instance ? session.Type()->FindField("InspectMe") : nullptr;
    return field ? session.Field(*field) : AnyValue();
}
