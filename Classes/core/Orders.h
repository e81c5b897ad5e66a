// The orders that attacks cost come back with time. Whoever decides by their number asks here.
#pragma once

int ordersNow();            // of the own account, to which those that have come back meanwhile are added
void addOrders(int count);  // bought or won
