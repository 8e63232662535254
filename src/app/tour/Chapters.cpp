/*
 * Gives the tour its chapters as one table, which pairs a name with the function that plays the
 * chapter. A chapter must be declared in Chapters.h and have a row here to be in the list that
 * tourChapters() returns.
 */
#include "app/tour/Chapters.h"

namespace ravel {

std::span<const TourChapter> tourChapters() {
    static constexpr TourChapter CHAPTERS[]{
        {"shell", chapters::shell},
        {"comics", chapters::comics},
        {"opening", chapters::opening},
        {"first-battle", chapters::firstBattle},
        {"weapons", chapters::weapons},
        {"window-life", chapters::windowLife},
        {"journey", chapters::journey},
        {"overlays", chapters::overlays},
        {"skirmish", chapters::skirmish},
        {"theatre", chapters::theatre},
        {"cards", chapters::cards},
        {"towers", chapters::towers},
        {"skills", chapters::skills},
        {"gallery", chapters::gallery},
        {"services", chapters::services},
        {"languages", chapters::languages},
        {"results", chapters::results},
        {"rewards", chapters::rewards},
        {"spare-screens", chapters::spareScreens},
        {"heroes", chapters::heroes},
        {"first-chapter", chapters::firstChapter},
    };
    // The span only points to the table, which is static and therefore outlives the call.
    return CHAPTERS;
}

}  // namespace ravel
