import type { NewSale } from '@meradin/wire/bills/sales';
import type { EntryOf } from './entry';
import { salvageRecords } from './salvage';

/** The queue as the first version kept it: sales only, all in one text. */
interface FirstVersionSale {
  clientEventId: string;
  enqueuedAt: string;
  body: Record<string, unknown>;
  lastError?: string;
}

function isSale(value: unknown): value is FirstVersionSale {
  const { clientEventId, enqueuedAt, body } = (value ?? {}) as Partial<FirstVersionSale>;
  return typeof clientEventId === 'string' && typeof enqueuedAt === 'string' && typeof body === 'object';
}

/** `isWhole` tells whether the text held nothing else. */
export function firstVersionSales(text: string): { sales: EntryOf<'sale'>[]; isWhole: boolean } {
  const sales = salvageRecords(text, isSale).map(
    ({ clientEventId, enqueuedAt, body, lastError }): EntryOf<'sale'> => ({
      kind: 'sale',
      clientEventId,
      enqueuedAt,
      // As it was sent then; the server decides about it.
      body: { client_event_id: clientEventId, ...body } as unknown as NewSale,
      ...(lastError && { lastError }),
    }),
  );
  return { sales, isWhole: lengthOf(text) === sales.length };
}

function lengthOf(text: string): number | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return Array.isArray(value) ? value.length : undefined;
  } catch {
    return undefined;
  }
}
