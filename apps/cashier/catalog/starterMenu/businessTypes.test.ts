/*
 * Checks that the list of business types agrees with the three things that depend on it: the
 * translated names, the sections that group the services, and the starter packs. A type, label,
 * section entry or pack that is added or renamed on one side alone makes it fail.
 */
import { BUSINESS_TYPES } from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey, JASA_TYPE_GROUPS } from '@meradin/domain/outlet/businessTypeNames';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { BUSINESS_PACKS } from './packs/allPacks';

test('types, their names, the sections of services and the starter lists name the same kinds', () => {
  const slugs = BUSINESS_TYPES.map(({ slug }) => slug);
  expect(new Set(slugs).size).toBe(slugs.length);
  // A label that translates to its own key counts as missing. Comparing the filtered list with an
  // empty one makes a failure print the slugs concerned.
  expect(
    slugs.filter((slug) => translate(businessTypeLabelKey(slug), 'ID') === businessTypeLabelKey(slug)),
  ).toEqual([]);
  const services = BUSINESS_TYPES.filter(({ group }) => group === 'service').map(({ slug }) => slug);
  // Both sides are sorted, so order doesn't matter, but repeats do: a service that stands in two
  // sections fails just like one that stands in none.
  expect(JASA_TYPE_GROUPS.flatMap((section) => section.slugs).sort()).toEqual(services.sort());
  const packs = new Map(BUSINESS_PACKS.map((pack) => [pack.slug, pack.vertical]));
  // Comparing pairs puts the pack's slug into the failure message. A pack that doesn't exist
  // yields undefined as its vertical and fails here too.
  for (const { pack, vertical } of BUSINESS_TYPES)
    if (pack) expect([pack, packs.get(pack)]).toEqual([pack, vertical]);
  // The other direction: a pack that no type points to fails. The empty array makes flatMap drop
  // types without a pack, and the sets let several types share one.
  expect(new Set(BUSINESS_TYPES.flatMap(({ pack }) => pack ?? []))).toEqual(new Set(packs.keys()));
});
