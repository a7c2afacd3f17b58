import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { aLine } from '../testing/bills.ts';

/** Ten trainings for 1.000.000, good for three months. Whoever gives them back leaves a tenth of what is left. */
export function aPackage(db: Db) {
  const untaxed = { apply_ppn: false, apply_pb1: false, apply_service_charge: false, is_sellable: true };
  const add = (name: string, unit_price_minor: number, more: { kind: string; paket?: object }) => {
    const item = { name_localized: { 'id-ID': name }, unit_price_minor, ...untaxed, ...more };
    const { id } = addItem(db, item as never);
    db.insert(itemVariants, { item_id: id, unit_price_minor });
    return id;
  };
  const training = add('PT', 125_000, { kind: 'service' });
  const contents = [{ item_id: training, sessions: 10, normal_price_minor: 125_000 }];
  const rules = { use_scope: 'any_outlet', transfer: 'manager_pin', refund: 'remaining_minus_fee' };
  const paket = { contents, valid_months: 3, rules: { ...rules, refund_fee_bp: 1_000 } };
  const ten = add('10 PT', 1_000_000, { kind: 'paket', paket });

  const of = (item_id: string, more: Partial<BillLine> = {}) =>
    aLine({ item_id, is_open_item: false, open_name: undefined, ...more });
  return {
    training,
    ten,
    of,
    thePackage: () => of(ten, { unit_price_minor: 1_000_000, local_id: 'ten' }),
    aUse: (by: object) =>
      of(training, {
        unit_price_minor: 0,
        paket_use: {
          content_item_id: training,
          client_event_id: randomUUID(),
          used_at: new Date().toISOString(),
          ...by,
        },
      }),
  };
}
