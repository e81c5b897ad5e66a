// The game derives its application from this; the shell calls it.
#pragma once

namespace engine {

class Application {
 public:
  virtual ~Application() = default;
  virtual bool launched() = 0;  // once, when the size of the surface is known
  virtual void enteredBackground() {}
  virtual void enteringForeground() {}  // only after a matching background
};

}  // namespace engine
