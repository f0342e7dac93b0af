#pragma once
#include <csignal>
#include <sys/resource.h>

// This process gets none of something for as long as the object lives.
template<auto resource>
class Shortage
{
public:
    Shortage()
    {
        std::signal(SIGXFSZ, SIG_IGN);                  // a write fails, as it does on a full disk
        getrlimit(resource, &m_before);
        const rlimit none{0, m_before.rlim_max};
        setrlimit(resource, &none);
    }
    ~Shortage() { setrlimit(resource, &m_before); }
private:
    rlimit m_before{};
};
using FullDisk = Shortage<RLIMIT_FSIZE>;
using NoDescriptors = Shortage<RLIMIT_NOFILE>;

template<class Lack, class Action>
auto during(Action action)
{
    const Lack lack;
    return action();
}
