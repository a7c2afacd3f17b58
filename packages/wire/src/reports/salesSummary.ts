import Type, { type Static } from 'typebox';
import { Kept } from '../session/otp.ts';

/** Whether the owners get the sums of each day sent, and how. */
export const SalesSummaryStatus = Type.Object({
  /** Something sends them at all. */
  live: Type.Boolean(),
  daily_email: Type.Boolean(),
  daily_whatsapp: Type.Boolean(),
  ...Kept,
});
export type SalesSummaryStatus = Static<typeof SalesSummaryStatus>;

/** By which ways somebody gets them. Missing: there is no proven address or number, or the sums aren't for them. */
export const OwnSalesSummary = Type.Object({
  daily_email: Type.Optional(Type.Boolean()),
  daily_whatsapp: Type.Optional(Type.Boolean()),
});
export type OwnSalesSummary = Static<typeof OwnSalesSummary>;

export const ChangeOwnSalesSummary = Type.Object({
  ...OwnSalesSummary.properties,
  /** In which language they want to read them. */
  locale: Type.Optional(Type.String({ maxLength: 20 })),
});
export type ChangeOwnSalesSummary = Static<typeof ChangeOwnSalesSummary>;
