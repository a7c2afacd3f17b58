import type { Agreed } from './titipanBlock.ts';

/** As a till tells it, or as it is kept. */
type Told = { [Field in keyof Agreed]?: Agreed[Field] | undefined } & Pick<Agreed, 'bags' | 'ready_at'>;

/** All that is kept as the customer agreed to it: told by the server, or by a till that still waits for it. */
export const agreedOf = (told: Told): { [Field in keyof Required<Agreed>]: Agreed[Field] } => ({
  bags: told.bags,
  ready_at: told.ready_at,
  notes: told.notes?.trim() ?? '',
  pay_timing: told.pay_timing ?? 'pickup',
  ref_label: told.ref_label?.trim() || null,
  item_desc: told.item_desc?.trim() || null,
  dp_agreed_minor: told.dp_agreed_minor,
  pindahan: told.pindahan,
  legacy_number: told.legacy_number?.trim() || null,
});
