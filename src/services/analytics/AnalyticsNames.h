// The names that the game uses in its analytics reports; write them as `DataSender::LEVEL_START`.
// Their values must never change, not even misspelt ones, since reports of many versions are
// compared.
#pragma once

#include <string_view>

#include "services/events/BattleEvents.h"
#include "services/events/QuestEvents.h"

namespace ravel {

// A set of compile-time constants without state, so no object of it is needed. The text in quotes
// is what leaves the code; the constant's name matters only to the source. Renaming a constant
// therefore keeps reports comparable, while editing a value splits its history into two names.
// Name and value mostly agree, but nothing checks this, so look at the value before searching
// reports for it. Each view points to a string literal, which lives as long as the program, so the
// view may be kept without copying the text.
struct AnalyticsNames {
    using Name = std::string_view;

    // ---- the application

    static constexpr Name POLICY_SHOW = "POLICY_SHOW";
    static constexpr Name POLICY_OK = "POLICY_OK";
    static constexpr Name POLICY_GATE = "POLICY_GATE";
    static constexpr Name RATE_GAME = "RATE_GAME";
    static constexpr Name RATE_CLOSE = "RATE_CLOSE";
    static constexpr Name SHARE_CLICK = "SHARE_CLICK";
    static constexpr Name SOCIAL_CLICK = "SOCIAL_CLICK";
    // This is a name, not the kind Report::Kind::Error: a report of that kind has a severity as
    // its id and the message in its text.
    static constexpr Name ERROR_EVENT = "ERROR_EVENT";
    // Not the same value as GEMS_IN_DATA further down, so neither constant may stand in for the
    // other.
    static constexpr Name GEMS_IN = "GEMS_IN";
    static constexpr Name GEMS_OUT = "GEMS_OUT";
    static constexpr Name ENERGY_IN = "ENERGY_IN";
    static constexpr Name ENERGY_OUT = "ENERGY_OUT";

    // ---- battle

    static constexpr Name LEVEL_START = "LEVEL_START";
    static constexpr Name MONSTER_PASS = "MONSTER_PASS";
    static constexpr Name START_WAVE_BTN = "START_WAVE_BTN";
    static constexpr Name SPEED_UP = "SPEED_UP";
    static constexpr Name SPEED_DOWN = "SPEED_DOWN";
    static constexpr Name MAGIC_USE = "MAGIC_USE";
    static constexpr Name MAGIC_OUT = "MAGIC_OUT";
    static constexpr Name MAGIC_RESTART = "MAGIC_RESTART";
    static constexpr Name MAGIC_NOT_RESTART = "MAGIC_NOT_RESTART";
    // MAGIC_RESTART is the beginning of this value, so a search by prefix finds both; compare
    // whole values to tell them apart.
    static constexpr Name MAGIC_RESTART_GEMS = "MAGIC_RESTART_GEMS";
    static constexpr Name TOWER_GRADE_ADS = "TOWER_GRADE_ADS";

    // ---- cards and their workshops

    static constexpr Name CARD_ADD = "CARD_ADD";
    static constexpr Name CARD_REMOVE = "CARD_REMOVE";
    static constexpr Name MAGIC_SLOT_ADD = "MAGIC_SLOT_ADD";
    static constexpr Name MAGIC_SLOT_CLEAR = "MAGIC_SLOT_CLEAR";
    static constexpr Name UNIT_SLOT_ADD = "UNIT_SLOT_ADD";
    static constexpr Name UNIT_SLOT_CLEAR = "UNIT_SLOT_CLEAR";
    // Has the same value as UNIT_SLOT_ADD, so the name alone doesn't tell which of the two
    // constants a report was made with. Code that uses the values as keys gets one entry for both.
    static constexpr Name HERO_SLOT_ADD = "UNIT_SLOT_ADD";
    // Shares its value with UNIT_SLOT_CLEAR, with the same effect as for the constant above.
    static constexpr Name HERO_SLOT_CLEAR = "UNIT_SLOT_CLEAR";
    static constexpr Name TOWER_CARD_ADD = "TOWER_CARD_ADD";
    // The value is TOWER_CARD_CLEAR, so a search for the constant's own name doesn't match it.
    // CARD_REMOVE above does have its name as its value.
    static constexpr Name TOWER_CARD_REMOVE = "TOWER_CARD_CLEAR";
    static constexpr Name CARDS_MENU_OPEN = "CARDS_MENU_OPEN";
    static constexpr Name CARDS_MENU_CLOSE = "CARDS_MENU_CLOSE";
    static constexpr Name FORGE_OPEN = "FORGE_OPEN";
    static constexpr Name FORGE_CLOSE = "FORGE_CLOSE";
    static constexpr Name FORGE_GRADE_START = "FORGE_GRADE_START";
    static constexpr Name FORGE_GRADE_PAY_CLICK = "FORGE_GRADE_PAY_CLICK";
    static constexpr Name FORGE_GRADE_PAY_DONE = "FORGE_GRADE_PAY_DONE";
    static constexpr Name FORGE_GRADE_CARD_READY = "FORGE_GRADE_CARD_READY";
    static constexpr Name FORGE_ADS = "FORGE_ADS";
    static constexpr Name KAZANOVA_ADS = "KAZANOVA_ADS";

    // ---- heroes and equipment

    static constexpr Name HERO_RICE = "HERO_RICE";
    static constexpr Name HERO_ROOM_OPEN = "HERO_ROOM_OPEN";
    static constexpr Name HERO_ROOM_CLOSE = "HERO_ROOM_CLOSE";
    static constexpr Name HERO_SKILL_UP = "HERO_SKILL_UP";
    static constexpr Name HERO_SKILL_RESET = "HERO_SKILL_RESET";
    static constexpr Name HERO_SKILL_ADS = "HERO_SKILL_ADS";
    static constexpr Name HERO_SKILL_GEMS = "HERO_SKILL_GEMS";
    static constexpr Name HERO_LEVEL_BUY_CLICK = "HERO_LEVEL_BUY_CLICK";
    static constexpr Name HERO_LEVEL_BUY_DONE = "HERO_LEVEL_BUY_DONE";
    static constexpr Name HERO_BUY = "HERO_BUY";
    static constexpr Name HERO_ITEMS_OPEN = "HERO_ITEMS_OPEN";
    static constexpr Name HERO_ITEMS_CLOSE = "HERO_ITEMS_CLOSE";
    static constexpr Name UNIT_ITEMS_OPEN = "UNIT_ITEMS_OPEN";
    static constexpr Name UNIT_ITEMS_CLOSE = "UNIT_ITEMS_CLOSE";
    static constexpr Name BUY_HERO_OPEN = "BUY_HERO_OPEN";
    static constexpr Name BUY_HERO_CLOSE = "BUY_HERO_CLOSE";

    // ---- the world map

    static constexpr Name MAP_SHOW = "MAP_SHOW";
    // Separate from BUY_ENERGY_ADS in the shop group: a total over both needs both names.
    static constexpr Name BUY_ENERGY_ADS_MAP = "BUY_ENERGY_ADS_MAP";
    static constexpr Name ALERT_CLICK = "ALERT_CLICK";
    static constexpr Name OFFER_CLICK = "OFFER_CLICK";
    static constexpr Name DAY_CHEST_ADS = "DAY_CHEST_ADS";

    // ---- before and after a battle

    static constexpr Name LEVEL_MENU_OPEN = "LEVEL_MENU_OPEN";
    static constexpr Name LEVEL_MENU_CLOSE = "LEVEL_MENU_CLOSE";
    static constexpr Name SELECT_CARDS_OPEN = "SELECT_CARDS_OPEN";
    // SELECT_CARDS_OPEN is paired with BACK, not with CLOSE as LEVEL_MENU_OPEN is, so a closing
    // name can't be derived from an opening one by swapping the ending.
    static constexpr Name SELECT_CARDS_BACK = "SELECT_CARDS_BACK";
    static constexpr Name SELECT_CARDS_HERO_CLICK = "SELECT_CARDS_HERO_CLICK";
    static constexpr Name SELECT_CARDS_ADS_CLICK = "SELECT_CARDS_ADS_CLICK";
    static constexpr Name HERO_GET_IN = "HERO_GET_IN";
    static constexpr Name HERO_GET_OUT = "HERO_GET_OUT";
    static constexpr Name AVANPOST_HERO_ADS = "AVANPOST_HERO_ADS";
    static constexpr Name SPY_OPEN = "SPY_OPEN";
    static constexpr Name SPY_CLOSE = "SPY_CLOSE";
    static constexpr Name WIN_LEVEL = "WIN_LEVEL";
    static constexpr Name WIN_RESTART = "WIN_RESTART";
    static constexpr Name WIN_NEXT = "WIN_NEXT";
    static constexpr Name LOSE_LEVEL = "LOSE_LEVEL";
    static constexpr Name LOSE_RESTART = "LOSE_RESTART";
    static constexpr Name LOSE_QUIT = "LOSE_QUIT";
    static constexpr Name PAUSE_RESTART = "PAUSE_RESTART";
    static constexpr Name PAUSE_QUIT = "PAUSE_QUIT";
    static constexpr Name BRIDGE_OPEN = "BRIDGE_OPEN";
    static constexpr Name BRIDGE_CLOSE = "BRIDGE_CLOSE";
    static constexpr Name BRIDGE_SKIP = "BRIDGE_SKIP";
    static constexpr Name BRIDGE_ADS = "BRIDGE_ADS";
    static constexpr Name PUDGE_OPEN = "PUDGE_OPEN";
    static constexpr Name PUDGE_CLOSE = "PUDGE_CLOSE";
    static constexpr Name PUDGE_BUY = "PUDGE_BUY";
    static constexpr Name PUDGE_START = "PUDGE_START";
    static constexpr Name PUDGE_ADS = "PUDGE_ADS";
    static constexpr Name PUDGE_WIN = "PUDGE_WIN";
    static constexpr Name AVANPOST_OPEN = "AVANPOST_OPEN";
    static constexpr Name AVANPOST_CLOSE = "AVANPOST_CLOSE";
    static constexpr Name AVANPOST_BUY = "AVANPOST_BUY";
    static constexpr Name AVANPOST_START = "AVANPOST_START";
    static constexpr Name AVANPOST_WIN = "AVANPOST_WIN";
    static constexpr Name SURVIVAL_OPEN = "SURVIVAL_OPEN";
    static constexpr Name SURVIVAL_CLOSE = "SURVIVAL_CLOSE";
    static constexpr Name SURVIVAL_START = "SURVIVAL_START";
    static constexpr Name SURVIVAL_WIN = "SURVIVAL_WIN";
    // Contains WIN_RESTART, which is a name of its own in this group, so a filter has to compare
    // the whole value.
    static constexpr Name SURVIVAL_WIN_RESTART = "SURVIVAL_WIN_RESTART";
    static constexpr Name SURVIVAL_WIN_NEXT = "SURVIVAL_WIN_NEXT";
    static constexpr Name MINE_OPEN = "MINE_OPEN";
    static constexpr Name MINE_CLOSE = "MINE_CLOSE";
    // Stands apart from the other TOURNAMENT names, which have their own group further down; look
    // in both places before adding one.
    static constexpr Name TOURNAMENT_WIN = "TOURNAMENT_WIN";

    // ---- quests and small games

    static constexpr Name QUESTS_OPEN = "QUESTS_OPEN";
    static constexpr Name QUESTS_CLOSE = "QUESTS_CLOSE";
    static constexpr Name QUESTS_CHEST_OPENED = "QUESTS_CHEST_OPENED";
    static constexpr Name QUESTS_CHEST_READY = "QUESTS_CHEST_READY";
    static constexpr Name TASK_DONE = "TASK_DONE";
    static constexpr Name TASK_ADDED = "TASK_ADDED";
    // The spelling with one P is part of this value and of the three TASK_SKIPED names that
    // follow. Names match letter by letter, so a corrected value would count as a new event.
    static constexpr Name TASK_SKIPED = "TASK_SKIPED";
    static constexpr Name TASK_SKIPED_PAY = "TASK_SKIPED_PAY";
    static constexpr Name TASK_SKIPED_ADS = "TASK_SKIPED_ADS";
    static constexpr Name TASK_SKIPED_GEMS = "TASK_SKIPED_GEMS";
    static constexpr Name TASK_ADS = "TASK_ADS";
    // Stays as it is spelt for the same reason as TASK_SKIPED.
    static constexpr Name TASK_GETTED = "TASK_GETTED";
    static constexpr Name TASK_NO_MORE = "TASK_NO_MORE";
    static constexpr Name TASK_RESET = "TASK_RESET";
    static constexpr Name DAY_GAME_CHEST_OPEN = "DAY_GAME_CHEST_OPEN";
    static constexpr Name DAY_GAME_PAY_SPIN = "DAY_GAME_PAY_SPIN";

    // ---- shop, offers and ads

    static constexpr Name AD = "Ad";
    // Written "Ad", unlike the capitals of the names around it. Comparing string_views is
    // case-sensitive, so the text "AD" doesn't equal this constant. TYPE_REW at the end of the
    // struct is a value for the Type of this event.
    static constexpr Name AD_NO_INTERNET = "AD_NO_INTERNET";
    static constexpr Name OFFERWALL_SHOW = "OFFERWALL_SHOW";
    static constexpr Name OFFERWALL_HIDE = "OFFERWALL_HIDE";
    static constexpr Name OFFERWALL_GIVE = "OFFERWALL_GIVE";
    // Mixed case as in AD: the text "HARD_PACK" doesn't match it.
    static constexpr Name HARD_PACK = "Hard_Pack";
    // OFFER_CLICK and OFFERWALL_SHOW begin with the same word, so a search by prefix would mix
    // different events.
    static constexpr Name OFFER = "OFFER";
    static constexpr Name NO_ADS_POPUP = "NO_ADS_POPUP";
    static constexpr Name NO_ADS_BUY_FROM_POPUP = "NO_ADS_BUY_FROM_POPUP";
    static constexpr Name LIVE_OPS_ADD = "LIVE_OPS_ADD";
    static constexpr Name LIVE_OPS_BUY = "LIVE_OPS_BUY";
    static constexpr Name BUY_SHOW = "BUY_SHOW";
    // Paired with BUY_SHOW, whereas OFFERWALL_SHOW goes with OFFERWALL_HIDE; the endings follow no
    // common rule.
    static constexpr Name BUY_CLOSE = "BUY_CLOSE";
    static constexpr Name MAP_ADS_CLICK = "MAP_ADS_CLICK";
    static constexpr Name BUY_ENERGY = "BUY_ENERGY";
    static constexpr Name BUY_ENERGY_ADS = "BUY_ENERGY_ADS";
    static constexpr Name CARDS_SHOP_OPEN = "CARDS_SHOP_OPEN";
    static constexpr Name CARDS_SHOP_CLOSE = "CARDS_SHOP_CLOSE";
    static constexpr Name CARDS_SHOP_BUY = "CARDS_SHOP_BUY";

    // ---- tournaments

    static constexpr Name TOURNAMENT_OPEN = "TOURNAMENT_OPEN";
    static constexpr Name TOURNAMENT_CLOSE = "TOURNAMENT_CLOSE";
    static constexpr Name TOURNAMENT_START = "TOURNAMENT_START";
    static constexpr Name TOURNAMENT_START_PAY = "TOURNAMENT_START_PAY";
    static constexpr Name TOURNAMENT_END = "TOURNAMENT_END";

    // ---- sent by the DataSender itself

    static constexpr Name PROGRESS = "PROGRESS";
    static constexpr Name GEMS_IN_DATA = "GEMS_IN_DATA";
    static constexpr Name GEMS_OUT_DATA = "GEMS_OUT_DATA";

    // ---- where gems come from and go to

    static constexpr Name type_ads = "type_ads";
    static constexpr Name type_free = "type_free";
    static constexpr Name type_get_card = "type_get_card";
    static constexpr Name type_wait = "type_wait";
    // In an id such as "Sink:gems:type_hero:level_up" this is the third of four words joined by
    // colons. A colon inside a value would add a word and shift the ones behind it, so the names
    // in this group must do without.
    static constexpr Name type_hero = "type_hero";
    static constexpr Name type_pay_for = "type_pay_for";
    static constexpr Name type_buy_card = "type_buy_card";
    // The small letters are part of the value. The constants in this group are spelt exactly like
    // their values, so a word found in a report leads straight to its constant.
    static constexpr Name type_level = "type_level";

    // ---- other names

    /// The category for the steps of a player's first starts.
    static constexpr Name START_GAME = "START_GAME";
    /// The `Type` of an AD event: the ad gives a reward.
    static constexpr Name TYPE_REW = "Rew";
    /// Not an event: marks a fast prize ladder in the save.
    static constexpr Name K_FAST = "k_fast";
};

}  // namespace ravel
