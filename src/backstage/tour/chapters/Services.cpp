// The windows and banners that a desktop shows where a phone would use its own services.
#include "backstage/tour/Tour.h"
#include "services/Localization.h"
#include "services/outside/Store.h"

namespace ravel::chapters {
namespace {

// Taps one button after another on the gallery's page of services, and reads each outcome from the
// stage. Most steps end by waiting until the window or banner has gone, so that it can't cover the
// next button or be mistaken for a later one.
void waitUntilGone(Tour& tour, const std::string& name) {
    tour.waitFor("the end of the " + name, [&] { return !tour.game().stage.find(name); });
}

void watchAd(Tour& tour, const std::string& language) {
    // The language is set before the tap, so that the ad is built with it.
    tour.game().texts.setLanguage(language);
    tour.tap("Ad");
    tour.picture("ad-" + language, ms(2500));
    waitUntilGone(tour, "house ad");
    tour.waitFor("earned");
}

void services(Tour& tour) {
    tour.start({}, "gallery");
    tour.tap("page Services");

    tour.tap("Alert");
    tour.picture("alert");
    tour.tap("alert button 1");
    tour.waitFor("button 1");
    waitUntilGone(tour, "alert");

    tour.tap("Share");
    tour.picture("share");
    tour.tap("copy");
    tour.waitFor("shared");
    waitUntilGone(tour, "copy");

    tour.buyForMoney("Buy");
    // The price comes from the store, so this check follows whatever the store charges.
    tour.waitFor("paid " + tour.game().store.priceText("com.tavrune.1gems"));
    waitUntilGone(tour, "purchase");
    tour.tap("Network");
    tour.waitFor("offline", ms(1000));

    tour.tap("Reminder");
    tour.waitFor("banner");
    tour.picture("reminder");
    waitUntilGone(tour, "banner");

    tour.tap("Ranking");
    tour.picture("ranking");
    tour.tap("buttons/close");
    // The close button stands for the whole ranking window here.
    waitUntilGone(tour, "buttons/close");

    // Comes last because the language is not set back: Russian stays on.
    for (const char* language : {"en", "de", "ja", "ru"}) watchAd(tour, language);
}

const TourChapter CHAPTER{"services", services, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
