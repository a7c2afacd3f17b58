/*
 * Covers which business types fit an outlet's vertical, which group an outlet falls into, and what
 * a search for a type finds. Types from the list and an owner's own words after a prefix go
 * through the same functions.
 */
import { expect, test } from 'vitest';
import { businessTypeFits, outletGroup } from './businessType.ts';
import { searchBusinessTypes } from './businessTypeTerms.ts';
import type { Vertical } from './vertical.ts';

// "toString:x" fails because only the table's own keys count as kinds, not inherited ones; "jasa:
// " fails because no word follows the prefix.
test.each<[string, Vertical, boolean]>([
  ['coffee_shop', 'fnb', true],
  ['coffee_shop', 'service', false],
  ['billiard', 'fnb', true],
  ['sewa:Panahan', 'fnb', true],
  ['sewa:Panahan', 'retail', false],
  ['lainnya:Toko lampu', 'retail', true],
  ['jasa: ', 'service', false],
  ['toString:x', 'fnb', false],
  ['x'.repeat(60), 'fnb', false],
])('%s for %s: %s', (type, vertical, fits) => expect(businessTypeFits(type, vertical)).toBe(fits));

test.each<[Vertical, string | undefined, string]>([
  ['fnb', undefined, 'fnb'],
  ['fnb', 'karaoke', 'hiburan'],
  ['fnb', 'sewa:Panahan', 'hiburan'],
  ['service', 'barbershop', 'service'],
])('an outlet of %s with the type %s belongs to %s', (vertical, business_type, group) =>
  expect(outletGroup({ vertical, business_type })).toBe(group),
);

// Slugs stand in for the shown names here. The order of the results is compared too, and passing
// "fnb" doesn't keep types of other verticals out.
test.each<[string, string[]]>([
  ['cukur', ['barbershop']],
  ['MOTOR servis', ['bengkel_motor']],
  ['kopi', ['coffee_shop', 'warkop_warmindo']],
  ['  ', []],
  ['kapal selam', []],
  ['catering', ['catering']],
  ['butcher', ['daging_ikan']],
  ['hotel kucing', ['penitipan_hewan']],
  ['studio musik', ['ruang_sewa']],
  ['flower shop', ['toko_bunga']],
  ['private tutor', ['kursus_les']],
  ['depot air', ['galon_gas']],
  ['petshop', ['pet_shop', 'pet_grooming']],
  ['sablon kaos', ['pakaian']],
  ['motorcycle wash', ['cuci_kendaraan']],
  ['photocopy', ['atk_fotokopi']],
  ['printing', ['atk_fotokopi']],
  ['hairdresser', ['barbershop', 'salon']],
  ['laundromat', ['laundry_kiloan']],
  ['tukang tambal ban', ['bengkel_motor', 'bengkel_mobil']],
])('somebody who looks for "%s" finds %s', (query, slugs) =>
  expect(searchBusinessTypes(query, (slug) => slug, 'fnb').map(({ slug }) => slug)).toEqual(slugs),
);

test('Chinese names are found by any part of them', () => {
  // Only one type gets a Chinese name, and the query is its second half, with no space to mark
  // where a word begins.
  const nameOf = (slug: string) => (slug === 'daging_ikan' ? '肉类海鲜' : slug);
  expect(searchBusinessTypes('海鲜', nameOf, 'fnb').map(({ slug }) => slug)).toEqual(['daging_ikan']);
});
