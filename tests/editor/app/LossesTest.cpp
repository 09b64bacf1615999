// Commands that take something from the user for good.

#include <gmock/gmock.h>

#include "tests/editor/app/SampleEditor.h"
#include "tests/support/Answers.h"

namespace editor {
namespace {

using support::TAnswers;

struct TLosses : TSampleEditor {
  std::map<std::string, std::string> SaveAndRead() {
    for (const auto& disk : Disks->GetDataDiskList()) Window.SaveDisk(*disk);
    return Read();
  }

  std::map<std::string, std::string> Read() const {
    auto files = Home.GetContent();
    std::erase_if(files, [](const auto& file) { return file.first.find(".WDD/") == std::string::npos; });
    return files;
  }

  TPaperTable& GetTable(const QString& heading) const {
    for (TPaperTable* table : Window.GetArea().GetActiveChild()->findChildren<TPaperTable*>()) {
      for (int column = 0; column < table->model()->columnCount(); ++column) {
        if (table->model()->headerData(column, Qt::Horizontal).toString().startsWith(heading)) return *table;
      }
    }
    throw std::invalid_argument("No table has " + heading.toStdString());
  }

  void OpenRowOf(const TBBComponent& component) {
    TEditOrganization& window = Window.OpenOrganization(GetLeague());
    auto& table = *window.findChild<TPaperTable*>();
    for (int row = 0; window.GetComponent() != &component; ++row) table.SetCurrentRow(row);
    Settle();
  }

  void OpenPlayers(bool isFiltered) {
    Window.OpenPlayerList(GetLeague());
    Settle();
    {
      const TAnswers name({Qt::Key_Return}, "Mine");
      Choose("Save &As");
    }
    if (!isFiltered) return;
    Choose("Filters &On");
    Choose("&Equal");
  }

  void OpenLineup() {
    const auto withDH =
        std::ranges::find(GetTeam().GetLineups(), true, [](const auto& lineup) { return lineup.GetInfo().UsesDH; });
    storage::TLineup primary = *withDH;
    primary.SetName("Primary");
    GetTeam().SetLineups({primary});
    GetTeam().GetParent()->SetRules(storage::TRules());
    Window.WMTeamLineupEdit(GetTeam());
    Settle();
  }
};

// No, Esc and a hasty Return leave every file as it was.
TEST(EditorLosses, NeedAYes) {
  using TKeys = std::vector<Qt::Key>;
  const struct {
    const char* Command;
    std::function<void(TLosses&)> Open;
    std::vector<const char*> Named;  // by the question
    TKeys Before = {}, After = {};   // for what is asked first, and after Yes
  } cases[] = {
      {"&Delete", [](auto& e) { e.OpenRowOf(e.GetTeam()); }, {"roster", "lineups", "162 scheduled games"}},
      {"&Delete", [](auto& e) { e.OpenRowOf(*e.GetTeam().GetDivision()); }, {"All teams", "scheduled games"}},
      {"&Delete", [](auto& e) { e.OpenRowOf(*e.GetTeam().GetConference()); }, {"All teams", "scheduled games"}},
      {"&New Roster", [](auto& e) { e.OpenRowOf(e.GetTeam()); }, {"all existing roster players"}},
      {"&New Roster", [](auto& e) { e.Window.OpenTeam(e.GetTeam()); }, {"all existing roster players"}},
      {"&Unaffiliate All",
       [](auto& e) { e.Window.OpenOrganization(e.GetLeague()); },
       {"from all teams"},
       {},
       {Qt::Key_Y}},
      {"&Delete", [](auto& e) { e.Window.OpenDataDisk(e.GetStarter()); }, {"teams", "rosters", "lineups"}},
      {"Delete Data Dis&k", [](auto& e) { e.Window.OpenDataDisk(e.GetStarter()); }, {"organizations", "permanent"}},
      {"&Delete  Primary", [](auto& e) { e.OpenLineup(), e.GetTable("LINEUPS").setFocus(); }, {"Primary"}},
      {"&Save  Primary", [](auto& e) { e.OpenLineup(); }, {"Primary", "designated hitter"}},
      {"&Delete", [](auto& e) { e.OpenPlayers(false); }, {"Player List", "Mine"}, {Qt::Key_Return}},
      {"&Save  Mine", [](auto& e) { e.OpenPlayers(true); }, {"Mine", "will lose the others"}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    TLosses editor;
    c.Open(editor);
    const auto before = editor.SaveAndRead();
    const auto answer = [&](Qt::Key key) {
      TKeys keys = c.Before;
      keys.push_back(key);
      if (key == Qt::Key_Y) keys.insert(keys.end(), c.After.begin(), c.After.end());
      const TAnswers answers(keys);
      editor.Choose(c.Command);
      if (key == Qt::Key_Y) return;
      for (const char* word : c.Named) EXPECT_TRUE(answers.GetText().contains(word)) << qPrintable(answers.GetText());
    };
    for (const Qt::Key key : {Qt::Key_N, Qt::Key_Escape, Qt::Key_Return}) {
      answer(key);
      EXPECT_TRUE(editor.SaveAndRead() == before) << c.Command << ", key " << key;
    }
    answer(Qt::Key_Y);
    EXPECT_FALSE(editor.SaveAndRead() == before) << c.Command;
  }
}

// A draft saves the whole data disk, but until then a deletion can be taken back.
TEST(EditorLosses, AreSavedByADraftOnlyWhenTheUserKnows) {
  TLosses editor;
  editor.OpenPlayers(false);
  const auto before = editor.SaveAndRead();
  {
    const TAnswers deletion({Qt::Key_Return, Qt::Key_Y});
    editor.Choose("&Delete");
  }
  editor.Window.OpenOrganization(editor.GetLeague());
  const TAnswers answers({Qt::Key_Return});
  editor.Choose("&3 - Initialize New Draft");
  EXPECT_TRUE(answers.GetText().contains("Player List \"Mine\"")) << qPrintable(answers.GetText());
  EXPECT_TRUE(editor.Read() == before);
}

}  // namespace
}  // namespace editor
