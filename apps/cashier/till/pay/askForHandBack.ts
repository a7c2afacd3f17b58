import { armOverpaidHandBack } from '../../api/bills/overpaidHandBack';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { askManager } from '../../session/approval/askManager';

/** Money that goes back without a refund: the server itself has to see the manager's PIN. */
export async function askForHandBack(
  /** Null for a sale at the counter. */
  billId: string | null,
  /** All of it, and how much of that leaves the drawer. */
  { money, cash }: { money: number; cash: number },
  t: Translate,
): Promise<boolean> {
  const approval = await askManager({
    title: t('paysheet.overpaidHandBackPinTitle'),
    subtitle: t(cash === money ? 'paysheet.overpaidHandBackPinSubtitleTpl' : 'paidAhead.pinTpl', {
      amount: fmtIDR(money),
    }),
    requireOnline: true,
  });
  if (approval) armOverpaidHandBack(billId ?? '', approval.token);
  return approval !== null;
}
