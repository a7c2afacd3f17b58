import { knownWay, waysThat } from './waysToPay.ts';

/** Of an outlet that has chosen nothing yet. */
export const DEFAULT_PAYMENT_METHODS: readonly { method: string; enabled: boolean; display_order: number }[] =
  waysThat(({ usual }) => usual !== undefined).map((method) => {
    const { usual, order } = knownWay(method)!;
    return { method, enabled: usual!, display_order: order };
  });
