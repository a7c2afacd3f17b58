import Type, { type Static } from 'typebox';
import { Amount, Id, IdOf, Money, Nullable, Time } from '../fields.ts';

/** One opening of an outlet's cash drawer, with what has come in since. */
export const CashDrawer = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  opening_balance_minor: Amount,
  opened_at: Time,
  cash_sales_since_open_minor: Money,
  /** Cash that was put in or taken out beside the sales. */
  cash_adjustments_since_open_minor: Money,
  closed_at: Nullable(Time),
  counted_closing_minor: Nullable(Amount),
  notes: Type.String(),
});
export type CashDrawer = Static<typeof CashDrawer>;

export const ActiveDrawerQuery = Type.Object({ outlet_id: IdOf('outlets') });
/** Null while the outlet has no open drawer. */
export const ActiveDrawer = Type.Object({ cash_drawer: Nullable(CashDrawer) });
export type ActiveDrawer = Static<typeof ActiveDrawer>;
export const ChangedDrawer = Type.Object({ cash_drawer: CashDrawer });

export const OpenDrawer = Type.Object({ outlet_id: IdOf('outlets'), opening_balance_minor: Amount });
export const CloseDrawer = Type.Object({
  counted_closing_minor: Amount,
  notes: Type.String({ maxLength: 2000 }),
});
