/*
 * Reads the language from environment variables and the reachability from the list of network
 * interfaces, and opens addresses by starting xdg-open as a child process. Two process-wide
 * overrides come before the system: a set reachability is returned without a look at the
 * interfaces, and a set open function gets the address instead of the child process. The scheme is
 * checked before that function is called, so it sees only addresses that passed.
 */
#include "Engine/Application/Application.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <thread>
#include <utility>

extern char** environ;

// What the application knows of the machine and asks of it.
namespace Engine {
namespace {

std::optional<Reachability> overriddenReachability;

std::function<bool(const std::string&)>& OpenOverride()
{
    // Allocated on first use and never deleted, so it can still be called while static objects are
    // being destroyed.
    static auto* open = new std::function<bool(const std::string&)>;
    return *open;
}

bool LeadsOutside(const ifaddrs& network)
{
    // An interface without an address has a null ifa_addr, so this test must come before the
    // family is read.
    if (!network.ifa_addr || (network.ifa_flags & IFF_LOOPBACK) || !(network.ifa_flags & IFF_RUNNING))
        return false;
    if (network.ifa_addr->sa_family == AF_INET)
        return true;
    // An interface gives itself a link-local IPv6 address without any router, so such an address
    // proves no way out.
    return network.ifa_addr->sa_family == AF_INET6
        && !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(network.ifa_addr)->sin6_addr);
}

} // namespace

std::string Application::SystemLanguage()
{
    // In the order in which POSIX lets them outrank each other; the first that is neither unset
    // nor empty decides.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value)
            continue;
        std::string language = value;
        // Without "." or "@" the search gives npos, and the minimum keeps the whole text.
        // "de_DE.UTF-8" is cut to "de_DE" and ends as "de-DE"; "C.UTF-8" is cut to "C" and ends as
        // "en".
        language.resize(std::min(language.find_first_of(".@"), language.size()));
        if (const auto place = language.find('_'); place != std::string::npos)
            language[place] = '-';
        return language == "C" || language == "POSIX" ? "en" : language;
    }
    return "en";
}

std::string Application::Platform()
{
    return "Linux";
}

Reachability Application::NetworkReachability()
{
    if (overriddenReachability)
        return *overriddenReachability;
    ifaddrs* networks = nullptr;
    if (getifaddrs(&networks) != 0)
        return Reachability::None;
    bool leadsOutside = false;
    for (const ifaddrs* network = networks; network; network = network->ifa_next)
        leadsOutside = leadsOutside || LeadsOutside(*network);
    freeifaddrs(networks);
    return leadsOutside ? Reachability::LocalNetwork : Reachability::None;
}

void Application::OverrideReachability(std::optional<Reachability> reachability)
{
    overriddenReachability = reachability;
}

bool Application::OpenAddress(const std::string& address, const std::vector<std::string>& furtherSchemes)
{
    const auto beginsWith = [&](std::string_view scheme) {
        return strncasecmp(address.c_str(), scheme.data(), scheme.size()) == 0;
    };
    if (!beginsWith("http://") && !beginsWith("https://") && !beginsWith("mailto:")
        && std::ranges::none_of(furtherSchemes, [&](const std::string& scheme) { return beginsWith(scheme + ":"); }))
        return false;
    if (OpenOverride())
        return OpenOverride()(address);

    std::string program = "xdg-open";
    std::string argument = address;
    // The argument list wants writable characters, hence the local copies. The address is one
    // argument of its own, and no shell splits it.
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0)
        return false;
    // Somebody has to collect the ended child, or it stays as a zombie. The detached thread does
    // so without holding up the caller, so true means that the program was started, not that it
    // succeeded.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}

void Application::OverrideOpenAddress(std::function<bool(const std::string&)> open)
{
    OpenOverride() = std::move(open);
}

} // namespace Engine
