import { taxPart } from '@meradin/domain/rental/price/timeTaxes';
import type { RentalSnapshot } from '@meradin/domain/rental/types';
import { emptyCart } from '../../cart/cart';
import { totalsOfPart } from '../../cart/useTotals';
import { playedTime } from './useBillDue';

/** As a bill asks for it, which is rounded as a whole. */
export const asPaid = (amount: number): number =>
  totalsOfPart({ ...emptyCart, order: [playedTime(amount)] }).totalRounded;

/** What an hour at this price comes to on the bill: the one sum that guests are told. */
export const paidHour = (terms: RentalSnapshot, perHour: number): number =>
  asPaid(taxPart(terms, terms.pajakHiburanBp, perHour).total);
