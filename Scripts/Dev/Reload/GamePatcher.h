#pragma once
#include "Types/TypeDesc.h"

// Makes the living objects of an earlier build into objects of the build whose tables are now in use.
// Each stays where it is, under its number: references, plain pointers and captured `this` need no mending, and what was shared
// or went round in circles still does. One whose layout has changed is built anew in its place, and gets its values back field by
// field, by name and type. A field that has no such counterpart starts at zero.
namespace GamePatcher {

// ---- Before anything is touched

bool LayoutsDiffer(const Types::Tables& earlier, const Types::Tables& next);
std::string FindObstacle(const Types::Tables& next); // why the living objects cannot be taken over; empty when they can

// ---- Patching

void HandOverStatics(const Types::Tables& earlier);
int PatchAll();                                                                           // how many
Object* PatchObject(Object* srcObject, const TypeDesc& srcType, const TypeDesc& dstType); // nothing, and gone, when it fails
void DropCaches();                                                                        // all that is marked NOT_RELOADED
void DropCallbacks(); // they are code of an earlier build, and know its layouts only

bool TryPatchByReference(
    const TypeDesc& srcType, Object& srcObject, const TypeDesc& dstType, Object*& dstObject); // true: it is done already
void GetTypeFields(
    const TypeDesc& type, List<const FieldDesc*>& fields); // public ones first; without those that are not reloaded
const FieldDesc* FindField(const List<const FieldDesc*>& fields, std::string_view name);
bool AreTypesFromDifferentDLLs(const TypeDesc& a, const TypeDesc& b);
bool IsZintObjectType(const TypeDesc& type);
const TypeDesc* GetZintObjectRTT(const Object& srcObject, const Types::Tables& assembly); // its type in that build
Object* NewInstanceOfType(const TypeDesc& type); // all fields zero; nothing when it cannot be made

// ---- PatcherLog.txt, in the data folder

struct TimedItem_t {
    std::string Name;
    float Time = 0; // seconds
};
NOT_RELOADED inline List<TimedItem_t> LogTimes;

void BeginLogging();
void Log(std::string_view text);
void EndLogging();

}
