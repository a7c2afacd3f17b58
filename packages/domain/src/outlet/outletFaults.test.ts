/*
 * Lays changes over an outlet that is open from 08:00 to 22:00 and compares the names of the
 * refused fields, their order included.
 */
import { expect, test } from 'vitest';
import { type EditedOutlet, outletFaults } from './outletFaults.ts';

// Clearing `closes_at` alone leaves the stored 08:00 without its other half, so both hours are
// named. The phone number of 33 digits is one over its limit.
test.each<[EditedOutlet, string[]]>([
  [{}, []],
  [{ name: '  ', opens_at: '99:99', pb1_rate: '100.01' }, ['name', 'opens_at', 'pb1_rate']],
  [{ name: 'Tebet', pb1_rate: '100', ppn_rate: '0.00', default_service_charge_pct: '7.5' }, []],
  [{ ppn_rate: '11.005' }, ['ppn_rate']],
  [{ ppn_rate: '-1' }, ['ppn_rate']],
  [{ phone: '0'.repeat(33) }, ['phone']],
  [{ day_end_cutoff_time: 'abc' }, ['day_end_cutoff_time']],
  [{ day_end_cutoff_time: '04:00' }, []],
  [{ timezone: 'Asia/Makassar' }, []],
  [{ timezone: 'Asia/Tebet' }, ['timezone']],
  [{ pb1_off_order_types: ['zz', 'zz'] }, ['pb1_off_order_types']],
  [{ sales_platforms: ['grabfood', 'gofood'] }, []],
  [{ closes_at: '23:00' }, []],
  [{ closes_at: '' }, ['opens_at', 'closes_at']],
  [{ opens_at: '', closes_at: '' }, []],
])('%j', (change, fields) => {
  expect(outletFaults(change, { opens_at: '08:00', closes_at: '22:00' })).toEqual(fields);
});
