import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { type HandBack, planHandBack } from '@meradin/domain/refund/planHandBack';
import { refundCashRuleFor } from '@meradin/domain/refund/previewRefundTenders';
import { getPairing } from '../api/device/pairing';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { getCachedMeAccess, pairedTenantOf } from '../api/session/me';
import type { Cart } from './cart';

/** Paid ahead beyond the bill, because something was cancelled since. */
export const overpaidOnPlainTab = (
  { paidToDate }: Pick<Cart, 'paidToDate'>,
  { totalRounded }: CartTotals,
): number => Math.max(0, paidToDate - totalRounded);

/** How it goes back, by the rule that the server has: out of the drawer, or the way that it came. */
export function handBackOf(
  cart: Pick<Cart, 'paidToDate' | 'paidAhead'>,
  totals: CartTotals,
  asItCame = false,
): HandBack {
  const tenant = pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
  const ahead = cart.paidAhead ?? { open_debt_amount: 0, payments: [] };
  const rule = refundCashRuleFor(getTillOutlet(), tenant);
  return planHandBack(ahead, overpaidOnPlainTab(cart, totals), { ...rule, asItCame });
}
