#pragma once
#include "Scene/Component.h"

// A tiny game for the tests of the live reload, compiled as three builds. Build 2 changes the layout of its types; in build 3 Toy
// has become too large for the memory of the old object.

#if BUILD == 1
enum class Mood : int { Calm, Angry };
#else
enum class Mood : int { Asleep, Calm, Angry };
#endif

struct Step {
#if BUILD > 1
    double Added = 1;
#endif
    std::string Name;
};

struct Pal : Object {
#if BUILD > 1
    std::string Added = "new";
#endif
    Ref<Pal> Friend;
    int Age = 0;
};

template <class T> struct Keeper : Component {
    List<Ref<T>> Kept;
};

class Toy : public Keeper<Pal> {
public:
    inline static Ref<Toy> Instance;
    inline static int Calls = 0;

#if BUILD == 1
    int OldName = 0;
    int Retyped = 0;
#else
    int NewName = 7;
    float Retyped = 7;
    char Room[BUILD == 2 ? 24 : 2000] = {};
#endif
    Ref<Pal> First = New<Pal>();
    Ref<Pal> Second;
    Pal Inside;
    Mood Feels = Mood::Calm;
    List<Step> Steps;
    NOT_RELOADED std::string Cache;
    NOT_RELOADED std::map<Mood, int> Counts; // Mood differs in build 2, so without the mark the reload would be refused
    std::function<void()> Callback;

    void Fill();
    std::string ToString() const;

private:
    void Tick() override;

    std::map<std::string, Ref<Pal>> byName;
    int score = 0;
};
