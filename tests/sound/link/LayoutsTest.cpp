#include <gmock/gmock.h>

#include "sound/link/NameIndex.h"
#include "sound/link/SoundClient.h"
#include "tests/platform/TestFolder.h"
#include "tests/support/Damage.h"

namespace sound {
namespace {

// A sound program that says 1 to everything, until it hangs.
struct TNoteTakingLine : TSoundLine {
  bool Open() override { return IsUp = true; }
  bool IsOpen() const override { return IsUp; }
  void Close() override { IsUp = false; }
  std::optional<int> Request(TSoundMessage message, platform::TLinkBlock body) override {
    Post(message, body);
    return Hangs ? std::nullopt : std::optional(1);
  }
  void Post(TSoundMessage, platform::TLinkBlock body) override { Sent.emplace_back(body.begin(), body.end()); }

  bool IsUp = false, Hangs = false;
  std::vector<platform::TBytes> Sent;
};

platform::TBytes Pad(platform::TBytes record) {
  record.resize(RCommandRecord::Size);
  return record;
}

TEST(SoundClient, SendsTheFixedLayouts) {
  TNoteTakingLine line;
  TSoundClient client(line);
  std::unique_ptr<TProductionInterface> production;
  client.CreateProduction(production, std::string(300, 'x'), {});
  EXPECT_EQ(std::ranges::count(line.Sent.back(), 'x'), 255);

  production->ChangeState(3, 500, 400, 2, 4000, -60);
  EXPECT_EQ(Pad(line.Sent.back()),
            platform::TBytes({0xAF, 1, 0, 0, 0,    0, 0, 0, 0,    0, 0, 0, 1,    0,   0, 0, 3,    32,   0,    0,
                              1,    0, 0, 0, 0x90, 1, 0, 0, 0xF4, 1, 2, 0, 0xA0, 0xF, 0, 0, 0xC4, 0xFF, 0xFF, 0xFF}));

  production->BeginMessage(2).AddMessageItem(100, 7).AddVariableSequence(1)->AddMessageItem(200, "ab");
  production->PlayMessage(2, {NotifyEnded, 9, -2});
  const std::vector<platform::TBytes> parts = {
      Pad({0xAE, 1, 4, 0, 9, 0, 0, 0, 0xFE, 0xFF, 0xFF, 0xFF, 1, 0, 0, 0, 2, 32}),
      {0x84, 3, 1, 0, 5, 0, 5, 0, 0x8E, 3, 100, 0, 0, 0, 1, 7, 0, 0, 0},  // a sequence with one item
      {0x89, 3, 2, 0, 5, 0, 2, 0, 0, 0},                                  // two variables, the first empty
      {0x84, 3, 1, 0, 5, 0, 5, 0, 0x8E, 3, 200, 0, 0, 0, 2, 2, 0, 'a', 'b', 0, 0},
      Pad({198})};
  platform::TBytes batch;
  for (const platform::TBytes& part : parts) batch.insert(batch.end(), part.begin(), part.end());
  EXPECT_EQ(line.Sent.back(), batch);
}

TEST(SoundClient, GivesUpOnAProgramThatHangsAndStartsAfresh) {
  TNoteTakingLine line;
  TSoundClient client(line);
  std::unique_ptr<TProductionInterface> production, next;
  int ends = 0;
  client.CreateProduction(production, "", [&](const RNotice& notice) { ends += notice.IsEndOfProduction(); });
  line.Hangs = true;
  EXPECT_EQ(client.BroadcastDeviceCommand(0), TSoundResult::NoProgram);
  EXPECT_EQ(ends, 1);
  line.Hangs = false;
  EXPECT_EQ(client.CreateProduction(next, "", {}), TSoundResult::Ok);
  line.Sent.clear();
  EXPECT_EQ(production->SetVolumeLevel(0, 0), TSoundResult::NoProgram);
  production.reset();
  EXPECT_THAT(line.Sent, testing::IsEmpty()) << "The new production has the lost one's id.";

  for (int i = 0; i < 3; ++i) client.ShowSoundEngineWindow();
  for (int i = 0; i < 2; ++i) client.HideSoundEngineWindow();
  EXPECT_THAT(line.Sent, testing::ElementsAre(PackNumber(8)));
  for (int i = 0; i < 2; ++i) client.HideSoundEngineWindow();
  EXPECT_THAT(line.Sent, testing::ElementsAre(PackNumber(8), PackNumber(0)));
}

TEST(NameIndex, FindsNamesByTheirBytesAndKeepsWhatItDoesNotKnow) {
  const platform::TTestFolder folder;
  const auto load = [&](const platform::TBytes& bytes) {
    platform::GetDisk().Write(folder / "Names.VAT", bytes);
    return TVATCollection::Load(folder / "Names.VAT");
  };
  TVATCollection made;
  for (const char* name : {"pe\xF1"
                           "a",
                           "o'vell", "pena"})
    made.Insert(name, static_cast<int>(made.GetEntries().size()));
  platform::TBytes bytes = made.Store();
  bytes.back() = bytes[bytes.size() - 72] = 42;

  const TVATCollection index = load(bytes);
  EXPECT_EQ(index.Search("pe\xF1"
                         "a"),
            0);
  EXPECT_EQ(index.Search("pena"), 2);
  EXPECT_EQ(index.Search("Pena"), std::nullopt);
  EXPECT_EQ(index.Store(), bytes);
  support::ExpectSurvivesDamage(bytes, load, 300);
}

}  // namespace
}  // namespace sound
