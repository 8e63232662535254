// Everything for lessons: a helper who speaks (ui/Helper.h), a pointing hand (ui/PointingHelper.h),
// and layers that block touches except in one place. Each lesson creates its own HelpElements.
// Everything that it shows is removed together with the HelpElements or its scope, or when the
// returned token is dropped.
#pragma once

#include "ui/PointingHelper.h"

namespace ravel {

class HelpElements : public PointingHelper {
public:
    using PointingHelper::PointingHelper;

    /// An area that can always be touched, even while all other touches are blocked.
    LiveRect alwaysFree{};
    /// Returns a token that prevents panning and zooming. It is held while touches are blocked:
    /// otherwise the player could move the hand's target out of view with the mouse wheel and not
    /// bring it back.
    std::function<Token()> holdStill{};
    /// Blocks all touches and waits for a tap anywhere. Taps in the first second don't count. If
    /// the text asks the player to tap `wanted`, a tap there ends the wait and also reaches the
    /// object.
    Wait addClickBack(LiveRect wanted = {});
    /// Blocks all touches and waits for a tap on `target` or `part`. The object itself doesn't get
    /// this tap, so the caller has to do what it would have done.
    Wait addHideRect(LiveRect target, LiveRect part = {});
    /// Blocks all touches outside `hole`.
    [[nodiscard]] Token addRect(LiveRect hole);
    /// Blocks all touches.
    [[nodiscard]] Token addBackRect();
};

}  // namespace ravel
