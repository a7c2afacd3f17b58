/** What a player adds to what stands on the bill. */
export interface PlayerTime {
  orderId: string;
  /** Played past the tickets, with what was asked for before. */
  overtime: number;
}

/** What is due of an open bill; `withTime` says it with so much played time added, rounded as a whole. */
export interface BillDue {
  (orderId: string): number;
  withTime: (orderId: string, time: number) => number;
  /** What its guests have paid too much. */
  back: (orderId: string) => number;
  /** Of players who pay together. */
  ofPlayers: (players: readonly PlayerTime[]) => number;
}
