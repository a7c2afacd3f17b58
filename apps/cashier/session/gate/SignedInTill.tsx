/*
 * Provides the session to the screens of the till and locks it when `IdleWatcher` reports that
 * nobody is there. Online, or with a live cached PIN, the lock always follows. An owner who came
 * in directly and could not be asked for a PIN stays in, and the watch starts anew.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { currentStatus } from '../../api/online/onlineStatus';
import { VerifyLaterReminder } from '../account/VerifyLaterReminder';
import { IdleWatcher } from '../IdleWatcher';
import { PIN_IDLE_TIMEOUT_MS } from '../lastActivity';
import { hasLiveCachedPin } from '../pinCache';
import { SessionContext } from '../SessionContext';
import { lockStaff } from '../staffSession';
import type { StaffPinSession } from '../types';
import { OutboxMismatchNotice } from '../workplace/OutboxMismatchNotice';
import { leaveForKitchen } from './leaveForKitchen';

/** The till of the person who has come in, until nobody touches it any more. */
export function SignedInTill({ session, children }: { session: StaffPinSession; children: ReactNode }) {
  const value = useMemo(() => ({ session, signOutForKitchen: leaveForKitchen }), [session]);
  // Begins at the sign-in and moves to the present when a lock is put off, which gives the watcher
  // a new starting point.
  const [watchedSince, setWatchedSince] = useState(() => Date.parse(session.signedInAt));

  async function lockIdle() {
    const canAsk = currentStatus() === 'online' || (await hasLiveCachedPin(session.staffId));
    // A lone owner offline would stand before a door that no PIN opens.
    if (session.ownerDirect && !canAsk) setWatchedSince(Date.now());
    else await lockStaff();
  }

  return (
    <SessionContext value={value}>
      <IdleWatcher
        timeoutMs={PIN_IDLE_TIMEOUT_MS}
        sessionStartedAtMs={watchedSince}
        onIdle={() => void lockIdle()}
      >
        {children}
        {session.roleKey === 'owner' && <OutboxMismatchNotice />}
        <VerifyLaterReminder />
      </IdleWatcher>
    </SessionContext>
  );
}
