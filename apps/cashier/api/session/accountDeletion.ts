import type { DeletionPreview } from '@meradin/wire/session/accountDeletion';
import { apiFetch, apiFetchRaw } from '../http/client';
import { apiErrorCode, errorStatus, isNotFromApi } from '../http/errors';
import { writeRequest } from '../http/request';

export type DeletionFailure = 'current_pin_wrong' | 'pin_required' | 'rate_limited' | 'network' | 'refused';

/** What goes and what stays. */
export const fetchDeletionPreview = (): Promise<DeletionPreview> =>
  apiFetch('/v1/users/me/deletion-preview', { revalidateBootReuse: true });

/** Of whoever works the till. Fails with a `DeletionFailure` as its message. */
export async function deleteOwnAccount({ pin }: { pin: string }): Promise<void> {
  try {
    await apiFetchRaw('/v1/users/me/delete', writeRequest('POST', { pin }, { sessionScoped: true }));
  } catch (cause) {
    throw new Error(failureOf(cause), { cause });
  }
}

function failureOf(error: unknown): DeletionFailure {
  const code = apiErrorCode(error);
  if (code === 'current_pin_wrong' || code === 'pin_required') return code;
  const status = errorStatus(error);
  if (status === 429) return 'rate_limited';
  return isNotFromApi(error) || status === null || status >= 500 ? 'network' : 'refused';
}
