import type { CorrectLineStaff } from '@meradin/wire/bills/serviceLine';
import { apiSend } from '../http/client';
import { newClientEventId } from '../write/clientEventId';

/** Who did a line of a sale after all. */
export const correctLineStaff = (
  orderId: string,
  lineId: string,
  change: Pick<CorrectLineStaff, 'staff' | 'reason'>,
  approval?: string,
) =>
  apiSend<unknown>(
    'POST',
    `/v1/orders/${encodeURIComponent(orderId)}/lines/${encodeURIComponent(lineId)}/staff`,
    { client_event_id: newClientEventId(), ...change },
    { approval },
  );
