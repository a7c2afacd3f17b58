import type { NewUser, User } from '@meradin/wire/team/users';
import { apiErrorCode, isNotFromApi } from '../http/errors';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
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
  const { outletIds = [], clientEventId, displayName, role, pin, outletId, email, phoneE164 } = staff;
  const body = {
    displayName: displayName.trim(),
    role,
    pin,
    outletId: outletIds[0] ?? outletId,
    outletIds,
    email: email?.trim().toLowerCase(),
    phoneE164: phoneE164?.trim(),
  };
  try {
    const entry = { kind: 'createStaff', ...newWrite(clientEventId), localUserId: '', body } as const;
    const user = await sendWrite<User>(entry);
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
