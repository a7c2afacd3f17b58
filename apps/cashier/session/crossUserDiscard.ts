import { getPairing } from '../api/device/pairing';
import { outboxOwnerTenantId, queuedCountOf } from '../api/outbox/queue/owner';
import { stoppedCountOf } from '../api/preorder/stoppedVisits';
import { getActiveTenant, getLastActiveTenant } from '../api/storage/activeTenant';
import { getStringSync } from '../api/storage/fastStorage';
import { CACHE_OWNER_TENANT_KEY } from '../api/storage/keys';
import type { Translate } from '../i18n/translate';
import { setConfirmedDiscard } from './confirmedDiscard';
import { peekStoredSessionUser } from './deviceHolder';
import { mayWorkHere } from './mayWorkHere';
import { slots } from './slots';
import type { MerchantSession } from './types';

/** The person would rather not sign in than lose the work. Screens go back to their form without a message. */
export class SessionSwitchCancelledError extends Error {
  override name = 'SessionSwitchCancelledError';
  constructor() {
    super('session_switch_cancelled');
  }
}

type NewSession = Pick<MerchantSession, 'token'> & { user: Pick<MerchantSession['user'], 'userID'> };

type Confirm = (pending: number, bookings: number) => Promise<boolean>;
let confirm: Confirm | null = null;

export function registerCrossUserDiscardConfirmer(confirmer: Confirm | null): void {
  confirm = confirmer;
}

/**
 * Once the server has accepted a sign-in, and before `setSession`: asks whether the former account's unsent work may
 * go. What nobody was asked about stays, and so does that of a shop for whoever works there, too.
 */
export async function guardCrossUserDiscard({ token, user: { userID } }: NewSession): Promise<void> {
  const holder = await peekStoredSessionUser();
  if (!confirm || !holder.hasRecord || holder.userID === userID) return;
  setConfirmedDiscard(null);
  const { tenantId, pending, bookings } = await unsentWork();
  if (pending + bookings === 0) return;
  // A till that was removed has no outlet any more.
  const here = getPairing() ?? (tenantId ? { tenantId } : null);
  if (here?.tenantId === tenantId && (await mayWorkHere(token, here))) return;
  if (!(await confirm(pending, bookings))) throw new SessionSwitchCancelledError();
  setConfirmedDiscard(tenantId);
}

async function unsentWork() {
  const nothing = { tenantId: null, pending: 0, bookings: 0 };
  try {
    const tenantId =
      getActiveTenant() ??
      getLastActiveTenant() ??
      getStringSync(CACHE_OWNER_TENANT_KEY) ??
      outboxOwnerTenantId();
    if (!tenantId) return nothing;
    const visits = stoppedCountOf(tenantId) > 0 ? 1 : 0;
    return {
      tenantId,
      pending: (await queuedCountOf(tenantId)) + visits,
      bookings: slots.pendingBookingCount(tenantId),
    };
  } catch {
    return nothing;
  }
}

export function crossUserDiscardCopy(pending: number, bookings: number, t: Translate) {
  const body = [
    (pending > 0 || bookings === 0) && t('signOutGuard.loginBody', { n: pending }),
    bookings > 0 && t('signOutGuard.loginBookings', { n: bookings }),
  ];
  return {
    title: pending > 0 ? t('signOutGuard.loginTitleTpl', { n: pending }) : t('signOutGuard.loginTitle'),
    body: body.filter(Boolean).join(' '),
    discardLabel:
      pending > 0 ? t('signOutGuard.loginDiscardTpl', { n: pending }) : t('signOutGuard.loginDiscard'),
    cancelLabel: t('signOutGuard.loginCancel'),
  };
}
