import { apiErrorCode } from '../api/http/errors';
import type { WriteOptions } from '../api/http/request';
import { askManager } from '../session/approval/askManager';

/**
 * To keep a unit that is rented by the hour takes a right of its own. Whoever lacks it asks a manager; when nobody
 * agrees, it was refused.
 */
export async function asManager<T>(name: string, send: (request: WriteOptions) => Promise<T>): Promise<T> {
  try {
    return await send({});
  } catch (error) {
    if (apiErrorCode(error) !== 'manager_override_required') throw error;
    const question = { subtitle: name, capability: 'rental.booking.manage', requireOnline: true } as const;
    const approval = await askManager(question);
    if (!approval) throw error;
    return send({ approval: approval.token });
  }
}
