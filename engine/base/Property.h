// A field with its virtual getter and setter: PROPERTY(int, Gold, 0) gives getGold() and setGold(int).
#pragma once

#include <type_traits>

#define PROPERTY(Type, Name, initial)                                  \
 protected:                                                            \
  Type Name##_ = initial;                                              \
                                                                       \
 public:                                                               \
  virtual std::remove_cv_t<Type> get##Name() const { return Name##_; } \
  virtual void set##Name(Type value) { Name##_ = value; }
