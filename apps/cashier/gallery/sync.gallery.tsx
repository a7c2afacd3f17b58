/*
 * Shows the outbox queue and the notices around saving with made-up data. The two queue pages go
 * through real storage: Queue writes sample entries into the outbox lists under a tenant of its
 * own, and SyncQueueView gets no props and has to find them there. The other pages need no stored
 * data and render their component directly, with fixed props where it takes any.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { editLists } from '../api/outbox/queue/lists';
import { setActiveTenant } from '../api/storage/activeTenant';
import { hydrateFastStorage } from '../api/storage/fastStorage';
import { GoldNotice } from '../kit/notice/GoldNotice';
import { EmptyBoard } from '../sync/EmptyBoard';
import { OtherTabOverlay } from '../sync/OtherTabOverlay';
import { SaveBlockedOverlay } from '../sync/SaveBlockedOverlay';
import { SyncQueueView } from '../sync/SyncQueueView';
import type { SaveOverlayView } from '../sync/useSaveOverlay';
import type { GalleryPage } from './pages';

const TENANT = 'gallery';
const HOUR = 3_600_000;

const drinks = ['Es Kopi Susu Aren', 'Cappuccino', 'Kafe Latte', 'Es Teh Lemon'];

/**
 * Everything follows from at, so the entries vary yet come out alike each time, save for the
 * clock. For at = 10: two drinks with quantities 1 and 2, a total of 35,000, dine-in, paid in
 * cash. What more holds is spread last and overrides the rest.
 */
function sale(at: number, hoursAgo: number, more: object = {}): OutboxEntry {
  const lines = drinks.slice(0, 1 + (at % 3)).map((open_name, each) => ({ open_name, quantity: 1 + each }));
  return {
    kind: 'sale',
    clientEventId: `sale-${at}`,
    tenantId: TENANT,
    queueSeq: at,
    enqueuedAt: new Date(Date.now() - hoursAgo * HOUR - at * 1000).toISOString(),
    body: {
      client_event_id: `sale-${at}`,
      grand_total: 25_000 + (at % 40) * 1000,
      fulfillment_type: at % 2 ? 'takeaway' : 'dine_in',
      lines,
      payment: { method: at % 3 ? 'cash' : 'qris', amount: 25_000 },
    },
    ...more,
  } as OutboxEntry;
}

const rejected: OutboxEntry[] = [
  sale(1, 3, {
    parkedAt: new Date().toISOString(),
    lastError: 'api /v1/sales: 422 [discount_limit_exceeded]',
  }),
  {
    kind: 'receiptPhoto',
    clientEventId: 'photo',
    tenantId: TENANT,
    enqueuedAt: new Date(Date.now() - HOUR).toISOString(),
    parkedAt: new Date().toISOString(),
    lastError: 'outbox: the picture receipts/1.jpg is gone',
    fileUri: 'receipts/1.jpg',
    mimeType: 'image/jpeg',
    target: { kind: 'expense', id: '1' },
  },
];

/** Fills the queue of this browser: the gallery has none of its own. */
function Queue({ count }: { count: number }) {
  // Storage is hydrated first, then the tenant is set, then both lists are replaced whole,
  // whatever they held. Numbers start at 10, so no id meets sale-1 among the rejected. The first
  // two sales are four hours old, the others only seconds to hours by their number.
  useEffect(() => {
    void hydrateFastStorage().then(() => {
      setActiveTenant(TENANT);
      editLists(() => ({
        queue: Array.from({ length: count }, (_, at) => sale(at + 10, at < 2 ? 4 : 0)),
        quarantine: rejected,
      }));
    });
  }, [count]);
  return <SyncQueueView />;
}

/**
 * A till that is offline with three entries waiting. The two handlers resolve without doing
 * anything, so pressing a button changes nothing in these props.
 */
const blocked: SaveOverlayView = {
  show: true,
  offerReload: false,
  pendingCount: 3,
  otherQueued: 0,
  unconfirmed: false,
  online: false,
  retrying: false,
  retryFailed: false,
  onRetry: async () => {},
  onReload: async () => {},
};

export const pages: GalleryPage[] = [
  { title: 'Queue', full: true, render: () => <Queue count={8} /> },
  { title: 'Queue of 10,000', full: true, render: () => <Queue count={10_000} /> },
  { title: 'Queue: all sent', render: () => <EmptyBoard /> },
  { title: 'Saving blocked', render: () => <SaveBlockedOverlay {...blocked} /> },
  { title: 'Open in another tab', render: () => <OtherTabOverlay /> },
  {
    title: 'Stuck money',
    render: () => (
      <View style={styles.narrow}>
        <GoldNotice
          label="2 transaksi tertahan 2 jam lebih"
          body="Belum masuk laporan. Buka untuk melihat sebabnya."
          onPress={() => {}}
        />
      </View>
    ),
  },
];

const styles = StyleSheet.create({ narrow: { maxWidth: 420 } });
