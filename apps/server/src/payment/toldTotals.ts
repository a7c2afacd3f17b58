import { ratedTax } from '@meradin/domain/bill/ratedTax';
import type { PromoTotals } from '@meradin/wire/payment/receipts';
import type { OrderRow } from '../bills/rows.ts';

/** The sums as the guest was told them, by the rates that the bill was worked out with, whatever the outlet charges today. */
export const toldTotals = ({ promo_totals: told, terms }: OrderRow): PromoTotals | undefined =>
  told && {
    ...told,
    taxes: told.taxes.map((tax) => ({ ...tax, code: ratedTax(tax.code, terms.tax_rates_charged) })),
  };
