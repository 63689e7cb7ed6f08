#pragma once

#include <cstddef>

// Pictures stay loaded after their window has closed, so that it comes back at once: up to a
// budget.
namespace vyn {

// A small phone can spare 256 MB: the rest is for what a window loads while it is open.
constexpr size_t pictureBudget = size_t{192} << 20;

// Unloads the least recently used pictures when all of them exceed the budget, or will do so with
// the next frame.
void keepPicturesInBudget();
// Unloads all pictures that aren't shown, when the phone is short of memory.
void dropUnusedPictures();

}  // namespace vyn
