import { SALES_PLATFORMS } from '../outlet/salesPlatforms.ts';
import { isShopVertical, type Vertical } from '../outlet/vertical.ts';
import { isAvailableNow, type SellingTimes } from './availability.ts';

/** The ways in which an outlet can offer an item or not. */
export const ALL_OUTLET_CHANNELS = ['dine_in', 'takeaway', 'qr_menu', ...SALES_PLATFORMS] as const;
export type OutletChannelName = (typeof ALL_OUTLET_CHANNELS)[number];

interface Switched {
  outlet_channels?: readonly { outlet_id: string; channel: string; is_active: boolean }[] | null;
}

interface Offer {
  outletId?: string | null;
  /** All of them have to be on; none: any of them will do. */
  channels?: readonly OutletChannelName[];
  /** How far the outlet is ahead of UTC. */
  utcOffsetMin?: number;
}

/** Whether an outlet offers an item at that moment. What is sold out stays in sight, marked. */
export function isOffered(
  item: SellingTimes & Switched,
  now: Date,
  { outletId, channels = [], utcOffsetMin }: Offer,
): boolean {
  const isOn = (channel?: OutletChannelName) => isVisibleOnOutletChannel(item, outletId, channel);
  return (channels.length > 0 ? channels.every(isOn) : isOn()) && isSoldAt(item, now, utcOffsetMin);
}

const STEP_MS = 15 * 60_000;
const WEEK_MS = 7 * 86_400_000;

/** From when on an item is offered that isn't now: within a week, or as its next dates begin. */
export function nextOffered(item: SellingTimes & Switched, now: Date, offer: Offer): Date | undefined {
  const first = Math.ceil(now.getTime() / STEP_MS) * STEP_MS;
  const soon = Array.from({ length: WEEK_MS / STEP_MS + 1 }, (_, step) => first + step * STEP_MS);
  const later = (item.availability_periods ?? [])
    .map(({ starts_at }) => Date.parse(starts_at))
    .filter((start) => start > now.getTime())
    .sort((a, b) => a - b);
  const next = [...soon, ...later].find((at) => isOffered(item, new Date(at), offer));
  return next === undefined ? undefined : new Date(next);
}

function isSoldAt(item: SellingTimes, now: Date, utcOffsetMin?: number): boolean {
  const times = { ignoreTempOut: true, utcOffsetMin };
  const { availability_windows, ...others } = item;
  if (!isAvailableNow(others, now, times)) return false;
  if (!availability_windows?.length) return true;
  // Windows go by the clock of the device, and this one may stand anywhere.
  const away = utcOffsetMin === undefined ? 0 : utcOffsetMin + now.getTimezoneOffset();
  return isAvailableNow({ availability_windows }, new Date(now.getTime() + away * 60_000), times);
}

/** Whether an outlet sells the item at all: for everything that offers it without knowing the hour. */
export const isSoldAtOutlet = (item: Switched, outlet: SellingOutlet | null | undefined): boolean =>
  isVisibleOnOutletChannel(item, outlet?.id, tillChannel(outlet?.vertical));

interface SellingOutlet {
  id: string;
  vertical?: Vertical | null;
}

/** Shops have one switch, which shows an item at the till; a café's grid shows what any channel offers. */
export const tillChannel = (vertical?: Vertical | null): OutletChannelName | undefined =>
  isShopVertical(vertical) ? 'dine_in' : undefined;

/** Whether the till of an outlet shows the item. */
export function isVisibleOnOutletChannel(
  { outlet_channels }: Switched,
  outletId?: string | null,
  channel?: OutletChannelName | null,
): boolean {
  if (!outlet_channels?.length || !outletId) return true;
  const outlet = outletId.toLowerCase();
  const switches = outlet_channels.filter(({ outlet_id }) => outlet_id.toLowerCase() === outlet);
  if (switches.length === 0) return true;
  const of = (name: OutletChannelName) => switches.filter((each) => each.channel === name);
  const isOff = (name: OutletChannelName) => of(name).some(({ is_active }) => is_active === false);
  if (channel) return !isOff(channel);
  // An outlet that never decided about the youngest platform doesn't sell there.
  return !ALL_OUTLET_CHANNELS.every(
    (name) => isOff(name) || (name === 'shopeefood' && of(name).length === 0),
  );
}
