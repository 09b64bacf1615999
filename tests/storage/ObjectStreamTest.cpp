#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "storage/files/ObjectStream.h"
#include "storage/files/Symbols.h"
#include "tests/support/Damage.h"

namespace storage {

using platform::TBytes;
using testing::ElementsAre;

// Objects of this kind are nested.
struct TStoredChain {
  static constexpr TObjectId Id = TObjectId::PlayerStats;

  std::unique_ptr<TStoredChain> Previous;
  std::int8_t Value = 0;

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& chain) {
    stream.Object(chain.Previous);
    stream.I8(chain.Value);
  }
};

TEST(ObjectStream, StoresListsWithTheirHeader) {
  std::vector<std::unique_ptr<TSymbol>> symbols;
  symbols.push_back(std::make_unique<TSymbol>("Ab", 7));
  symbols.push_back(nullptr);
  symbols.push_back(std::make_unique<TSymbol>("", -1));
  const std::vector<std::string> texts = {"x"};
  const RCollectionForm list = {.Limit = 1, .Delta = 5};
  const RCollectionForm sorted = {.Id = TObjectId::SortedTexts, .Limit = 2, .Sorted = true, .Duplicates = true};

  TObjWriter writer;
  writer.Collection(list, symbols);
  writer.Collection(sorted, texts);
  const TBytes bytes = writer.TakeBytes();
  EXPECT_EQ(bytes, (TBytes{50,  0, 3, 0, 6,   0,   5, 0,  // it grew by 5 when the second came
                           200, 0, 2, 0, 'A', 'b', 7, 0,  //
                           0,   0,                        //
                           200, 0, 0, 0, 255, 255,        //
                           69,  0, 1, 0, 2,   0,   0, 0, 1, 0, 'x', 1}));

  TObjReader reader(bytes, "LISTS");
  std::vector<std::unique_ptr<TSymbol>> symbolsAgain;
  std::vector<std::string> textsAgain;
  reader.Collection(list, symbolsAgain);
  reader.Collection(sorted, textsAgain);
  ASSERT_EQ(symbolsAgain.size(), 3u);
  EXPECT_EQ(symbolsAgain[0]->Name, "Ab");
  EXPECT_EQ(symbolsAgain[0]->Number, 7);
  EXPECT_EQ(symbolsAgain[1], nullptr);
  EXPECT_EQ(textsAgain, texts);
  EXPECT_EQ(reader.GetBytesLeft(), 0u);
}

TEST(ObjectStream, RefusesWhatItDoesntExpect) {
  TBytes deep(2 * 100000);
  for (std::size_t i = 0; i < deep.size(); i += 2) deep[i] = 1604 & 255, deep[i + 1] = 1604 >> 8;
  const struct {
    const char* What;
    TBytes Bytes;
  } cases[] = {
      {"another class", {50, 0, 0, 0, 0, 0, 0, 0}},
      {"the end", {1604 & 255, 1604 >> 8, 0}},
      {"nothing at all", {}},
      {"100,000 objects in one another", deep},
  };
  for (const auto& c : cases) {
    EXPECT_THROW(TObjReader(c.Bytes, "X").GetObject<TStoredChain>(), platform::EFileError) << c.What;
  }
}

TEST(ObjectStream, SurvivesDamage) {
  TStoredChain chain;
  for (int i = 0; i < 5; ++i) {
    auto previous = std::make_unique<TStoredChain>(std::move(chain));
    chain = {std::move(previous), static_cast<std::int8_t>(i)};
  }
  TSymbolCollection<TSymbol> symbols;
  for (const char* name : {"one", "two", "three", "four"}) symbols.AddSymbol({name});
  TObjWriter writer;
  writer.PutObject(&chain);
  writer.PutObject(&symbols);

  support::ExpectSurvivesDamage(writer.TakeBytes(), [](const TBytes& bytes) {
    TObjReader reader(bytes, "DAMAGED");
    reader.GetObject<TStoredChain>();
    reader.GetObject<TSymbolCollection<TSymbol>>();
  });
}

TEST(Symbols, KeepTheirNamesApartAndTheirNumbers) {
  TSymbolCollection<TSymbol> symbols;
  EXPECT_TRUE(symbols.AddSymbol({"home"}));
  EXPECT_TRUE(symbols.AddSymbol({"Away"}));
  EXPECT_FALSE(symbols.AddSymbol({"Home"}));
  symbols.RemoveSymbol("away");
  EXPECT_TRUE(symbols.AddSymbol({"a"}));

  EXPECT_FALSE(symbols.RenameSymbol("a", "HOME"));
  EXPECT_FALSE(symbols.RenameSymbol("a", ""));
  EXPECT_TRUE(symbols.RenameSymbol("home", "HOME"));
  EXPECT_TRUE(symbols.RenameSymbol("a", "z"));
  EXPECT_EQ(symbols.GetByValue(2)->Name, "z");
  EXPECT_EQ(symbols.GetByValue(1), nullptr);
  EXPECT_EQ(symbols.GetByValue(-1), nullptr);
  EXPECT_EQ(symbols.GetSymbols().back().Name, "z");
}

TEST(Symbols, AreFoundWhateverOrderTheyWereStoredIn) {
  const std::vector<TSymbol> stored = {{"AC", 4}, {"aB", 0}, {"a_b", 2}};
  TObjWriter writer;
  writer.Collection({.Id = TObjectId::SymbolCollection, .Sorted = true}, stored);
  const TBytes bytes = writer.TakeBytes();
  auto symbols = TObjReader(bytes, "SYMBOLS").GetObject<TSymbolCollection<TSymbol>>();
  for (const TSymbol& symbol : stored) {
    ASSERT_NE(symbols->FindSymbol(symbol.Name), nullptr) << symbol.Name;
    EXPECT_EQ(symbols->FindSymbol(symbol.Name)->Number, symbol.Number);
  }
  symbols->AddSymbol({"New"});
  EXPECT_EQ(symbols->FindSymbol("New")->Number, 5);
}

}  // namespace storage
