import { matchVertical, type Vertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { typeTips } from '../api/outlet/typeSetups';
import { getTillOutlet, useTillOutlet } from '../api/outlet/useTillOutlet';
import type { OrderType } from './orderType';

/** How the till of a café differs from that of a shop: its parts read it here instead of asking what the outlet is. */
export interface TillKind {
  /** How things can be sold. In cafés the settings leave some out. */
  orderTypes: readonly OrderType[];
  /** Within a shift the next customer is served like the last one; otherwise by the first type. */
  keepsType: boolean;
  /** Orders go to a kitchen round by round, and may be paid later, by several guests. */
  hasRounds: boolean;
  /** Guests may give something on top. */
  takesTips: boolean;
  /** Whoever brings goods has to know where to, before they are paid. */
  needsAddress: boolean;
  /** Many goods in sight at once, in tiles without pictures. */
  hasLowTiles: boolean;
  /**
   * Where the outlet doesn't sell past its stock, only whoever answers for the count does. In cafés anybody who has it in
   * their hands may, once they have read that it is out.
   */
  capsStock: boolean;
  /** Goods have codes, and a scanner is at hand. */
  scans: boolean;
  /** Each line names who does the work, and lives on it. */
  hasPeople: boolean;
}

const CAFE: TillKind = {
  orderTypes: ['dinein', 'takeaway', 'delivery'],
  keepsType: true,
  hasRounds: true,
  takesTips: true,
  needsAddress: false,
  hasLowTiles: false,
  capsStock: false,
  scans: false,
  hasPeople: false,
};

const SHOP: TillKind = {
  orderTypes: ['retail', 'wholesale', 'delivery'],
  keepsType: false,
  hasRounds: false,
  takesTips: false,
  needsAddress: true,
  hasLowTiles: true,
  capsStock: true,
  scans: true,
  hasPeople: false,
};

/** Services have one price list, and nothing to bring. */
const SERVICE: TillKind = { ...SHOP, orderTypes: ['retail'], takesTips: true, hasPeople: true };

const KINDS = { fnb: CAFE, retail: SHOP, service: SERVICE };

/** Until the outlet is known, the till is a café's. */
export const tillKindFor = (vertical: Vertical | undefined): TillKind =>
  matchVertical(vertical ?? 'fnb', KINDS);

/** Nobody tips whoever mends a car. */
export const takesTips = (outlet: Pick<Outlet, 'vertical' | 'business_type'> | undefined): boolean =>
  tillKindFor(outlet?.vertical).takesTips &&
  (outlet?.vertical !== 'service' || typeTips(outlet.business_type));

export const useTillKind = (): TillKind => tillKindFor(useTillOutlet()?.vertical);
export const getTillKind = (): TillKind => tillKindFor(getTillOutlet()?.vertical);
