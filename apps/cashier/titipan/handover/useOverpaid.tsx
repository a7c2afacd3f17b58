/*
 * Settles an order that was paid beyond its price. `choice` draws the ways to return the money and
 * `giveBack` carries out the one chosen: it needs a shift, asks a manager if money leaves the
 * shop, sends the collection and then tells how it went. The chosen way, the transfer reference
 * and the event id are state that both parts share.
 */
import type { HandBack } from '@meradin/wire/titipan/titipan';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { collectTitipan } from '../../api/titipan/titipanWrites';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { askManager } from '../../session/approval/askManager';
import { getStaffSession } from '../../session/staffSession';
import { needShift } from '../../shift/needShift';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { isToTransfer, STILL_TO_DO, TransferReference, wayOf } from '../endings/HandBackWay';

const WAYS = ['kept', 'cash', 'manual_transfer'] as const;

/** More was paid than the goods cost: `choice` asks how `over` goes back, and `giveBack` hands it over with them. */
export function useOverpaid(
  goods: Goods,
  over: number,
  onGone: () => void,
): { choice: ReactNode; isKept: boolean; giveBack: () => Promise<void> } {
  const t = useT();
  const toast = useToast();
  const [way, setWay] = useState<HandBack['method']>('kept');
  const [reference, setReference] = useState('');
  // The id outlives a failed attempt, so a second press sends the same one and can be known as a
  // repeat.
  const [clientEventId, setClientEventId] = useState(newClientEventId);

  const giveBack = async () => {
    if (!(await needShift())) return;
    const nota = saidNumber(goods);
    const amount = fmtIDR(over);
    const isKept = way === 'kept';
    const approval = isKept
      ? null
      : await askManager({
          title: t('titipanHandover.giveBackTitle'),
          subtitle: t('titipanHandover.giveBackOf', { nota: `${nota} ${goods.customer_name}`, amount }),
        });
    // Without a manager's word nothing is sent, and the choice stays as it was.
    if (!isKept && !approval) return;
    // Nothing more is to be paid, hence the cash payment of 0. The sum to return goes along only
    // when it leaves the shop; money that is kept is named by its method alone.
    const outcome = await collectTitipan(
      goods,
      {
        payment: { method: 'cash', amount: 0 },
        hand_back: isKept ? { method: way } : wayOf({ method: way, reference }),
        cashier_user_id: getStaffSession()?.staffId,
        ...(!isKept && { hand_back_minor: over }),
      },
      { clientEventId, approval: approval?.token },
    );
    void refreshTitipanBoard(goods.outlet_id);
    // The sum on screen no longer holds. This returns before `onGone`, so the order stays in view,
    // and the next press is a new request with an id of its own.
    if (outcome.kind === 'billChanged') {
      const due = fmtIDR(Math.abs(outcome.due));
      toast.show(t('titipanHandover.billChanged', { nota, amount: due }), { tone: 'warn', wrap: true });
      return setClientEventId(newClientEventId());
    }
    // The drawer opens for a queued collection, too, as the cash is handed over now; if it was
    // already collected, it stays shut.
    if (way === 'cash' && outcome.kind !== 'already') receiptActions.get().kickDrawer?.(clientEventId);
    const key = {
      already: 'already',
      queued: isKept ? 'queuedKept' : 'queued',
      done: isKept ? 'doneKept' : 'doneHandBack',
    };
    // A transfer somebody has yet to make gets a toast of its own, naming the sum and the
    // customer.
    const isLeft = !isKept && outcome.kind !== 'already' && isToTransfer({ method: way, reference });
    if (isLeft) {
      const done = t(`titipanHandover.${outcome.kind}`, { nota });
      const left = t('titipanBack.toTransfer', { amount, name: goods.customer_name });
      toast.show(`${done}. ${left}`, STILL_TO_DO);
    } else {
      const text = t(`titipanHandover.${key[outcome.kind]}`, { nota, amount });
      toast.show(text, { tone: outcome.kind === 'already' ? 'warn' : 'success', wrap: true });
    }
    // Reached when the collection is done, queued or was made already.
    onGone();
  };

  const choice = (
    <View style={styles.back}>
      <View role="radiogroup" style={styles.ways}>
        {WAYS.map((each) => (
          <SelectChip
            key={each}
            label={t(`titipanHandover.way.${each}`)}
            selected={way === each}
            onPress={() => setWay(each)}
            style={styles.way}
          />
        ))}
      </View>
      {way === 'manual_transfer' && <TransferReference value={reference} onChange={setReference} />}
    </View>
  );
  return { choice, isKept: way === 'kept', giveBack };
}

const styles = StyleSheet.create({
  back: { gap: 8, marginTop: 8 },
  ways: { flexDirection: 'row', gap: 8 },
  way: { flex: 1 },
});
