import type { NewUser, User } from '@meradin/wire/team/users';
import { apiSend } from '../http/client';
import { apiErrorCode, isNotFromApi } from '../http/errors';
import { projectUser, type StaffMember } from './staff';

export interface NewStaff {
  displayName: string;
  role: NonNullable<NewUser['role']>;
  /** The first PIN. */
  pin: string;
  outletId?: string;
  outletIds?: string[];
  email?: string;
  phoneE164?: string;
  /** By which the server knows a repeated write. */
  clientEventId?: string;
}

/** `code` is the server's word for its refusal, or "network" when the person may well exist now. */
export class StaffCreateError extends Error {
  override name = 'StaffCreateError';
  constructor(
    readonly code: string,
    options?: ErrorOptions,
  ) {
    super(code, options);
  }
}

/** The list of the staff gets the new person with its next load. */
export async function createStaff(staff: NewStaff): Promise<StaffMember> {
  const { outletIds = [], clientEventId } = staff;
  const outletId = outletIds[0] ?? staff.outletId;
  const email = staff.email?.trim().toLowerCase();
  const phone = staff.phoneE164?.trim();
  const body: NewUser = {
    display_name: staff.displayName.trim(),
    role: staff.role,
    pin: staff.pin,
    ...(outletId && { outlet_id: outletId }),
    ...(outletIds.length > 0 && { outlet_ids: outletIds }),
    ...(email && { email }),
    ...(phone && { phone_e164: phone }),
    ...(clientEventId && { client_event_id: clientEventId }),
  };
  try {
    const user = await apiSend<User>('POST', '/v1/users', body);
    return projectUser(user);
  } catch (cause) {
    throw new StaffCreateError(refusalOf(cause), { cause });
  }
}

function refusalOf(error: unknown): string {
  const { status = 0 } = error as { status?: number };
  const isRefusal = !isNotFromApi(error) && status >= 400 && status < 500 && status !== 408;
  return isRefusal ? (apiErrorCode(error) ?? 'conflict') : 'network';
}
