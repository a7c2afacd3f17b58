/*
 * Adds up the top-ups of one member that still wait in the outbox, and shows the sum as a note
 * until the queue no longer holds them.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { useSyncExternalStore } from 'react';
import { getLists, subscribe } from '../../api/outbox/queue/lists';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';

const waitingFor = (memberId: string): number =>
  addAmounts(
    getLists().queue.map((entry) =>
      entry.kind === 'topUp' && entry.customerId === memberId ? entry.body.payment.amount : 0,
    ),
  );

/** The balance doesn't show it yet, and nobody may take the money a second time. */
export function WaitingTopUps({ memberId }: { memberId: string }) {
  const t = useT();
  // The snapshot is a sum, so a change in the queue that leaves it equal causes no new render.
  const amount = useSyncExternalStore(subscribe, () => waitingFor(memberId));
  return amount > 0 && <Note>{t('saldo.stillSentTpl', { amount: fmtIDR(amount) })}</Note>;
}
