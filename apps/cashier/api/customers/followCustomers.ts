import { allOf } from '../../platform/allOf';
import { createCoalescer } from '../async';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { onCatalogStreamSignal } from '../stream/streamSignals';
import { searchCustomers } from './customers';
import { CACHED_CUSTOMERS, refreshCustomersWith } from './customersCache';
import { refreshLoyaltyProgram } from './loyalty';

/** A queue that is sent may bring many new members at once. */
const NEWS_MS = 2_000;

export const refreshCustomersCache = () => refreshCustomersWith(() => searchCustomers('', CACHED_CUSTOMERS));

/** Members that another till adds are found here within seconds, also once the connection is gone. */
export function followCustomers(): () => void {
  const news = createCoalescer(() => {
    void refreshCustomersCache();
    void refreshLoyaltyProgram();
  }, NEWS_MS);
  const ends = [
    onCatalogStreamSignal('customers_changed', () => news.trigger()),
    subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
    news.cancel,
  ];
  return allOf(ends);
}
