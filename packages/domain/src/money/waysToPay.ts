type WayGroup = 'cash' | 'qris' | 'edc_card' | 'ewallet' | 'transfer' | 'voucher' | 'saldo' | 'bon';

interface Way {
  /** The tile under which it is offered. */
  group: WayGroup;
  order: number;
  /** Money that comes in with the sale, or none: it was given to the guest, came ahead, or is still owed. */
  is: 'money' | 'given' | 'ahead' | 'owed';
  /** What the cashier has to see by themselves before it counts. */
  seen?: 'card' | 'money';
  /** The server settles it: it takes a connection, and nobody has to compare it. */
  byServer?: true;
  /** Offered only while somebody processes it, which nobody does for this server yet. */
  gated?: true;
  /** Its money names the sale: no payment is moved to or from it. */
  stays?: true;
  /** An outlet's own way can run on it: somebody looks whether its money has come, and nothing else tells. */
  rail?: true;
  /** Whether an outlet that has chosen nothing yet takes it. Without a word it isn't even among those that are off. */
  usual?: boolean;
}

/** Every way to pay a sale, and all that is asked of one: whoever needs a list of them takes it from here. */
export const WAYS_TO_PAY = {
  cash: { group: 'cash', order: 100, is: 'money', usual: true },
  qris: { group: 'qris', order: 200, is: 'money', seen: 'money', usual: true },
  qris_static: { group: 'qris', order: 210, is: 'money', seen: 'money', rail: true, usual: false },
  qris_dynamic: { group: 'qris', order: 220, is: 'money', seen: 'money', byServer: true, usual: false },
  edc_card: { group: 'edc_card', order: 300, is: 'money', seen: 'card', usual: true },
  manual_edc: { group: 'edc_card', order: 310, is: 'money', seen: 'card', rail: true, usual: false },
  gopay: { group: 'ewallet', order: 400, is: 'money', seen: 'money', usual: true },
  ovo: { group: 'ewallet', order: 410, is: 'money', seen: 'money', usual: true },
  dana: { group: 'ewallet', order: 420, is: 'money', seen: 'money', usual: true },
  shopeepay: { group: 'ewallet', order: 430, is: 'money', seen: 'money', usual: true },
  linkaja: { group: 'ewallet', order: 440, is: 'money', seen: 'money', usual: true },
  alipay: { group: 'ewallet', order: 450, is: 'money', seen: 'money', gated: true },
  va: { group: 'transfer', order: 500, is: 'money', seen: 'money', stays: true, usual: true },
  manual_transfer: { group: 'transfer', order: 510, is: 'money', seen: 'money', rail: true, usual: true },
  voucher: { group: 'voucher', order: 600, is: 'given', usual: false },
  loyalty_points: { group: 'voucher', order: 610, is: 'given' },
  stamp_card_reward: { group: 'voucher', order: 620, is: 'given' },
  stored_value: { group: 'saldo', order: 700, is: 'ahead', byServer: true, gated: true },
  tab: { group: 'bon', order: 800, is: 'owed' },
} as const satisfies Record<string, Way>;

export type WayToPay = keyof typeof WAYS_TO_PAY;

const BY_NAME: ReadonlyMap<string, Way> = new Map(Object.entries<Way>(WAYS_TO_PAY));

/** By name, in the order in which they are shown. */
export const waysThat = (are: (way: Way) => boolean): string[] =>
  [...BY_NAME].filter(([, way]) => are(way)).map(([name]) => name);

/** Nothing for a platform, and for a name that only another version knows. */
export const knownWay = (name: string): Way | undefined => BY_NAME.get(name);

/** Whoever stands at the till has seen this money come. */
export const isSeenMoney = ({ is, byServer, gated }: Way): boolean => is === 'money' && !byServer && !gated;

/** What a cashier may call money that came by a code: people pay it from any wallet, and read that name on their phone. */
export function isCalledCode(name: string): boolean {
  const group = knownWay(name)?.group;
  return group === 'qris' || group === 'ewallet';
}

/** What an outlet's own ways run on. */
export const OWN_RAILS = waysThat(({ rail }) => rail === true);
