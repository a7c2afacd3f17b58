import type { Device, ListedDevice } from '@meradin/wire/device/devices';
import { useCallback, useEffect, useState } from 'react';
import { listOutletDevices } from '../../api/device/outletDevices';

const LOOK_AGAIN_MS = 5000;
const NONE: readonly ListedDevice[] = [];

/** The outlet's screens of one kind, and the code that makes a device the next one: it then appears without a reload. */
export function usePairedScreens(outletId: string, kind: Device['device_kind']) {
  const [screens, setScreens] = useState<ListedDevice[] | null>(null);
  const [code, setCode] = useState<{ code: string; expires_at: string } | null>(null);
  const read = useCallback(async () => {
    const all = await listOutletDevices(outletId, { revalidateBootReuse: true }).catch(() => null);
    const found = all?.filter(({ device_kind }) => device_kind === kind);
    if (!found) return;
    setScreens((before) => {
      // The code has done its work, and none works twice.
      if (before && found.length > before.length) setCode(null);
      return found;
    });
  }, [outletId, kind]);
  useEffect(() => {
    void read();
    const again = setInterval(read, LOOK_AGAIN_MS);
    return () => clearInterval(again);
  }, [read]);
  return { screens: screens ?? NONE, hasNone: screens?.length === 0, code, setCode, read };
}
