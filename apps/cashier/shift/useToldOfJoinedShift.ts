/*
 * Compares the shift with the one from the run before, kept in a ref, and shows a toast only when
 * the earlier one had a local id. A closed shift gets its own text; a joined one is named by its
 * cashier, with a button to share the drawer if this till had counted any cash.
 */
import { useEffect, useRef } from 'react';
import { isLocalShiftId, type Shift } from '../api/shift/shifts';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { useShareDrawer } from './useShareDrawer';

/**
 * Two tills opened the outlet's shift without a connection: the second one learns whose it works on now, or that it is
 * over.
 */
export function useToldOfJoinedShift(shift: Shift | null): void {
  const t = useT();
  const toast = useToast();
  const { share } = useShareDrawer();
  const before = useRef<Shift | null>(null);
  useEffect(() => {
    const own = before.current;
    const wasLocal = own !== null && isLocalShiftId(own.id);
    // Written before any return, so a later run with the same shift finds no local one before it
    // and stays quiet.
    before.current = shift;
    if (wasLocal && shift?.closed_at)
      return toast.show(t('shiftJoin.closed'), { wrap: true, ms: 12_000, kind: 'mustAct' });
    if (!wasLocal || own.joined || !shift?.joined) return;
    const name = shift.cashier_name || t('shift.takeover.unknownCashier');
    const say = () => void share(shift.id, shift.device_id, own.opening_float);
    const action = { label: t('shiftJoin.sameDrawer'), onPress: say };
    toast.show(t('shiftJoin.joinedTpl', { name }), {
      wrap: true,
      kind: 'mustAct',
      ...(own.opening_float > 0 && { action, ms: 12_000 }),
    });
  }, [shift, t, toast, share]);
}
