import { isSparedPpn, percentBp } from '@meradin/domain/bill/outletCharges';
import type { TaxBasis } from '@meradin/domain/catalog/margin';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ItemDraft } from '../itemDraft';

export type TaxSettings = Pick<
  ItemDraft,
  'taxInclusiveMode' | 'applyPpn' | 'applyPb1' | 'applyPpnBm' | 'applyServiceCharge'
>;

const TAXES = [
  { code: 'PPN', label: 'PPN', flag: 'applyPpn', rate: 'ppn_rate' },
  { code: 'PB1', label: 'PB1', flag: 'applyPb1', rate: 'pb1_rate' },
  { code: 'PPN_BM', label: 'PPnBM', flag: 'applyPpnBm', rate: 'ppn_bm_rate' },
] as const;

export interface Tax {
  /** As bills call it. */
  code: string;
  label: string;
  flag: (typeof TAXES)[number]['flag'];
  bp: number;
}

/** The taxes that the outlet has to do with. Restaurant tax is for food that is served. */
export const taxesOf = (outlet: Outlet | undefined, vertical: Vertical): Tax[] =>
  TAXES.map(({ rate, ...tax }) => ({ ...tax, bp: percentBp(outlet?.[rate]) })).filter(
    ({ label, bp }) => bp > 0 && (label !== 'PB1' || vertical === 'fnb'),
  );

const isSpared = ({ code }: Tax, draft: Pick<TaxSettings, 'applyPb1'>, outlet: Outlet | undefined) =>
  code === 'PPN' && isSparedPpn(outlet, draft.applyPb1);

export const bearsTax = (tax: Tax, draft: TaxSettings, outlet: Outlet | undefined): boolean =>
  draft[tax.flag] && !isSpared(tax, draft, outlet);

/** What changes when somebody switches it: where a meal bears PB1 or PPN, one takes the other's place. */
export const withTax = (
  tax: Tax,
  on: boolean,
  draft: TaxSettings,
  outlet: Outlet | undefined,
): Partial<TaxSettings> => ({
  [tax.flag]: on,
  ...(on && isSpared(tax, draft, outlet) && { applyPb1: false }),
});

/** `isInclusiveByDefault`: what the business does where an item says nothing. */
export const taxBasisOf = (
  draft: TaxSettings,
  vertical: Vertical,
  outlet: Outlet | undefined,
  isInclusiveByDefault: boolean,
): TaxBasis => ({
  inclusive:
    draft.taxInclusiveMode === 'inherit' ? isInclusiveByDefault : draft.taxInclusiveMode === 'inclusive',
  ratesBp: taxesOf(outlet, vertical)
    .filter((tax) => bearsTax(tax, draft, outlet))
    .map(({ bp }) => bp),
  known: [outlet?.ppn_rate, outlet?.pb1_rate, outlet?.ppn_bm_rate].some((rate) => rate !== undefined),
});
