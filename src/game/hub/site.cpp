#include "game/hub/site.h"
#include "engine/base/machine.h"
#include "engine/page/page.h"
#include "game/hub/operator.h"

std::string site_of(const Arguments& args, const ProgramFiles& files, std::string_view server) {
  std::string site;
  for (const Content& c : {read_file(std::filesystem::path(args.program).parent_path() / "site.txt"), files.read("site.txt")})
    if (site.empty() && c.text.starts_with("http")) site = trim(split(c.text, '\n')[0]);
  if constexpr (IN_BROWSER) if (site.empty()) site = page::about().origin;
  const Operator op = read_operator(files);
  if (site.empty() && server == op.host) site = op.site;
  while (site.ends_with('/')) site.pop_back();
  return site;
}
