import { RECEIPT_TOKEN_LETTERS } from '@meradin/domain/access/receiptToken';
import { secureRandomString } from '../../platform/random';
import { type Reach, reachOf } from '../http/serverAddress';
import { drain } from '../outbox/drain';
import { enqueue } from '../outbox/queue/queue';
import { getCachedMeAccess } from '../session/me';
import { newWrite } from '../write/newWrite';
import { addressForOthers } from './receiptConfig';

/** The key of a receipt's page. The till makes it, so that a guest can have the code before the server has the sale. */
export const newReceiptToken = (): string => secureRandomString(22, RECEIPT_TOKEN_LETTERS);

/** Where guests read their receipts, when that isn't the server itself. */
const pages = () => process.env.EXPO_PUBLIC_RECEIPT_URL?.replace(/\/+$/, '') || addressForOthers();

export const receiptPageUrl = (token: string): string => `${pages()}/r/${token}`;

export const receiptReach = (): Reach => reachOf(pages());

/** Not where guests' phones would warn of the shop. At "localhost" whoever tries the program out sees them. */
export const hasReceiptPages = (): boolean => receiptReach() !== 'tills';

/**
 * Who gets a message reads it outside the shop's Wi-Fi, too. At "localhost" a sample shows what people would get; from a
 * real business, it would open nothing.
 */
export const sendsReceiptLinks = (): boolean =>
  receiptReach() === 'all' || (receiptReach() === 'here' && getCachedMeAccess()?.is_sample !== false);

const tokens = new Map<string, string>();
const queued = new Set<string>();

export function receiptTokenFor(orderId: string): string {
  const token = tokens.get(orderId) ?? newReceiptToken();
  tokens.set(orderId, token);
  return token;
}

/** The order has got another id, and its guest may have the code already. */
export const rememberReceiptToken = (orderId: string, token: string) => void tokens.set(orderId, token);

/** Whoever prints or shows a code calls this, or the code leads nowhere. Never fails: a receipt is more than its code. */
export async function queueReceiptLink(token: string, orderId: string): Promise<void> {
  if (queued.has(token)) return;
  queued.add(token);
  try {
    // It belongs to the business of its sale, whichever is active by now.
    await enqueue({ ...newWrite(), tenantId: undefined, kind: 'receiptLink', token, orderId });
    drain().catch(() => undefined);
  } catch (error) {
    queued.delete(token);
    console.warn('receipts: a code leads nowhere', error);
  }
}
