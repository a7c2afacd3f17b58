import { type CashMovement, recordTillMovementOrQueue } from '../../../api/shift/recordTillMovement';
import { newClientEventId } from '../../../api/write/clientEventId';

type Counted = Required<Pick<CashMovement, 'shiftId' | 'actorUserId' | 'counted' | 'reason'>>;

/**
 * Whoever has counted blind knows the difference from now on, and may close at another till, which has never heard of
 * this count: it stays in the list of the shift. Nobody waits for that, nor is asked for anything.
 */
export function tellBlindCount(about: Counted): void {
  const look = { clientEventId: newClientEventId(), type: 'no_sale', amount: 0 } as const;
  recordTillMovementOrQueue({ ...about, ...look }).catch((error: unknown) =>
    console.warn('close shift: the list of the shift has no blind count', error),
  );
}
