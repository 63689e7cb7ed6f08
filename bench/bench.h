#pragma once

#include <functional>
#include <string>

// A figure says how many times as long our way takes as the plain way of doing the same, measured
// in the same run, so that it holds on any machine. Each stands in a file of its own:
//   static Bench figure("a table of 3,000 rows", 3, [] { return slowdown(ours, plain); });
class Bench {
 public:
  Bench(std::string name, double atMost, std::function<double()> measure);
};

// Runs both by turns, and returns how many times as long ours takes at its best.
double slowdown(const std::function<void()>& ours, const std::function<void()>& plain);

// For work that has no plain counterpart: how many times as long it took as transforming 10,000
// vertices, the plainest work of a frame.
double relativeToVertexWork(double seconds);

// For what happens once in a run of the game: the best of three runs, since other processes share
// the machine.
double bestOfThree(double (*measure)());

// Keeps the compiler from leaving out work whose result nobody reads.
inline void keep(const auto& result) { asm volatile("" : : "r"(&result) : "memory"); }
