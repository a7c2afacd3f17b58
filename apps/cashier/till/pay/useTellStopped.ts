/*
 * Warns on a phone that the rental clocks of an order were stopped and offers to let them run
 * again. The returned function reads the outlet and sessions when it is called, so it sees the
 * state of that moment.
 */
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useToast } from '../../kit/toast/useToast';
import { getRentalView, rentalNow } from '../../rental/session/rentalStore';
import { revertStop } from '../../rental/session/rentalUndo';
import { unitCodeOf } from '../../rental/session/unitCode';

/** So recently a clock was stopped for this payment. */
const JUST_SEC = 15 * 60;

/** A phone leads back to the menu, where nothing shows that the guests' time has ended and isn't paid. */
export function useTellStopped(): (orderId: string | null) => void {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const isPhone = useIsPhone();
  return (orderId) => {
    const outletId = getTillOutlet()?.id;
    if (!isPhone || !orderId || !outletId) return;
    const now = rentalNow(outletId);
    // Times are in seconds: a stop 899 seconds ago counts, one 900 seconds ago doesn't. Both ids
    // are resolved, since either may still be the till's own.
    const stopped = getRentalView(outletId).sessions.filter(
      ({ status, stopped_at, order_id }) =>
        status === 'stopped' &&
        stopped_at !== null &&
        now - stopped_at < JUST_SEC &&
        resolveOrderId(order_id ?? '') === resolveOrderId(orderId),
    );
    const [first] = stopped;
    if (!first) return;
    // All units are listed, but the time is that of the first.
    const code = stopped.map(({ table_id }) => unitCodeOf(table_id)).join(', ');
    const time = fmtWall((first.stopped_at ?? 0) * 1000, first.record.snapshot.utcOffsetMin, locale);
    // One after the other: a failure ends the loop, and clocks reverted before it stay reverted.
    const playOn = async () => {
      for (const { id } of stopped) await revertStop(id);
    };
    toast.show(t('rental.later.toastTpl', { code, time }), {
      tone: 'warn',
      ms: 10_000,
      wrap: true,
      action: {
        label: t('rental.line.playOn'),
        onPress: () => void playOn().catch(() => toast.show(t('rental.actionFailed'), { tone: 'danger' })),
      },
    });
  };
}
