import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useRef } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { patchOutlet } from '../../api/outlet/outlets';
import { removePref, useRawPref } from '../../api/outlet/settingsPrefs';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCan } from '../../session/permissions/useCan';

/** Earlier versions kept on each till whether a table is asked for first. */
const LEGACY_TABLE_FIRST_KEY = 'ordering.tableFirst';

export function tableFirstCarryOver(now: {
  legacy: string | null;
  outlet: Pick<Outlet, 'vertical' | 'table_first'> | undefined;
  canManage: boolean;
  online: boolean;
}): 'none' | 'forget' | 'wait' | 'enable' {
  const { legacy, outlet } = now;
  if (legacy === null) return 'none';
  if (legacy !== '1') return 'forget';
  if (outlet?.table_first === undefined) return 'wait';
  if (outlet.vertical !== 'fnb' || outlet.table_first) return 'forget';
  return now.canManage && now.online ? 'enable' : 'wait';
}

/** Brings the till's old setting to the outlet, as soon as somebody is there who may change that. */
export function useTableFirstCarryOver(): void {
  const legacy = useRawPref(LEGACY_TABLE_FIRST_KEY);
  const outlet = useTillOutlet();
  const canManage = useCan('settings.outlet.manage');
  const online = useOnlineStatus() === 'online';
  const isSending = useRef(false);
  useEffect(() => {
    const step = tableFirstCarryOver({ legacy, outlet, canManage, online });
    if (step === 'forget') removePref(LEGACY_TABLE_FIRST_KEY);
    if (step !== 'enable' || !outlet || isSending.current) return;
    isSending.current = true;
    patchOutlet(outlet.id, { table_first: true })
      .then(() => removePref(LEGACY_TABLE_FIRST_KEY))
      // The next change of any of these tries again.
      .catch(() => undefined)
      .finally(() => {
        isSending.current = false;
      });
  }, [legacy, outlet, canManage, online]);
}
