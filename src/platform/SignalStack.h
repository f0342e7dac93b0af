#pragma once
#include <csignal>
#include <memory>

class SignalStack
{
public:
    SignalStack()
    {
        stack_t present{};
        if (sigaltstack(nullptr, &present) == 0 && !(present.ss_flags & SS_DISABLE))
            return;                                     // a sanitizer's
        m_memory = std::make_unique_for_overwrite<char[]>(size);
        const stack_t stack{m_memory.get(), 0, size};
        sigaltstack(&stack, nullptr);
    }
    ~SignalStack()
    {
        const stack_t none{nullptr, SS_DISABLE, 0};
        if (m_memory)
            sigaltstack(&none, nullptr);
    }

private:
    static constexpr size_t size = 64 * 1024;
    std::unique_ptr<char[]> m_memory;
};

// Lets a signal handler run on this thread when its own stack is used up, so that an overflow is reported like any crash.
// Every thread of ours calls it first; calling again does nothing. Inline, for the modules that link nothing of ours.
inline void provideSignalStack() { thread_local const SignalStack stack; }
