import { expect, test } from 'vitest';
import { checkRef, formatRef, printsBagLabels, refFieldOf, refMatches } from './refField';

test.each([
  [
    { ref_field: 'plate', ref_required: true },
    { kind: 'plate', label: null, required: true },
  ],
  [
    { ref_field: 'custom', ref_field_label: ' Loker ' },
    { kind: 'custom', label: 'Loker', required: false },
  ],
  [
    { ref_field: 'custom', ref_field_label: '   ' },
    { kind: 'none', label: null, required: false },
  ],
  [{ ref_required: true }, { kind: 'none', label: null, required: false }],
] as const)('%j asks for %j', (settings, field) => {
  expect(refFieldOf(settings)).toEqual(field);
});

test.each([
  ['serial', '49-015420-323751-8', 'imei', false],
  ['serial', '490154203237519', 'imei', true],
  ['serial', '49015420323751', 'serial', false],
  ['plate', '490154203237518', null, false],
] as const)('a %s "%s" reads as %s, doubtful: %s', (kind, typed, as, warn) => {
  expect(checkRef(kind, typed)).toEqual({ as, warn });
});

test('a number plate is written as on the car, and found however it is typed', () => {
  const plate = formatRef('plate', '  b  1234   xy');
  expect(plate).toBe('B 1234 XY');
  expect([refMatches(plate, '1234xy'), refMatches(plate, '-'), refMatches(null, 'b')]).toEqual([
    true,
    false,
    false,
  ]);
  expect(printsBagLabels({ print_bag_labels: true, ref_field: 'plate' })).toBe(false);
});
