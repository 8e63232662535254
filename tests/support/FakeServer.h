// A back end that answers what a test has put into it.
#pragma once

#include "services/online/BackEndClient.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/TestGame.h"

namespace ravel {

struct FakeServer final : BackEndClient {
    using Status = BackEndReply::Status;

    void answer(const std::string& key, const Json& data) {
        replies[key] = BackEndReply{Status::Ok, Record::parse(data.dump())};
    }
    int count(const std::string& key) const {
        return static_cast<int>(std::ranges::count(asked, key));
    }

    /// By message key, "auth" or "account". What has no entry fails; an empty one gets no answer.
    std::map<std::string, std::optional<BackEndReply>> replies{{"auth", BackEndReply{Status::Ok}}};
    /// Handed out in parts, if they are no longer than `longestPart`.
    std::string storedSave;
    std::size_t longestPart = 0;

    std::vector<std::string> asked;
    Record lastFields;
    std::vector<std::string> names;
    int disconnections = 0;

private:
    void changeDisplayName(const std::string& name) override { names.push_back(name); }
    void disconnect() override { ++disconnections; }

    void request(Question question, std::string_view key, const Record& fields,
                 const OnReply& answer) override {
        asked.emplace_back(question == Question::Auth            ? "auth"
                           : question == Question::AccountDetail ? "account"
                                                                 : key);
        lastFields = fields;
        if (key == "LOAD_PART_DATA") return answer(partOfSave(fields));
        const auto reply = replies.find(asked.back());
        if (reply == replies.end()) return answer({Status::Failed});
        if (reply->second) answer(*reply->second);
    }

    BackEndReply partOfSave(const Record& fields) const {
        const std::size_t size = storedSave.size() / fields.get<int>("COUNT") + 1;
        if (size > longestPart) return {Status::Failed};
        const std::size_t start = std::min(size * (fields.get<int>("PART") - 1), storedSave.size());
        return {Status::Ok, Record().with("PART_DATA", storedSave.substr(start, size))};
    }
};

/// The save of another device, with 777 gems. A new game has a `progress` of 2.
inline std::string foreignSave(int progress = 2) {
    TestGame other;
    Json record = other.saves.getDataToSave();
    record.merge_patch({{"gems", 777},
                        {"id", "theirs"},
                        {"progress", progress},
                        {"save", {{"zips", {"theirs.zip"}}, {"DEVICE_ID", "theirs"}}}});
    return record.dump();
}

}  // namespace ravel
