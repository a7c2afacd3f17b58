/*
 * Checks what is said of a type of business before and after the server has told, and how the
 * words for its staff are chosen by outlet and language.
 */
import { expect, test } from 'vitest';
import { startTillServer } from '../../testing/startTillServer';
import {
  presetIndexOf,
  refreshTypeSetups,
  rolePresets,
  typeSetupHours,
  typeTips,
  workerNoun,
  workerTermsOf,
} from './typeSetups';

await startTillServer();

test('what belongs to a type of business is known before anybody has signed in', async () => {
  // Nothing is known yet, so this is the fallback; after the refresh the same type says false.
  expect(typeTips('bengkel_mobil')).toBe(true);
  await refreshTypeSetups();
  expect(['barbershop', 'bengkel_mobil', 'jasa:Sablon'].map(typeTips)).toEqual([true, false, true]);
  expect(typeSetupHours('laundry_kiloan')).toEqual({ openFrom: '07:00', openTo: '21:00', allDay: false });
  expect(typeSetupHours('jasa:Sablon')).toBeNull();
});

test('people who serve are named by their type of business, and "petugas" elsewhere', () => {
  const barber = { noun: { 'id-ID': 'kapster' }, roles: [{ 'id-ID': 'Kapster senior' }] };
  // The barber's noun has no "en-US", so the "id-ID" one is taken.
  expect(workerNoun(workerTermsOf({ worker_terms: barber }), 'en-US')).toBe('kapster');
  expect(workerNoun(workerTermsOf({}), 'id-ID')).toBe('petugas');
  expect(rolePresets(workerTermsOf(undefined), 'en-US')).toEqual(['Staff member', 'Assistant']);
  // Trimmed and in lower case it equals "Asisten", the second role, hence 1.
  expect(presetIndexOf(' asisten ', workerTermsOf({}))).toBe(1);
  expect(presetIndexOf('Kasir', workerTermsOf({}))).toBe(-1);
});
