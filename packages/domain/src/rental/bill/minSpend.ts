import { applyExclusiveTax, extractInclusiveTax } from '../../money/percent.ts';

export interface RentalMinSpendInput {
  activeSeconds: number;
  /** "hour" for a minimum on each started hour; else one for the session. */
  basis: string;
  amount: number;
  /** The minimum counts amounts with their tax. */
  nett: boolean;
  timeNet: number;
  timeTax: number;
  fnbNet: number;
  fnbTax: number;
  pajakHiburanBp: number;
}

export interface RentalMinSpendShortfall {
  required: number;
  counted: number;
  shortfallNet: number;
  shortfallTax: number;
  shortfallGross: number;
}

/** What a session still lacks to its category's minimum spend. */
export function rentalMinSpendShortfall(input: RentalMinSpendInput): RentalMinSpendShortfall {
  const { amount, nett, timeNet, timeTax, fnbNet, fnbTax } = input;
  const hours = input.basis === 'hour' ? Math.max(1, Math.ceil(input.activeSeconds / 3600)) : 1;
  const required = amount * hours;
  const counted = timeNet + fnbNet + (nett ? timeTax + fnbTax : 0);
  const shortfall = Math.max(0, required - counted);
  const { base, tax, total } = (nett ? extractInclusiveTax : applyExclusiveTax)(
    shortfall,
    input.pajakHiburanBp,
    'half_up',
  );
  return { required, counted, shortfallNet: base, shortfallTax: tax, shortfallGross: total };
}
