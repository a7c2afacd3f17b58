import {
  NewQrCode,
  QrCodeAnswer,
  QrCodeList,
  QrCodeQuery,
  RotatedQrCode,
  RotateQrCode,
} from '@meradin/wire/tables/qrCodes';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { newReceiptToken } from '../payment/receiptLinks.ts';
import { type QrCodeRow, qrCodes } from './qrCodeRows.ts';
import { floorTables } from './tables.ts';

const who = { can: 'settings.tables.manage' } as const;

export const qrCodeRoutes = resource('qr_codes', (route) => {
  route.get(
    '/v1/qr-codes',
    {
      who: { everybody: 'Whoever is at a till may put a new sign on a table.' },
      query: QrCodeQuery,
      answer: QrCodeList,
    },
    ({ db, query, settings, can }) => ({
      codes: db
        .list(qrCodes, { outlet_id: db.get(outlets, query.outlet_id).id, is_active: true })
        // Orders count for the waiter whose code it is: no colleague may use it.
        .filter(({ mode }) => mode !== 'waiter' || can('settings.tables.manage')),
      menu_url: `${settings.url}/m/qr`,
    }),
  );

  route.post('/v1/qr-codes', { who, body: NewQrCode, answer: QrCodeAnswer }, ({ db, body }) => {
    const { id: outlet_id } = db.get(outlets, body.outlet_id);
    const table_id = body.mode === 'self_order' ? tableHere(db, body.table_id, outlet_id) : null;
    const label = table_id ? null : labelFor(db, outlet_id, body.label);
    // A second code would leave an old sign valid of which nobody knows.
    const known = table_id && db.first(qrCodes, { table_id, is_active: true });
    return { qr_code: known || newCode(db, { outlet_id, mode: body.mode, table_id, label }) };
  });

  route.post(
    '/v1/qr-codes/:qr_code_id/rotate',
    { who, body: RotateQrCode, answer: RotatedQrCode },
    ({ db, params }) => {
      const { outlet_id, mode, table_id, label } = activeCode(db, params.qr_code_id);
      db.update(qrCodes, params.qr_code_id, { is_active: false });
      const qr_code = newCode(db, { outlet_id, mode, table_id, label });
      return { qr_code, new_id: qr_code.id };
    },
  );

  route.delete('/v1/qr-codes/:qr_code_id', { who }, ({ db, params }) => {
    db.update(qrCodes, params.qr_code_id, { is_active: false });
  });
});

const newCode = (db: Db, code: Pick<QrCodeRow, 'outlet_id' | 'mode' | 'table_id' | 'label'>): QrCodeRow =>
  db.insert(qrCodes, { ...code, token: newReceiptToken(), is_active: true });

/** One that was replaced meanwhile must not bring forth another. */
function activeCode(db: Db, id: string): QrCodeRow {
  const code = db.get(qrCodes, id);
  return code.is_active ? code : refuse(422, 'qr_code_replaced');
}

function tableHere(db: Db, id: string | undefined, outlet_id: string): string {
  const table = db.find(floorTables, id);
  return table?.outlet_id === outlet_id && !table.archived_at ? table.id : refuse(422, 'table_unknown');
}

/** Kitchen slips name the waiter by it. */
function labelFor(db: Db, outlet_id: string, typed = ''): string {
  const label = typed.trim();
  if (!label) refuse(422, 'waiter_label_required');
  const isTaken = db
    .list(qrCodes, { outlet_id, mode: 'waiter', is_active: true })
    .some((code) => code.label?.toLowerCase() === label.toLowerCase());
  return isTaken ? refuse(422, 'waiter_label_taken') : label;
}
