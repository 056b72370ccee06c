#pragma once
#include "Frame/ZintScript.h"

// A test screen for rewarded advertisements: vqr-dev --ads-test.
class ZintAdsTest : public ZintScript {
public:
    List<std::string> LogList;

    void AddLine(std::string line); // clears a full list first

protected:
    void OnEnable() override;
    void OnDrawGizmos() override;
};
