#pragma once

// The menus Options and Help.
namespace league {

struct TCommandContext;

void OptionsShowDetailClick(TCommandContext& context);
void OptionsNewspaperBoxscoresClick(TCommandContext& context);
void OptionsPreferencesClick(TCommandContext& context);

void HelpAboutClick(TCommandContext& context);

}  // namespace league
