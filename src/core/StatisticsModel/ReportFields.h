#pragma once
#include <QVariantMap>

// What most reports say of the moment and of the phone.
namespace ReportFields {
QString time();                                         // "20160321180459", local
QString system();                                       // "iphone-9.30"
int network();                                          // 1 on Wi-Fi, else 5, also without a network
QVariant given(const QVariant &value, const char *otherwise = "");     // for an absent value or a null text the other
}
