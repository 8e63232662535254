// What a grey button answers to a tap.
#pragma once

#include <functional>
#include <string>

namespace ravel {

class BtnNew;
class SmallHelpManager;

/// As long as the button is locked, a tap on it makes `tips` say why.
void explainLock(BtnNew& button, SmallHelpManager& tips, std::function<std::string()> why);

}  // namespace ravel
