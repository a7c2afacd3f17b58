/*
 * Keeps the list of requests fresh for the outlet and tells staff of new ones, without drawing
 * anything. A timer, the order stream and the app's return to the front all lead to `lookFor`,
 * which reloads the store and then clears notices that no longer matter. The store reports new
 * requests back through `onNewSiteRequests`, and `tell` turns them into notices, a sound and a
 * toast.
 */
import { bookingOn } from '@meradin/domain/outlet/serviceFeatures';
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { useEffect, useRef } from 'react';
import { clockNow } from '../api/http/serverClock';
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { useT } from '../i18n/I18nProvider';
import { useOnAppResume } from '../kit/load/useOnAppResume';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { sessionCan } from '../session/permissions/can';
import { getStaffSession } from '../session/staffSession';
import { playNewOrderSound } from '../shell/newOrderChime';
import { dismiss, getNotifications, pushNotification } from '../shell/notices/notifications';
import { clockOf, isBooking, isFood, whenOf } from './replies';
import { hasLapsed } from './requestOrder';
import { isBannerShown } from './sheet';
import {
  getSiteRequests,
  onNewSiteRequests,
  refreshSiteRequests,
  SITE_REQUESTS_POLL_MS,
  serveSiteRequests,
} from './siteRequestStore';

/** A cook isn't told: whoever comes next and may answer is. */
async function lookFor(outletId: string): Promise<void> {
  const person = getStaffSession();
  // With nobody signed in it tells as well. The list is read only after this wait, so the check
  // below works on what has just arrived.
  await refreshSiteRequests(outletId, { tells: !person || sessionCan(person, 'sales.order.create') });
  const now = clockNow();
  const { open } = getSiteRequests();
  const waits = (id: string) => open.some((request) => request.id === id && !hasLapsed(request, now));
  for (const { id, action } of getNotifications()) {
    // Notices carry the id of their request, which is how one that was answered or has lapsed is
    // found.
    if (action?.type === 'open_site_requests' && !waits(id)) dismiss(id);
  }
}

/** Tells of orders from the outlet's page, also while the till is locked: they lapse within minutes. */
export function SiteRequestNews() {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  // Undefined for an outlet that neither serves food nor takes bookings, which keeps the polling
  // off.
  const outletId = outlet && (outlet.vertical === 'fnb' || bookingOn(outlet)) ? outlet.id : undefined;

  const titleOf = (request: SiteRequest) =>
    t(
      isFood(request)
        ? 'siteRequests.noticeTpl'
        : isBooking(request)
          ? 'siteRequests.bookingNoticeTpl'
          : 'siteRequests.tableNoticeTpl',
      { name: request.contact_name },
    );
  const tell = (fresh: readonly SiteRequest[]) => {
    for (const request of fresh) {
      const { id, created_at } = request;
      pushNotification({
        id,
        kind: 'qr_order',
        title: titleOf(request),
        body: isFood(request)
          ? t('siteRequests.pickupTpl', { time: clockOf(request, request.wanted_at) })
          : whenOf(request),
        createdAt: Date.parse(created_at),
        action: { type: 'open_site_requests' },
      });
    }
    // The preference silences the sound and the toast; the notices above are pushed regardless.
    if (!peekBoolPref('notif.onlineOrder', true)) return;
    void playNewOrderSound().catch(() => undefined);
    const [first, ...others] = fresh;
    // One new request is named by its guest, three together give only the number 3.
    const text =
      first && others.length === 0 ? titleOf(first) : t('siteRequests.arrivedTpl', { n: fresh.length });
    // The sound has been started by now, so it is heard even while the band replaces the toast.
    if (isBannerShown.get()) return;
    told.current = text;
    toast.show(text, { tone: 'warn', ms: 5000, kind: 'news' });
  };
  // The band says the same, and stays.
  const told = useRef('');
  const isBanner = useStore(isBannerShown);
  useEffect(() => {
    if (isBanner) toast.clear(told.current);
  }, [isBanner, toast]);
  const latest = useRef(tell);
  latest.current = tell;
  // Subscribed once. Going through the ref lets a later call use the current language without
  // subscribing again.
  useEffect(() => onNewSiteRequests((fresh) => latest.current(fresh)), []);

  useEffect(() => {
    if (!outletId) return;
    serveSiteRequests(outletId);
    const look = () => void lookFor(outletId);
    look();
    const timer = setInterval(look, SITE_REQUESTS_POLL_MS);
    const end = onOrderStreamSignal((where, { kind }) => {
      // A new connection counts like a change, as signals may have been missed before it.
      if (where === outletId && (kind === 'site_requests_changed' || kind === 'connected')) look();
    });
    return () => {
      clearInterval(timer);
      end();
    };
  }, [outletId]);
  useOnAppResume(() => outletId && void lookFor(outletId), outletId !== undefined);
  return null;
}
