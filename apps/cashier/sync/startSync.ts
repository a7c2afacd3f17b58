import { Platform } from 'react-native';
import { isEntryHeld } from '../api/outbox/queue/guard';
import { loadLists } from '../api/outbox/queue/lists';
import { hasUnconfirmedQueue } from '../api/storage/fastStorage';
import { installLeaveGuard } from '../api/storage/saveGuard';
import { isPaymentInProgress } from '../api/write/paymentInProgress';
import { refreshCatalog } from '../catalog/catalogStore';
import { pillSlots } from '../shell/sync/useSyncPill';

/** Once, when the program starts. */
export function startSync(): void {
  pillSlots.refreshCatalog = refreshCatalog;
  if (Platform.OS !== 'web') return;
  installLeaveGuard(window, {
    queuedSendable: () => loadLists().queue.some((entry) => !isEntryHeld(entry)),
    unconfirmedQueue: hasUnconfirmedQueue,
    paymentInProgress: isPaymentInProgress,
  });
}
