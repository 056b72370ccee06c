#pragma once
#include "Types/TypeDesc.h"

// Turns the living objects of an earlier build into objects of the build whose tables are now in use.
// Each object keeps its address and its number, so that references, plain pointers and captured `this` stay valid. An object
// whose layout has changed is built anew in its place, and gets its values back field by field, by name and type. A field without
// such a counterpart starts at zero.
namespace GamePatcher {

// ---- Before anything is touched

bool LayoutsDiffer(const Types::Tables& earlier, const Types::Tables& next);
std::string FindObstacle(const Types::Tables& next); // returns why living objects cannot be taken over; empty: they can

// ---- Patching

void HandOverStatics(const Types::Tables& earlier);
int PatchAll(); // returns how many objects were patched
// Returns nullptr if it fails, and destroys the object.
Object* PatchObject(Object* srcObject, const TypeDesc& srcType, const TypeDesc& dstType);
void DropCaches();    // clears all fields that are marked NOT_RELOADED
void DropCallbacks(); // empties stored callbacks: they are code of an earlier build, and only know its layouts

// Returns true if the object only needed another type, and false if dstObject is a new one.
bool TryPatchByReference(const TypeDesc& srcType, Object& srcObject, const TypeDesc& dstType, Object*& dstObject);
// Adds the public fields first, and leaves out those that are marked NOT_RELOADED.
void GetTypeFields(const TypeDesc& type, List<const FieldDesc*>& fields);
const FieldDesc* FindField(const List<const FieldDesc*>& fields, std::string_view name);
bool AreTypesFromDifferentDLLs(const TypeDesc& a, const TypeDesc& b);
bool IsZintObjectType(const TypeDesc& type);
const TypeDesc* GetZintObjectRTT(const Object& srcObject, const Types::Tables& assembly); // the object's type in that build
Object* NewInstanceOfType(const TypeDesc& type); // all fields zero; nullptr if it cannot be made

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
