/*
 * Keeps the typed code and the voucher found by it under the payment object, and decides whether
 * that voucher may be used. `lookUp` fetches it and passes it to `voucherFault`, whose message key
 * becomes the error that the caller gets.
 */
import { type FoundVoucher, lookUpVoucher } from '../api/customers/vouchers';
import { DisplayError } from '../api/http/apiError';
import { clockNow } from '../api/http/serverClock';
import { useT } from '../i18n/I18nProvider';
import { useKept } from './useKept';

const WHY_NOT = {
  used: 'error.code.voucherUsed',
  expired: 'error.code.voucherExpired',
  void: 'voucher.void',
};

export function voucherFault({ status, valid_from, valid_to }: FoundVoucher, now: Date): string | null {
  // The status goes first: a used voucher that has also expired is called used. At the very moment
  // of either limit it is still valid.
  if (status !== 'unused') return WHY_NOT[status];
  if (valid_to !== null && new Date(valid_to) < now) return WHY_NOT.expired;
  return valid_from !== null && new Date(valid_from) > now ? 'voucher.notYet' : null;
}

/** The voucher that a guest hands over: it pays first, whatever pays the rest. */
export function useVoucher(payment: object) {
  const t = useT();
  const [code, setCode] = useKept(payment, 'voucherCode', '');
  const [found, setFound] = useKept<FoundVoucher | undefined>(payment, 'voucher', undefined);
  return {
    code,
    setCode,
    found,
    /** Rejects with the reason when it can't be taken. */
    lookUp: async () => {
      const voucher = await lookUpVoucher(code);
      const fault = voucherFault(voucher, new Date(clockNow()));
      if (fault) throw new DisplayError(t(fault));
      // Reached only without a fault, so a failed look-up leaves `found` as it was.
      setFound(voucher);
    },
    remove: () => {
      setFound(undefined);
      setCode('');
    },
  };
}
