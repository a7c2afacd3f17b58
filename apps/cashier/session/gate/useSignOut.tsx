/*
 * Leads the account out, with a detour when work would be lost. A request first makes a plan from
 * the unsent entries, quarantined entries, unfinished carts and pending bookings of this till;
 * depending on it, the user gets the plain question or the sheet that explains what is in the way.
 * The choices in that sheet go through one runner, which holds the busy flag and turns the result
 * into a closed sheet, a new plan or a failure text.
 */
import { type ReactNode, useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { syncNow } from '../../api/outbox/drain';
import { listOwnQuarantineEntries, ownUnsentCount } from '../../api/outbox/queue/counts';
import { clearOwnQuarantine } from '../../api/outbox/refused/quarantine';
import { useT } from '../../i18n/I18nProvider';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { type BlockedSignOut, createSessionSignOut, planSignOut, type SignOutFrom } from '../signOutPlan';
import { discardFailedThenSignOut, type SignOutStep, syncFirst } from '../signOutSteps';
import { slots } from '../slots';
import { getStaffSession, lockStaff } from '../staffSession';
import { clearUnfinishedCarts, hasUnfinishedCarts } from '../workplace/unfinishedCarts';
import { leaveAccount } from './leaveAccount';
import { SignOutAskSheet } from './SignOutAskSheet';
import { SignOutBlockedSheet } from './SignOutBlockedSheet';
import type { BlockedStep } from './signOutBlocked';

const outletId = () => getPairing()?.outletId ?? '';

/**
 * Counts afresh at each call, so a plan holds only for the moment in which it was made.
 */
const plan = (from: SignOutFrom) =>
  planSignOut(
    { outletId: outletId(), from },
    {
      ownUnsentCount,
      listOwnQuarantineEntries,
      hasUnfinishedCarts,
      pendingBookingCount: (outlet) => slots.pendingBookingCount(getPairing()?.tenantId ?? '', outlet),
    },
  );

/** The sign-out of the account, from the gate or from the till. Draw `sheets` beside the button. */
export function useSignOut(from: 'gate' | 'till'): { signOut: () => void; sheets: ReactNode } {
  const t = useT();
  const isPhone = useIsPhone();
  const [asks, setAsks] = useState(false);
  // Plan and step live in one value, so there is no step without a plan; null closes the sheet.
  const [blocked, setBlocked] = useState<{ plan: BlockedSignOut; step: BlockedStep } | null>(null);
  const [busy, setBusy] = useState(false);
  const [statusText, setStatusText] = useState<string | null>(null);
  const inTill = from === 'till';

  const showBlocked = (next: BlockedSignOut) => {
    setStatusText(null);
    setBlocked({ plan: next, step: 'explain' });
  };
  const request = createSessionSignOut({
    plan,
    isPhone,
    showBlocked,
    showAsk: () => {
      setStatusText(null);
      setAsks(true);
    },
    signOut: leaveAccount,
  });
  // Does nothing once the sheet is closed, since null stays null.
  const goTo = (step: BlockedStep) => setBlocked((now) => now && { ...now, step });

  async function run(work: () => Promise<SignOutStep | undefined>) {
    setBusy(true);
    setStatusText(null);
    // A throw becomes an ordinary failed result, so busy is always taken back and the sheet stays
    // open for another try.
    const result = await work().catch((): SignOutStep => ({ kind: 'failed' }));
    setBusy(false);
    if (result?.kind === 'blocked') {
      showBlocked(result.plan);
      // Has to follow showBlocked, which clears the text. With 3 entries still unsent the sheet
      // shows the new plan and the failure; with 0 unsent only the new plan, as something else is
      // in the way.
      if (result.plan.unsent > 0) setStatusText(t('signOutBlocked.failed'));
    } else if (result?.kind === 'failed') setStatusText(t('signOutBlocked.failed'));
    else setBlocked(null);
  }
  // Handed over as a function, so that a step can plan anew after it has sent or discarded
  // something, rather than rely on the plan on show.
  const again = { plan: () => plan(from), signOut: leaveAccount };

  const sheets = (
    <>
      <SignOutAskSheet
        open={asks}
        busy={busy}
        onCancel={() => setAsks(false)}
        onConfirm={() => {
          setBusy(true);
          void leaveAccount();
        }}
        onSwitchStaff={inTill ? () => void lockStaff() : undefined}
      />
      {blocked && (
        <SignOutBlockedSheet
          {...blocked}
          inTill={inTill}
          busy={busy}
          statusText={statusText}
          onSyncFirst={() => void run(() => syncFirst({ ...again, sync: syncNow }))}
          onBack={() => setBlocked(null)}
          onDiscardFailed={() => goTo('pin')}
          onConfirmDiscard={() =>
            void run(() =>
              discardFailedThenSignOut(blocked.plan.failed, getStaffSession()?.staffName ?? '', {
                ...again,
                clearOwnQuarantine,
                log: (text) => console.info(text),
              }),
            )
          }
          onCancelDiscard={() => goTo('explain')}
          onLockPos={() => void lockStaff()}
          onDiscardCarts={() => goTo('confirmCarts')}
          onConfirmDiscardCarts={() =>
            void run(async () => {
              // The carts go first, while the pairing that names their outlet is still read; the
              // undefined result then closes the sheet.
              clearUnfinishedCarts(outletId());
              await leaveAccount();
              return undefined;
            })
          }
        />
      )}
    </>
  );
  return { signOut: () => void request(from), sheets };
}
