// What an object answers, or 0, "" or null where there is no object: ask(account, &NetAccount::getGold).
#pragma once

template <class T, class Class, class Answer>
Answer ask(const T* object, Answer (Class::*get)() const) {
  return object ? (object->*get)() : Answer();
}
