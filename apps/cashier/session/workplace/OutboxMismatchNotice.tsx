import type { Workplace } from '@meradin/wire/me';
import { useEffect, useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { foreignQueuedCount, outboxOwnerTenantId } from '../../api/outbox/owner';
import { discardForeignQueued } from '../../api/outbox/removal';
import { useT } from '../../i18n/I18nProvider';
import { SignOutConfirmSheet } from '../SignOutConfirmSheet';
import { mismatchHeldNote, mismatchKeepHintKey, routeTillEntry } from './outboxMismatch';
import { fetchWorkplaces } from './workplaces';

/** Since the start, so that nobody is told with each PIN. */
const told = new Set<string>();

function waitingElsewhere() {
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
  const [workplaces, setWorkplaces] = useState<Workplace[] | null>(null);
  useEffect(() => {
    if (!waiting) return;
    let isGone = false;
    fetchWorkplaces().then(
      (list) => !isGone && setWorkplaces(list),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [waiting]);
  if (!waiting) return null;

  const { tenant, owner, count } = waiting;
  const note = mismatchHeldNote(owner, workplaces);
  const close = () => {
    told.add(tenant);
    setWaiting(null);
  };
  return (
    <SignOutConfirmSheet
      open
      pending={count}
      title={t('outboxMismatch.title')}
      body={[t('outboxMismatch.body', { count }), note && t(`outboxMismatch.note.${note}`)]
        .filter(Boolean)
        .join(' ')}
      discardLabel={t('outboxMismatch.discard')}
      discardIcon="trash"
      onDiscard={() => {
        close();
        void discardForeignQueued(tenant);
      }}
      onKeepQueue={close}
      keepQueueHint={t(mismatchKeepHintKey(note), { count })}
    />
  );
}
