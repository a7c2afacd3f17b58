/** What happened at an outlet within a shift or on some days. */
export interface Trade {
  outletId: string;
  from: string;
  /** Not included. */
  until: string;
  /** The bills that count as sold in it. */
  orderIds: readonly string[];
}

/** As queries ask for it. */
export const tradeParams = ({ outletId, from, until, orderIds }: Trade) => ({
  outlet: outletId,
  from,
  until,
  orders: JSON.stringify(orderIds),
});
