import Type, { type Static } from 'typebox';
import { IdOf } from '../fields.ts';

export const BestSellersQuery = Type.Object({
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
});

/** What an outlet has sold most of in the last weeks, the best first. */
export const BestSellers = Type.Object({ item_ids: Type.Array(IdOf('items')) });
export type BestSellers = Static<typeof BestSellers>;
