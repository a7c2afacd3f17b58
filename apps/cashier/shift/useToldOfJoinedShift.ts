import { useEffect, useRef } from 'react';
import { isLocalShiftId, type Shift } from '../api/shift/shifts';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';

/** Two tills opened the outlet's shift without a connection: the second one learns whose it works on now. */
export function useToldOfJoinedShift(shift: Shift | null): void {
  const t = useT();
  const toast = useToast();
  const before = useRef<Shift | null>(null);
  useEffect(() => {
    const wasOwn = before.current !== null && isLocalShiftId(before.current.id) && !before.current.joined;
    before.current = shift;
    if (wasOwn && shift?.joined) {
      const name = shift.cashier_name || t('shift.takeover.unknownCashier');
      toast.show(t('shiftJoin.joinedTpl', { name }), { wrap: true });
    }
  }, [shift, t, toast]);
}
