/** Indonesia's three, west to east, with their minutes ahead of UTC. None of them knows summer time. */
const ZONES = { 'Asia/Jakarta': 420, 'Asia/Makassar': 480, 'Asia/Jayapura': 540 } as const;
export type OutletZone = keyof typeof ZONES;
export const OUTLET_ZONES = Object.keys(ZONES) as readonly OutletZone[];

/** As everybody there calls them, in whichever language. */
export const ZONE_NAMES: Record<OutletZone, string> = {
  'Asia/Jakarta': 'WIB',
  'Asia/Makassar': 'WITA',
  'Asia/Jayapura': 'WIT',
};

export const zoneOffsetMin = (zone: string | undefined): number | undefined =>
  OUTLET_ZONES.some((known) => known === zone) ? ZONES[zone as OutletZone] : undefined;

/** Undefined for devices that are set to another country, whose clock says nothing of the outlet. */
export function outletZoneOf(deviceZone: string | undefined): OutletZone | undefined {
  if (deviceZone === 'Asia/Pontianak') return 'Asia/Jakarta';
  return OUTLET_ZONES.find((known) => known === deviceZone);
}

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));
const AFTER_CLOSING_MIN = 120;

/** When the day of a place should end that closes after midnight: the last guests belong to the evening before. */
export function proposedDayEnd(hours: { opens: string; closes: string }): string | undefined {
  const { opens } = hours;
  // Many write midnight like that.
  const closes = hours.closes === '23:59' ? '00:00' : hours.closes;
  if (!opens || !closes || minutesOf(closes) >= minutesOf(opens)) return undefined;
  const end = Math.min(minutesOf(closes) + AFTER_CLOSING_MIN, minutesOf(opens));
  return `${String(Math.floor(end / 60)).padStart(2, '0')}:${String(end % 60).padStart(2, '0')}`;
}
