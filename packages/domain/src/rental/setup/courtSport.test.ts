/*
 * Takes one draft through a change of sport and back, checking prices, label, unit names and
 * packages after each step.
 */
import { expect, test } from 'vitest';
import { setCourtSport } from './courtSport.ts';
import { addKind, refitPackages } from './draftKinds.ts';
import { rentalSetupInitial } from './setupDraft.ts';

test('a futsal hall starts with the prices of futsal, and can become another kind again', () => {
  const draft = rentalSetupInitial();
  addKind(draft, 'other');
  const [key] = Object.keys(draft.windows);
  // Stays usable for comparison because setCourtSport puts a new array in its place.
  const before = draft.windows[key!];
  const prices = () => [...new Set(draft.windows[key!]?.map(({ price_per_hour }) => price_per_hour))];
  setCourtSport(draft, 'other', { name: 'Futsal', sport: 'futsal' });
  expect(prices()).toEqual(expect.arrayContaining([100_000, 175_000, 200_000]));
  expect(draft.kinds[0]?.label).toEqual({ name: 'Futsal', sport: 'futsal' });
  expect(draft.kelas[0]?.unitNames).toEqual(['Lapangan 1']);
  // setCourtSport leaves packages alone, so they need this call: 120 minutes at 200_000 make
  // 400_000, less a tenth 360_000.
  refitPackages(draft);
  expect(draft.packages).toMatchObject([{ durationMin: 120, normal: 400_000, price: 360_000 }]);
  setCourtSport(draft, 'other', null);
  expect(draft.windows[key!]).toEqual(before);
  expect(draft.kelas[0]?.unitNames).toEqual(['Unit 1']);
  expect(draft.kinds[0]).not.toHaveProperty('label');
});
