// What buildings and units have in common as targets: the second base class of both.
#pragma once

class DVBuilding;
class Soldier;

class DVBaseUnit {
 public:
  bool isDead() const { return dead_; }
  void setDead(bool dead) { dead_ = dead; }

  // The way back to the owner: each of the two answers for itself, and null for the other.
  virtual Soldier* asSoldier() { return nullptr; }
  virtual DVBuilding* asBuilding() { return nullptr; }

 protected:
  ~DVBaseUnit() = default;

 private:
  bool dead_ = false;
};
