#pragma once
#include "Frame/ZintObject.h"

enum class eStoreItemSubtype : int;

// The purchases of one bundle.
struct BundleTracker : ZintObject {
    eStoreItemSubtype Type{};
    int PurchaseCount = 0;
    int PurchaseCountMax = 0; // negative: no limit
    int OneTimePurchases = 0; // since the bundle last gave way to the next tier
    int OneTimePurchasesMax = 0;

    bool ShouldCycle() const { return OneTimePurchases >= std::max(1, OneTimePurchasesMax); }
    bool IsDead() const { return PurchaseCountMax >= 0 && PurchaseCount >= PurchaseCountMax; }
    std::string ToString() const;
};
