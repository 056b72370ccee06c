#pragma once
#include <map>
#include <set>
#include <string>

// Screens with sample content: for a look at them (stage --screen NAME), and for the test that nothing leaves its frame.
// Each folder of Scripts/UI has a file here:
//
//   static const Gallery::Samples samples({{"Shop", ShowShop}, {"ShopPets", [] { ... }}});
namespace Gallery {

struct Samples {
    explicit Samples(std::map<std::string, void (*)()> byName);
};

std::set<std::string> SampleNames();
std::set<std::string> Names(); // those, and all screens: one without a sample is shown without content
void SetLanguage(const std::string& name);
void Open(const std::string& screen); // over a HUD with everything on it

}
