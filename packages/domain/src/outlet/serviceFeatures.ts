import { moduleState } from './moduleState.ts';
import type { Vertical } from './vertical.ts';

type Features = Parameters<typeof moduleState>[0];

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

/** Whoever takes a course pays for it by the month, like a member. */
export const kursusOn = memberOn;
/** Courses whose lessons stand in the timetable. */
export const kursusSlotsOn = (outlet: Features): boolean => kursusOn(outlet) && kelasOn(outlet);

type Shop = Features & { vertical?: Vertical };
const isShop = (outlet: Shop | null | undefined) => outlet?.vertical === 'retail';

export const preorderOn = (outlet: Shop | null | undefined): boolean =>
  isShop(outlet) && moduleState(outlet, 'pre_order') === 'on';

/** What was switched off stays within reach for as long as something of it is open. */
const within =
  (isOn: (outlet: Features) => boolean) =>
  (outlet: Features, open: number): boolean =>
    isOn(outlet) || open > 0;

export const titipanNavShown = within(titipanOn);
export const jadwalNavShown = within(bookingOn);
export const kelasNavShown = within(kelasOn);
export const checkinNavShown = within(memberOn);
export const paketUseShown = within(paketSesiOn);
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
