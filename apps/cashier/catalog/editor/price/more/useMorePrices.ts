import { newClientEventId } from '../../../../api/write/clientEventId';
import { useTyped } from '../../editorStore';
import type { TypedChannel } from './channelForm';
import type { PriceChannel } from './priceChannels';

export interface TierForm {
  sizeId: string;
  /** A delivery goes by the prices of the place itself. */
  channel: Exclude<PriceChannel, 'delivery'> | '';
  minQty: string;
  price: string;
  eventId: string;
}

export interface PlanForm {
  sizeId: string;
  price: string;
  /** Days from today on the outlet's calendar. */
  day: number;
  /** Digits, such as "0600". */
  time: string;
  eventId: string;
}

/** The sheet that is open over the prices, with what is typed in it. */
export type MorePrices =
  | { sheet: 'channels'; form?: TypedChannel }
  | { sheet: 'several'; form: TierForm }
  | { sheet: 'planned'; form: PlanForm };

export const newTier = (sizeId: string): TierForm => ({
  sizeId,
  channel: '',
  minQty: '',
  price: '',
  eventId: newClientEventId(),
});
export const newPlan = (sizeId: string): PlanForm => ({
  sizeId,
  price: '',
  day: 1,
  time: '0600',
  eventId: newClientEventId(),
});

export function useMorePrices() {
  const [open, setOpen] = useTyped<MorePrices>('morePrices');
  return { open, setOpen, close: () => setOpen(undefined) };
}
