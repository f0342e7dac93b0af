#pragma once
#include <memory>

// The base of interfaces that are called back: whoever holds one as a Weak sees it vanish with its object.
class Delegate
{
public:
    Delegate() = default;
    Delegate(const Delegate &) {}
    Delegate &operator=(const Delegate &) { return *this; }
    virtual ~Delegate() = default;
private:
    template<class I> friend class Weak;
    const std::shared_ptr<char> alive = std::make_shared<char>();
};

template<class I>
class Weak
{
public:
    Weak(I *target = nullptr) : target(target), alive(target ? target->Delegate::alive : nullptr) {}
    I *get() const { return alive.expired() ? nullptr : target; }
    I *operator->() const { return get(); }
    explicit operator bool() const { return get(); }
private:
    I *target;
    std::weak_ptr<char> alive;
};
