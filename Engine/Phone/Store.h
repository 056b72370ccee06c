#pragma once
#include <functional>
#include <string>

// Purchases with real money. No money moves here: a dialog of the desktop asks, and says so.
namespace Store {

void Buy(const std::string& productId, const std::string& title, const std::string& price, std::function<void(bool)> answered);
void AnswerWith(bool answer); // for whoever plays unseen: this instead of the dialog
void Update();

}
