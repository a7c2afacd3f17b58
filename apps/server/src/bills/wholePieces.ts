import type { BillLine } from '@meradin/wire/bills/bills';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { OrderItemRow } from './rows.ts';

/** A thousandth of a cup would be a bill that looks like a sale. Out of a queue it has happened. */
export function refuseFractions({ db, isFromQueue }: BusinessCall, lines: readonly BillLine[]): void {
  const isWeighed = ({ item_id }: BillLine) => item_id && db.find(items, item_id)?.kind === 'weight';
  const cut = lines.find((line) => !Number.isInteger(line.quantity) && !isWeighed(line));
  if (cut && !isFromQueue) refuse(422, 'quantity_fraction');
}

/** Half of ten sessions would be ten sessions each. */
const SOLD_WHOLE = ['paket', 'member'];

export function refuseCutOf({ db, isFromQueue }: BusinessCall, { item_id }: OrderItemRow): void {
  const kind = db.find(items, item_id)?.kind;
  if (kind && SOLD_WHOLE.includes(kind) && !isFromQueue) refuse(422, 'quantity_fraction');
}

/** The same for a part of what stands on a bill. What guests have divided already isn't whole any more. */
export function refuseFractionOf({ isFromQueue }: BusinessCall, line: OrderItemRow, units: number): void {
  const isByPiece = !line.weight_unit_label && Number.isInteger(line.quantity);
  if (isByPiece && !Number.isInteger(units) && !isFromQueue) refuse(422, 'quantity_fraction');
}
