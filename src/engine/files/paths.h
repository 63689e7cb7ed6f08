#pragma once

// Where this build lies on the disk. A phone's build returns the folders of its package.
namespace engine {

const char* contentFolder();   // what the game is given
const char* picturesFolder();  // the pictures that were drawn while building
// Used where the content has no font of its own: 5 MB that a desktop has anyway.
const char* systemFont();
// Has the emoji and signs that players write and other fonts lack.
const char* symbolFont();

}  // namespace engine
