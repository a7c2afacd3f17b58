import type { QrCode, QrCodeAnswer, QrCodeList, RotatedQrCode } from '@meradin/wire/tables/qrCodes';
import { apiFetch, apiSend } from '../http/client';

/** Online only: what the server refuses or doesn't answer is thrown, and nothing waits in the queue. */

export const fetchQRCodes = (outletId: string): Promise<QrCodeList> =>
  apiFetch<QrCodeList>(`/v1/qr-codes?outlet_id=${encodeURIComponent(outletId)}`, {
    revalidateBootReuse: true,
  });

/** A table that has a code keeps it. */
export const createQRCodeFor = async (
  client_event_id: string,
  table: { id: string; outlet_id: string },
): Promise<QrCode> => {
  const body = { client_event_id, outlet_id: table.outlet_id, table_id: table.id, mode: 'self_order' };
  return (await apiSend<QrCodeAnswer>('POST', '/v1/qr-codes', body)).qr_code;
};

/** Named after the waiter who carries it: another one of that name is refused. */
export const createWaiterQRCode = async (
  client_event_id: string,
  outlet_id: string,
  label: string,
): Promise<QrCode> => {
  const body = { client_event_id, outlet_id, mode: 'waiter', label };
  return (await apiSend<QrCodeAnswer>('POST', '/v1/qr-codes', body)).qr_code;
};

/** The old sign leads nowhere from now on. */
export const rotateQRCode = async (client_event_id: string, id: string): Promise<QrCode> =>
  (await apiSend<RotatedQrCode>('POST', `/v1/qr-codes/${encodeURIComponent(id)}/rotate`, { client_event_id }))
    .qr_code;

export const deactivateQRCode = (id: string): Promise<void> =>
  apiSend('DELETE', `/v1/qr-codes/${encodeURIComponent(id)}`);
