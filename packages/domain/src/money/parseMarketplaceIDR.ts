import type { MoneyMinor } from './amounts.ts';

/** Marketplace files write whole rupiah, some with ".00" behind; anything else is no amount. */
export function parseMarketplaceIDR(text: string): MoneyMinor | null {
  const digits = /^(\d{1,16})(?:\.00)?$/.exec(text)?.[1];
  const amount = Number(digits);
  return Number.isSafeInteger(amount) ? amount : null;
}
