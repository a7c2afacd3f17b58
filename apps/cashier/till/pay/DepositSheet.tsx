/*
 * Takes a part of a bill in one way of paying and leaves the rest due. The sum typed on the pad
 * becomes a tender, which `kasirPayPart` books under the sheet's payment id; only then do the
 * drawer, the refresh, the toast and the next guest's cart follow. Closing the sheet instead leads
 * back to the payment of the same bill.
 */
import { useMemo, useState } from 'react';
import { currentStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { newCountOf } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useToast } from '../../kit/toast/useToast';
import { openDrawerFor } from '../../payment/afterPayment';
import { GroupChips } from '../../payment/GroupChips';
import { usualMethodOf } from '../../payment/methodGroups';
import { choiceOfGroup } from '../../payment/paymentChoice';
import { tenderOf } from '../../payment/tenders';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { swapTo } from '../../submit/swapTo';
import { closeSheet, openSheet } from '../sheets';
import { type DueBill, paidBy } from './dueBill';
import { kasirPayPart } from './kasirPayPart';
import { refreshAfterSale } from './refreshAfterSale';
import { useUndoPart } from './useUndoPart';

/** A part of the bill now, the rest later. */
export function DepositSheet({ bill: asked, amount: typed }: { bill: DueBill; amount: number }) {
  const t = useT();
  const toast = useToast();
  const undoOf = useUndoPart();
  const { groups } = usePaymentMethods();
  // Made once for each opened sheet, so another try after a failure carries the same id. The
  // drawer and the undo refer to the payment by it, too.
  const [paymentId] = useState(newClientEventId);
  const [key, setKey] = useState('cash');
  // Falls back to the first group when the chosen key isn't offered, so there has to be at least
  // one group.
  const group = groups.find((each) => each.key === key) ?? groups[0]!;
  // Some offers are for one way to pay.
  const bill = useMemo(() => paidBy(asked, [], usualMethodOf(group)), [asked, group]);

  const { busy, attempt } = useAttempt({ failedKey: 'paysheet.failed', inToast: true });
  const take = (text: string) =>
    attempt(async () => {
      const amount = Number(text);
      const tender = tenderOf(choiceOfGroup(group, usualMethodOf(group)), amount, amount);
      const outcome = await kasirPayPart(bill, tender, paymentId);
      // Nothing was taken: the drawer stays shut, the cart stays as it is, and the sheet remains
      // open with the sum.
      if (outcome === 'blocked') {
        toast.show(t('paysheet.error.tabSyncRejected'), { tone: 'danger', ms: 7000 });
        return;
      }
      openDrawerFor(paymentId, [tender]);
      refreshAfterSale();
      // Reckoned from the bill as priced for the chosen way to pay: 20,000 of 50,000 leaves
      // 30,000.
      const rest = fmtIDR(bill.due - amount);
      // A queued payment gets the warning only while the till is offline; otherwise it is told as
      // taken, with an undo.
      if (outcome === 'queued' && currentStatus() === 'offline')
        toast.show(t('pay.partialQueued.toast'), { tone: 'warn' });
      else {
        const text = t('pay.partialTakenTpl', { amount: fmtIDR(amount), rest });
        toast.show(text, { tone: 'success', ...undoOf(bill, [paymentId], amount) });
      }
      // What was tapped meanwhile is for these guests, and still to be sent.
      if (newCountOf(getCart()) === 0) swapTo(bill.outlet.id, nextGuest(bill.cart));
      closeSheet();
    });

  // A part has to leave something over: of 50,000 at most 49,999 can be entered. A sum brought
  // along is filled in only if it lies between zero and the amount due, so 50,000 of 50,000 starts
  // empty.
  return (
    <PadEntrySheet
      open
      busy={busy}
      title={t('paysheet.depositChip')}
      subtitle={t('paysheet.depositOfTpl', { due: fmtIDR(bill.due) })}
      max={bill.due - 1}
      tooMuch={t('paysheet.depositBelowTpl', { due: fmtIDR(bill.due) })}
      initial={typed > 0 && typed < bill.due ? String(typed) : ''}
      replaceOnType
      liveLine={(text) => t('paysheet.depositRestTpl', { rest: fmtIDR(bill.due - Number(text)) })}
      aboveKeys={<GroupChips groups={groups} selected={group} onSelect={setKey} />}
      namesSum
      primaryLabel={t('paysheet.split.add')}
      onClose={() => openSheet({ kind: 'pay', bill })}
      onSubmit={take}
    />
  );
}
