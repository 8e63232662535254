/*
 * Builds a `Field` from the JSON file of the given name and checks its shape on the way. The
 * picture names are derived from the same name; whether the pictures exist isn't checked here.
 * Each key is either read or ignored by name, so that `expectNoMoreKeys` can report the others at
 * the end.
 */
#include "model/levels/Field.h"

#include "engine/Record.h"

namespace ravel {

Field Field::load(const std::string& assetsFolder, const std::string& name) {
    const Record file = Record::load(assetsFolder + "/fields/" + name + ".json");
    Field field;
    field.picture = "fields/" + name + ".jpg";
    field.left = "fields/" + name + "-left.jpg";
    field.right = "fields/" + name + "-right.jpg";
    field.groves = file.get<std::vector<std::vector<Vec2>>>("groves");
    field.roads = file.get<std::vector<Road>>("roads");
    if (field.roads.empty()) file.fail("it needs a road");
    for (const Road& road : field.roads) {
        if (road.size() < 2) file.fail("a road needs two points");
    }
    field.spots = file.get<std::vector<Vec2>>("spots");
    field.grid = file.get<std::vector<std::string>>("grid");
    for (const Record& record : file["marks"].items()) {
        Mark& mark = field.marks.emplace_back();
        mark.place = {record.get<float>("x"), record.get<float>("y")};
        // A mark may have no point to move towards, but `dx` without `dy` is an error. A `dy`
        // without `dx` stays unread, and is reported below as an unexpected key.
        const auto dx = record.maybe<float>("dx");
        if (dx) mark.towards = {*dx, record.get<float>("dy")};
        mark.rotation = record.maybe<float>("rotation");
        record.expectNoMoreKeys();
    }
    for (const Record& record : file["decorations"].items()) {
        const std::vector<Record> entry = record.items();
        if (entry.size() != 5) record.fail("[skin, x, y, scale x, scale y] is expected");
        field.decorations.push_back({.skin = entry[0].as<std::string>(),
                                     .place = {entry[1].as<float>(), entry[2].as<float>()},
                                     .scale = {entry[3].as<float>(), entry[4].as<float>()}});
    }
    file.ignore("free");  // only the program that paints the field uses it
    file.expectNoMoreKeys();
    return field;
}

}  // namespace ravel
