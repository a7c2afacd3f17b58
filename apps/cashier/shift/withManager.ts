import { apiErrorCode } from '../api/http/errors';
import type { Translate } from '../i18n/translate';
import { slots } from './slots';

/** Whoever changes what the drawer should hold by more than the outlet lets pass needs a manager, as for the close. */
export async function withManager<Result>(
  t: Translate,
  send: (approval?: string) => Promise<Result>,
): Promise<Result> {
  try {
    return await send();
  } catch (failure) {
    if (apiErrorCode(failure) !== 'variance_requires_override') throw failure;
    const manager = await slots.askManager(t('error.code.varianceRequiresOverride'));
    if (!manager?.token) throw failure;
    return send(manager.token);
  }
}
