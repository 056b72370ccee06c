#pragma once
#include "Frame/ZintScript.h"

// A screen of its own that tries rewarded advertisements: vqr-dev --ads-test.
class ZintAdsTest : public ZintScript {
public:
    List<std::string> LogList;

    void AddLine(std::string line); // a full list starts anew

protected:
    void OnEnable() override;
    void OnDrawGizmos() override;
};
