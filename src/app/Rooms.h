#pragma once

// Puts the rooms of the application together: who fills which way to a page, and which step of the start belongs to whom.
void connectRooms();
