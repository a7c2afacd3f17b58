import { owedChanges } from '../reports/owedGoods.ts';
import type { Happened, Source } from './happened.ts';

/** Who fetched goods without paying for all of them owes the rest. It doesn't lower what others have paid ahead. */
export const leftUnpaid: Source = {
  type: 'sale_closed',
  events: ['owed'],
  read: (db, span) =>
    owedChanges(db, span).map(
      ({ day, outlet_id, order_number: description, owed: amount }): Happened => ({
        day,
        outlet_id,
        description,
        event: 'owed.goods',
        amount,
        ...(amount < 0 && { type: 'kasbon_settled' }),
      }),
    ),
};
