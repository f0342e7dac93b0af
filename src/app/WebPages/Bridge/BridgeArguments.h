#pragma once
#include <QJsonDocument>
#include <QJsonObject>
#include <QVariantList>
#include <optional>

// What pages pass to a function; none where it is missing or of another type.

inline bool isFunction(const QString &name, const char *known) { return name.compare(QLatin1String(known), Qt::CaseInsensitive) == 0; }

// The first `count` arguments.
inline std::optional<QStringList> textArguments(const QVariantList &args, int count)
{
    QStringList texts;
    for (int i = 0; i < count; ++i) {
        if (args.value(i).typeId() != QMetaType::QString)
            return std::nullopt;
        texts << args[i].toString();
    }
    return texts;
}

// The first argument, the JSON text of an object.
inline std::optional<QVariantMap> objectArgument(const QVariantList &args)
{
    const auto texts = textArguments(args, 1);
    const QJsonDocument parsed = texts ? QJsonDocument::fromJson(texts->first().toUtf8()) : QJsonDocument();
    return parsed.isObject() ? std::optional(parsed.object().toVariantMap()) : std::nullopt;
}
