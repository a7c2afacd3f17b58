import { moduleState } from './moduleState.ts';
import type { Vertical } from './vertical.ts';

type Features =
  | { modules?: readonly string[] | null; left_open?: Readonly<Record<string, number>> | null }
  | null
  | undefined;

const switchedOn =
  (module: string) =>
  (outlet: Features): boolean =>
    moduleState(outlet, module) === 'on';

export const titipanOn = switchedOn('titipan');
export const bookingOn = switchedOn('booking');
export const antrianOn = switchedOn('antrian');
export const perKgOn = switchedOn('jual_per_kg');
export const paketSesiOn = switchedOn('paket_sesi');
export const memberOn = switchedOn('member_bulanan');
export const kelasOn = switchedOn('jadwal_kelas');
export const kartuStempelOn = switchedOn('kartu_stempel');
export const poinMemberOn = switchedOn('poin_member');
export const hiburanOn = switchedOn('pajak_hiburan');

/** Most who come are members, as at a gym. A barber may sell memberships, too. */
export const livesOnMembers = (outlet: Features): boolean => memberOn(outlet) && !antrianOn(outlet);

/** Whoever takes a course pays for it by the month, like a member. */
export const kursusOn = memberOn;
/** Courses whose lessons stand in the timetable. */
export const kursusSlotsOn = (outlet: Features): boolean => kursusOn(outlet) && kelasOn(outlet);

type Shop = Features & { vertical?: Vertical };
const isShop = (outlet: Shop | null | undefined) => outlet?.vertical === 'retail';

export const preorderOn = (outlet: Shop | null | undefined): boolean =>
  isShop(outlet) && moduleState(outlet, 'pre_order') === 'on';

/** What was switched off stays within reach for as long as something of it is open, by the outlet or by the till's own count. */
export const isWithinReach = (
  outlet: Features,
  module: string,
  open = outlet?.left_open?.[module] ?? 0,
): boolean => moduleState(outlet, module) === 'on' || open > 0;

const within =
  (module: string) =>
  (outlet: Features, open?: number): boolean =>
    isWithinReach(outlet, module, open);

export const titipanNavShown = within('titipan');
export const jadwalNavShown = within('booking');
export const kelasNavShown = within('jadwal_kelas');
export const checkinNavShown = within('member_bulanan');
export const paketUseShown = within('paket_sesi');
export const preorderBoardVisible = (outlet: Shop | null | undefined, open: number): boolean =>
  isShop(outlet) && (preorderOn(outlet) || open > 0);

/** How many packages still hold a session. */
export const liveLotCount = (
  lots: readonly { status: string; contents: readonly { sessions_left: number }[] }[] | null | undefined,
): number =>
  (lots ?? []).filter(
    ({ status, contents }) => status === 'active' && contents.some(({ sessions_left }) => sessions_left > 0),
  ).length;

/** How a business calls what people leave with it. */
export function titipanNavName(businessType: string | null | undefined): 'servis' | 'pesanan' | 'titipan' {
  if (businessType === 'penjahit') return 'pesanan';
  return /^(bengkel|servis)/.test(businessType ?? '') ? 'servis' : 'titipan';
}
