import { apiErrorCode } from '../api/http/errors';
import { slots } from './slots';

const ASKS = ['variance_requires_override', 'manager_override_required'];

/**
 * Whoever changes what the drawer should hold by more than the outlet lets pass needs a manager, as for the close, and so
 * does whoever lacks the right to take cash out. `what` tells the manager what it is about.
 */
export async function withManager<Result>(
  send: (approval?: string) => Promise<Result>,
  what: string,
): Promise<Result> {
  try {
    return await send();
  } catch (failure) {
    if (!ASKS.includes(apiErrorCode(failure) ?? '')) throw failure;
    const manager = await slots.askManager(what);
    if (!manager?.token) throw failure;
    return send(manager.token);
  }
}
