/*
 * Shows what the till says about work that is still waiting to be sent: single sales in the queue,
 * and the questions asked before waiting work is thrown away. Entry turns a queued sale into facts
 * and hands them to the detail view, while the other two components fill the same confirmation
 * sheet in different ways. No queue is read or changed; each button only closes the sample.
 */
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SignOutConfirmSheet } from '../../session/SignOutConfirmSheet';
import { mismatchKeepHintKey } from '../../session/workplace/outboxMismatch';
import { EntryDetail } from '../../sync/EntryDetail';
import { entryFacts } from '../../sync/entryFacts';
import type { EntryCard } from '../../sync/syncBoard';
import type { SampleScreen } from './sampleScreen';

/**
 * The cast skips the check of the fields, so one that entryFacts or EntryDetail comes to need has
 * to be added by hand. The payment matches the total of 86,000.
 */
const sale = {
  kind: 'sale',
  clientEventId: 'sample',
  tenantId: 'sample',
  enqueuedAt: '2026-12-24T05:12:00.000Z',
  body: {
    client_event_id: 'sample',
    grand_total: 86_000,
    fulfillment_type: 'dine_in',
    lines: [{ open_name: 'Es Kopi Susu Aren', quantity: 2 }],
    payment: { method: 'cash', amount: 86_000 },
  },
} as unknown as OutboxEntry;
/**
 * A copy with an error added; the sale itself stays without one for the sample that is being sent.
 */
const refused = { ...sale, lastError: 'api /v1/sales: 422 [discount_limit_exceeded]' } as OutboxEntry;

function Entry({ entry, lane, onClose }: Pick<EntryCard, 'entry' | 'lane'> & { onClose: () => void }) {
  const t = useT();
  // Both lookups find nothing, so the facts have to do without a table code or a staff name.
  const facts = entryFacts(entry, { tableCode: () => null, staffName: () => null }, t);
  return (
    <ModalSheet onClose={onClose} title={facts.title} width={520}>
      <EntryDetail card={{ kind: 'entry', key: 'sample', entry, lane }} facts={facts} />
    </ModalSheet>
  );
}

function OtherBusiness({ onClose }: { onClose: () => void }) {
  const t = useT();
  return (
    <SignOutConfirmSheet
      open
      title={t('outboxMismatch.title')}
      body={t('outboxMismatch.body', { count: 4 })}
      discardLabel={t('outboxMismatch.discard')}
      discardIcon="trash"
      onDiscard={onClose}
      onKeepQueue={onClose}
      keepQueueHint={t(mismatchKeepHintKey(null), { count: 4 })}
    />
  );
}

/**
 * Offers a way to cancel where OtherBusiness offers to keep the queue.
 */
function SwitchBusiness({ onClose }: { onClose: () => void }) {
  const t = useT();
  return (
    <SignOutConfirmSheet
      open
      safeFirst
      title={t('workplace.discardTitle')}
      body={t('workplace.discardBody', { count: 2, merchant: 'Kopi Serambi' })}
      discardLabel={t('workplace.discardConfirm')}
      discardIcon="trash"
      onDiscard={onClose}
      onCancel={onClose}
    />
  );
}

/** Work that the server doesn't have yet, and what stands in its way. */
export const unsentSamples: readonly SampleScreen[] = [
  {
    title: 'Antrean: penjualan ditolak',
    render: (close) => <Entry entry={refused} lane="rejected" onClose={close} />,
  },
  {
    title: 'Antrean: penjualan sedang dikirim',
    render: (close) => <Entry entry={sale} lane="sending" onClose={close} />,
  },
  { title: 'Usaha lain: data yang belum terkirim', render: (close) => <OtherBusiness onClose={close} /> },
  { title: 'Pindah usaha: buang yang tertahan?', render: (close) => <SwitchBusiness onClose={close} /> },
];
