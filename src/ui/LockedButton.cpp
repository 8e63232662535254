/*
 * Makes a disabled button explain itself when touched, asking for the reason anew each time; an
 * enabled button's touches pass through unhandled.
 */
#include "ui/LockedButton.h"

#include "ui/BtnNew.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

void explainLock(BtnNew& button, SmallHelpManager& tips, std::function<std::string()> why) {
    button.onTouch([&button, &tips, why = std::move(why)](const Touch& touch) {
        if (!button.isDisabled()) return false;
        if (touch.isBegan()) tips.tell(button, why());
        return true;
    });
}

}  // namespace ravel
