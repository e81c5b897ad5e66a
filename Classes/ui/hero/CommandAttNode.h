// A hero as a commander: his attributes and experience, and the ways to raise them by points, by a
// break-through and by books.
#pragma once

#include <string>

#include "Classes/ui/hero/HeroWidgets.h"

class DVHeroSkillTips;

class CommandAttNode : public Layer {
 public:
  // kBreak and kBreakChosen share one page; the second adds the gain and a portrait on the slot.
  enum commandNodeType { kInformation = 0, kBreak = 1, kBreakChosen = 2, kBooks = 4 };

  CREATE(CommandAttNode)
  static CommandAttNode* shared();
  using Layer::init;
  // This overload would hide Layer's own init, hence the using line above.
  bool init(HeroModel* hero);

  void setCurType(commandNodeType mode);
  // Only stores the list: the page shows the new number after the next setCurType.
  void setHeroes(const HeroList& material) { material_ = material; }
  bool touchBegan(Touch* touch) override;

 private:
  bool isBreaking() const { return mode_ == kBreak || mode_ == kBreakChosen; }
  void addPortrait(Point corner);
  void addInformation();
  void addExpertise();
  void addActions();
  void addBreakThrough();
  void addBreakProgress();
  void createExpaddAttNode();
  void updateProgress();
  void playExpProgressAction();

  void doGoBack();
  // Opens the page only; doBreak asks for confirmation and heroBreak carries it out.
  void doBreakthrough() { setCurType(kBreak); }
  void doExpreLevelUp() { setCurType(kBooks); }
  void useIntegral();
  void selectedCommandItem();
  void doBreak();
  void heroBreak();

  std::string bookKind() const { return "x" + std::to_string(book_); }
  int booksOwned() const;
  int booksUseful() const;
  int experienceOfBooks() const;
  void showBooks();
  void doSelectedExpBook(Node* sender);
  void doLeftItem();
  void doRightItem();
  void doUseExpBook();

  RefPtr<HeroModel> hero_;
  RefPtr<SoldierConfig> army_;
  commandNodeType mode_ = kInformation;
  // Heroes picked to be given up, emptied by doGoBack and heroBreak.
  HeroList material_;
  // book_ runs from 1 to 3 and names the kind, so 2 is "x2".
  int book_ = 1, bookCount_ = 0;
  WeakPtr<DVHeroSkillTips> tips_;
  WeakPtr<Node> content_, icon_;  // made anew for each mode
  // Made only on the books page, so showBooks may run only there.
  WeakPtr<Label> countLabel_, bookText_;
};
