#pragma once
#include "platform/SocialKit.h"

// Stands in for the program of QQ, WeChat or Weibo: shows what it was asked, and lets a person answer.
void showSocialSheet(const std::shared_ptr<SocialRequest> &request);
