/*
 * Warns once per business that the outbox still holds sales of another one, and lets them be kept
 * or deleted. What is waiting is worked out when the notice mounts; after that, the choice runs
 * from the first sheet either straight to `close` or through the manager's PIN. Both ends go
 * through `close`, which records the business in the shared `told` set.
 */
import { useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { foreignQueuedCount, outboxOwnerTenantId } from '../../api/outbox/queue/owner';
import { discardForeignQueued } from '../../api/outbox/queue/removal';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ManagerPinSheet } from '../approval/ManagerPinSheet';
import { useManagers } from '../approval/useManagers';
import { SignOutConfirmSheet } from '../SignOutConfirmSheet';
import { mismatchHeldNote, mismatchKeepHintKey, routeTillEntry } from './outboxMismatch';
import { useHeldOwnerAccess } from './useHeldOwnerAccess';

/** Since the start, so that nobody is told with each PIN. */
const told = new Set<string>();

interface Waiting {
  tenant: string;
  owner: string | null;
  count: number;
}

/**
 * Null means there is nothing to show: no pairing, already told, or a route other than 'mismatch'.
 * `told` is looked at first, so the queue isn't counted again for a business that has had its
 * answer.
 */
function waitingElsewhere(): Waiting | null {
  const tenant = getPairing()?.tenantId ?? null;
  if (!tenant || told.has(tenant)) return null;
  const owner = outboxOwnerTenantId();
  const { route, count } = routeTillEntry({ foreignCount: foreignQueuedCount(tenant), owner }, tenant);
  return route === 'mismatch' ? { tenant, owner, count } : null;
}

/** Tells the owner that sales of another business wait on this device. They may stay: they go out by themselves. */
export function OutboxMismatchNotice() {
  const t = useT();
  const [waiting, setWaiting] = useState(waitingElsewhere);
  const [discards, setDiscards] = useState(false);
  // Has to stand before the early return, as hooks must run in the same order on each render. The
  // flag tells it whether there is anything to look up.
  const access = useHeldOwnerAccess(waiting !== null);
  if (!waiting) return null;

  const { tenant, owner, count } = waiting;
  const note = mismatchHeldNote(owner, access);
  const close = () => {
    // Marked on closing and not on showing: a notice that unmounts without an answer comes back at
    // the next mount.
    told.add(tenant);
    setWaiting(null);
  };
  return (
    <>
      <SignOutConfirmSheet
        open={!discards}
        title={t('outboxMismatch.title')}
        body={[t('outboxMismatch.body', { count }), note && t(`outboxMismatch.note.${note}`)]
          .filter(Boolean)
          .join(' ')}
        discardLabel={t('outboxMismatch.discard')}
        discardIcon="trash"
        onDiscard={() => setDiscards(true)}
        onKeepQueue={close}
        keepQueueHint={t(mismatchKeepHintKey(note), { count })}
      />
      {discards && <DiscardSheet {...waiting} onBack={() => setDiscards(false)} onDiscarded={close} />}
    </>
  );
}

/** It may be another business's takings: nobody deletes them with one touch. */
function DiscardSheet(props: Waiting & { onBack: () => void; onDiscarded: () => void }) {
  const t = useT();
  const managers = useManagers();
  return (
    <ManagerPinSheet
      open
      danger
      icon={I.Trash}
      title={t('outboxMismatch.discardTitleTpl', { n: props.count })}
      hint={t('outboxMismatch.discardBody')}
      confirmLabel={t('outboxMismatch.discard')}
      managers={managers}
      outletId={getPairing()?.outletId ?? ''}
      onCancel={props.onBack}
      onAccepted={async () => {
        // Waits for the deletion before closing. If it fails, the business isn't marked as told.
        // The tenant is the one the count was made for, not one read afresh.
        await discardForeignQueued(props.tenant);
        props.onDiscarded();
      }}
    />
  );
}
