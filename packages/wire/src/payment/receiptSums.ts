import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { Names } from '../catalog/items.ts';
import type { ApiReceipt } from './receipts.ts';

export interface ReceiptPromo {
  names: Names;
  amount: number;
}

export interface ReceiptTax {
  label: string;
  amount: number;
  isWithin?: boolean;
}

/** What a receipt's lines come to, and what makes its total of that. */
export interface ReceiptSums {
  subtotal: number;
  promotions?: readonly ReceiptPromo[];
  discount: number;
  /** Where the business has one for it. */
  discountName?: string;
  /** The label is a tax's code, or text that is ready to print. Those within add nothing to the total. */
  taxLines: readonly ReceiptTax[];
  serviceCharge?: number;
  tip?: number;
  deliveryFee?: number;
  roundingAdjustment?: number;
}

type Kept = Pick<
  ApiReceipt,
  | 'subtotal'
  | 'discount_total'
  | 'promo_totals'
  | 'tax_lines'
  | 'service_charge_total'
  | 'tip_amount'
  | 'delivery_fee_minor'
  | 'rounding_adjustment'
>;

/** As the server has kept them. */
export function sumsOf({ promo_totals: told, ...kept }: Kept): ReceiptSums {
  const charges = {
    serviceCharge: kept.service_charge_total,
    tip: kept.tip_amount,
    deliveryFee: kept.delivery_fee_minor,
    roundingAdjustment: kept.rounding_adjustment,
  };
  // Bills from before nobody kept it have only the sums without tax.
  if (!told)
    return { ...charges, subtotal: kept.subtotal, discount: kept.discount_total, taxLines: kept.tax_lines };
  return {
    ...charges,
    subtotal: told.subtotal_minor,
    promotions: told.promotions.map(({ name_localized: names, amount_gross_minor: amount }) => ({
      names,
      amount,
    })),
    discount: told.manual_discount_minor,
    discountName: told.manual_discount_name,
    taxLines: told.taxes.map(({ code: label, amount_minor: amount, included }) => ({
      label,
      amount,
      ...(included && { isWithin: true }),
    })),
  };
}

type Row = readonly [label: string, amount: number];

/** How a paper, screen or page calls each of them. */
interface ChargeNames {
  discount: string;
  service: string;
  /** Those that come on top, as rows of their own. */
  taxes: readonly Row[];
  tip: string;
  delivery: string;
  rounding: string;
}

/** The rows between subtotal and total, in the order of their names, for each copy of a receipt. */
export function chargeRows(sums: ReceiptSums, locale: string, names: ChargeNames): Row[] {
  const offers = (sums.promotions ?? []).map(
    (offer): Row => [pickLocalized(offer.names, locale, 'Promo'), -offer.amount],
  );
  const rows: Record<keyof ChargeNames, readonly Row[]> = {
    discount: [[sums.discountName ?? names.discount, -sums.discount]],
    service: [[names.service, sums.serviceCharge ?? 0]],
    taxes: names.taxes,
    tip: [[names.tip, sums.tip ?? 0]],
    delivery: [[names.delivery, sums.deliveryFee ?? 0]],
    rounding: [[names.rounding, sums.roundingAdjustment ?? 0]],
  };
  const order = Object.keys(names) as (keyof ChargeNames)[];
  return [...offers, ...order.flatMap((charge) => rows[charge])].filter(([, amount]) => amount !== 0);
}
