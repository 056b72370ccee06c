#pragma once
#include "Frame/ZintObject.h"

class Sprite;

// Base of every content record that has a name or a picture. Texts are looked up when they are first asked for, and again
// after a change of language.
struct BaseDef : ZintObject {
    int Id = 0; // an enumeration value, a sparse number or a position: each table says which

    const std::string& GetName();
    const std::string& GetDesc();
    Ref<Sprite> GetIcon(); // the default icon when there is none

    virtual Ref<Sprite> GetUncachedIcon();
    virtual std::string GetUncachedDesc();
    virtual std::string GetUncachedName();
    virtual void OnLOCChanged();
    virtual std::string ToString() const;

    static Ref<Sprite> FindIcon(std::string_view name); // from the sprites of the screens; the default icon if it is not there

    NOT_RELOADED std::string CachedDesc;
    NOT_RELOADED std::string CachedName;
    NOT_RELOADED Ref<Sprite> CachedIcon;
};
