import { knownWay } from '@meradin/domain/money/waysToPay';

/** What the cashier must have seen before a payment counts that the till itself can't see. */
export type TickKind = 'card' | 'money';

export function manualTenderTick(method: string, about: { liveQrisCharge?: boolean } = {}): TickKind | null {
  if (method === 'qris_dynamic' && about.liveQrisCharge) return null;
  const way = knownWay(method);
  return way ? (way.seen ?? null) : 'money';
}
