#pragma once
#include "platform/PaymentQueue.h"

// Stands in for the store's own sheet: names product and price, and lets a person pay, fail or cancel.
void showPaymentSheet(const StoreProduct &product, std::function<void(PaymentQueue::Answer)> answer);
