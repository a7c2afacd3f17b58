import type { Voucher } from '@meradin/wire/customers/vouchers';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';
import { isRefusal } from '../write/refusal';

/** For so long the copy of a voucher is good enough to take it without a connection. */
const GOOD_FOR_MS = 24 * 60 * 60 * 1000;

type Copy = Pick<Voucher, 'code' | 'value_minor' | 'status' | 'valid_from' | 'valid_to'> & {
  cachedAt: number;
};

const cache = createFileCache<Copy[]>({ name: 'vouchers-cache', field: 'entries' });

export interface FoundVoucher extends Omit<Copy, 'cachedAt'> {
  /** Nobody could be asked: it may have been used since. */
  isUnchecked: boolean;
}

const isSame = (code: string) => (copy: Copy) => copy.code.toUpperCase() === code.toUpperCase();

/** What a voucher is worth: by the server, or without one by what it said within the last day. */
export async function lookUpVoucher(typed: string): Promise<FoundVoucher> {
  const code = typed.trim();
  try {
    const voucher = await apiFetch<Voucher>(`/v1/vouchers/${encodeURIComponent(code)}`);
    void keep({ ...voucher, cachedAt: Date.now() });
    return { ...voucher, isUnchecked: false };
  } catch (error) {
    const copy = isRefusal(error) ? undefined : good(await cache.load()).find(isSame(code));
    if (!copy) throw error;
    return { ...copy, isUnchecked: true };
  }
}

/** It has paid something here: without a connection, its copy must not pay a second time. */
export const noteVoucherUsed = (code: string): Promise<void> =>
  cache.edit((known) =>
    (known ?? []).map((copy) => (isSame(code)(copy) ? { ...copy, status: 'used' as const } : copy)),
  );

const good = (copies: Copy[] = []) => copies.filter(({ cachedAt }) => Date.now() - cachedAt <= GOOD_FOR_MS);

async function keep({ code, value_minor, status, valid_from, valid_to, cachedAt }: Copy): Promise<void> {
  await cache.edit((known) => [
    ...good(known).filter((copy) => !isSame(code)(copy)),
    { code, value_minor, status, valid_from, valid_to, cachedAt },
  ]);
}
