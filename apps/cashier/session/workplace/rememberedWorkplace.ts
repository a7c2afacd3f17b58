/*
 * Keeps the last chosen business and outlet as one JSON string under a single key, so a new choice
 * replaces the former. Saving and loading don't throw: a failed write is only logged, and an
 * unreadable entry counts as no choice.
 */
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';

export const WORKPLACE_KEY = 'meradin.cashier.workplace.v1';

export interface WorkplaceChoice {
  tenantId: string;
  outletId: string;
}

/** Where the device worked last: an account that signs in again isn't asked a second time. */
export function rememberWorkplace(tenantId: string, outletId: string): void {
  try {
    setStringSync(WORKPLACE_KEY, JSON.stringify({ tenantId, outletId }));
  } catch (error) {
    console.warn('workplace: the next sign-in asks for it again', error);
  }
}

export const forgetWorkplace = (): void => deleteSync(WORKPLACE_KEY);

export function loadRememberedWorkplace(): WorkplaceChoice | null {
  try {
    // With nothing stored, '{}' leaves both ids undefined, and the check below answers null.
    const { tenantId, outletId } = JSON.parse(getStringSync(WORKPLACE_KEY) ?? '{}');
    // Both ids must be strings that aren't empty; half a choice is no choice.
    const isComplete = [tenantId, outletId].every((id) => typeof id === 'string' && id);
    return isComplete ? { tenantId, outletId } : null;
  } catch {
    return null;
  }
}
