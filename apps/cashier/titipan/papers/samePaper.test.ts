import type { OpenedOrder } from '@meradin/wire/bills/orders';
import type { Agreed } from '@meradin/wire/titipan/titipanBlock';
import { expect, test } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { openShop } from '../../api/outbox/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { rowFromOpen } from '../board/goods';
import { titipanSlip } from './titipanSlip';

const server = await startTillServer();

const AGREED: { [Field in keyof Required<Agreed>]: Agreed[Field] } = {
  bags: 3,
  ready_at: '2026-03-21T03:00:00.000Z',
  notes: ' Tanpa pemutih ',
  pay_timing: 'deposit',
  ref_label: ' B 1234 XY ',
  item_desc: 'Vario hitam ',
  dp_agreed_minor: 5_000,
  pindahan: true,
  legacy_number: ' 0815 ',
};
const LEAST = { bags: 1, ready_at: '2026-03-20T03:00:00.000Z', pay_timing: 'pickup' as const };

test.each([{}, ...Object.entries(AGREED).map(([field, value]) => ({ [field]: value }))])(
  'what was agreed on, %j, stands on the same paper with and without a connection',
  async (agreed) => {
    const shop = await openShop(server);
    const till = await shop.startTill();
    const outlet = shop.db.update(outlets, shop.outletId, { modules: ['titipan'] });
    const titipan = {
      device_id: shop.deviceId,
      nota_letter: 'A',
      nota_seq: 17,
      customer_name: 'Bu Rina',
      customer_phone: '081234567890',
      ...LEAST,
      ...agreed,
    };
    const body = { ...shop.aBill().body, customer_name: 'Bu Rina', titipan };
    const { titipan: told } = await till.apiSend<OpenedOrder>('POST', '/v1/orders', body);
    const waiting = rowFromOpen(body, { id: told!.order_id, at: told!.created_at }, new Map());
    const [field = 'bags'] = Object.keys(agreed) as (keyof Agreed)[];
    expect(waiting[field]).toEqual(told![field]);
    const about = { outlet, settings: { ref_field: 'plate' }, lang: 'ID' } as const;
    expect(titipanSlip(waiting, about)).toEqual(titipanSlip(told!, about));
  },
);
