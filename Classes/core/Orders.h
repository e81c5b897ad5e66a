// The orders that attacks cost come back with time. Whoever decides by their number asks here.
#pragma once

int ordersNow();            // the own account's, after adding those that have come back meanwhile
void addOrders(int count);  // bought or won
