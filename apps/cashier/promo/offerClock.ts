import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { offerClock as clockAmong } from '@meradin/domain/promo/offerClock';
import type { OutletClock } from '@meradin/domain/schedule/businessDay';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { peekCachedOutlets } from '../api/outlet/outlets';

/** Among the outlets of this business. */
export const offerClock = (outletIds: readonly string[]): OutletClock =>
  clockAmong(peekCachedOutlets() ?? [], outletIds);

export const clockOfOffer = ({ conditions }: Pick<Promotion, 'conditions'>): OutletClock =>
  offerClock(readConditions(conditions).outletIds);
