import type { NewOrder } from '@meradin/wire/bills/orders';
import type { BusinessCall } from '../core/call.ts';
import { asHeard } from '../core/then.ts';
import { changeState, type TitipanStateRow } from '../titipan/rows.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';

/** So long customers have where the shop keeps deposits and names no other term. */
const FORFEIT_DAYS = 30;

/** The customer agrees to the rules that their till knows; later ones are for later orders. */
export function keepTerms(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  state: TitipanStateRow,
  { visit_id, outlet_id }: Pick<NewOrder, 'visit_id' | 'outlet_id'>,
): TitipanStateRow {
  if (state.kind !== 'preorder') return state;
  const settings = asHeard(db, titipanSettings, outlet_id)?.settings;
  return changeState(db, state, now, {
    visit_id,
    ...(settings?.dp_forfeit_enabled === true && {
      dp_forfeit_days: Number(settings.dp_forfeit_days ?? FORFEIT_DAYS),
    }),
  });
}
