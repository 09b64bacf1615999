#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include <QWidget>

// A window that `shots` takes pictures of. Each .cpp file here registers those of one room:
//
//   const TShot Rules("rules", [] { return std::make_unique<TDlgRulesForm>(GetLongestRules()); });
//
// Fill them with what is hardest to show: the longest names, full lists.
class TShot {
public:
  using TCreate = std::function<std::unique_ptr<QWidget>()>;

  TShot(std::string name, TCreate create) : FName(std::move(name)), FCreate(std::move(create)) {
    GetAll().push_back(this);
  }
  TShot(const TShot&) = delete;
  TShot& operator=(const TShot&) = delete;

  const std::string& GetName() const { return FName; }
  std::unique_ptr<QWidget> Create() const { return FCreate(); }

  static std::vector<const TShot*>& GetAll() {
    static std::vector<const TShot*> all;
    return all;
  }

private:
  std::string FName;
  TCreate FCreate;
};

// What a window refers to lives as long as the window.
template <class... TObjects>
void KeepWith(const QWidget& window, const std::shared_ptr<TObjects>&... objects) {
  QObject::connect(&window, &QObject::destroyed, [objects...] {});
}
