#pragma once

// Every way to a page leads somewhere: where no room has built the page yet, to an empty one with its name.
void fillWaysWithEmptyPages();
