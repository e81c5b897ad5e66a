#include "host/Script.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

namespace host {

namespace {

using engine::Point;
using Kind = Step::Kind;
using Numbers = std::vector<double>;
using Steps = std::vector<Step>;

constexpr double kLongest = 1e6;  // seconds, more than eleven days

int framesOf(double seconds) { return static_cast<int>(std::lround(seconds / kFrameSeconds)); }
Point pointAt(const Numbers& n, int index) {
  return {static_cast<float>(n[index]), static_cast<float>(n[index + 1])};
}
Point between(Point a, Point b, float share) {
  return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share};
}

void wait(const Numbers& n, Steps& steps) { steps.push_back({Kind::Frames, framesOf(n[0])}); }

// Fingers go from one place to another, a step a frame.
void glide(const std::vector<std::pair<Point, Point>>& ways, double seconds, Steps& steps) {
  const int fingers = static_cast<int>(ways.size());
  const int frames = std::max(1, framesOf(seconds));
  for (int i = 0; i < fingers; ++i) steps.push_back({Kind::Down, i, ways[i].first});
  steps.push_back({Kind::Frames, 1});
  for (int frame = 1; frame <= frames; ++frame) {
    const float share = static_cast<float>(frame) / static_cast<float>(frames);
    for (int i = 0; i < fingers; ++i)
      steps.push_back({Kind::Move, i, between(ways[i].first, ways[i].second, share)});
    steps.push_back({Kind::Frames, 1});
  }
  for (int i = 0; i < fingers; ++i) steps.push_back({Kind::Up, i, ways[i].second});
  steps.push_back({Kind::Frames, 1});
}

void tap(const Numbers& n, Steps& steps) {
  steps.push_back({Kind::Down, 0, pointAt(n, 0)});
  steps.push_back({Kind::Frames, 3});
  steps.push_back({Kind::Up, 0, pointAt(n, 0)});
  steps.push_back({Kind::Frames, 1});
}

void drag(const Numbers& n, Steps& steps) { glide({{pointAt(n, 0), pointAt(n, 2)}}, n[4], steps); }

// The fingers' distance changes by the factor, about the middle between them.
void pinch(const Numbers& n, Steps& steps) {
  const Point a = pointAt(n, 0), b = pointAt(n, 2), middle = between(a, b, 0.5f);
  const float factor = static_cast<float>(n[4]);
  glide({{a, between(middle, a, factor)}, {b, between(middle, b, factor)}}, n[5], steps);
}

struct Gesture {
  size_t numbers;
  void (*add)(const Numbers&, Steps&);
};

const std::map<std::string, Gesture> kGestures = {
    {"wait", {1, wait}}, {"tap", {2, tap}}, {"drag", {5, drag}}, {"pinch", {6, pinch}}};
const std::map<std::string, Kind> kTexts = {{"type", Kind::Type}, {"shot", Kind::Shot}};
const std::map<std::string, Kind> kWords = {
    {"pause", Kind::Pause}, {"resume", Kind::Resume}, {"quit", Kind::Quit}};

bool readLine(const std::string& line, Steps& steps) {
  std::istringstream words(line);
  std::string name, rest;
  words >> name;
  if (name.empty() || name[0] == '#') return true;
  std::getline(words >> std::ws, rest);

  if (const auto gesture = kGestures.find(name); gesture != kGestures.end()) {
    std::istringstream values(rest);
    Numbers numbers;
    for (double value; values >> value;) numbers.push_back(value);
    // The last number is always a time, but a tap's.
    if (!values.eof() || numbers.size() != gesture->second.numbers ||
        (name != "tap" && !(numbers.back() >= 0 && numbers.back() <= kLongest)))
      return false;
    gesture->second.add(numbers, steps);
    return true;
  }
  if (const auto text = kTexts.find(name); text != kTexts.end() && !rest.empty()) {
    steps.push_back({text->second, 0, {}, rest});
    return true;
  }
  if (const auto word = kWords.find(name); word != kWords.end() && rest.empty()) {
    steps.push_back({word->second});
    return true;
  }
  return false;
}

}  // namespace

std::optional<Steps> readScript(std::string_view text, std::string& fault) {
  Steps steps;
  std::istringstream lines{std::string(text)};
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
    if (readLine(line, steps)) continue;
    fault = "line " + std::to_string(number) + " is not understood: " + line;
    return std::nullopt;
  }
  return steps;
}

}  // namespace host
