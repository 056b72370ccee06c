#include "Util/ZintReflectionExtensions.h"

namespace ZintReflectionExtensions {

List<const TypeDesc*> TypesUsableAs(const TypeDesc& wanted, std::string_view module)
{
    List<const TypeDesc*> types;
    for (const TypeDesc* type : Types::All())
        if (type->Is(wanted) && (module.empty() || type->Module == module))
            types.push_back(type);
    return types;
}

List<const FieldDesc*> MembersBeneath(const TypeDesc& type, const TypeDesc& top, bool withTop)
{
    List<const FieldDesc*> members;
    for (const TypeDesc* part = &type; part && part->Is(top); part = part->Base)
        if (withTop || part != &top)
            for (const FieldDesc& field : part->Fields)
                members.push_back(&field);
    return members;
}

}
