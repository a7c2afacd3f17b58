import { armOverpaidHandBack } from '../../api/bills/overpaidHandBack';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { askManager } from '../../session/approval/askManager';

/** Money that leaves the drawer without a sale: the server itself has to see the manager's PIN. */
export async function askForHandBack(billId: string | null, amount: number, t: Translate): Promise<boolean> {
  const approval = await askManager({
    title: t('paysheet.overpaidHandBackPinTitle'),
    subtitle: t('paysheet.overpaidHandBackPinSubtitleTpl', { amount: fmtIDR(amount) }),
    requireOnline: true,
  });
  if (approval && billId) armOverpaidHandBack(billId, approval.token);
  return approval !== null;
}
