/*
 * Joins a state row with its outlet's settings into the few fields that identify goods on a
 * receipt.
 */
import type { ReceiptGoods } from '@meradin/wire/payment/receipts';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Db } from '../core/store/store.ts';
import type { TitipanStateRow } from './rows.ts';
import { titipanSettings } from './titipanSettings.ts';

/** By what goods are found again, on receipts and among the sales. */
export function receiptGoods(db: Db, state: TitipanStateRow): ReceiptGoods {
  const settings = db.find(titipanSettings, state.outlet_id)?.settings;
  const { ref_field, ref_field_label }: TitipanSettings = settings ?? {};
  const { nota_number, ref_label, item_desc, picked_up_by } = state;
  // Empty texts become undefined, and the name of the reference field goes along only when there
  // is a reference to name.
  return {
    nota_number,
    ref_label: ref_label || undefined,
    item_desc: item_desc || undefined,
    picked_up_by,
    ...(ref_label && { ref_field, ref_field_label }),
  };
}
