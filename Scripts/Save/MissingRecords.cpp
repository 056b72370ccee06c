/*
 * Walks a loaded record by its type description and mends it in place, going down through nested
 * records and lists of them. A saved reference that leads to no object takes the id of its
 * counterpart in a newly made record of the same type. Numbers that are not finite are replaced
 * too, and fields that are not saved are passed over.
 */
#include "Save/MissingRecords.h"
#include "Save/Records/SavedData.h"
#include "Save/Stream/ZintSerializer.h"

namespace {

int& RecordId(const FieldDesc& field, void* record)
{
    return TypeDesc::IdIn(field.In(record));
}

int& RecordId(const TypeDesc& list, void* records, size_t index)
{
    return TypeDesc::IdIn(list.At(records, index));
}

bool IsFinite(const TypeDesc& type, const void* value)
{
    switch (type.Kind) {
    case TypeKind::Float:
        return std::isfinite(*static_cast<const float*>(value));
    case TypeKind::Double:
        return std::isfinite(*static_cast<const double*>(value));
    default:
        return true;
    }
}

void ZeroWhatIsNotFinite(const TypeDesc& list, void* numbers)
{
    for (size_t i = 0; i < list.Count(numbers); ++i)
        if (void* number = list.At(numbers, i); !IsFinite(*list.Element, number))
            list.Element->Construct(number);
}

// Has a new record of the given type, which is made at the first call of Record().
class Defaults {
public:
    explicit Defaults(const TypeDesc& type)
        : type(type)
    {
    }
    void* Record()
    {
        if (!record)
            record = type.FromObject(type.Make());
        return record;
    }

private:
    const TypeDesc& type;
    // Stays null until something needs replacing, so an intact record makes no spare one.
    void* record = nullptr;
};

void AddMissing(const TypeDesc& type, int recordId);

void AddMissing(const FieldDesc& field, void* records, Defaults& defaults)
{
    const TypeDesc& list = *field.Type;
    const bool mayHaveEmptyPlaces = field.Marks & MayHaveGaps;
    size_t kept = 0;
    for (size_t i = 0; i < list.Count(records); ++i) {
        int id = RecordId(list, records, i);
        if (!Objects::Find(id) && !mayHaveEmptyPlaces) {
            void* others = field.In(defaults.Record());
            // Looks up place i, not kept, because the place may carry meaning. Where the default
            // list is shorter, the entry is dropped: ids 7, lost, 9 with an empty default list
            // become 7, 9.
            if (i >= list.Count(others))
                continue;
            id = RecordId(list, others, i);
        }
        AddMissing(*list.Element->Element, id);
        // kept never exceeds i, so no id is overwritten before it has been read.
        RecordId(list, records, kept++) = id;
    }
    list.Resize(records, kept);
}

void AddMissing(const TypeDesc& type, int recordId)
{
    Object* object = Objects::Find(recordId);
    // Ends the walk at a permitted gap, or where the default has no record either.
    if (!object)
        return;
    void* record = type.FromObject(object);
    Defaults defaults(type);
    for (const FieldDesc& field : type.Fields) {
        if (!ZintSerializer::IsSaved(field))
            continue;
        if (field.Type->Kind == TypeKind::Ref) {
            int& id = RecordId(field, record);
            if (!Objects::Find(id))
                id = RecordId(field, defaults.Record());
            // A record just taken from the defaults is walked as well.
            AddMissing(*field.Type->Element, id);
        } else if (!IsFinite(*field.Type, field.In(record))) {
            field.Type->Copy(field.In(record), field.In(defaults.Record()));
        } else if (field.Type->Kind == TypeKind::List && field.Type->Element->Kind == TypeKind::Ref) {
            AddMissing(field, field.In(record), defaults);
        } else if (field.Type->Kind == TypeKind::List) {
            ZeroWhatIsNotFinite(*field.Type, field.In(record));
        }
    }
}

}

void AddMissingRecords(SavedData& data)
{
    AddMissing(TypeOf<SavedData>(), data.Id());
}
