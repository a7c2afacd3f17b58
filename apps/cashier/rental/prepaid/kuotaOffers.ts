import { percentOfFixedRate } from '@meradin/domain/rental/bill/fixedRate';
import type { RentalConfig, RentalKuotaProduct } from '@meradin/domain/rental/config';
import { prepaidPrice } from '@meradin/domain/rental/prepaid/price';
import type { RentalKuotaLot } from '@meradin/domain/rental/types';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { emptyCart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';

export interface PrepaidOffer {
  id: string;
  name: string;
  minutes: number;
  expiryDays: number | null;
  hours: Pick<RentalKuotaProduct, 'kelas_id' | 'window_days' | 'window_start_min' | 'window_end_min'>;
  /** As the member pays it, with the tax. */
  total: number;
}

/** What members can buy at an outlet: hours for units that it has. */
export function kuotaOffers(config: RentalConfig, outletId: string): PrepaidOffer[] {
  const rented = new Set(
    config.units.filter(({ outlet_id }) => outlet_id === outletId).map(({ kelas_id }) => kelas_id),
  );
  return config.kuota_products.flatMap((product) => {
    const { id, name, minutes, archived, kelas_id = '', expiry_days = null } = product;
    const price = archived || !rented.has(kelas_id) ? null : prepaidPrice(config, outletId, product);
    if (!price) return [];
    const line = {
      id,
      name,
      qty: 1,
      price: price.net,
      lineKind: 'time',
      taxCodeFixed: 'PAJAK_HIBURAN',
      taxRateFixed: percentOfFixedRate(price.taxRateFixed),
      taxAmountFixed: price.tax,
    };
    const { totalRounded: total } = getTotals({ ...emptyCart, orderType: 'takeaway', order: [line] });
    return { id, name, minutes, expiryDays: expiry_days, hours: product, total };
  });
}

/** The same hours as the price of a session reads them. */
export const lotForPrice = (lot: PrepaidLot): RentalKuotaLot => ({
  lotId: lot.lot_id,
  kelasId: lot.kelas_id,
  minutesRemaining: lot.minutes_left,
  valueRemaining: lot.value_left,
  windowDays: lot.window_days,
  windowStartMin: lot.window_start_min,
  windowEndMin: lot.window_end_min,
  crossing: lot.crossing,
});

export type LotStatus = 'active' | 'used' | 'expired' | 'reversed';

export function lotStatus(lot: PrepaidLot, nowSec: number): LotStatus {
  if (lot.reversed) return 'reversed';
  if (lot.expires_at !== null && lot.expires_at <= nowSec) return 'expired';
  return lot.minutes_left > 0 ? 'active' : 'used';
}

export const minutesLeft = (lots: readonly PrepaidLot[], nowSec: number): number =>
  lots
    .filter((lot) => lotStatus(lot, nowSec) === 'active')
    .reduce((sum, { minutes_left }) => sum + minutes_left, 0);
