/*
 * Checks how an outlet's modules, its kind and its counts of open things decide what is shown,
 * along with the count of live packages and the name for things left at a business.
 */
import { expect, test } from 'vitest';
import {
  kelasNavShown,
  kursusSlotsOn,
  liveLotCount,
  preorderBoardVisible,
  preorderOn,
  titipanNavName,
} from './serviceFeatures.ts';

test('what was switched off stays within reach while something of it is open', () => {
  expect(kelasNavShown({ modules: ['jadwal_kelas'] }, 0)).toBe(true);
  // The second argument is the caller's own count, which is used instead of `left_open`.
  expect(kelasNavShown({ modules: [] }, 2)).toBe(true);
  expect(kelasNavShown({ modules: [] }, 0)).toBe(false);
  // Without a list of modules the state is 'unknown', which doesn't count as on.
  expect(kelasNavShown({}, 0)).toBe(false);
  // With no count given, the outlet's `left_open` is read under the same module; the next case has
  // an entry for another module, which counts as 0.
  expect(kelasNavShown({ modules: [], left_open: { jadwal_kelas: 2 } })).toBe(true);
  expect(kelasNavShown({ modules: [], left_open: { booking: 2 } })).toBe(false);
});

test('courses have lessons in the timetable where memberships and classes are both on', () => {
  expect(kursusSlotsOn({ modules: ['member_bulanan'] })).toBe(false);
  expect(kursusSlotsOn({ modules: ['member_bulanan', 'jadwal_kelas'] })).toBe(true);
});

test('only shops take preorders', () => {
  expect(preorderOn({ vertical: 'retail', modules: ['pre_order'] })).toBe(true);
  expect(preorderOn({ vertical: 'service', modules: ['pre_order'] })).toBe(false);
  // The kind of outlet is asked first, so three open preorders change nothing for a service.
  expect(preorderBoardVisible({ vertical: 'service', modules: [] }, 3)).toBe(false);
  expect(preorderBoardVisible({ vertical: 'retail', modules: [] }, 3)).toBe(true);
});

test('a package counts while a session is left in it', () => {
  const lot = (status: string, ...left: number[]) => ({
    status,
    contents: left.map((sessions_left) => ({ sessions_left })),
  });
  // The first counts by its second content. The next is used up, and the last is refunded,
  // whatever is left in it.
  expect(liveLotCount([lot('active', 0, 2), lot('active', 0), lot('refunded', 5)])).toBe(1);
  expect(liveLotCount(undefined)).toBe(0);
});

// 'penjahit' must match in full, which is why 'penjahit_rumahan' gets the general name; the repair
// trades match by how their slug begins.
test.each([
  ['bengkel_motor', 'servis'],
  ['servis_hp', 'servis'],
  ['penjahit', 'pesanan'],
  ['penjahit_rumahan', 'titipan'],
  [undefined, 'titipan'],
])('%s calls what people leave there "%s"', (type, name) => {
  expect(titipanNavName(type)).toBe(name);
});
