import Type, { type Static } from 'typebox';
import { IdOf, Money } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

export const SalesForecastQuery = Type.Object({
  /** Today and the days after it. */
  horizon_days: Type.Optional(Type.Integer({ minimum: 1, maximum: 31 })),
  lookback_days: Type.Optional(Type.Integer({ minimum: 21, maximum: 90 })),
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});
/** The money that is likely to come in. Days of which too little is known are missing. */
export const SalesForecast = Type.Object({
  days: Type.Array(Type.Object({ date: Day, expected_minor: Money })),
});
export type SalesForecast = Static<typeof SalesForecast>;
