#pragma once

#include "game/events/specials/tutor/tutor.h"

namespace vyn {

class BaseWindow;

// Who is lent for an exam, at the strength that all have in it, the fittest first.
Tutor::Heroes lentHeroes(int campaign, int mode);
// Opens the choice of those who sit in it, and of a tutor where one may help.
void sitExam(BaseWindow& asker, int campaign);

}  // namespace vyn
