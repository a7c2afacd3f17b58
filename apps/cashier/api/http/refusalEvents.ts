import { getActiveTenant } from '../storage/activeTenant';
import type { ApiError } from './apiError';
import { apiErrorCode } from './errors';
import { refusedAnotherDevice } from './pairedDevice';
import type { PreparedRequest } from './request';
import {
  emitBusinessSuspended,
  emitDeviceRevoked,
  emitNoShift,
  emitNotUnderstood,
  emitOutletRefused,
  emitSessionExpired,
  emitStaffRemoved,
  emitStaffSessionExpired,
} from './sessionEvents';
import { chooseBearer, getKitchenToken, getSessionToken, isRetiredStaffToken } from './tokens';

/** A 401 may also mean a wrong PIN, which ends no session. */
export const ENDED_SESSION: readonly string[] = [
  'sign_in_required',
  'session_expired',
  'staff_session_expired',
  'device_session_expired',
];

/** Whoever takes or gives back money reads it, and then needs the way to a new shift. */
const NO_SHIFT: readonly string[] = [
  'no_shift_open',
  'shift_not_open',
  'no_open_shift_to_settle',
  'sale_needs_open_shift',
  'shift_already_closed',
  'booking_settle_needs_shift',
];

/** Tells when a refusal is about more than its request, unless it concerns a person, device or business of before. */
export function tellRefusal(
  { bearer, tenantId, options, method, path }: PreparedRequest,
  error: ApiError,
): void {
  const code = apiErrorCode(error) ?? '';
  if (code === 'invalid_request') emitNotUnderstood();
  if (bearer?.kind === 'kitchen') {
    const refused = code === 'device_revoked' || ENDED_SESSION.includes(code);
    if (refused && bearer.token === getKitchenToken()) emitDeviceRevoked();
    return;
  }
  if (ENDED_SESSION.includes(code)) {
    if (bearer?.kind === 'account' && bearer.token === getSessionToken()) emitSessionExpired();
    if (bearer?.kind === 'staff' && !isRetiredStaffToken(bearer.token)) emitStaffSessionExpired();
    return;
  }
  // The outbox also sends for businesses that the till has left.
  if (!tenantId || tenantId !== getActiveTenant()) return;
  if (code === 'business_suspended') emitBusinessSuspended();
  if (NO_SHIFT.includes(code)) emitNoShift();
  // The outbox may send with another bearer than the one that people work with.
  const isByWhoeverWorks = bearer?.token === chooseBearer()?.token;
  if (code === 'user_archived' && isByWhoeverWorks) emitStaffRemoved();
  if (code === 'outlet_not_accessible' && isByWhoeverWorks && method === 'GET') emitOutletRefused(path);
  if (
    code === 'device_revoked' &&
    !(typeof options.body === 'string' && refusedAnotherDevice(options.body))
  ) {
    emitDeviceRevoked();
  }
}
