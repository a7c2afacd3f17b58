/*
 * Turns the state of the shared workplace search into one screen: a splash while it looks, a panel
 * with a retry when it failed, otherwise a choice. One business gets a plain outlet list, several
 * get cards and a sheet that asks before unsent work is dropped. The gate itself keeps only
 * whether that sheet is open. Choices, retries and discards go to the functions of findWorkplace,
 * which change the store, and the store then draws the gate again.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { LoadingSplash } from '../../kit/LoadingSplash';
import { pairingFailureCopy } from '../../shell/notices/pairingFailureCopy';
import { SignOutConfirmSheet } from '../SignOutConfirmSheet';
import { chooseWorkplace, discardLockedWork, findWorkplace, useWorkplaceSearch } from './findWorkplace';
import { OutletScreen } from './OutletScreen';
import { PairingOfflinePanel } from './PairingOfflinePanel';
import { WorkplaceScreen } from './WorkplaceScreen';
import { isChoosable } from './workplaces';

/** Until the device works for an outlet. */
export function WorkplaceGate({ onSignOut }: { onSignOut: () => void }) {
  const t = useT();
  const search = useWorkplaceSearch();
  const [asksDiscard, setAsksDiscard] = useState(false);
  if (search.kind === 'looking') return <LoadingSplash label={t('workplace.looking')} />;
  if (search.kind === 'failed') {
    return (
      <PairingOfflinePanel
        reason={search.reason}
        onRetry={() => void findWorkplace()}
        onSignOut={onSignOut}
      />
    );
  }

  // Both other kinds have returned above, so this is a 'pick' and has these fields.
  const { workplaces, errors, busyOutletId, lockedTenantId, unsentCount } = search;
  const [only] = workplaces;
  if (only && workplaces.length === 1) {
    // chooseWorkplace replaces `errors` with the one outlet that failed last, so the first value
    // is the only one.
    const [error] = Object.values(errors ?? {});
    const copy = error ? pairingFailureCopy(error) : null;
    return (
      <OutletScreen
        outlets={workplaces.filter(isChoosable).flatMap(({ outlets }) => outlets)}
        busy={busyOutletId !== undefined}
        message={copy ? t(copy.body, copy.code ? { code: copy.code } : undefined) : undefined}
        onSelect={(outletId) => void chooseWorkplace(only.tenant_id, outletId)}
        onSignOut={onSignOut}
      />
    );
  }
  // Empty while nothing is locked; the sheet below is rendered then too, but stays closed.
  const merchant = workplaces.find(({ tenant_id }) => tenant_id === lockedTenantId)?.tenant_name ?? '';
  const count = `${unsentCount}`;
  return (
    <>
      <WorkplaceScreen
        list={search}
        onPick={(tenantId, outletId) => void chooseWorkplace(tenantId, outletId)}
        onDiscardLocked={() => setAsksDiscard(true)}
        onSignOut={onSignOut}
      />
      <SignOutConfirmSheet
        open={asksDiscard}
        title={t('workplace.discardTitle')}
        body={t('workplace.discardBody', { count, merchant })}
        discardLabel={t('workplace.discardConfirm')}
        discardIcon="trash"
        safeFirst
        onDiscard={() => {
          // The sheet closes at once and doesn't wait for the removal, after which the store drops
          // the lock and the cards open.
          setAsksDiscard(false);
          void discardLockedWork();
        }}
        onCancel={() => setAsksDiscard(false)}
      />
    </>
  );
}
