/*
 * Looks up a voucher's code and hands the voucher on only if its status and dates allow it at the
 * time clockNow gives. A failed lookup rejects with its own error, a refused voucher with a
 * translated reason.
 */
import { type FoundVoucher, lookUpVoucher } from '../api/customers/vouchers';
import { DisplayError } from '../api/http/apiError';
import { clockNow } from '../api/http/serverClock';
import type { Translate } from '../i18n/translate';

const WHY_NOT = {
  used: 'error.code.voucherUsed',
  expired: 'error.code.voucherExpired',
  void: 'voucher.void',
};

/**
 * Status comes before dates, so a used voucher that has also run out is called used. A null date
 * sets no limit, and the exact moment of either date still counts as valid.
 */
function voucherFault({ status, valid_from, valid_to }: FoundVoucher, now: Date): string | null {
  if (status !== 'unused') return WHY_NOT[status];
  if (valid_to !== null && new Date(valid_to) < now) return WHY_NOT.expired;
  return valid_from !== null && new Date(valid_from) > now ? 'voucher.notYet' : null;
}

/** The voucher that a guest hands over. Rejects with the reason when it can't be taken. */
export async function findVoucher(code: string, t: Translate): Promise<FoundVoucher> {
  const voucher = await lookUpVoucher(code);
  const fault = voucherFault(voucher, new Date(clockNow()));
  if (fault) throw new DisplayError(t(fault));
  return voucher;
}
