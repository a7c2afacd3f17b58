import type { GuestRound } from '@meradin/wire/guests/guestRounds';
import { useEffect, useRef } from 'react';
import { useActiveTabs } from '../api/bills/tabs';
import { seatReservation } from '../api/booking/seatReservation';
import { fetchGuestRounds } from '../api/guests/guestRounds';
import { clockNow } from '../api/http/serverClock';
import { translateApiError } from '../api/http/translateApiError';
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useOrderStream } from '../api/stream/stream';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { useToast } from '../kit/toast/useToast';
import { playNewOrderSound } from '../shell/newOrderChime';
import { pushNotification } from '../shell/notices/notifications';
import { qrNoticeText, qrToastText } from '../shell/notices/qrTexts';
import { settleOrderNotices } from '../shell/notices/settleOrderNotices';
import { useWaiterCalls } from './useWaiterCalls';

/** For a till that hears nothing at the moment. */
const LOOK_MS = 30_000;

/** Guests who pay before the kitchen begins may take their time: their round is listed once more when they have. */
const NEWS_MS = 3_600_000;

/** Of this run, by outlet: a till that was switched off rings only for what comes from now on. */
const known = new Map<string, Set<string>>();

/** Tells of what guests order with their own phones, also while the till is locked. */
export function GuestOrders() {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId;
  useOrderStream(outletId ?? null, ignore);
  useWaiterCalls(outletId);

  // Whoever has paid needs nobody's attention any more.
  const bills = useActiveTabs(outletId);
  const openBefore = useRef(new Set<string>());
  useEffect(() => {
    if (!bills) return;
    const open = new Set(bills.map(({ id }) => id));
    settleOrderNotices(new Set([...openBefore.current].filter((id) => !open.has(id))), clockNow());
    openBefore.current = open;
  }, [bills]);

  const tell = (round: GuestRound, isNew: boolean) => {
    const {
      order_id: orderId,
      order_number: orderNumber,
      table_code: code,
      waiter_label: waiterLabel,
      expected,
    } = round;
    const source = waiterLabel === undefined ? 'qr_self_order' : 'waiter';
    // However often they order: what has to be read besides must not be pushed out by it.
    pushNotification({
      id: `guests ${orderId}`,
      kind: 'qr_order',
      ...qrNoticeText(t, { code, source, orderNumber, waiterLabel }, fmtIDR),
      createdAt: Date.parse(round.ordered_at),
      action: { type: 'resume_tab', orderId },
    });
    if (!isNew || !peekBoolPref('notif.onlineOrder', true)) return;
    void playNewOrderSound();
    const text = qrToastText(t, code, source);
    if (!expected) return void toast.show(text, { tone: 'warn', ms: 5000, kind: 'news' });
    // Until somebody says that it is them, their table stays kept for them.
    const seat = () =>
      seatReservation(expected.reservation_id, expected.table_id).catch((error) =>
        toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' }),
      );
    toast.show(`${text}. ${t('notif.qr.expectedTpl', { name: expected.contact_name })}`, {
      tone: 'warn',
      ms: 15_000,
      kind: 'mustAct',
      action: { label: t('notif.qr.isHere'), onPress: () => void seat() },
    });
  };
  const latest = useRef(tell);
  latest.current = tell;

  useEffect(() => {
    if (!outletId) return;
    const look = async () => {
      const rounds = await fetchGuestRounds(outletId);
      const before = known.get(outletId);
      const heard = before ?? new Set<string>();
      known.set(outletId, heard);
      for (const round of rounds) {
        if (heard.has(round.id)) continue;
        heard.add(round.id);
        const isNews = clockNow() - Date.parse(round.ordered_at) < NEWS_MS;
        // What is fetched has been accepted at a till.
        if (round.table_code && isNews) latest.current(round, before !== undefined);
      }
    };
    // Without an answer, the next look brings it.
    const lookAgain = () => void look().catch(() => undefined);
    lookAgain();
    const timer = setInterval(lookAgain, LOOK_MS);
    const end = onOrderStreamSignal((where, { kind }) => {
      if (where === outletId && (kind === 'guests_ordered' || kind === 'connected')) lookAgain();
    });
    return () => {
      clearInterval(timer);
      end();
    };
  }, [outletId]);
  return null;
}

const ignore = () => {};
