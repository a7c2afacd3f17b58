import { useEffect, useState } from 'react';
import { loadPairing } from '../../api/device/pairing';
import { bootstrapOnlineStatus } from '../../api/online/onlineStatus';
import { installOutboxTenantGuard } from '../../api/outbox/queue/guard';
import { peekStrPref } from '../../api/outlet/settingsPrefs';
import { hydrateFastStorage } from '../../api/storage/fastStorage';
import { setGlobalTextScale, TEXT_SCALE_PREF_KEY } from '../../kit/text/textScale';

/** In this order: no request may go out before it is known whose the waiting writes are. */
async function open(): Promise<void> {
  await hydrateFastStorage();
  installOutboxTenantGuard();
  await loadPairing();
  bootstrapOnlineStatus();
  setGlobalTextScale(peekStrPref(TEXT_SCALE_PREF_KEY, 'normal'));
}

let opened: Promise<void> | undefined;

/** Once for each start of the program, however often its root is drawn. */
export function openStorage(): Promise<void> {
  opened ??= open();
  return opened;
}

export function useStorageOpen(): boolean {
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    void openStorage().then(() => setIsOpen(true));
  }, []);
  return isOpen;
}
