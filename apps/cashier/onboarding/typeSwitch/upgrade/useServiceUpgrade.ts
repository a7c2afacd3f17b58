import type { ServiceUpgradeAnswer } from '@meradin/wire/onboarding/serviceUpgrade';
import { useEffect, useReducer, useRef, useState } from 'react';
import { fetchServiceUpgrade, postServiceUpgrade } from '../../../api/onboarding/serviceUpgrade';
import { outboxOwnerTenantId, queuedCountOf } from '../../../api/outbox/queue/owner';
import { newClientEventId } from '../../../api/write/clientEventId';
import { initialUpgrade, reduceUpgrade, type UpgradeEvent } from './upgradeState';

export const UPGRADE_SLOW_MS = 30_000;

/** Sales of this business that only this device knows. */
async function unsentCount(): Promise<number> {
  try {
    const owner = await outboxOwnerTenantId();
    return owner ? await queuedCountOf(owner) : 0;
  } catch {
    return 0;
  }
}

/**
 * Makes an outlet that has sold already a service. `onDone` is called once: with what has changed, or with null when it
 * is one already.
 */
export function useServiceUpgrade(props: {
  outletId: string;
  type: string;
  onDone: (result: ServiceUpgradeAnswer | null) => Promise<void> | void;
}) {
  const { outletId, type } = props;
  const [state, dispatch] = useReducer(reduceUpgrade, initialUpgrade);
  // Sent again after a lost answer, it changes nothing twice.
  const [client_event_id] = useState(newClientEventId);
  const isGone = useRef(false);
  const isDone = useRef(false);
  const isBusy = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);
  const tell = (event: UpgradeEvent) => {
    if (!isGone.current) dispatch(event);
  };
  const finish = async (result: ServiceUpgradeAnswer | null) => {
    if (isDone.current) return;
    isDone.current = true;
    await props.onDone(result);
  };

  const isLoading = state.phase === 'loading';
  // biome-ignore lint/correctness/useExhaustiveDependencies: only somebody who asks again loads it anew
  useEffect(() => {
    if (!isLoading) return;
    let isOld = false;
    fetchServiceUpgrade(outletId, type).then(
      (preview) => {
        if (isOld) return;
        tell({ type: 'loaded', preview });
        if (preview.already_service && !isGone.current) void finish(null);
      },
      (error) => !isOld && tell({ type: 'loadFailed', error }),
    );
    return () => {
      isOld = true;
    };
  }, [isLoading, outletId, type]);

  const confirm = async () => {
    if (state.phase !== 'form' || isBusy.current) return;
    const { eligible, business_type, expected_version } = state.preview;
    if (!eligible || !business_type) return;
    isBusy.current = true;
    try {
      const n = await unsentCount();
      if (isGone.current) return;
      if (n > 0) return tell({ type: 'outbox', n });
      tell({ type: 'saving' });
      const slow = setTimeout(() => tell({ type: 'slow' }), UPGRADE_SLOW_MS);
      try {
        const result = await postServiceUpgrade(outletId, {
          business_type,
          expected_version,
          client_event_id,
        });
        // Nobody can close the sheet meanwhile, yet the settings are drawn anew for the new kind of business.
        await finish(result);
        tell({ type: 'result', result });
      } catch (error) {
        tell({ type: 'refused', error });
      } finally {
        clearTimeout(slow);
      }
    } finally {
      isBusy.current = false;
    }
  };
  const reload = () => tell({ type: 'reload' });
  return { state, confirm, reload };
}
