#pragma once

#include "base/widgets/cell_list.h"

// Guilds and people as the rows of the guild's lists show them.
namespace vyn {

std::string nameOfJob(int job);
std::string nameOfApplyType(int applyType);
std::string nameOfMember(const Value& member);
// In its largest unit, and at least a minute.
std::string roughDuration(int64_t seconds);

// Face, level, name and when last seen, into a cell that includes windows/guild/person.
void showPerson(LayoutHost& cell, const Value& person);

// A tap on a guild opens its details. `more` may give a row its button "join_btn".
void showGuildCards(CellList& list, const Value& guilds,
                    std::function<void(LayoutHost& cell, const Value& guild)> more = {});

}  // namespace vyn
