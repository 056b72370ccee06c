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
std::set<std::string> Names(); // SampleNames() and all screens; a screen without a sample opens without content
void SetLanguage(const std::string& name);
void Open(const std::string& screen); // over a HUD that shows everything it can

}
