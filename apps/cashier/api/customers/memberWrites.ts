import { apiSend } from '../http/client';
import { OPEN_MEMBER_WRITES_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { createOpenPayments } from '../write/openPayments';

/** A change of what a member has, of which nobody has learned yet whether it was booked. */
export interface MemberWrite {
  clientEventId: string;
  customerId: string;
  /** The end of its path. */
  action: 'stored-value/adjust' | 'stored-value/cash-out' | 'stored-value/void' | 'points';
  body: Record<string, unknown>;
  /** What it moves, for people to recognise it by. */
  amount: number;
}

const writes = createOpenPayments<MemberWrite>(OPEN_MEMBER_WRITES_KEY, ({ customerId }) => customerId);
export const subscribeMemberWrites = writes.subscribe;
export const openWriteOf = writes.of;
export const useOpenMemberWrites = writes.useAll;

/** An open one goes out again in the place of any other. `approval` is the token of the manager who agreed. */
export const writeForMember = <Answer>(
  wanted: Omit<MemberWrite, 'clientEventId'>,
  approval?: string,
): Promise<Answer> =>
  writes.pay(
    { clientEventId: newClientEventId(), ...wanted },
    ({ clientEventId: client_event_id, customerId, action, body }) =>
      apiSend<Answer>(
        'POST',
        `/v1/customers/${encodeURIComponent(customerId)}/${action}`,
        { ...body, client_event_id },
        { approval },
      ),
  );

/** Asks again for what is open. True once it is booked, false when nothing came of it; rejects while nobody knows. */
export async function settleMemberWrite(customerId: string): Promise<boolean> {
  const write = openWriteOf(customerId);
  if (!write) return false;
  try {
    await writeForMember(write);
    return true;
  } catch (error) {
    if (openWriteOf(customerId)) throw error;
    return false;
  }
}
