import Type, { type Static } from 'typebox';

/** Whether the owner gets the sums of each day sent, and how. */
export const SalesSummaryStatus = Type.Object({
  /** Something sends them at all. */
  live: Type.Boolean(),
  daily_email: Type.Boolean(),
  daily_whatsapp: Type.Boolean(),
});
export type SalesSummaryStatus = Static<typeof SalesSummaryStatus>;
