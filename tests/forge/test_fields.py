"""The check of the battlefields finds what would spoil the player's view."""

import unittest
from unittest import mock

from forge.makers.fields import level, rules

ROAD = [[-230, 400], [300, 400], [700, 400], [1240, 400]]
GOOD_FIELD = {
    "theme": "grassland",
    "roads": [ROAD],
    "spots": [[500, 330], [300, 495]],
    "marks": [[972, 400]],
}
HIGH = {"roads": [[[x, 225] for x, _ in ROAD]], "marks": [[972, 225]]}
LOW = {"roads": [[[x, 680] for x, _ in ROAD]], "spots": []}
DOWN = {"roads": [[[60, -70], [500, 250], [500, 450], [560, 830]]], "marks": [[544, 737]]}
FAR_DOWN = {**DOWN, "spots": [], "roads": [[*DOWN["roads"][0], [560, 960]]]}
NEAR_CARDS = {"roads": [[[x, 565] for x, _ in ROAD]], "marks": [[972, 565]]}
MIDDLE = {"roads": [[[x, 300] for x, _ in ROAD]], "marks": [[972, 300]]}
AWAY = [[1240, 400], [700, 400], [400, 280], [200, 205], [52, 190], [-119, 180], [-230, 180]]
POND = [[850, 430], [1170, 430], [1170, 600], [850, 600]]
SEA = [[1150, 300], [1300, 300], [1300, 600], [1150, 600]]


def faults(changes: dict) -> list[str]:
    with mock.patch.object(level, "level_data", return_value=GOOD_FIELD | changes):
        return list(rules.faults(level.Level("data/levels/test.json")))


class Fields(unittest.TestCase):
    def test_a_good_field_has_no_faults(self):
        self.assertEqual(faults({}), [])
        self.assertEqual(faults({"water": [POND], "marks": [[972, 400, 90]]}), [])

    def test_each_fault_is_found_alone(self):
        for changes, words in (
            ({"spots": [[300, 470]]}, "hides"),
            ({**DOWN, "spots": [[395, 300], [395, 406]]}, "overlap"),
            ({"obstacles": [["cottage", 500, 280]]}, "in the way"),
            ({"obstacles": [["fish-rib-down", 300, 440]]}, "lies under the tower"),
            ({**HIGH, "spots": [[300, 152]]}, "under the counters"),
            ({**HIGH, "spots": [[x, 316] for x in (60, 165, 270, 375)]}, "under the icon"),
            ({"marks": [[990, 400]]}, "cut by the edge"),
            (FAR_DOWN, "away from the picture"),
            ({"marks": []}, "no mark"),
            ({**NEAR_CARDS, "spots": [[740, 656]]}, "under the cards"),  # under the third card
            ({**LOW, "marks": [[972, 680]]}, "under the cards"),
            ({**MIDDLE, "spots": [[200, 225]]}, "under the heroes of the display"),
            ({"roads": [AWAY], "spots": [], "marks": [[52, 190]]}, "the heroes on 23:16 screens"),
            ({"spots": [[940, 330]]}, "at the tower"),
            (
                {"cliffs": [[[1100, 310], [1150, 310], [1200, 310]]]},
                "on a cliff",
            ),  # seen on wide screens
            ({"water": [POND]}, "in the water"),
            ({"water": [SEA], "marks": [[972, 400, 90]]}, "no trees hide"),
        ):
            with self.subTest(words):
                found = faults(changes)
                self.assertEqual(len(found), 1, found)
                self.assertIn(words, found[0])

    def test_objects_added_by_scripts_cover_nothing_of_the_painted_field(self):
        spoon = {"obstacles": [["giant-spoon", 760, 640]]}
        for thing, place, changes, words in (
            ("giant-pot", (760, 520), {}, ""),
            ("giant-pot", (480, 345), {}, "in the way"),
            ("giant-pot", (700, 450), {}, "hides"),
            ("giant-pot", (760, 520), {"free": []}, "needs a free place"),
            ("driftwood", (760, 430), {}, "lies on a road"),
            ("fish-rib-down", (760, 520), spoon, "lies on the giant-spoon"),  # below its foot
        ):
            field = {"free": [[*place, 45]]} | changes
            with self.subTest(words), mock.patch.object(
                rules, "props", return_value=[(thing, *place, 0.7)]
            ):
                found = faults(field)
                self.assertEqual(bool(found), bool(words), found)
                self.assertTrue(any(words in fault for fault in found) or not words, found)

    def test_a_wall_reaches_its_gate(self):
        gate = {"decorations": [["home-gate", 700, 400]]}
        for end, faulty in (578, False), (500, True):
            row = [["home-wall", 118, [[end, 400], [300, 400]]]]
            found = [fault for fault in faults({**gate, "rows": row}) if "hole" in fault]
            self.assertEqual(bool(found), faulty, found)
