#pragma once
#include "Data/StoreEnums.h"
#include "Frame/ZintObject.h"

// A bundle that the server puts on offer.
struct BundleDef : ZintObject {
    eStoreItemSubtype Type{};
    int OneTime = 0; // purchases after which the next tier takes its place
    int PurchaseCountMax = 0;

    std::string ToString() const { return EnumName(Type); }
};

// The three panels of an offer.
struct BundleDefGroup : ZintObject {
    Ref<BundleDef> Item1;
    Ref<BundleDef> Item2;
    Ref<BundleDef> Item3;
};

struct ServerBundleSettings : ZintObject {
    int starterDuration_min = 60;
    int starterFrequency_h = 4;
    List<Ref<BundleDefGroup>> BundleList; // empty: no offers
    int showDuration_min = 15;
    int showFrequency_h = 4;
};
