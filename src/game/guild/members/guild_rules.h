#pragma once

#include <string>

// Who may do what in a guild. The windows offer no more than this, and the server refuses the rest.
namespace vyn {

struct GuildJob {
  enum { Member = 0, Leader = 1, Deputy = 2 };
};
// How new members come in.
struct GuildApplyType {
  enum { Open = 0, ByApproval = 1, Closed = 2 };
};
// What the guild's log records: the rows of the table guild_data. A treat is GuildDataType::Treat.
struct GuildLogType {
  enum { Founded = 2, Joined, Left, Kicked, BecameDeputy, BecameMember, BecameLeader };
};

constexpr int maxDeputies = 3;

// Officers settle applications, invite, and write to all. The rest is for the leader.
constexpr bool isOfficer(int job) { return job != GuildJob::Member; }
constexpr bool mayKick(int job, int otherJob) {
  return otherJob != GuildJob::Leader &&
         (job == GuildJob::Leader || (job == GuildJob::Deputy && !isOfficer(otherJob)));
}

// One line of `min` to `max` letters, without a banned word.
bool isValidGuildText(const std::string& text, int min, int max);
bool isValidGuildName(const std::string& name);

}  // namespace vyn
