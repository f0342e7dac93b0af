#pragma once
#include <QString>
#include <functional>

// What is done in a fixed order at one moment of the application's life. A step that belongs to another room is filled
// in by its name when the program starts; one that nobody has filled does nothing.
template<class... Arguments>
class Steps
{
public:
    using Action = std::function<void(Arguments...)>;
    Steps(std::initializer_list<std::pair<const char *, Action>> steps) : steps(steps) {}
    Action &operator[](const char *name)
    {
        for (auto &[known, action] : steps)
            if (qstrcmp(known, name) == 0)
                return action;
        qFatal("there is no step \"%s\"", name);
    }
    void run(Arguments... arguments) const
    {
        for (const auto &[name, action] : steps)
            if (action)
                action(arguments...);
    }
private:
    std::vector<std::pair<const char *, Action>> steps;
};
