#pragma once
#include "Data/StoreEnums.h"
#include "Frame/ZintObject.h"

// A bundle that the server puts on offer.
struct BundleDef : ZintObject {
    eStoreItemSubtype Type{};
    int OneTime = 0; // purchases after which the next tier takes its place
    int PurchaseCountMax = 0;
    int PurchaseCount = 0;
    int ShowCountMax = 0;
    int ShowCountPerCycle = 0;
    float ShowTime = 0;
    float ShowInterval = 0;

    std::string ToString() const { return EnumName(Type); }
};

// The three panels of an offer.
struct BundleDefGroup : ZintObject {
    Ref<BundleDef> Item1;
    Ref<BundleDef> Item2;
    Ref<BundleDef> Item3;

    std::array<Ref<BundleDef>, 3> Items() const { return {Item1, Item2, Item3}; }
};

struct ServerBundleSettings : ZintObject {
    // In the settings file, but not used any more
    bool IsEnabled = true;
    List<eStoreItemSubtype> ActiveList;
    List<Ref<BundleDef>> DataList;
    float NewBundleWaitTime = 3600;
    bool ShowOnStartup = false;
    int PopRate = 0;
    int FirstPopRate = 0;
    int DismissCounterMax = 0;
    int DismissWaitTime = 0;
    int DismissCount = 0;
    int ShowTime = 1800;
    int WaitTime = 43200;
    std::string StartTime;
    std::string EndTime;

    int starterDuration_min = 60;
    int starterFrequency_h = 4;
    List<Ref<BundleDefGroup>> BundleList; // empty: no offers
    int showDuration_min = 15;
    int showFrequency_h = 4;

    Ref<BundleDef> GetBundle(eStoreItemSubtype type) const; // the first of that type in the list
};
