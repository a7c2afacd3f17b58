import {
  decideLineCancel,
  type LineApprovalFacts,
  type LineCancelDecision,
  type LineCancelSettings,
  lineCancelStarted,
} from '@meradin/domain/access/lineCancel';
import type { RoleKey } from '@meradin/domain/access/roles';
import type { CartLine } from '../../order/cartLine';

/** The parts of a package, which are cancelled with it. */
export const componentsOf = (order: readonly CartLine[], { id, localId }: CartLine): CartLine[] =>
  order.filter(
    (line) => line.parentServerLineId === id || (localId !== undefined && line.parentLocalId === localId),
  );

/** A package has begun with the first of its parts. */
export const cancelFacts = (
  line: CartLine,
  order: readonly CartLine[],
  usesKds: boolean,
): LineApprovalFacts => ({
  usesKds,
  started: [line, ...componentsOf(order, line)].some((part) => lineCancelStarted({ usesKds, line: part })),
});

/** @param onPhone There the kitchen locks nothing while the business hasn't decided about cooked dishes: a reason is enough. */
export const decideCancel = (
  { usesKds, started }: LineApprovalFacts,
  role: RoleKey,
  settings: LineCancelSettings,
  onPhone = false,
): LineCancelDecision =>
  decideLineCancel({
    line: { kitchenState: started ? 'preparing' : 'pending' },
    role,
    settings,
    usesKds,
    unconfiguredKitchenLock: !onPhone,
  });

/** Why a line stays. */
export const lockedLineToastKey = ({ why }: Extract<LineCancelDecision, { kind: 'locked' }>): string =>
  why === 'denied' ? 'toast.lineCancelDenied' : 'toast.kitchenProcessedNotRemovable';

/** What is weighed, or belongs to a package, is cancelled as a whole. Of two packages one may go, with its parts. */
export const isDivisible = (line: CartLine): boolean =>
  line.qty > 1 && !line.qtyUnitLabel && !line.parentServerLineId;

/** A line that was sent, and what it takes to cancel it. */
export interface LineToCancel {
  line: CartLine;
  decision: Exclude<LineCancelDecision, { kind: 'locked' }>;
  /** What the server has refused before. */
  refused?: { qty: number; reason: string };
}
