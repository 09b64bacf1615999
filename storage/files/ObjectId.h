#pragma once

#include <cstdint>

namespace storage {

// Identifies the class of an object in a stream: see ObjectStream.h. These numbers are stored in files, so they never
// change.
enum class TObjectId : std::uint16_t {
  None = 0,  // no object
  Collection = 50,
  SortedTexts = 69,
  Symbol = 200,
  SymbolCollection = 210,
  SoundMessageSequence = 900,
  SoundMessageVariables = 905,
  SoundMessageDescriptor = 910,
  NameIndex = 920,
  NameIndexEntry = 930,
  LineupCollection = 1000,
  Lineup = 1001,
  LineupList = 1002,
  PlayerSort = 1100,
  SavedPlayerSort = 1101,
  Rules = 1220,
  Schedule = 1230,
  TeamSchedules = 1231,
  TeamSchedule = 1232,
  Game = 1233,
  HomeGame = 1234,
  AwayGame = 1235,
  GameHistory = 1236,
  GameList = 1240,
  GameListElement = 1241,
  PlayerKey = 1400,
  Manager = 1500,
  Boxscore = 1600,
  TeamBoxscore = 1601,
  TeamStats = 1603,
  PlayerStats = 1604,
  InningStats = 1605,
  PlayerStatus = 1606,
  PlayerStatsToDate = 1607,
  PlayerAimStatus = 1609,
  UserScout = 19306,
  UserGeneralManager = 19307,
};

}  // namespace storage
