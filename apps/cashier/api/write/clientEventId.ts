import { secureUuidV4 } from '../../platform/random';

/** Names one write, whatever happens to it: the server takes each id once. */
export const newClientEventId = secureUuidV4;

const LOCAL_ORDER_PREFIX = 'tab-local-';

/** What a bill is called until the server has given it an id. */
export const newLocalOrderId = (): string => LOCAL_ORDER_PREFIX + secureUuidV4();
export const isLocalOrderId = (id: string | null | undefined): boolean =>
  id?.startsWith(LOCAL_ORDER_PREFIX) ?? false;

/** A counter sale that waits in the queue. */
export const localSaleId = (clientEventId: string): string => `sale-local-${clientEventId}`;
