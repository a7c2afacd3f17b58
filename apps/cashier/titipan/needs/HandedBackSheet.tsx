/*
 * Hands parked money back to the customer and books that. Saving asks a manager first, checks that
 * the entries still lie in quarantine, records the payback, opens the drawer for cash, and only
 * then takes the entries out of quarantine. That order matters: until the record is written, the
 * entries stay where somebody can still decide about them.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { useState } from 'react';
import { dateNow } from '../../api/http/serverClock';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { clearOwnQuarantine } from '../../api/outbox/refused/quarantine';
import { type RecordScope, recordNota } from '../../api/titipan/notaRecords';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { askManager } from '../../session/approval/askManager';
import { SumRow } from '../changes/SumRow';
import { firstWay, HandBackWay, wayOf } from '../endings/HandBackWay';

/** Money that lies here and that no server has booked. */
export interface Parked {
  nota: string;
  /**
   * Holds at least one entry, so the first can be read without a check.
   */
  entries: readonly [OutboxEntry, ...OutboxEntry[]];
  amount: number;
}

/** The customer has it back: written down, so that nobody gives it again, and nothing of it is sent any more. */
export function HandedBackSheet(props: Parked & { scope: RecordScope; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const { scope, entries, onClose } = props;
  // Its id stands for the whole group, both in the record and in the reason given to the drawer.
  const [first] = entries;
  const [way, setWay] = useState(() => firstWay());
  const nota = shortNota(props.nota);
  const amount = fmtIDR(props.amount);
  const save = useOneAtATime(async () => {
    const approval = await askManager({
      title: t('titipanNeeds.handedBack'),
      subtitle: t('titipanHandover.giveBackOf', { nota, amount }),
    });
    // Without approval nothing is written, and the sheet stays open.
    if (!approval) return;
    // Somebody may have sent it again meanwhile: then it isn't certain yet that it was paid twice.
    const parked = new Set(getLists().quarantine.map(({ clientEventId }) => clientEventId));
    // One entry gone is enough to stop: if a deposit still lies here but its order was sent again,
    // nothing is recorded for either.
    if (!entries.every(({ clientEventId }) => parked.has(clientEventId))) {
      onClose();
      return;
    }
    const { method, reference } = wayOf(way);
    try {
      // Each attempt from this sheet carries the same event id, because it comes from the first
      // entry and not from the moment of saving.
      await recordNota(scope, {
        notaNumber: props.nota,
        kind: 'handed_back',
        at: dateNow().toISOString(),
        amountMinor: props.amount,
        method: method === 'cash' ? 'cash' : 'transfer',
        ...(reference && { reference }),
        approverUserId: approval.userId,
        eventId: first.clientEventId,
      });
      // A transfer leaves the drawer shut.
      if (method === 'cash') receiptActions.get().kickDrawer?.(`back ${first.clientEventId}`);
      await clearOwnQuarantine(entries);
      toast.show(t('titipanBack.done', { nota, amount }), { tone: 'success' });
      onClose();
    } catch {
      // The sheet stays open, with the chosen way kept for another try.
      toast.show(t('titipanHandover.failed'), { tone: 'danger' });
    }
  });
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.Cash}
      title={t('titipanNeeds.handedBack')}
      subtitle={nota}
      testID="handed-back"
      label={t('titipanWorker.save')}
      onPress={save}
    >
      <HandBackWay way={way} onChange={setWay} />
      <SumRow isTotal label={t('titipanBack.back')} amount={props.amount} />
    </ButtonSheet>
  );
}
