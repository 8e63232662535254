// The chapters of the tour, a file each.
#pragma once

#include "app/tour/Tour.h"

namespace ravel::chapters {

// These functions share one signature, so the table in Chapters.cpp can hold them all as the same
// type. Their order here has no effect; the order of the list is that of the table.
void gallery(Tour& tour);
void opening(Tour& tour);
void cards(Tour& tour);
void firstBattle(Tour& tour);
void weapons(Tour& tour);
void windowLife(Tour& tour);
void journey(Tour& tour);
void overlays(Tour& tour);
void shell(Tour& tour);
void comics(Tour& tour);
void skirmish(Tour& tour);
void theatre(Tour& tour);
void towers(Tour& tour);
void services(Tour& tour);
void languages(Tour& tour);
void results(Tour& tour);
void rewards(Tour& tour);
void skills(Tour& tour);
void spareScreens(Tour& tour);
void heroes(Tour& tour);
void firstChapter(Tour& tour);

}  // namespace ravel::chapters
