import { type ReactNode, useMemo } from 'react';
import { enterPhase } from '../../shell/boot/rootState';
import { IdleWatcher } from '../IdleWatcher';
import { PIN_IDLE_TIMEOUT_MS } from '../lastActivity';
import { SessionContext } from '../SessionContext';
import { lockStaff, signOut } from '../staffSession';
import type { StaffPinSession } from '../types';
import { OutboxMismatchNotice } from '../workplace/OutboxMismatchNotice';

/** The till of the person who has come in, until nobody touches it any more. */
export function SignedInTill({ session, children }: { session: StaffPinSession; children: ReactNode }) {
  const value = useMemo(
    () => ({
      session,
      signOutForKitchen: async () => {
        await signOut();
        enterPhase('kitchenPair');
      },
    }),
    [session],
  );
  return (
    <SessionContext value={value}>
      <IdleWatcher
        timeoutMs={PIN_IDLE_TIMEOUT_MS}
        sessionStartedAtMs={Date.parse(session.signedInAt)}
        onIdle={() => void lockStaff()}
      >
        {children}
        {session.roleKey === 'owner' && <OutboxMismatchNotice />}
      </IdleWatcher>
    </SessionContext>
  );
}
