#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace compiler {

struct RPlace {
  std::string File;
  int Line = 0;
};

// What is wrong in a source, and where: "plays/hits.play:12: No block is called singel."
class ESourceError : public std::runtime_error {
public:
  ESourceError(const RPlace& place, std::string_view what);
};

enum class TTokenKind { Word, Number, Text, Sign, End };

struct TToken {
  TTokenKind Kind = TTokenKind::End;
  std::string Text;  // of a quoted text: what stands between the quotes
};

// A line of a source. Sources have one statement a line; "#" begins a comment.
struct RLine {
  RPlace Place;
  std::vector<TToken> Tokens;
};

std::vector<TToken> ReadTokens(std::string_view text, const RPlace& place);

// Without the empty lines.
std::vector<RLine> ReadLines(const std::filesystem::path& file);

// Reads the tokens of a line one after another. The line outlives it.
class TTokenReader {
public:
  explicit TTokenReader(const RLine& line) : FLine(line) {}

  bool IsAtEnd() const { return FNext == FLine.Tokens.size(); }
  const TToken& Peek(std::size_t ahead = 0) const;
  bool Is(std::string_view text) const;  // a word or sign, no quoted text
  bool Accept(std::string_view text);

  // These throw if something else comes next.
  TToken Take(TTokenKind kind, std::string_view expected);
  std::string TakeWord(std::string_view expected) { return Take(TTokenKind::Word, expected).Text; }
  int TakeNumber(std::string_view expected);  // a whole one
  void Expect(std::string_view text);
  void ExpectEnd() const;

  const RPlace& GetPlace() const { return FLine.Place; }
  [[noreturn]] void Fail(std::string_view what) const { throw ESourceError(FLine.Place, what); }
  [[noreturn]] void FailExpecting(std::string_view what) const;

private:
  const RLine& FLine;
  std::size_t FNext = 0;
};

}  // namespace compiler
