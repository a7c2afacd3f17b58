import { RentalPriceError, type RentalPriceResult, type RentalTaxPart } from '../types.ts';

/** The part of a bill that rental time takes at one entertainment tax rate. */
export interface RentalTimeLine {
  kind: 'package' | 'open';
  bp: number;
  /** Before service charge and tax. */
  subtotal: number;
  service?: number;
  tax: number;
  inclusive: boolean;
}

export interface RentalTimeLineOptions {
  isPackage: boolean;
  /** The tax rate the session started with. */
  bp0: number;
  inclusive: boolean;
}

export function rentalTimeLines(price: RentalPriceResult, options: RentalTimeLineOptions): RentalTimeLine[] {
  const { isPackage, bp0, inclusive } = options;
  checkMoney(price.openByBp.flatMap(({ amount, tax }) => [amount, tax]));
  const lines: RentalTimeLine[] = price.openByBp
    .filter(({ amount }) => amount !== 0)
    .map((part) => ({
      kind: 'open',
      bp: part.bp,
      subtotal: rentalPartNet(part),
      ...serviceOf(part.service),
      tax: part.tax,
      inclusive,
    }));
  if (isPackage && price.packagePart)
    return [packageLine(price, price.packagePart.timeShare, options), ...lines];
  if (lines.length > 0 || price.billedMinutes <= 0) return lines;
  // Time billed at nothing still shows on the bill.
  return [{ kind: 'open', bp: bp0, subtotal: 0, tax: 0, inclusive }];
}

export function rentalPartNet({ total, service, tax }: RentalTaxPart): number {
  return total - service - tax;
}

/**
 * Package and open time of one rate are taxed together. The package's line is that sum less the open line,
 * so that the lines add up to the tax charged whatever the rounding.
 */
function packageLine(
  price: RentalPriceResult,
  timeShare: number,
  { bp0, inclusive }: RentalTimeLineOptions,
): RentalTimeLine {
  checkMoney([timeShare]);
  const open = price.openByBp.find(({ bp }) => bp === bp0) ?? {
    bp: bp0,
    amount: 0,
    service: 0,
    tax: 0,
    total: 0,
  };
  const service = price.openByBp.reduce((left, part) => left - part.service, price.serviceCharge);
  const taxed = price.taxes.find(({ bp }) => bp === bp0);
  const net = taxed ? taxed.base - service - open.service : timeShare + open.amount;
  return {
    kind: 'package',
    bp: bp0,
    subtotal: net - rentalPartNet(open),
    ...serviceOf(service),
    tax: (taxed?.amount ?? 0) - open.tax,
    inclusive,
  };
}

function serviceOf(service: number): { service?: number } {
  return service === 0 ? {} : { service };
}

function checkMoney(amounts: readonly number[]): void {
  if (amounts.some((amount) => amount < 0)) throw new RentalPriceError('rental_config_invalid');
}
