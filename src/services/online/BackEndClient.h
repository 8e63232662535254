// The client of the game's server for accounts, tournaments and cloud saves. There is no server
// yet, so this base class answers every question with `Absent`. Each question gets exactly one
// answer, in a later frame and within TIME_LIMIT, so that no screen stays locked.
#pragma once

#include "engine/Record.h"
#include "engine/Task.h"
#include "services/outside/Answer.h"

namespace ravel {

/// Returns nothing if the field is missing or has another type: a server's mistake must not stop
/// the game.
template <class T>
std::optional<T> sentField(const Record& data, std::string_view key) {
    try {
        return data.maybe<T>(key);
    } catch (const DataError&) {
        return std::nullopt;
    }
}

struct BackEndReply {
    enum class Status {
        Ok,
        Absent,  ///< this build has no server, so asking again is useless
        Failed,  ///< an error, or no answer in time
    };

    Status status = Status::Failed;
    Record data{};  ///< empty after an error

    bool isError() const { return status != Status::Ok; }

    template <class T>
    std::optional<T> field(std::string_view key) const {
        return sentField<T>(data, key);
    }
};

class BackEndClient {
public:
    using OnReply = Answer<const BackEndReply&>;
    static constexpr Duration TIME_LIMIT = ms(10'000);

    virtual ~BackEndClient() = default;

    /// True if there is a server and the player is signed in to it.
    virtual bool isOk() const { return false; }

    /// Signs in.
    void init(Scope& scope, const std::string& deviceId, OnReply onReply);
    /// Sends the message with this key, such as "TOURNAMENT_CHECK".
    void publishEvent(Scope& scope, std::string_view key, const Record& fields, OnReply onReply);
    /// The same for tasks: waits until the answer is in `reply`.
    Wait publishEvent(std::string_view key, const Record& fields, BackEndReply& reply);
    /// The reply contains the `url` of a file.
    void getDownloadableRequest(Scope& scope, const std::string& shortCode, OnReply onReply);
    /// The reply contains `displayName` and `userId`.
    void getAccountDetails(Scope& scope, OnReply onReply);
    virtual void changeDisplayName(const std::string& /*name*/) {}
    /// Ends the connection. The next question connects again.
    virtual void disconnect() {}

    /// A message that the server sends without being asked: its key and its fields.
    Signal<std::string_view, const Record&> told;

protected:
    enum class Question { Auth, Data, Patch, AccountDetail };
    /// `key` depends on the question: it is the device's id, the message's key or the file's short
    /// code.
    virtual void request(Question, std::string_view /*key*/, const Record& /*fields*/,
                         const OnReply& answer) {
        answer({BackEndReply::Status::Absent});
    }

private:
    void ask(Scope& scope, Question question, std::string_view key, const Record& fields,
             OnReply onReply);
};

}  // namespace ravel
